/*
 * Changes the choices for a sheet and turns them into a request to the backend. `chooseSession`
 * and `changeSheet` write into the state of the home; `prepareKindergartenSheet` reads that state,
 * builds the wish and opens the sheet page, whose source sends the request. Only after a sheet was
 * really generated are the choices emptied and the records read again.
 */
import type { App } from '../../../app';
import { RuleError } from '../../../core/errors';
import { typedNumber } from '../../../core/numbers';
import type { JsonMap } from '../../../data/json';
import { routes } from '../../../routes';
import { teacherProfile } from '../../../data/teacherProfile';
import { receiveSheet } from '../../sheetPreparation';
import type { SheetSource } from '../../sheets';
import type { HomeState, KindergartenHome } from '../home/KindergartenHome';
import { dayText } from '../recordTexts';
import { deriveSessionDefaults, emptySheet, suggestNextSheetNumber, type SheetChoice } from './sheetChoice';
import type { SheetPlace } from './sheetPlace';

/**
 * The sheet is read from the state at the moment of the call, so two changes in a row add up.
 * `proposed` stands before the changes: touching any choice makes it the teacher's.
 */
export const changeSheet = (home: KindergartenHome, changes: Partial<SheetChoice>): void =>
  home.change({ sheet: { ...home.state.value.sheet, proposed: false, ...changes } });

/**
 * Chooses a session, with the lesson, activity, method and duration that go with it. `proposed`: the plan does, not the
 * teacher.
 */
export function chooseSession(home: KindergartenHome, sessionId: string, proposed = false): void {
  const { programme, section, discipline, sheet, lessonId } = home.state.value;
  if (!programme) return;
  const found = deriveSessionDefaults(programme, section, discipline, sessionId);
  // A lesson that the section and discipline do not list would leave the lesson field without a
  // matching option, so the lesson chosen before is kept.
  const isKnown = programme.lessonsOfSectionDiscipline(section, discipline).some(({ id }) => id === found.lessonId);
  // Duration goes back to undefined so that the one of the plan shows again, and the text to the
  // first. A typed number survives the change of session, but a blank one such as " " becomes
  // undefined and gives way to the suggestion. Week and day stay as they are.
  home.change({
    lessonId: isKnown ? found.lessonId : lessonId,
    sheet: {
      ...sheet,
      proposed,
      sessionId,
      textIndex: 0,
      activityId: found.activityId,
      methodId: found.methodId,
      minutes: undefined,
      number: sheet.number?.trim() ? sheet.number : undefined,
    },
  });
}

/** Asks the backend for the sheet and shows it; ready for the next session once the teacher comes back. */
export const prepareKindergartenSheet = (home: KindergartenHome, place: SheetPlace): Promise<void> =>
  home.runBusy(async () => {
    const { app } = home;
    const { made: before, sheet } = home.state.value;
    // Built before the page opens: a missing number or duration throws here, and no page is shown.
    const wish = sheetWish(home.state.value, place, app.service(teacherProfile).currentTeacherProfile.value.school);
    let made = false;
    await app.navigator.open(routes.sheet, { source: kindergartenSheet(app, wish, () => (made = true)) });
    if (!made) return; // the network failed, or the choices are to be changed
    // The next one of the plan takes its place.
    const known = new Set(before).add(sheet.sessionId!);
    // An undefined lesson is what lets the preparation tab propose again, and `made` now holds the
    // session just done. The set is a copy, so the earlier state is not altered.
    home.change({ made: known, lessonId: undefined, sheet: emptySheet, taughtIn: undefined });
    void home.loadSheets();
    await home.reloadKindergartenRecords();
    void home.receive().catch(() => {}); // the sheet is a record of the class too: from now on without network
  });

const kindergartenSheet = (app: App, wish: JsonMap, onGenerated: () => unknown): SheetSource => ({
  isGenerated: true,
  load: async () => {
    // The wish was fixed before the page opened, so loading again sends the same choices.
    const body = { device_id: await app.identity.getDeviceId(), ...wish };
    return receiveSheet(app, await app.requests.postJson('/maternelle/fiches/generer', body), onGenerated);
  },
});

function sheetWish(
  state: HomeState,
  { date, week, served, minutes: proposed }: SheetPlace,
  schoolOfTeacher: string,
): JsonMap {
  const { section, discipline, lessonId, current, sheet } = state;
  // `??` replaces undefined but not '', so a number or duration that was emptied is refused below,
  // as is a duration of 0.
  const number = (sheet.number ?? suggestNextSheetNumber(state)).trim();
  const minutes = typedNumber(sheet.minutes ?? proposed, { whole: true });
  if (!number || !minutes) throw new RuleError('Indiquez le N° de fiche et la durée en minutes.');
  const [lesson] = served;
  // Counts different dates, not lessons: two groups on Monday and one on Tuesday give 2, and the
  // header reads "30 min par jour, pendant 2 jours" for 30 minutes.
  const days = new Set(served.map((one) => one.date)).size;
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
      Date: dayText(date),
      NumeroFiche: number,
      Duree: days > 1 ? `${minutes} min par jour, pendant ${days} jours` : `${minutes} min`,
      Semaine: (sheet.week ?? week).trim(),
    },
    ...(lesson && { creneau: lesson.name, heure: lesson.start, dernier_jour: served.at(-1)!.date }),
    ...(sheet.textIndex > 0 && { texte: sheet.textIndex }),
    school_id: current?.schoolId,
    classroom_id: current?.record.classroom_id,
    ...(school && { ecole: school }),
  };
}
