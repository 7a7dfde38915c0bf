import type { Received } from '../../../api/answerForm';
import type {
  ClassJournal,
  JournalAnswer,
  JournalStatus,
  SentJournal,
  SharedTeacher,
  WeekOfJournals,
} from '../../../core/directorAnswers';
import { formatShortDate } from '../../../core/days';
import { dateTimeLabel } from '../../direction';

export const weekTitle = ({ semaine, lundi }: Received<WeekOfJournals>): string =>
  `Semaine ${semaine}${lundi ? ` · lundi ${formatMondayDate(lundi)}` : ''}`;

const formatMondayDate = (monday: string) => (/^\d{4}-\d\d-\d\d/.test(monday) ? formatShortDate(monday) : monday);

export const weekCounts = ({ a_viser, visees, non_soumis }: Received<WeekOfJournals>): string =>
  `${a_viser ?? 0} à viser · ${visees ?? 0} visé(s) · ${non_soumis ?? 0} non soumis`;

/** The weeks once a journal that waited for its director has this status. */
export const withStatus = (
  weeks: readonly Received<WeekOfJournals>[],
  journal: Received<ClassJournal>,
  statut: JournalStatus,
) =>
  weeks.map((week): Received<WeekOfJournals> => {
    if (!week.classes?.includes(journal)) return week;
    const { a_viser, visees, classes } = week;
    return {
      ...week,
      a_viser: (a_viser ?? 1) - 1,
      visees: (visees ?? 0) + (statut === 'VISE' ? 1 : 0),
      classes: classes.map((one) => (one === journal ? { ...one, statut } : one)),
    };
  });

/** `Mme KOUASSI Aya`; nothing where the name is not shared. */
export const sharedName = ({ enseignant, civilite_enseignant }: Received<SharedTeacher>): string | undefined =>
  enseignant ? [civilite_enseignant, enseignant].filter(Boolean).join(' ') : undefined;

export function statusLine({ statut, soumis_le, decide_le, visa_nom, commentaire }: Received<JournalAnswer>): string {
  if (statut === 'VISE') return `Visé par ${visa_nom ?? ''} le ${dateTimeLabel(decide_le)}`;
  if (statut === 'A_REVOIR') return `À revoir : ${commentaire ?? ''}`;
  return `Reçu le ${dateTimeLabel(soumis_le)}, à viser`;
}

/** What a cell's subject is called: its key where the journal doesn't say. */
export const columnLabel = ({ colonnes = [] }: Received<SentJournal>, column: string): string =>
  colonnes.find(([key]) => key === column)?.[1] ?? column;
