import type { Data } from '../data/data';
import type { AppreciationRecord, ClassRecord, MarkRecord, PupilRecord, SchoolRecord } from '../data/model';
import { firstVersion } from '../data/records';
import { appreciationKey, markKey } from '../routes/marks';
import { twoDigits } from '../../src/core/days';
import { evaluationNamesForLevel, subjectTotalsFor } from '../../src/core/evaluations';
import { newLocalId, type Random } from '../../src/core/random';
import { seededRandom } from '../../src/platform/simulated/seededRandom';
import { boys, girls, surnames, towns, twoPartSurnames } from './sampleNames';

/** Records as the backend sends them and the phone keeps them. */
export interface SampleSchool {
  readonly school: SchoolRecord;
  readonly classes: readonly ClassRecord[];
  readonly pupils: readonly PupilRecord[];
  readonly marks: readonly MarkRecord[];
  readonly appreciations: readonly (AppreciationRecord & { readonly classroom_id: string })[];
}

/** One class of each level, of the size that teachers really have. */
export const everyLevel = { GS: 38, CP1: 72, CP2: 66, CE1: 61, CE2: 64, CM1: 70, CM2: 58 };

/** A school with classes of so many pupils by level, and a whole year of marks. The same `random` gives the same school. */
export function sampleSchool({
  classes = everyLevel as Readonly<Record<string, number>>,
  annee_scolaire = '2026-2027',
  random = seededRandom(1) as Random,
} = {}): SampleSchool {
  const draw = drawFrom(random);
  const school_id = newLocalId(random, 'SCH-');
  const classRecords = Object.keys(classes).map((niveau) => ({
    classroom_id: newLocalId(random, 'CLS-'),
    school_id,
    nom: `${niveau} A`,
    niveau,
    annee_scolaire,
    active: true,
  }));
  const pupils = classRecords.flatMap((record) => {
    const age = Object.keys(everyLevel).indexOf(record.niveau) + 5;
    const born = Number(annee_scolaire.slice(0, 4)) - age;
    return Array.from({ length: classes[record.niveau]! }, (_, index) =>
      pupil(
        draw,
        { school_id, classroom_id: record.classroom_id, student_id: newLocalId(random, 'STU-') },
        index,
        born,
      ),
    );
  });
  const levels = new Map(classRecords.map((record) => [record.classroom_id, record.niveau]));
  return {
    school: { school_id, nom: 'EPP Cocody 3', annee_scolaire, code_ecole: '001234', localite: 'Abidjan', active: true },
    classes: classRecords,
    pupils,
    marks: pupils.flatMap((record) => yearOfMarks(draw, record, levels.get(record.classroom_id)!, annee_scolaire)),
    appreciations: pupils
      .filter(() => draw.chance(0.7))
      .map(({ student_id, classroom_id }) => ({
        student_id,
        classroom_id,
        annee_scolaire,
        texte: draw.one([
          'Bon travail, continue.',
          'Travail régulier et soigné.',
          'Peut mieux faire en lecture.',
          'Trop d’absences.',
        ]),
      })),
  };
}

/** Of the first phone that the backend has come to know. */
export function firstAccount(data: Data): string {
  const [first] = data.accounts.entries();
  if (!first) throw new Error('no phone has spoken to the backend yet');
  return first[0];
}

/** Gives the school to an account of the backend, as if its phone had sent it. */
export function keepSchool(data: Data, account: string, sample: SampleSchool): void {
  data.transaction(() => {
    data.schools.set(sample.school.school_id, { account, ...firstVersion(sample.school) });
    for (const record of sample.classes) data.classes.set(record.classroom_id, firstVersion(record));
    for (const record of sample.pupils) data.pupils.set(record.student_id, firstVersion(record));
    for (const record of sample.marks) {
      const { classroom_id, annee_scolaire } = record;
      const key = markKey(record);
      data.marks.set(key, { key, classroom_id, annee_scolaire, ...firstVersion(record) });
    }
    for (const { classroom_id, ...record } of sample.appreciations)
      data.appreciations.set(appreciationKey(record), { classroom_id, ...firstVersion(record) });
  });
}

type Draw = ReturnType<typeof drawFrom>;
function drawFrom(random: Random) {
  /** From 0 to below 1. */
  const fraction = () => {
    const [high, low] = random.bytes(2);
    return (high! * 256 + low!) / 65_536;
  };
  const below = (limit: number) => Math.floor(fraction() * limit);
  return {
    fraction,
    below,
    chance: (probability: number) => fraction() < probability,
    one: <T>(list: readonly T[]): T => list[below(list.length)]!,
  };
}

function pupil(
  draw: Draw,
  ids: { school_id: string; classroom_id: string; student_id: string },
  index: number,
  born: number,
): PupilRecord {
  const girl = draw.chance(0.5);
  const names = girl ? girls : boys;
  const first = draw.one(names);
  const second = draw.chance(0.6) ? draw.one(names) : first;
  const repeats = draw.chance(0.12);
  const born_on = `${born - Number(repeats)}-${twoDigits(draw.below(12) + 1)}-${twoDigits(draw.below(28) + 1)}`;
  return {
    ...ids,
    nom: draw.chance(0.1) ? draw.one(twoPartSurnames) : draw.one(surnames),
    prenoms: second === first ? first : `${first} ${second}`,
    sexe: girl ? 'F' : 'M',
    // Some lists come without it, and some parents have no telephone.
    ...(draw.chance(0.96) && { date_naissance: born_on, lieu_naissance: draw.one(towns) }),
    ...(draw.chance(0.85) && { contacts: `07 ${[0, 1, 2, 3].map(() => twoDigits(draw.below(100))).join(' ')}` }),
    ...(draw.chance(0.9) && { matricule: `${draw.below(90_000_000) + 10_000_000}${draw.one(['A', 'F', 'K', 'T'])}` }),
    ordre: index + 1,
    scolarite_classe: repeats ? 2 : 1,
    nationalite: draw.chance(0.93) ? 'IV' : 'ET',
    sans_extrait: draw.chance(0.08) ? 'OUI' : 'NON',
    active: true,
  };
}

/** Half points around what the pupil can do; now and then nothing, where the pupil was absent. */
function yearOfMarks(
  draw: Draw,
  { student_id, classroom_id }: PupilRecord,
  niveau: string,
  annee_scolaire: string,
): MarkRecord[] {
  const ability = 0.3 + draw.fraction() * 0.6;
  return evaluationNamesForLevel(niveau).flatMap((type_evaluation) =>
    Object.entries(subjectTotalsFor(niveau, type_evaluation) ?? {}).flatMap(([discipline, bareme]) => {
      if (draw.chance(0.03)) return [];
      const share = Math.min(1, Math.max(0, ability + (draw.fraction() - 0.5) * 0.4));
      const note_obtenue = Math.round(share * bareme * 2) / 2;
      const place = { student_id, classroom_id, annee_scolaire, niveau, type_evaluation, discipline };
      return [{ ...place, note_obtenue, bareme, statut: 'SAISIE' as const }];
    }),
  );
}
