import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { PrimaryLevel } from '../../core/levels';
import type { BegunWork } from '../../data/begunWork';
import { draftOf, keptMonday, resumeDraft, type JournalDraft } from './draft';
import type { LevelJournal } from './journalTemplates';
import { proposedWeek } from './proposedWeek';
import { weekTexts } from './weekTexts';

export interface OpenedWeek {
  readonly draft: JournalDraft;
  /** Where the phone keeps what is typed in it. */
  readonly kept: BegunWork;
}

/** A week as it is proposed, with what the teacher has typed in it before; nothing where the level doesn't have it. */
export async function openedWeek(
  app: App,
  journal: LevelJournal,
  of: { readonly schoolClass: ActiveClass; readonly level: PrimaryLevel },
  week: number,
): Promise<OpenedWeek | undefined> {
  const kept = await weekTexts(app, of.schoolClass, week);
  const own = kept.read();
  const template = await proposedWeek(app, journal, of, week, keptMonday(own));
  return template && { draft: resumeDraft(draftOf(template, journal.columns), own), kept };
}
