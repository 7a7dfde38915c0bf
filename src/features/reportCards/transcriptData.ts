import type { Transcript } from '../../core/classResults';
import { compositionNamesForLevel, schoolMonths, subjectDisplayName } from '../../core/evaluations';
import type { TranscriptDocument } from './documentData';
import {
  averageMade,
  finalsOf,
  formatDecimalComma,
  formatMarkShort,
  markBelow,
  notRanked,
  passedOver,
  rankOrYearEnd,
  rankText,
  shortRankText,
} from './resultTexts';

/** The texts of a pupil's year, the same in every format. */
export interface TranscriptTexts {
  readonly evaluations: readonly string[];
  readonly subjects: readonly { readonly name: string; readonly marks: readonly string[] }[];
  readonly averages: readonly string[];
  readonly ranks: readonly string[];
  readonly summary: readonly (readonly [label: string, value: string])[];
  readonly incomplete: string | undefined;
  readonly months: readonly (readonly [month: string, average: string, rank: string, observation: string])[];
  readonly appreciation: string;
}

export function transcriptTexts({ head, pupil, transcript }: TranscriptDocument): TranscriptTexts {
  const { resultats, rangs_evaluations, rang, matieres, notes } = transcript;
  const evaluations = compositionNamesForLevel(head.level);
  const marks = new Map(notes.map((mark) => [`${mark.type_evaluation}|${mark.discipline}`, mark]));
  const outOfBase = (value: number | null | undefined) =>
    typeof value === 'number' ? `${formatDecimalComma(value)} / ${head.base}` : '-';
  const { moyenne_compositions, moyenne_examens_blancs, moyenne_passage, mga } = resultats;
  const last = moyenne_examens_blancs ?? moyenne_passage;
  return {
    evaluations,
    subjects: matieres.map(({ discipline, bareme }) => ({
      name: `${subjectDisplayName(discipline)} (/${formatMarkShort(bareme)})`,
      marks: evaluations.map((evaluation) => {
        const mark = marks.get(`${evaluation}|${discipline}`);
        return markBelow(bareme, mark?.note_obtenue, mark?.bareme);
      }),
    })),
    averages: evaluations.map((evaluation) => formatDecimalComma(resultats.evaluations[evaluation]?.valeur)),
    ranks: evaluations.map((evaluation) => shortRankText(rangs_evaluations[evaluation], pupil.sexe)),
    summary: [
      ['Moyenne des compositions', outOfBase(moyenne_compositions?.valeur)],
      [moyenne_examens_blancs ? 'Moyenne des examens blancs' : 'Composition de passage', outOfBase(last?.valeur)],
      ['Moyenne générale', outOfBase(mga?.valeur)],
      ['Rang annuel', notRanked(transcript, head.level) ?? rankOrYearEnd(rang, mga?.valeur, pupil.sexe)],
    ],
    incomplete: incompleteText(transcript, head.level),
    months: transcript.compositions_mensuelles.map(({ mois, moyenne, rang: rank, observation }) => [
      mois,
      outOfBase(moyenne.valeur),
      rankText(rank, pupil.sexe),
      observation ?? '-',
    ]),
    appreciation: transcript.appreciation.trim(),
  };
}

/** What the averages of a pupil are made without. */
export function incompleteText(transcript: Transcript, level: string): string | undefined {
  const { resultats, notes_manquantes, compositions_mensuelles } = transcript;
  const evaluations = compositionNamesForLevel(level);
  const withAverage = evaluations.filter((name) => typeof resultats.evaluations[name]?.valeur === 'number');
  if (withAverage.length === 0)
    return compositions_mensuelles.length > 0
      ? undefined
      : 'Moyenne non calculable : les notes ne sont pas encore saisies.';
  // Another backend may not tell which marks are missing. Those of a month count in no average of the year.
  const lacking = notes_manquantes ?? withAverage.filter((name) => resultats.evaluations[name]?.statut !== 'COMPLETE');
  return averageMade(leftOut(evaluations, withAverage, lacking, transcript), {
    isIncomplete: withAverage.some((name) => lacking.includes(name)),
  });
}

/**
 * The compositions that an average above is made without: the class has written them and the pupil, who was there
 * before, has no mark; nobody has one, and the class has gone on; or a mock examination is still to come.
 */
function leftOut(
  evaluations: readonly string[],
  withAverage: readonly string[],
  lacking: readonly string[],
  { resultats, compositions_mensuelles: months, notes_manquantes }: Transcript,
): readonly string[] {
  const { mga } = resultats;
  const ordinary = evaluations.length - finalsOf(resultats);
  const first = evaluations.findIndex((name) => withAverage.includes(name));
  // marked in the first months, a pupil was there before the first composition
  const isFromStart = months.some(({ mois }) => schoolMonths.indexOf(mois) < 2);
  const cameLater = !isFromStart && evaluations.slice(0, first).some((name) => lacking.includes(name));
  const ofNobody = notes_manquantes
    ? passedOver(evaluations, (name) => withAverage.includes(name) || lacking.includes(name))
    : [];
  return evaluations.filter(
    (name, index) =>
      (index > first || !cameLater) &&
      !withAverage.includes(name) &&
      (ofNobody.includes(name) || (index < ordinary ? lacking.includes(name) : typeof mga?.valeur === 'number')),
  );
}
