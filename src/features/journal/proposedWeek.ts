import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { PrimaryLevel } from '../../core/levels';
import { addRemediationSessions } from '../remediation';
import type { JournalTemplate, LevelJournal } from './journalTemplates';

/** What the programme foresees, with the remediation that was held; nothing for a week that the level doesn't have. */
export async function proposedWeek(
  app: App,
  journal: LevelJournal,
  of: Pick<ActiveClass, 'classId' | 'schoolYear'> & { readonly level: PrimaryLevel },
  week: number,
): Promise<JournalTemplate | undefined> {
  const template = journal.templateOf(week);
  return template && addRemediationSessions(app, template, of);
}
