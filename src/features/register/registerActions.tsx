/*
 * Turns taps on the register's screen into sheets, confirmations and messages around one
 * RegisterEntry, which holds the state and does the writing. An action reads `entry.view.value`,
 * asks the teacher what is needed, then calls the entry. A register in that view is not changed in
 * place: one read before a sheet opens still shows the old state afterwards, and what the entry
 * has done must be read from the view again.
 */
import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { frenchDayInYear, type YearMonth } from '../../core/days';
import { RuleError } from '../../core/errors';
import { capitalizeFirst } from '../../core/names';
import { confirm } from '../../ui/ConfirmDialog';
import { pickDate } from '../../ui/dates/pickers';
import type { RouteInside } from '../../ui/navigation/useRoute';
import { showHelp } from '../help';
import { classHub, classesInUse, classLabel } from '../schools';
import { PupilDaySheet, type PupilDay } from './day/PupilDaySheet';
import type { RegisterEntry } from './registerEntry';
import { absenceKey, type ClosedDayType, type RegisterAbsence } from '../../data/attendanceRegister';
import { absenceAt, absenceKindOf, callOn } from './registerModel';

const help = [
  "Choisissez le jour, puis touchez les élèves absents le matin ou l'après-midi. Une case vide signifie : aucune absence.",
  "Validez l'appel une fois les absences notées : tant qu'il n'est pas validé, l'écran d'accueil le rappelle.",
  'Pour justifier une absence, touchez sa case et cochez « Absence justifiée », ou appuyez longuement dessus.',
  'Un jour férié ou de vacances ne compte pas : touchez la date du jour, ou celle de sa colonne dans « Vue du mois ».',
  "Un appel validé par erreur se retire : touchez la date du jour, puis « Retirer l'appel ».",
  'Le bilan des absences du mois et les élèves à surveiller se consultent dans le même écran ; tout fonctionne sans connexion.',
];

/** What a tap does on the register's screen. The same for as long as it is open, so that rows are drawn once. */
export function registerActions(app: App, entry: RegisterEntry, schoolClass: ActiveClass) {
  const { navigator, platform } = app;
  /** A rule that refuses is told, and nothing changes. */
  const telling = async (work: () => Promise<unknown>): Promise<void> => {
    try {
      // Without this await, a refusal from an async `work` would arrive after the try block has
      // ended and miss the catch.
      await work();
    } catch (refusal) {
      // A failure that is no rule goes on to whoever awaits the action, instead of being shown as
      // if the teacher had broken a rule.
      if (!(refusal instanceof RuleError)) throw refusal;
      navigator.showTimedMessage(refusal.message);
    }
  };
  const takeBackCall = async (day: Day): Promise<void> => {
    const question = {
      title: `Retirer l'appel du ${frenchDayInYear(day)} ?`,
      text: "Ce jour ne comptera plus, comme si l'appel n'avait pas été fait. Les absences notées restent.",
      yes: "Retirer l'appel",
      danger: true,
    };
    // 'aucun' removes the day from `calls` and leaves the absences alone, as the question
    // promises.
    if (await confirm(navigator, question)) await entry.setCall(day, 'aucun');
  };
  /** Who notes an absence of a day that was forgotten says nothing yet about the others. */
  const askForOthers = async (day: Day): Promise<void> => {
    const werePresent = await confirm(navigator, {
      title: 'Les autres élèves étaient présents ?',
      text: `L'appel du ${frenchDayInYear(day)} n'était pas fait. « Oui » : ils comptent comme présents, sauf les absents que vous noterez encore. « Non » : seule cette absence est notée.`,
      yes: 'Oui',
      no: 'Non',
    });
    // By now setAbsence has noted the day as 'commencé'. « Non » must therefore remove that call
    // again; the absence itself stays.
    await entry.setCall(day, werePresent ? 'validé' : 'aucun');
  };
  return {
    editPupilDay: (pupilId: string, day: Day) =>
      telling(async () => {
        const { register } = entry.view.value;
        const absence = absenceAt(register, pupilId, day);
        const [kind, justified] = [absenceKindOf(absence), absence?.justified ?? false];
        const chosen = await navigator.show<PupilDay>(
          <PupilDaySheet
            pupil={register.pupils.get(pupilId)!}
            detail={entry.view.value.namesakes.get(pupilId)}
            day={day}
            isToday={day === platform.clock.today()}
            kind={kind}
            justified={justified}
          />,
        );
        // The sheet was closed without a choice, or the cell is as it was: going on would write
        // the register for nothing.
        if (!chosen || (chosen.kind === kind && chosen.justified === justified)) return;
        const wasCalled = callOn(register, day) !== 'aucun';
        await entry.setAbsence(pupilId, day, chosen.kind, chosen.justified);
        // `register` still holds the state before the change, so the view is read again. Where the
        // phone could not keep the absence, the entry has put the old call back and no question
        // follows.
        const isCalled = callOn(entry.view.value.register, day) !== 'aucun';
        // Noting an absence on the 5th when today is the 6th takes the day from 'aucun' to
        // 'commencé' and asks. The same tap on the 5th itself does not ask: that call can still be
        // under way.
        if (isCalled && !wasCalled && day < platform.clock.today()) await askForOthers(day);
      }),

    toggleCellJustification: async (pupilId: string, day: Day): Promise<void> => {
      const tell = (text: string) => navigator.messages.show({ text, about: absenceKey(pupilId, day) });
      // The entry throws on an empty cell and this action does not run inside `telling`, so the
      // case is answered here first.
      if (!absenceAt(entry.view.value.register, pupilId, day))
        return tell("Saisissez d'abord une absence pour la justifier");
      const justified = await entry.toggleJustification(pupilId, day);
      // undefined means the change could not be kept, which the entry has already told. false is a
      // real answer: the justification was taken away.
      if (justified !== undefined) tell(justified ? 'Absence marquée justifiée' : 'Justification retirée');
    },

    validateSelectedDay: async (day: Day): Promise<void> => {
      const { register } = entry.view.value;
      // callOn gives 'commencé' for a validated day on which a pupil is still uncalled, so «
      // Annuler » may go back to that state.
      const before = callOn(register, day);
      // On false the entry has already restored the earlier call and shown a message, so nothing
      // is announced as validated.
      if (!(await entry.setCall(day, 'validé'))) return;
      const takeBack = () => {
        const { absences } = entry.view.value.register;
        // Looks in the register from before the validation, while `absences` above is read when «
        // Annuler » is touched.
        const announced = ({ pupilId }: RegisterAbsence) => absenceKindOf(absenceAt(register, pupilId, day));
        // who was noted absent since has begun the call
        const isBegun = [...absences.values()].some(
          (absence) => absence.day === day && absenceKindOf(absence) !== announced(absence),
        );
        // Example: the day was 'aucun', is validated, then a pupil is noted absent for the
        // morning. Going back to 'aucun' would lose the call which that absence began, so the day
        // becomes 'commencé'. Without such an absence, or with an earlier call, `before` is put
        // back.
        return entry.setCall(day, before === 'aucun' && isBegun ? 'commencé' : before);
      };
      // it may still stand over the call of another class
      const { entries = [] } = app.service(classHub).state.value.classes ?? {};
      const today = platform.clock.today();
      const isOneOfSeveral = classesInUse(entries, today).length > 1;
      const called = `appel du ${frenchDayInYear(day)} validé.`;
      // After the class label and its colon the sentence goes on in lower case; alone, it needs a
      // capital.
      const text = isOneOfSeveral ? `${classLabel(schoolClass, entries, today)} : ${called}` : capitalizeFirst(called);
      navigator.showTimedMessage(text, { label: 'Annuler', run: takeBack });
    },
    takeBackCall,
    reopen: (day: Day) => telling(() => entry.applyDayType(day, 'rouvrir')),

    /** From the date of a day. */
    openDayTypeSheet: (day: Day) =>
      telling(async () => {
        const { DayTypeSheet } = await import('./month/DayTypeSheet');
        const { register } = entry.view.value;
        const chosen = await navigator.show<ClosedDayType | 'rouvrir' | 'sansAppel'>(
          <DayTypeSheet day={day} closed={register.closedDays.has(day)} called={callOn(register, day) !== 'aucun'} />,
        );
        // 'sansAppel' is no day type and goes through the confirmation above. The other answers,
        // 'rouvrir' included, go to the entry, which first opens a closed day before giving it
        // another type.
        if (chosen === 'sansAppel') await takeBackCall(day);
        else if (chosen) await entry.applyDayType(day, chosen);
      }),

    // The bounds are read at the tap, because openedRegisters may replace `entry.year` while the
    // same entry stays in use.
    pickDayToShow: (initial: Day): Promise<Day | undefined> =>
      pickDate(navigator, {
        first: entry.year.firstDay,
        last: entry.year.lastDay,
        initial,
        today: platform.clock.today(),
        help: 'Jour à consulter',
      }),

    openRegisterPupils: async (): Promise<void> => {
      const { RegisterPupilsSheet } = await import('./pupils/RegisterPupilsSheet');
      await navigator.show(<RegisterPupilsSheet entry={entry} classId={schoolClass.classId} />);
    },

    openMonthSummary: async (month: YearMonth): Promise<void> => {
      const { RegisterPresenceSheet } = await import('./figures/RegisterPresenceSheet');
      await navigator.show(<RegisterPresenceSheet entry={entry} month={month} />);
    },

    print: async (month: YearMonth, route: RouteInside): Promise<void> => {
      // Loaded before the view is read, so that a change made while the import runs is still
      // printed.
      const { printRegisterMonth } = await import('./document/printRegisterMonth');
      const { register, namesakes } = entry.view.value;
      await printRegisterMonth(app, { schoolClass, register, namesakes, month }, route);
    },

    showHelp: () => showHelp(navigator, { title: "Registre d'appel", steps: help }),
  };
}
export type RegisterActions = ReturnType<typeof registerActions>;
