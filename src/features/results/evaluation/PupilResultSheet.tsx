import { subjectDisplayName } from '../../../core/evaluations';
import { Sheet } from '../../../ui/Sheet';
import type { EvaluationResults, PupilEvaluationRow } from '../../marks';
import { pupilFullName } from '../../pupils';
import { formatDecimalComma, formatMarkShort } from '../../reportCards';
import { rankOnScreen } from '../averages';
import css from './PupilResultSheet.module.css';

interface PupilResultSheetProps {
  results: EvaluationResults;
  pupil: PupilEvaluationRow;
  base: number;
}

/** The result of one pupil, subject by subject. */
export function PupilResultSheet({ results, pupil, base }: PupilResultSheetProps) {
  const { notes, moyenne, total, total_bareme, observation, rang, sexe } = pupil;
  const known = typeof moyenne.valeur === 'number';
  const rank = rankOnScreen(rang, sexe) ?? (sexe === 'F' ? 'Non classée' : 'Non classé');
  return (
    <Sheet>
      <div className={css.sheet}>
        <header>
          <h2 className={css.name}>{pupilFullName(pupil)}</h2>
          <p className="body-text">{results.libelle ?? results.type_evaluation}</p>
        </header>
        <dl className={css.marks}>
          {results.matieres.map(({ discipline, bareme }) => (
            <div key={discipline}>
              <dt>{subjectDisplayName(discipline)}</dt>
              <dd>
                {notes[discipline] === undefined
                  ? '–'
                  : `${formatMarkShort(notes[discipline])} / ${formatMarkShort(bareme)}`}
              </dd>
            </div>
          ))}
          <div className={css.total}>
            <dt>Total</dt>
            <dd>{total === null ? '–' : `${formatMarkShort(total)} / ${formatMarkShort(total_bareme)}`}</dd>
          </div>
        </dl>
        <p className={css.summary}>
          <span>
            Moyenne : {formatDecimalComma(moyenne.valeur, '–')} / {base}
            {known && moyenne.statut !== 'COMPLETE' && ' (incomplète)'}
          </span>
          {'   ·   '}
          <span>Rang : {rank}</span>
        </p>
        {observation && <p>Observation : {observation}</p>}
      </div>
    </Sheet>
  );
}
