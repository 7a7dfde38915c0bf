import { useCallback, useEffect, useState } from 'react';
import { useApp } from '../../app';
import { listSchools } from '../../data/client/schoolData';
import { useNotifier } from '../../ui/navigator';
import { activeClass, activeSchool } from '../schools';

export interface SchoolSpace {
  /** In place of the school's name, or the name itself. */
  readonly title: string;
  readonly year: string;
  /** The same for a row, where the year stands beside the name. */
  readonly line: string;
  readonly status: 'loading' | 'failed' | 'ready';
  readonly load: () => Promise<void>;
}

/** The school in use, as the phone knows it at once and the backend a little later. */
export function useSchoolSpace(): SchoolSpace {
  const app = useApp();
  const service = app.service(activeSchool);
  const schools = useNotifier(service.schools);
  const active = useNotifier(service.current);
  const held = useNotifier(app.service(activeClass).activeClassNotifier);
  const [asked, setAsked] = useState<SchoolSpace['status']>('loading');

  const load = useCallback(
    () =>
      service
        .refreshActiveSchool()
        // No school, or none that could be had?
        .then(() => service.schools.value.length > 0 || listSchools(app.api).then(yes, no))
        .then((known) => setAsked(known ? 'ready' : 'failed')),
    [app, service],
  );
  useEffect(() => void load(), [load]);

  const status = schools.length > 0 ? 'ready' : asked;
  const given = { status, load };
  if (status !== 'ready') {
    const title = status === 'loading' ? 'Chargement…' : 'Indisponible hors connexion';
    return { ...given, title, line: title, year: '' };
  }
  const name = active?.nom.trim();
  // The school keeps the year in which it was added.
  const year = (held?.schoolId === active?.school_id && held?.schoolYear) || (active?.annee_scolaire.trim() ?? '');
  if (name) return { ...given, title: name, year, line: [name, year].filter(Boolean).join(' · ') };
  const none = schools.length === 0 && 'Aucune école enregistrée';
  return { ...given, title: none || 'Établissement non défini', year, line: none || 'Non défini' };
}
const yes = () => true;
const no = () => false;
