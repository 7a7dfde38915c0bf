/*
 * Makes the changes to the stored plan of a class: replacing a proposal, adding or withdrawing a
 * session, and noting in the journal that one was done or taking that back. Each function reads
 * what it needs from the state of `home`, then writes through a single `store.edit`. A planned
 * session and its journal entry are separate records, tied by a name built from the identifier of
 * the planned one. The entry carries a copy of the session's data, so it can be read without the
 * plan.
 */
import type { Day } from '../../../core/clock';
import { RuleError } from '../../../core/errors';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import type { KindergartenHome } from '../home/KindergartenHome';
import type { Lesson, NamedSession } from '../programme/programme';
import { schoolCalendar } from '../../calendar';
import { sourceTitle } from '../programme/sourceText';
import { distributeSessionsOverWeeks } from './distributeSessionsOverWeeks';
import { doneDays, doneSessions, hiddenBehind, proposedSessions } from './plannedSessions';

export interface ProposalPeriod {
  readonly start: Day;
  readonly end: Day;
}

/**
 * Plans what is left of the programme of the given disciplines, in place of what was proposed before: all of it, or
 * nothing. What was done or added by hand stays. Answers how many sessions were planned.
 */
export async function applyDistributionProposal(
  home: KindergartenHome,
  { start, end }: ProposalPeriod,
  disciplines: readonly string[],
): Promise<number> {
  const { store, programme, section, records, current } = classOf(home);
  // Where the year has no calendar, no week is left out as holidays and weeks are numbered from
  // the start of the period.
  const calendar = home.app.service(schoolCalendar).ofYear(current.schoolYear);
  // Keyed by the programme's identifier of the session, whereas the keys of `doneDays` below are
  // those of the planned records.
  const alreadyDone = doneSessions(records);
  // Those of before are no part of the period; the others have had their weeks in it.
  const before = new Set([...alreadyDone].flatMap(([sessionId, day]) => (day < start ? [sessionId] : [])));
  // `ordre` counts from 0 in each discipline and is given before the done sessions are dropped, so
  // it may have gaps.
  const placed = disciplines.flatMap((discipline) =>
    distributeSessionsOverWeeks(programme, section, discipline, start, end, calendar, before)
      .map(({ date, week, ...taught }, ordre) => ({ taught, date, semaine: week, ordre }))
      .filter(({ taught }) => !alreadyDone.has(taught.session.id))
      .map(({ taught, ...place }) => planned(home, discipline, taught, { ...place, commentaire: '', proposee: true })),
  );
  // Checked before anything is written, so the former proposal is still there after the error.
  if (placed.length === 0)
    throw new RuleError(
      alreadyDone.size > 0
        ? 'Rien à répartir : ces séances sont réalisées, ou ces semaines sont des vacances.'
        : 'Ces semaines sont des vacances : votre répartition reste comme elle était.',
    );
  const done = doneDays(records);
  // A proposed session that was done keeps its record, to which its journal entry refers.
  // Disciplines that were not chosen keep their proposal.
  const replaced = proposedSessions(records).filter(
    ({ id, donnees }) => disciplines.includes(String(donnees['discipline'])) && !done.has(id),
  );
  // Both steps belong in one edit: in two, a failure of the second would leave these disciplines
  // without any proposal.
  await store.edit(async (editing) => {
    await editing.withdrawRecords(replaced.map(({ id }) => id));
    await editing.createRecords(placed);
  });
  return placed.length;
}

export interface AddedSession {
  readonly lesson: Lesson;
  readonly session: NamedSession;
  readonly date: Day;
  readonly remark: string;
}

/**
 * Goes to the discipline shown at the moment. Unlike a proposal it sets no `proposee`, `semaine`
 * or `ordre`.
 */
export async function savePlannedSession(home: KindergartenHome, { date, remark, ...taught }: AddedSession) {
  const { store, discipline } = classOf(home);
  const session = planned(home, discipline, taught, { date, commentaire: remark });
  await store.edit((editing) => editing.createRecord(session));
}

/** The session leaves the plan; that it was done stays in the journal. */
export async function withdrawSession(home: KindergartenHome, session: StoredRecord): Promise<void> {
  const { store, records } = classOf(home);
  // What `hiddenBehind` finds for this session is withdrawn with it, in the same edit.
  const ids = [session, ...hiddenBehind(session, records)].map(({ id }) => id);
  await store.edit((editing) => editing.withdrawRecords(ids));
}

/**
 * Built from the planned record alone, so noting and taking back reach the same entry without a
 * search. Another form of name would no longer find the entries already stored.
 */
const journalName = (session: StoredRecord): string => `journal:${session.id}`;

/** Notes in the journal that a session was done; a second time changes nothing. Another class may be shown by then. */
export async function createJournalEntry(home: KindergartenHome, session: StoredRecord, day: Day): Promise<void> {
  const store = storeOf(home);
  const name = journalName(session);
  // School and class come from the session and not from the state, which may have moved on to
  // another class.
  const { school_id, classroom_id, donnees } = session;
  // The check comes first, so a repeated call leaves before it withdraws anything. An entry that
  // was withdrawn does not count as known, so the session can be noted again. In the copied data,
  // `date` becomes the day it was done in place of the planned one.
  await store.edit(async (editing) => {
    const known = await editing.getRecord(await store.idOf(name));
    if (known && !known.supprime) return;
    const hidden = hiddenBehind(session, await editing.listClassRecords(classroom_id));
    await editing.withdrawRecords(hidden.map((other) => other.id));
    await editing.createOnly(name, {
      type: 'journal',
      school_id,
      classroom_id,
      donnees: { ...donnees, date: day, planification_id: session.id, realisee: true },
    });
  });
}

/** It was not done, or on another day. */
export async function withdrawJournalEntry(home: KindergartenHome, session: StoredRecord): Promise<void> {
  // Only the journal entry goes; the planned record is left as it is. No class needs to be shown
  // for this, only an open store.
  const store = storeOf(home);
  const id = await store.idOf(journalName(session));
  await store.edit((editing) => editing.withdrawRecords([id]));
}

/**
 * Builds the record without storing it. `given` is spread last, so its fields win over those above
 * it with the same name.
 */
function planned(
  home: KindergartenHome,
  discipline: string,
  { lesson, session }: Pick<AddedSession, 'lesson' | 'session'>,
  given: { readonly date: Day; readonly commentaire: string; readonly [key: string]: unknown },
) {
  // Reads the class again; the callers build their records before their first `await`, so it is
  // still the one that they read.
  const { current, programme, section } = classOf(home);
  return {
    type: 'planification',
    school_id: current.schoolId,
    classroom_id: current.record.classroom_id,
    ressource_version: programme.version,
    donnees: {
      niveau: section,
      discipline,
      seance_id: session.id,
      libelle: session.libelle_source,
      reference: session.reference ?? null,
      lecon: sourceTitle(lesson.titre_source),
      nature: 'choix_personnel_enseignant',
      ...given,
    },
  };
}

/**
 * Throws where a class or programme is lacking, so callers can use both without checks of their
 * own.
 */
function classOf(home: KindergartenHome) {
  const { programme, current, ...state } = home.state.value;
  if (!programme || !current) throw new Error('no class to plan for');
  return { ...state, store: storeOf(home), programme, current };
}

function storeOf(home: KindergartenHome) {
  const { store } = home.state.value;
  if (!store) throw new Error('the records are not open yet');
  return store;
}
