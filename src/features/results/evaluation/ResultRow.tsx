import { memo } from 'react';
import { RankedRow } from '../../../ui/lists/RankedRow';
import type { PupilEvaluationRow } from '../../marks';
import { pupilFullName } from '../../pupils';
import { formatDecimalComma } from '../../reportCards';
import { resultLine } from './evaluationResults';

interface ResultRowProps {
  pupil: PupilEvaluationRow;
  onTap: (pupil: PupilEvaluationRow) => unknown;
}

export const ResultRow = memo(function ResultRow({ pupil, onTap }: ResultRowProps) {
  return (
    <RankedRow
      rank={pupil.rang?.rang}
      name={pupilFullName(pupil)}
      detail={resultLine(pupil)}
      value={formatDecimalComma(pupil.moyenne.valeur, '–')}
      onTap={() => onTap(pupil)}
    />
  );
});
