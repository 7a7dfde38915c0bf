/*
 * Shows what was observed in a kindergarten class: a count, then one row per child, or a sentence
 * that says why no names are shared. The flat list of observations goes through `byChild`, which
 * groups it with the latest first. The first entry of a group therefore gives the row its name and
 * its last date, and a tap opens a sheet with the whole group.
 */
import type { Received } from '../../../api/answerForm';
import type { ClassResultsAnswer, SeenObservation } from '../../../core/directorAnswers';
import { compareTexts } from '../../../core/compareTexts';
import { formatShortDate } from '../../../core/days';
import { counted } from '../../../core/numbers';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { TapArea } from '../../../ui/cards/TapArea';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { appreciationLabel, removedPupil } from '../../kindergarten';
import { FreshnessLine, type DirectorFetchResult } from '../../direction';
import { pupilFullName } from '../../pupils';
import css from './results.module.css';

type Observation = Received<SeenObservation>;

/** A kindergarten class: what was observed, without marks or ranks, child by child. */
export function ObservedClass({ answer }: { answer: DirectorFetchResult<Received<ClassResultsAnswer>> }) {
  const { navigator } = useRoute();
  // The count comes from the backend and not from the list, so it is still shown where
  // `observations` is missing. A missing list brings up the sentence about sharing; an empty one
  // shows neither sentence nor rows.
  const { nombre_observations = 0, nominatif, observations, derniere_synchro } = answer.data;
  return (
    <>
      <FreshnessLine answer={answer} classesUntil={derniere_synchro} />
      <SectionCard title="Suivi qualitatif préscolaire">
        <p>{`${counted(nombre_observations, 'observation synchronisée')}, sans note ni classement.`}</p>
        {!observations && (
          <p className="body-text">
            {nominatif === true
              ? "L'enseignant n'a pas encore accepté le partage de ses observations."
              : "Le partage nominatif n'est pas autorisé par l'enseignant."}
          </p>
        )}
        {byChild(observations ?? []).map((own) => (
          <TapArea key={keyOf(own[0]!)} onTap={() => navigator.show(<ObservedChild observations={own} />)}>
            <span className={css.child}>
              <span className="text-column">
                <strong className={css.name}>{nameOf(own[0]!)}</strong>
                <span className="body-text">
                  {joined(counted(own.length, 'observation'), dayOf(own[0]!) && `la dernière le ${dayOf(own[0]!)}`)}
                </span>
              </span>
              <ChevronIcon />
            </span>
          </TapArea>
        ))}
      </SectionCard>
    </>
  );
}

/**
 * Takes one group from `byChild`, which holds at least one observation; `observations[0]!` relies
 * on that.
 */
const ObservedChild = ({ observations }: { observations: readonly Observation[] }) => (
  <Sheet label={nameOf(observations[0]!)}>
    <h2 className="title">{nameOf(observations[0]!)}</h2>
    <ul>
      {observations.map((one, index) => (
        <li key={index} className={css.observation}>
          <strong className={css.name}>{joined(dayOf(one), one.donnees?.critere)}</strong>
          <span className="body-text">
            {frenchSpaces(joined(one.donnees?.fait_observe, appreciationLabel(one.donnees?.appreciation)))}
          </span>
        </li>
      ))}
    </ul>
  </Sheet>
);

/** In the order of their names; of each child the latest first. */
export function byChild(observations: readonly Observation[]): readonly (readonly Observation[])[] {
  const children = new Map<string, Observation[]>();
  // Dates are compared as text, which gives the right order as long as they are written year
  // first. An observation without a date counts as '' and comes last.
  const latestFirst = observations.toSorted((one, other) =>
    (other.donnees?.date ?? '').localeCompare(one.donnees?.date ?? ''),
  );
  // Appending in sorted order keeps the latest first within each child, so this must run after the
  // sort.
  for (const one of latestFirst) children.set(keyOf(one), [...(children.get(keyOf(one)) ?? []), one]);
  return [...children.values()].toSorted(([one], [other]) => compareTexts(nameOf(one!), nameOf(other!)));
}

const nameOf = ({ eleve }: Observation) => pupilFullName(eleve ?? {}) || removedPupil;
/**
 * Without a reference the name has to tell the children apart.
 */
const keyOf = (one: Observation) => String(one.eleve_ref || nameOf(one));
/**
 * An absent date stays falsy, so that `joined` can leave it out.
 */
const dayOf = ({ donnees }: Observation) => donnees?.date && formatShortDate(donnees.date);
/**
 * Empty parts go before joining: a date with a null criterion gives the date alone, without a
 * loose dot.
 */
const joined = (...parts: (string | null | undefined)[]) => parts.filter(Boolean).join(' · ');
