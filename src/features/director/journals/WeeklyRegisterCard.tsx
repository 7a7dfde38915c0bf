/*
 * Shows the attendance figures that came with a weekly journal, or a sentence that there are none.
 * `registerLines` turns the register into plain lines with the class's rate first; the card sets
 * that one in bold and finds the heading of the watched pupils by its text.
 */
import type { Received } from '../../../api/answerForm';
import type { WeeklyRegister } from '../../../core/directorAnswers';
import { counted } from '../../../core/numbers';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { formatRegisterPercent } from '../../direction';
import css from './journals.module.css';

/** Below the head of a weekly journal. */
export function WeeklyRegisterCard({ register }: { register: Received<WeeklyRegister> | null | undefined }) {
  if (!register)
    return (
      <SectionCard title="Registre d'appel">
        <p>L'enseignant n'a pas joint les références du registre pour cette semaine.</p>
      </SectionCard>
    );
  // The rate is there for any register, so the first line is never missing.
  const [rate, ...others] = registerLines(register);
  return (
    <SectionCard title="Registre d'appel de la semaine">
      <strong>{frenchSpaces(rate!)}</strong>
      {others.map((line, index) => (
        <p key={index} className={line === watchedHeading(register) ? css.label : 'body-text'}>
          {frenchSpaces(line)}
        </p>
      ))}
    </SectionCard>
  );
}

/**
 * Serves both to write the heading and to recognise it among the lines, so the two cannot differ.
 */
const watchedHeading = ({ seuil }: Received<WeeklyRegister>) =>
  `Élèves sous ${formatRegisterPercent(seuil)} d'assiduité`;

/**
 * No list in `a_surveiller` means that names are not shared; an empty list means they are, but no
 * pupil is below the threshold, which gives "Aucun.". The line for boys and girls depends on the
 * key being present, not on its value.
 */
export function registerLines(register: Received<WeeklyRegister>): string[] {
  const { taux_classe, taux_garcons, taux_filles, jours_renseignes = 0, jours_ouvres = 0 } = register;
  const watched = register.a_surveiller;
  return [
    `Taux de présence de la classe : ${formatRegisterPercent(taux_classe)}`,
    ...('taux_garcons' in register
      ? [`Garçons : ${formatRegisterPercent(taux_garcons)} · Filles : ${formatRegisterPercent(taux_filles)}`]
      : []),
    `${counted(jours_renseignes, 'jour renseigné')} sur ${jours_ouvres}. Un jour sans appel enregistré n'entre pas dans le calcul.`,
    ...(Array.isArray(watched)
      ? [
          watchedHeading(register),
          ...(watched.length === 0 ? ['Aucun.'] : []),
          ...watched.map(({ nom, assiduite }) => `${nom} : ${formatRegisterPercent(assiduite)}`),
        ]
      : ["L'enseignant n'a pas accepté le partage nominatif : aucun élève n'est listé."]),
  ];
}
