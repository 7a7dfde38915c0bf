import type { PupilEvaluationRow } from '../../core/classResults';
import type { PupilResultDocument } from './documentData';
import { formatDecimalComma, rankText } from './resultTexts';

export function pupilResultOf({ results, pupilId }: PupilResultDocument): PupilEvaluationRow {
  const pupil = results.eleves.find(({ student_id }) => student_id === pupilId);
  if (!pupil) throw new Error(`no results of ${pupilId}`);
  return pupil;
}

export const pupilResultTexts = (
  { head }: PupilResultDocument,
  { moyenne, rang, sexe, observation }: PupilEvaluationRow,
): readonly (readonly [label: string, value: string])[] => [
  [
    'Moyenne',
    `${formatDecimalComma(moyenne.valeur)} / ${head.base}${moyenne.statut === 'COMPLETE' ? '' : ' (incomplète)'}`,
  ],
  ['Rang', rankText(rang, sexe)],
  ['Observation', observation ?? '-'],
];
