import { useState } from 'react';
import { useApp } from '../../../app';
import { mapsIn } from '../../../data/json';
import { useLoaded } from '../../../ui/states/useLoaded';
import { directorStatus } from '../../direction';
import type { PersonnelSheet } from './personnelSheet';

/** The last sending of a sheet, as the backend tells it. */
export interface SheetSending {
  readonly type?: string;
  readonly annee_scolaire?: string;
  readonly envoye_le?: string;
  readonly etablissement?: string;
}

const type = 'FICHE_PERSONNEL';

/** Where the sheet of a school year stands with the direction. */
export function useSheetSending(annee_scolaire: string) {
  const { api } = useApp().service(directorStatus);
  const { value, failure, retry } = useLoaded(async () => {
    const { envois } = await api.fetchMySends();
    const all = mapsIn(envois) as readonly Partial<SheetSending>[];
    return { last: all.find((one) => one.type === type && one.annee_scolaire === annee_scolaire) };
  });
  // What was done here since is newer than what was asked at the beginning.
  const [since, setSince] = useState<{ last: SheetSending | undefined }>();
  return {
    state: since ?? value,
    /** It could not be asked whether the sheet was sent. */
    unknown: !since && failure !== undefined,
    askAgain: retry,
    async send(sheet: PersonnelSheet): Promise<SheetSending> {
      const last: SheetSending = await api.sendToDirection({ type, annee_scolaire, contenu: sheet });
      setSince({ last });
      return last;
    },
    async withdraw(): Promise<void> {
      await api.withdrawPersonnelSheet(annee_scolaire);
      setSince({ last: undefined });
    },
  };
}
