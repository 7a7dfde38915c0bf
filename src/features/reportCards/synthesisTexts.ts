/*
 * Supplies the words of the year's synthesis: its title and columns, what the averages lack, and a
 * row of texts for each pupil. Ranks and averages are looked up in the statistics by `student_id`,
 * so a pupil without an entry there still gets a row, with dashes.
 */
import { compositionNamesForLevel } from '../../core/evaluations';
import type { SynthesisDocument } from './documentData';
import {
  averageMade,
  formatDecimalComma,
  formatMarkShort,
  passedOver,
  sortedByRank,
  type PupilOrder,
} from './resultTexts';

export const synthesisTitle = "Synthèse de fin d'année : moyennes générales et rangs";
/**
 * `synthesisRows` must give its texts in this same order, as the two are matched by position
 * alone.
 */
export const synthesisColumns = ['Rang', 'Nom', 'Prénoms', 'Moy. compositions', 'Moy. examens/passage', 'MGA'] as const;
export const orderText = (order: PupilOrder): string =>
  order === 'rang' ? 'Classement par rang' : 'Ordre alphabétique';

/** What the averages of the whole class are made without. */
export const missingForAll = ({ head, statistics }: SynthesisDocument): string | undefined =>
  averageMade(
    passedOver(
      compositionNamesForLevel(head.level),
      (name) => typeof statistics.evolution_par_evaluation[name]?.valeur === 'number',
    ),
  );

/** The texts of each pupil's row, in the order chosen. */
export function synthesisRows({ statistics, pupils, order }: SynthesisDocument): readonly (readonly string[])[] {
  const { classement, resultats_par_eleve } = statistics;
  const rankOf = ({ student_id }: { student_id: string }) => classement[student_id]?.rang;
  // Only the order by rank is made here; for the alphabetical one, the pupils must already come
  // sorted.
  const sorted = order === 'rang' ? sortedByRank(pupils, rankOf) : pupils;
  return sorted.map((pupil) => {
    const year = resultats_par_eleve[pupil.student_id];
    // The fourth column holds the average of the mock examinations or, where there is none, that
    // of the `passage`.
    const averages = [year?.moyenne_compositions, year?.moyenne_examens_blancs ?? year?.moyenne_passage, year?.mga];
    return [
      formatMarkShort(rankOf(pupil)),
      pupil.nom?.trim() ?? '',
      pupil.prenoms?.trim() ?? '',
      ...averages.map((average) => formatDecimalComma(average?.valeur)),
    ];
  });
}
