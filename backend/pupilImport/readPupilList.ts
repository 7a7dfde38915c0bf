import type { Day } from '../../src/core/clock';
import type { PupilFields } from '../data/model';
import { Refusal } from '../http/refusal';
import { classLists, listFor, otherClassOf, type ClassList, type SchoolClass } from './classLists';
import { nameOf } from '../../src/data/samePupils';
import type { Line } from './lines';
import { habitsOf, type Habits } from './habits';
import { pupilOf } from './pupil';
import { titlesOf, type ReadTitles } from './titles';
import { readWorkbook } from './workbook';

/** A file as it was understood. */
export interface PupilList {
  /** All that the file holds, one for each class. */
  readonly lists: readonly { readonly name: string; readonly pupils: number }[];
  /** Nothing where only the teacher can tell which is theirs. */
  readonly list?: {
    readonly name: string;
    /** The file says that it is of this class, not of the one that it is read for, and nobody has chosen it. */
    readonly otherClass: string | undefined;
    readonly titles: ReadTitles;
    readonly pupils: readonly ListedPupil[];
    readonly remarks: readonly Remark[];
  };
}
export interface ListedPupil {
  readonly line: number;
  readonly fields: PupilFields;
}
/** Something that the teacher should look at, by its line in the file. */
export interface Remark {
  readonly line: number;
  /** As the line names the pupil. */
  readonly name: string;
  readonly text: string;
  /** The pupil does not come in for it. */
  readonly isLeftOut: boolean;
}

/** No class is so large: such a file holds a whole school, or something else. */
export const mostPupils = 200;

/** The pupils of a class, from the bytes of a spreadsheet. `listName` is what the teacher chose among its lists. */
export function readPupilList(
  bytes: Uint8Array,
  schoolClass: SchoolClass,
  listName: string | null,
  today: Day,
): PupilList {
  const lists = classLists(readWorkbook(bytes), today);
  if (lists.length === 0)
    throw new Refusal(
      'Aucune colonne « Nom » et « Prénoms » dans ce fichier. Recopiez la liste dans le modèle Excel, puis réessayez.',
    );
  if (lists.every(({ lines }) => lines.length === 0)) throw new Refusal('Ce fichier ne contient aucun élève.');
  const all = lists.map(({ name, lines }) => ({
    name,
    pupils: lines.filter(isPupil).length,
  }));
  const chosen = listName === null ? listFor(schoolClass, lists) : lists.find(({ name }) => name === listName);
  if (!chosen) return { lists: all };
  if (chosen.lines.length > mostPupils)
    throw new Refusal(
      `Cette liste contient ${chosen.lines.length} lignes. Gardez seulement les élèves de la classe (${mostPupils} au plus).`,
    );
  const habits = habitsOf(chosen, today);
  const list = {
    name: chosen.name,
    otherClass: listName === null ? otherClassOf(chosen, schoolClass) : undefined,
    titles: titlesOf(chosen, habits),
    ...pupilsOf(chosen, habits, today),
  };
  return { lists: all, list };
}

function pupilsOf({ lines }: ClassList, habits: Habits, today: Day) {
  // A filter leaves out other classes, never all of one.
  const hidesSome = lines.some(({ isHidden }) => !isHidden);
  const read = lines.map((line) => {
    const { fields, unclear } = pupilOf(line, habits, today);
    const reason = line.isHidden && hidesSome ? 'ligne masquée dans Excel' : whyLeftOut(line, fields);
    const doubts = [...(line.doubt ? [doubtTexts[line.doubt]] : []), ...unclear];
    return { line: line.number, fields, reason, doubts };
  });
  const taken = read.filter(({ reason }) => !reason);
  const pupils = taken.map(({ line, fields, doubts }): ListedPupil => {
    const { matricule, ...others } = fields;
    // « 2026 », or the number of the line above: it says of nobody who they are.
    const sharing = taken.find(
      (other) => matricule === other.fields.matricule && nameOf(fields) !== nameOf(other.fields),
    );
    if (!matricule || !sharing) return { line, fields };
    doubts.push(`matricule ${matricule} non repris, la ligne ${sharing.line} a le même`);
    return { line, fields: others };
  });
  const remarks = read.flatMap(({ line, fields, reason, doubts }): Remark[] =>
    reason || doubts.length > 0
      ? [{ line, name: fullName(fields), text: reason ?? doubts.join(', '), isLeftOut: reason !== undefined }]
      : [],
  );
  return { pupils, remarks };
}

export const fullName = ({ nom = '', prenoms = '' }: PupilFields): string => `${nom} ${prenoms}`.trim();

const doubtTexts = {
  signed: 'sous la signature',
  alone: 'sans numéro ni autre renseignement',
  unnumbered: 'sans numéro dans la liste',
  bare: 'sans autre renseignement',
};
const isPupil = ({ doubt }: Line): boolean => doubt !== 'signed' && doubt !== 'alone';

function whyLeftOut(line: Line, { nom, prenoms }: PupilFields): string | undefined {
  if (line.doubt && !isPupil(line)) return doubtTexts[line.doubt];
  if (!nom) return 'nom manquant';
  return prenoms ? undefined : 'prénoms manquants';
}
