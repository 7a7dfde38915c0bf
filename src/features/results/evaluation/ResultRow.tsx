import { memo } from 'react';
import { useTap } from '../../../ui/useTap';
import type { PupilEvaluationRow } from '../../marks';
import { pupilFullName } from '../../pupils';
import { formatDecimalComma } from '../../reportCards';
import { resultLine } from './evaluationResults';
import css from './ResultRow.module.css';

interface ResultRowProps {
  pupil: PupilEvaluationRow;
  onTap: (pupil: PupilEvaluationRow) => unknown;
}

export const ResultRow = memo(function ResultRow({ pupil, onTap }: ResultRowProps) {
  return (
    <li className={css.row}>
      <button type="button" className={css.open} onClick={useTap(() => onTap(pupil))}>
        <span className={css.rank}>{pupil.rang?.rang ?? '–'}</span>
        <span className={css.texts}>
          <span className={css.name}>{pupilFullName(pupil)}</span>
          <span className="body-text">{resultLine(pupil)}</span>
        </span>
        <span className={css.average}>{formatDecimalComma(pupil.moyenne.valeur, '–')}</span>
      </button>
    </li>
  );
});
