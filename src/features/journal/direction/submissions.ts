import { DirectorApi } from '../../../api/directorApi';
import type { App } from '../../../app';
import type { WeeklyRegister } from '../../../core/directorAnswers';
import { isJsonMap, readJsonMap } from '../../../data/json';
import { journalWeekToJson, type JournalWeekDocument } from '../journalWeek';
import { readSubmission, type JournalSubmission } from './submission';

/** `app.service(journalSubmissions)`: the weeks that were sent to a direction; the last answer is kept for offline. */
export const journalSubmissions = ({ requests, platform: { texts } }: App) => {
  const api = new DirectorApi(requests);
  const keyOf = (attachment: string, week: number) => `journal_direction_v1::${attachment}::${week}`;
  return {
    /** Nothing where the week was never sent. */
    async load(attachment: string, week: number): Promise<JournalSubmission | undefined> {
      const key = keyOf(attachment, week);
      const { soumission } = await api.fetchMyJournalSubmission(attachment, week);
      // That the week was never sent is an answer too.
      void texts.write(key, JSON.stringify(isJsonMap(soumission) ? soumission : {}));
      return readSubmission(soumission);
    },
    kept: async (attachment: string, week: number): Promise<JournalSubmission | undefined> =>
      readSubmission(readJsonMap(await texts.read(keyOf(attachment, week)))),
    /** `known`: what the direction had when the week was last read, or nothing. Where it has another one now, it refuses. */
    async submit(
      attachment: string,
      week: JournalWeekDocument,
      { known, register }: { known: JournalSubmission | undefined; register: WeeklyRegister | null },
    ): Promise<void> {
      if (!week.monday) throw new Error('a week is sent with its date');
      const contenu = journalWeekToJson(week);
      const answer = await api.submitJournal({
        ...{ rattachement_id: attachment, semaine: week.week, lundi: week.monday },
        ...{ contenu, registre: register, connu: known ? { id: known.id, statut: known.statut } : null },
      });
      // Until the direction is asked again, offline too, the week is known as sent.
      const told = isJsonMap(answer['soumission']) ? answer['soumission'] : answer;
      const sent = { statut: 'SOUMIS', lundi: week.monday, ...told, contenu };
      void texts.write(keyOf(attachment, week.week), JSON.stringify(sent));
    },
  };
};
