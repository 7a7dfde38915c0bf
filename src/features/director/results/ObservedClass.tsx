import type { Received } from '../../../api/answerForm';
import type { ClassResultsAnswer } from '../../../core/directorAnswers';
import { formatShortDate } from '../../../core/days';
import { counted } from '../../../core/numbers';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { appreciationLabel } from '../../kindergarten';
import { FreshnessLine, type DirectorFetchResult } from '../../direction';
import { pupilFullName } from '../../pupils';
import css from './results.module.css';

/** A kindergarten class: what was observed, without marks or ranks. */
export function ObservedClass({ answer }: { answer: DirectorFetchResult<Received<ClassResultsAnswer>> }) {
  const { nombre_observations = 0, nominatif, observations = [], derniere_synchro } = answer.data;
  return (
    <>
      <FreshnessLine answer={answer} classesUntil={derniere_synchro} />
      <SectionCard title="Suivi qualitatif préscolaire">
        <p>{`${counted(nombre_observations, 'observation synchronisée')}, sans note ni classement.`}</p>
        {nominatif !== true && <p className="body-text">Le partage nominatif n'est pas autorisé par l'enseignant.</p>}
        <ul>
          {observations.map(({ eleve, donnees }, index) => (
            <li key={index} className={css.observation}>
              <strong className={css.name}>{pupilFullName(eleve ?? {})}</strong>
              <span className="body-text">
                {joined(donnees?.date && formatShortDate(donnees.date), donnees?.critere)}
              </span>
              <span className="body-text">
                {frenchSpaces(joined(donnees?.fait_observe, appreciationLabel(donnees?.appreciation)))}
              </span>
            </li>
          ))}
        </ul>
      </SectionCard>
    </>
  );
}

const joined = (...parts: (string | null | undefined)[]) => parts.filter(Boolean).join(' · ');
