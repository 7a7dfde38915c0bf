/*
 * Makes the texts of the journal screens and lays the phone's own decisions over the weeks
 * received. The list takes its titles, counts and rows from here, the screen of one journal its
 * status line and column names. Missing parts are mostly replaced by a zero, an empty text or the
 * key itself.
 */
import type { Received } from '../../../api/answerForm';
import type { JournalAnswer, SentJournal, SharedTeacher, WeekOfJournals } from '../../../core/directorAnswers';
import { formatShortDate } from '../../../core/days';
import { counted } from '../../../core/numbers';
import { dateTimeLabel } from '../../direction';

export const weekTitle = ({ semaine, lundi }: Received<WeekOfJournals>): string =>
  `Semaine ${semaine}${lundi ? ` · lundi ${formatMondayDate(lundi)}` : ''}`;

/**
 * Text that doesn't begin like an ISO date is shown as it came.
 */
const formatMondayDate = (monday: string) => (/^\d{4}-\d\d-\d\d/.test(monday) ? formatShortDate(monday) : monday);

export const weekCounts = ({ a_viser, visees, non_soumis }: Received<WeekOfJournals>): string =>
  `${a_viser ?? 0} à viser · ${counted(visees ?? 0, 'visé')} · ${non_soumis ?? 0} non soumis`;

/** The weeks with what was decided here since they were read: see `heldDecisions`. */
export const withDecisions = (weeks: readonly Received<WeekOfJournals>[], made: ReadonlyMap<string, object>) =>
  weeks.map((week): Received<WeekOfJournals> => {
    // Only a journal still waiting is overlaid, so a decision that the server already counts is
    // not counted twice. With 2 to visa and 0 visaed, one noted visa gives 1 and 1; applied again
    // to that result, it changes nothing.
    const { a_viser = 0, visees = 0, classes = [] } = week;
    const decided = classes.map((one) =>
      one.statut === 'SOUMIS' ? { ...one, ...made.get(String(one.journal_id)) } : one,
    );
    // `decided` keeps the order of `classes`, so the same place is the same class. A week sent
    // back lowers `a_viser` without raising `visees`.
    const since = decided.filter(({ statut }, place) => statut !== classes[place]!.statut);
    return {
      ...week,
      a_viser: a_viser - since.length,
      visees: visees + since.filter(({ statut }) => statut === 'VISE').length,
      classes: decided,
    };
  });

/** `Mme KOUASSI Aya`; nothing where the name is not shared. */
export const sharedName = ({ enseignant, civilite_enseignant }: Received<SharedTeacher>): string | undefined =>
  enseignant ? [civilite_enseignant, enseignant].filter(Boolean).join(' ') : undefined;

/**
 * A status other than the two decided ones, or none at all, reads as received and waiting.
 */
export function statusLine({ statut, soumis_le, decide_le, visa_nom, commentaire }: Received<JournalAnswer>): string {
  if (statut === 'VISE') return `Visé par ${visa_nom ?? ''} le ${dateTimeLabel(decide_le)}`;
  if (statut === 'A_REVOIR') return `À revoir : ${commentaire ?? ''}`;
  return `Reçu le ${dateTimeLabel(soumis_le)}, à viser`;
}

/** What a cell's subject is called: its key where the journal doesn't say. */
export const columnLabel = ({ colonnes = [] }: Received<SentJournal>, column: string): string =>
  colonnes.find(([key]) => key === column)?.[1] ?? column;
