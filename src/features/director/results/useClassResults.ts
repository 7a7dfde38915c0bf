import { useState } from 'react';
import type { ClassEntry } from '../classes/classEntry';
import { useDirectorAnswer } from '../../direction';
import type { ClassResultsAnswer } from './classResults';

const year = { type_evaluation: 'ANNUEL', libelle: 'Résultats annuels (MGA)' };

/** The results of one period. While they load, and where they don't come, no others are shown. */
export function useClassResults(establishment: string, entry: ClassEntry, period: string) {
  const attachment = String(entry.rattachement_id);
  // Kept apart: the choice of the period stays while another one loads, or fails to.
  const [offered, setOffered] = useState<readonly unknown[]>(() =>
    entry.derniere_periode ? [entry.derniere_periode, year] : [year],
  );
  const { value, failure, reload } = useDirectorAnswer<ClassResultsAnswer>(
    establishment,
    `resultats|${attachment}|${period}`,
    (api) => api.fetchClassResults(attachment, period),
  );
  const known = value?.data.evaluations_disponibles;
  if (known && known !== offered) setOffered(known);
  return { answer: value, failure, offered, reload };
}
