import type { App } from '../../../app';
import { schoolYearOf, type SchoolYear } from '../../../core/schoolYears';
import { directorStatus } from './directorStatus';

/**
 * To whom goes what is sent for a school year, as a question tells it. By name where the phone knows it: last year's
 * class may still belong to a school that the teacher has left.
 */
export async function receivingDirection(app: App, year: SchoolYear): Promise<string> {
  const kept = await app.service(directorStatus).keptState();
  const { directeur, mes_rattachements = [] } = kept?.data ?? {};
  const [latest] = mes_rattachements
    .filter(({ statut, annee_scolaire }) => statut === 'ACTIF' && schoolYearOf(annee_scolaire) === year)
    .toSorted((one, other) => (other.demande_le ?? '').localeCompare(one.demande_le ?? ''));
  const name = directeur?.etablissement.nom ?? latest?.etablissement;
  return `la direction de votre établissement${name ? ` « ${name} »` : ''}`;
}
