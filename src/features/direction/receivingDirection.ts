import type { App } from '../../app';
import { schoolYearOf, type SchoolYear } from '../../core/schoolYears';
import { classHub } from '../schools';
import { directorStatus } from './directorStatus';

/**
 * To whom goes what is sent for a school year, as a question tells it. By name where the phone knows it: last year's
 * class may still belong to a school that the teacher has left.
 */
export async function receivingDirection(app: App, year: SchoolYear): Promise<string> {
  const kept = await app.service(directorStatus).keptState();
  const { directeur, mes_rattachements = [] } = kept?.data ?? {};
  const { entries } = await app.service(classHub).classes();
  const isOfYear = (id: string | undefined) =>
    entries.some(({ record, schoolYear }) => record.classroom_id === id && schoolYearOf(schoolYear) === year);
  const [latest] = mes_rattachements
    .filter(({ statut, classroom_id }) => statut === 'ACTIF' && isOfYear(classroom_id))
    .toSorted((one, other) => (other.demande_le ?? '').localeCompare(one.demande_le ?? ''));
  const name = directeur?.etablissement?.nom ?? latest?.etablissement;
  return `la direction de votre établissement${name ? ` « ${name} »` : ''}`;
}
