import { useState } from 'react';
import { useApp } from '../../../app';
import { useLoaded } from '../../../ui/states/useLoaded';
import { directorStatus } from '../../direction';
import type { Received } from '../../../api/answerForm';
import type { PersonnelSheet, SendingAnswer } from '../../../core/directorAnswers';
import { personnelSheets } from './personnelSheet';

/** The last sending of a sheet, as the backend tells it. */
export type SheetSending = Received<SendingAnswer>;

const type = 'FICHE_PERSONNEL';

/** Where the sheet of a school year stands with the direction. */
export function useSheetSending(annee_scolaire: string) {
  const store = useApp().service(personnelSheets);
  /** Whose sending is told: not whoever's name is being typed. */
  const [person, setPerson] = useState(() => store.read());
  const { api } = useApp().service(directorStatus);
  const { value, failure, retry } = useLoaded(async () => {
    const { envois = [], remplacants = [] } = await api.fetchMySends(person);
    return {
      last: envois.find((one) => one.type === type && one.annee_scolaire === annee_scolaire),
      standIns: remplacants.filter((one) => one.annee_scolaire === annee_scolaire),
    };
  });
  // What was done here since is newer than what was asked at the beginning.
  const [since, setSince] = useState<{ last: SheetSending | undefined }>();
  return {
    state: since ?? value,
    /** It could not be asked whether the sheet was sent. */
    unknown: !since && failure !== undefined,
    askAgain: retry,
    /** Whoever stood in for the teacher, and is in the list from her account. */
    standIns: value?.standIns ?? [],
    async withdrawStandIn({ nom = '', matricule = '' }: Received<PersonnelSheet>): Promise<void> {
      await api.withdrawPersonnelSheet(annee_scolaire, { nom, matricule });
      await retry();
    },
    async send(sheet: PersonnelSheet, classroom_id: string | undefined): Promise<SheetSending> {
      const last = await api.sendToDirection({ type, annee_scolaire, classroom_id, contenu: sheet });
      setPerson(sheet);
      setSince({ last });
      return last;
    },
    async withdraw(): Promise<void> {
      await api.withdrawPersonnelSheet(annee_scolaire, person);
      setSince({ last: undefined });
    },
  };
}
