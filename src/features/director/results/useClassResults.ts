import { useState } from 'react';
import { useApp } from '../../../app';
import type { ClassEntry } from '../classes/classEntry';
import { directorStatus } from '../kept/directorStatus';
import { useDirectorAnswer } from '../kept/useDirectorAnswer';
import type { ClassResultsAnswer } from './classResults';

const year = { type_evaluation: 'ANNUEL', libelle: 'Résultats annuels (MGA)' };

/** The results of one period. While they load, and where they don't come, no others are shown. */
export function useClassResults(establishment: string, entry: ClassEntry, period: string) {
  const attachment = String(entry.rattachement_id);
  const status = useApp().service(directorStatus);
  // Kept apart: the choice of the period stays while another one loads, or fails to.
  const [offered, setOffered] = useState<readonly unknown[]>(() =>
    entry.derniere_periode ? [entry.derniere_periode, year] : [year],
  );
  const entryName = `resultats|${attachment}|${period}`;
  const load = async () => {
    const answer = await status.loadWithCache<ClassResultsAnswer>(establishment, entryName, (api) =>
      api.fetchClassResults(attachment, period),
    );
    setOffered(answer.data.evaluations_disponibles ?? []);
    return answer;
  };
  const kept = () => status.keptAnswer<ClassResultsAnswer>(establishment, entryName);
  const { value, error, loading, reload } = useDirectorAnswer(load, period, kept);
  return { answer: loading || error !== undefined ? undefined : value, error, offered, reload };
}
