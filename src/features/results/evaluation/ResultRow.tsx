/*
 * Turns the results of a pupil into a ranked line with name, details and average, leaving empty
 * details out so that no separator dangles. It is memoised: a row is skipped while its three props
 * stay the same.
 */
import { memo } from 'react';
import { RankedRow } from '../../../ui/lists/RankedRow';
import type { PupilEvaluationRow } from '../../marks';
import { pupilFullName } from '../../pupils';
import { formatDecimalComma } from '../../reportCards';
import { resultLine } from './evaluationResults';

interface ResultRowProps {
  pupil: PupilEvaluationRow;
  /** Of one name with another pupil. */
  born: string | undefined;
  /**
   * Has to keep its identity between renders, or the memo spares nothing.
   */
  onTap: (pupil: PupilEvaluationRow) => unknown;
}

export const ResultRow = memo(function ResultRow({ pupil, born, onTap }: ResultRowProps) {
  return (
    <RankedRow
      rank={pupil.rang?.rang}
      name={pupilFullName(pupil)}
      detail={[born, resultLine(pupil)].filter(Boolean).join(' · ')}
      value={formatDecimalComma(pupil.moyenne.valeur, '–')}
      onTap={() => onTap(pupil)}
    />
  );
});
