/*
 * Carries out what a teacher does with the plan of a class: proposing the year, adding or removing
 * a session, preparing its sheet, and marking it done or planned again. The actions that need an
 * answer first ask in a dialog and stop without a change when it is dismissed. Single changes then
 * go through changePlan, which writes, reloads the records and reports whether the change was
 * kept; a message appears only after that. Marking a session offers a way back, which runs the
 * opposite change with the same session.
 */
import type { Day } from '../../../core/clock';
import { formatShortDate } from '../../../core/days';
import { pastDays } from '../../../core/schoolYears';
import { counted } from '../../../core/numbers';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { confirm } from '../../../ui/ConfirmDialog';
import { pickDate } from '../../../ui/dates/pickers';
import { schoolCalendar } from '../../calendar';
import type { KindergartenHome } from '../home/KindergartenHome';
import { chooseSession } from '../preparing/prepareKindergartenSheet';
import { emptySheet } from '../preparing/sheetChoice';
import { disciplineLabel } from '../programme/disciplines';
import { sessionsOfLesson } from '../programme/sessionsOfLesson';
import { sourceTitle } from '../programme/sourceText';
import { textIn } from '../recordTexts';
import { AddSessionDialog } from './AddSessionDialog';
import {
  savePlannedSession,
  applyDistributionProposal,
  createJournalEntry,
  withdrawJournalEntry,
  withdrawSession,
  type AddedSession,
} from './editPlanning';
import { proposedSessions } from './plannedSessions';
import { ProposalDialog, type Proposal } from './ProposalDialog';
import { proposedPeriod } from './proposedPeriod';

/** Asks for the period and the disciplines, and plans the year of the class. */
export async function proposeDistribution(home: KindergartenHome): Promise<void> {
  const { section, discipline, current, programme, records } = home.state.value;
  if (!programme) return;
  const proposed = new Set(proposedSessions(records).map((record) => textIn(record, 'discipline')));
  const calendar = home.app.service(schoolCalendar).current();
  const offered = programme.basesOf(section).map((base) => base.discipline_code);
  // The current discipline is always chosen. The others are chosen too as long as the current one
  // has no proposal yet, except those that have one. With FR open and only EPS proposed, all but
  // EPS are chosen; once FR is proposed, FR alone, so that a second proposal does not replace the
  // rest unasked.
  const proposal = await home.app.navigator.show<Proposal | false>(
    <ProposalDialog
      section={section}
      today={home.today}
      period={proposedPeriod(current?.schoolYear ?? '', home.today, calendar)}
      offered={offered}
      chosen={offered.filter((code) => code === discipline || !(proposed.has(discipline) || proposed.has(code)))}
    />,
  );
  // The dialog may stay open for long; if the page has been left meanwhile, nothing is planned.
  if (!proposal || !home.isShown()) return;
  await home.runBusy(async () => {
    const count = await applyDistributionProposal(home, proposal, proposal.disciplines);
    // Before the message, so that the plan on the page already agrees with the number it tells.
    await home.reloadKindergartenRecords();
    const [start, end] = [formatShortDate(proposal.start), formatShortDate(proposal.end)];
    home.tell(`${counted(count, 'séance répartie')} du ${start} au ${end}.`);
  });
}

export async function addPlannedSession(home: KindergartenHome): Promise<void> {
  const { section, discipline, programme, sheet } = home.state.value;
  if (!programme) return;
  const added = await home.app.navigator.show<AddedSession | false>(
    <AddSessionDialog
      subtitle={`${section} · ${disciplineLabel(discipline)}`}
      lessons={programme
        .lessonsOfSectionDiscipline(section, discipline)
        .map((lesson) => [lesson, sessionsOfLesson(programme, section, discipline, lesson.id)])}
      today={home.today}
      day={sheet.date ?? home.today}
    />,
  );
  // Ends silently when the dialog was dismissed or the change was not kept.
  if (!added || !(await changePlan(home, () => savePlannedSession(home, added)))) return;
  // its week may be folded, or among those that are past
  home.app.navigator.showTimedMessage(`Séance ajoutée au ${formatShortDate(added.date)}.`);
}

/** Leads to the form of its sheet. */
export function prepareSession(home: KindergartenHome, session: StoredRecord): void {
  // Emptied before the session is chosen: the other way round, the choice just made would be lost,
  // and without it parts of an earlier sheet could remain.
  home.change({ taughtIn: undefined, sheet: emptySheet });
  chooseSession(home, textIn(session, 'seance_id'));
  home.showTab('preparer');
}

export async function removePlannedSession(home: KindergartenHome, session: StoredRecord): Promise<void> {
  const question = {
    title: 'Retirer cette séance de la répartition ?',
    text: sourceTitle(session.donnees['libelle']),
    yes: 'Retirer',
    danger: true,
  };
  if (await confirm(home.app.navigator, question)) await changePlan(home, () => withdrawSession(home, session));
}

export async function markSessionDone(home: KindergartenHome, session: StoredRecord): Promise<void> {
  // Starts on today and takes its limits from pastDays, as a session is noted after it was held.
  const day = await pickDate(home.app.navigator, {
    ...{ ...pastDays(home.today), initial: home.today, today: home.today },
    help: 'Séance réalisée le',
  });
  if (!day) return;
  if (!(await changePlan(home, () => createJournalEntry(home, session, day)))) return;
  tellChange(home, `Séance réalisée le ${formatShortDate(day)}.`, () => withdrawJournalEntry(home, session));
}

/** It was marked by mistake, or with another day. */
export async function markSessionPlanned(home: KindergartenHome, session: StoredRecord, day: Day): Promise<void> {
  // The day is not needed for the withdrawal; it is kept for « Annuler », which makes the entry
  // again with it.
  if (await changePlan(home, () => withdrawJournalEntry(home, session)))
    tellChange(home, 'Séance remise en « prévue ».', () => createJournalEntry(home, session, day));
}

const tellChange = (home: KindergartenHome, text: string, takeBack: () => Promise<void>): void =>
  home.app.navigator.showTimedMessage(text, {
    label: 'Annuler',
    // Runs without changePlan, whose check that the page is shown would drop the change: the
    // message can outlast the page. So it has to reload the records itself.
    run: async () => {
      await takeBack();
      await home.reloadKindergartenRecords();
    },
  });

/** Whether it was kept. */
async function changePlan(home: KindergartenHome, change: () => Promise<unknown>): Promise<boolean> {
  // False here as well as after a change that was not kept, so callers show no message in either
  // case.
  if (!home.isShown()) return false;
  const kept = await home.runBusy(async () => {
    await change();
    await home.reloadKindergartenRecords();
    // Reached only when both the change and the reload have succeeded; if runBusy gives back
    // nothing, the change counts as not kept.
    return true;
  });
  return kept ?? false;
}
