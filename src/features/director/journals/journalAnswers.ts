import { formatShortDate } from '../../../core/days';
import { dateTimeLabel } from '../../direction';
import type { WeeklyRegister } from './WeeklyRegisterCard';

/** The journals of all attached classes, the latest week first. Any part may be missing. */
export interface JournalsAnswer {
  readonly semaines?: readonly WeekOfJournals[] | null;
}
export interface WeekOfJournals {
  readonly semaine: number;
  readonly lundi?: string | null;
  readonly a_viser?: number | null;
  readonly visees?: number | null;
  readonly non_soumis?: number | null;
  readonly classes?: readonly ClassJournal[] | null;
}
export interface ClassJournal extends NamedTeacher {
  /** None where the class sent nothing. */
  readonly journal_id?: string | number | null;
  readonly rattachement_id: string | number;
  readonly classe?: string | null;
  readonly statut?: string | null;
}
interface NamedTeacher {
  /** None where the teacher shares no names. */
  readonly enseignant?: string | null;
  readonly civilite_enseignant?: string | null;
}

/** One week of one class. */
export interface JournalAnswer extends NamedTeacher {
  readonly semaine?: number;
  readonly statut?: string;
  readonly soumis_le?: string;
  readonly decide_le?: string | null;
  readonly visa_nom?: string | null;
  readonly commentaire?: string | null;
  /** Counts how often the teacher sent the week. */
  readonly version?: number;
  readonly contenu?: JournalContent | null;
  readonly registre?: WeeklyRegister | null;
}
export interface JournalContent {
  readonly revision?: boolean;
  readonly periode?: string;
  readonly colonnes?: readonly (readonly [key: string, label: string])[];
  readonly jours?: readonly JournalDay[];
}
export interface JournalDay {
  readonly nom?: string;
  readonly date?: string;
  readonly cases?: Readonly<Record<string, readonly (readonly [label: string, text: string])[]>>;
}

export const weekTitle = ({ semaine, lundi }: WeekOfJournals): string =>
  `Semaine ${semaine}${lundi ? ` · lundi ${formatMondayDate(lundi)}` : ''}`;

const formatMondayDate = (monday: string) => (/^\d{4}-\d\d-\d\d/.test(monday) ? formatShortDate(monday) : monday);

export const weekCounts = ({ a_viser, visees, non_soumis }: WeekOfJournals): string =>
  `${a_viser ?? 0} à viser · ${visees ?? 0} visé(s) · ${non_soumis ?? 0} non soumis`;

/** The weeks once a journal that waited for its director has this status. */
export const withStatus = (weeks: readonly WeekOfJournals[], journal: ClassJournal, statut: string) =>
  weeks.map((week): WeekOfJournals => {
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
export const sharedName = ({ enseignant, civilite_enseignant }: NamedTeacher): string | undefined =>
  enseignant ? [civilite_enseignant, enseignant].filter(Boolean).join(' ') : undefined;

export function statusLine({ statut, soumis_le, decide_le, visa_nom, commentaire }: JournalAnswer): string {
  if (statut === 'VISE') return `Visé par ${visa_nom ?? ''} le ${dateTimeLabel(decide_le)}`;
  if (statut === 'A_REVOIR') return `À revoir : ${commentaire ?? ''}`;
  return `Reçu le ${dateTimeLabel(soumis_le)}, à viser`;
}

/** What a cell's subject is called: its key where the journal doesn't say. */
export const columnLabel = ({ colonnes = [] }: JournalContent, column: string): string =>
  colonnes.find(([key]) => key === column)?.[1] ?? column;
