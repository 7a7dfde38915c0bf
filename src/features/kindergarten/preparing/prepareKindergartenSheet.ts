import type { App } from '../../../app';
import { RuleError } from '../../../core/errors';
import type { JsonMap } from '../../../data/json';
import { routes } from '../../../routes';
import { teacherProfile } from '../../../data/teacherProfile';
import { sheetList } from '../../sheetCopies';
import { receiveSheet } from '../../sheetPreparation';
import type { SheetSource } from '../../sheets';
import type { HomeState, KindergartenHome } from '../home/KindergartenHome';
import { dayText } from '../recordTexts';
import { proposeLesson } from './proposeLesson';
import { deriveSessionDefaults, suggestNextSheetNumber, type SheetChoice } from './sheetChoice';

export const changeSheet = (home: KindergartenHome, changes: Partial<SheetChoice>): void =>
  home.change({ sheet: { ...home.state.value.sheet, ...changes } });

/** Chooses a session, with the lesson, activity, method and duration that go with it. */
export function chooseSession(home: KindergartenHome, sessionId: string): void {
  const { programme, section, discipline, sheet, lessonId } = home.state.value;
  if (!programme) return;
  const found = deriveSessionDefaults(programme, section, discipline, sessionId);
  const isKnown = programme.lessonsOfSectionDiscipline(section, discipline).some(({ id }) => id === found.lessonId);
  home.change({
    lessonId: isKnown ? found.lessonId : lessonId,
    sheet: {
      ...sheet,
      sessionId,
      textIndex: 0,
      activityId: found.activityId,
      methodId: found.methodId,
      minutes: found.minutes ?? sheet.minutes,
      number: sheet.number?.trim() ? sheet.number : undefined,
    },
  });
  proposeLesson(home).catch((failure: unknown) => console.warn(failure)); // the day can be chosen all the same
}

/** Asks the backend for the sheet and shows it; ready for the next session once the teacher comes back. */
export const prepareKindergartenSheet = (home: KindergartenHome): Promise<void> =>
  home.runBusy(async () => {
    const { app } = home;
    const wish = sheetWish(home.state.value, app.service(teacherProfile).currentTeacherProfile.value.school);
    let made = false;
    await app.navigator.open(routes.sheet, { source: kindergartenSheet(app, wish, () => (made = true)) });
    if (!made) return; // the network failed, or the choices are to be changed
    changeSheet(home, { number: undefined, sessionId: undefined, ownDate: false, taughtIn: undefined });
    void app.service(sheetList).refresh(); // the next one is for another lesson
    void home.loadSheets();
    await home.reloadKindergartenRecords();
    void home.receive().catch(() => {}); // the sheet is a record of the class too: from now on without network
  });

const kindergartenSheet = (app: App, wish: JsonMap, onGenerated: () => unknown): SheetSource => ({
  isGenerated: true,
  load: async () => {
    const body = { device_id: await app.identity.getDeviceId(), ...wish };
    return receiveSheet(app, await app.requests.postJson('/maternelle/fiches/generer', body), onGenerated);
  },
});

function sheetWish(state: HomeState, schoolOfTeacher: string): JsonMap {
  const { section, discipline, lessonId, current, sheet } = state;
  const number = (sheet.number ?? suggestNextSheetNumber(state)).trim();
  const minutes = sheet.minutes.trim();
  if (!number || !/^\d+$/.test(minutes) || Number(minutes) === 0)
    throw new RuleError('Indiquez le N° de fiche et la durée en minutes.');
  const school = (current?.schoolName || schoolOfTeacher).trim();
  return {
    choix: {
      niveau: section,
      discipline,
      lecon_id: lessonId,
      seance_id: sheet.sessionId,
      activite_id: sheet.activityId,
      methode_id: sheet.methodId,
    },
    champs_entete: {
      Date: dayText(sheet.date),
      NumeroFiche: number,
      Duree: `${minutes} min`,
      Semaine: sheet.week.trim(),
    },
    ...(sheet.taughtIn && { creneau: sheet.taughtIn.name, heure: sheet.taughtIn.start }),
    ...(sheet.textIndex > 0 && { texte: sheet.textIndex }),
    school_id: current?.schoolId,
    classroom_id: current?.record.classroom_id,
    ...(school && { ecole: school }),
  };
}
