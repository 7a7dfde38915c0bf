import type { Received } from '../../../api/answerForm';
import type { ClassEntry } from '../../../core/directorAnswers';
import { useState } from 'react';
import { useDirectorAnswer } from '../../direction';

const year = { type_evaluation: 'ANNUEL', libelle: 'Résultats annuels (MGA)' };

/** The results of one period. While they load, and where they don't come, no others are shown. */
export function useClassResults(establishment: string, entry: Received<ClassEntry>, period: string) {
  const attachment = String(entry.rattachement_id);
  // Kept apart: the choice of the period stays while another one loads, or fails to.
  const [offered, setOffered] = useState<readonly unknown[]>(() =>
    entry.derniere_periode ? [entry.derniere_periode, year] : [year],
  );
  const { value, failure, reload } = useDirectorAnswer(establishment, `resultats|${attachment}|${period}`, (api) =>
    api.fetchClassResults(attachment, period),
  );
  const known = value?.data.evaluations_disponibles;
  if (known && known !== offered) setOffered(known);
  return { answer: value, failure, offered, reload };
}
