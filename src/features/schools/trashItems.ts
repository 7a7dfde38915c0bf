/*
 * Turns the contents of the trash into sections for display, one for each kind of record. Each
 * item carries its texts and a function that restores exactly that record, so whoever shows the
 * list needs no knowledge of the kinds. Items restored since the trash was loaded are taken out by
 * id at the very end, and a section left empty by that disappears.
 */
import type { ApiClient } from '../../data/client/apiClient';
import { restorePupil } from '../../data/client/pupilEdits';
import { restoreClass, restoreSchool } from '../../data/client/schoolEdits';
import { restoreSheet, type TrashContents } from '../../data/client/trash';
import { formatShortDate } from '../../core/days';
import { counted } from '../../core/numbers';
import type { PupilRecord } from '../../data/records';
import { disciplineName } from '../../core/disciplineNames';

/** One thing that was put away, as the trash shows it. */
export interface TrashItem {
  /**
   * Also the key by which `trashSections` recognises an item that was restored, in whichever
   * section it stands.
   */
  readonly id: string;
  readonly title: string;
  readonly subtitle: string;
  /**
   * The ids needed are already bound in; only the client is handed over at the call. A failure of
   * the backend call reaches the caller as a rejection.
   */
  restore(client: ApiClient): Promise<void>;
  /** Says that it came back. */
  readonly restored: string;
  /** Where it is seen again. */
  readonly lists: 'classes' | 'eleves' | 'fiches';
}
export interface TrashSection {
  readonly title: string;
  readonly items: readonly TrashItem[];
}

/**
 * Leaves out empty, null, undefined and false parts, so callers can write `condition && text`
 * without getting a stray separator.
 */
const joined = (...texts: (string | null | undefined | false)[]): string => texts.filter(Boolean).join(' · ');

/**
 * Trimmed because either part may be missing, which would leave a blank at one end.
 */
const nameOf = ({ nom, prenoms }: PupilRecord): string => `${nom ?? ''} ${prenoms ?? ''}`.trim();
/** Tells it from another one of its name. */
const whoIs = ({ date_naissance: born, matricule }: PupilRecord) =>
  born ? `né(e) le ${/^\d{4}-\d\d-\d\d$/.test(born) ? formatShortDate(born) : born}` : matricule;

/** What there is in the trash, but for the items that were `restored` since, and without empty sections. */
export const trashSections = (
  { ecoles, classes, eleves, fiches }: TrashContents,
  restored: readonly string[],
): TrashSection[] =>
  [
    {
      title: 'Écoles',
      items: ecoles.map(({ school_id, nom, annee_scolaire }) => ({
        id: school_id,
        title: nom ?? '',
        subtitle: annee_scolaire ?? '',
        restore: (client: ApiClient) => restoreSchool(client, school_id),
        restored: `« ${nom ?? ''} » restaurée.`,
        lists: 'classes' as const,
      })),
    },
    {
      title: 'Classes',
      items: classes.map(({ school_id = '', classroom_id, nom, nom_ecole, annee_scolaire, nb_eleves, nb_notes }) => ({
        id: classroom_id,
        title: nom ?? '',
        // The classes of two years often bear one name.
        subtitle: joined(
          nom_ecole,
          classes.filter((other) => other.nom === nom).length > 1 && annee_scolaire,
          nb_eleves !== undefined && counted(nb_eleves, 'élève'),
          nb_notes !== undefined && counted(nb_notes, 'note'),
        ),
        restore: (client: ApiClient) => restoreClass(client, { schoolId: school_id, classId: classroom_id }),
        restored: `« ${nom ?? ''} » restaurée.`,
        lists: 'classes' as const,
      })),
    },
    {
      title: 'Élèves',
      items: eleves.map((pupil) => {
        const { school_id = '', classroom_id = '', student_id, nom_classe, nom_ecole } = pupil;
        const name = nameOf(pupil);
        // The pupil counts in this filter too, so 1 means that nobody else has the name. Pupils
        // already restored are still in `eleves` here, so the birth date or number of a namesake
        // does not vanish when the other one comes back.
        const isAlone = eleves.filter((other) => nameOf(other) === name).length === 1;
        return {
          id: student_id,
          title: name,
          subtitle: joined(nom_classe, nom_ecole, !isAlone && whoIs(pupil)),
          restore: (client: ApiClient) =>
            restorePupil(client, { schoolId: school_id, classId: classroom_id }, student_id),
          restored: `« ${name} » restauré(e).`,
          lists: 'eleves' as const,
        };
      }),
    },
    {
      title: 'Fiches',
      items: fiches.flatMap(({ fiche_id, position, seance, niveau, discipline }) => {
        // Without an id restoreSheet has nothing to work on, so such a sheet is not shown; flatMap
        // drops the empty array.
        if (!fiche_id) return [];
        // The first text that is not blank gives the title. With a `position` of two blanks and a
        // `seance` of "Séance 2" it is "Séance 2"; where neither is usable, "Fiche" stands in.
        const named = [position, seance].find((text): text is string => typeof text === 'string' && text.trim() !== '');
        return {
          id: fiche_id,
          title: named ?? 'Fiche',
          subtitle: joined(niveau, discipline && disciplineName(discipline)),
          restore: (client: ApiClient) => restoreSheet(client, fiche_id),
          restored: `« ${named ?? 'Fiche'} » restaurée dans Mes fiches.`,
          lists: 'fiches' as const,
        };
      }),
    },
  ]
    .map(({ title, items }) => ({ title, items: items.filter(({ id }) => !restored.includes(id)) }))
    .filter(({ items }) => items.length > 0);
