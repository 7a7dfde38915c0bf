/*
 * Follows one teacher with two phones, and a director, across three school years, once with the
 * new calendar published and once without. `world` holds the single backend and the current date;
 * phones are started anew from what they kept whenever the date moves. The steps build on each
 * other: classes, attachments and journals made early are checked again later, so moving one
 * changes what the following expectations see.
 */
import { expect, test } from 'vitest';
import { attachClasses, keepDirection, keepJournal } from '../backend/sample/sampleDirection';
import { firstAccount, keepSchool, sampleSchool } from '../backend/sample/sampleSchool';
import { DirectorApi } from '../src/api/directorApi';
import type { App } from '../src/app';
import type { Clock, Day } from '../src/core/clock';
import type { Level } from '../src/core/levels';
import { loadSchools } from '../src/data/client/schoolData';
import { defaultCalendar, schoolCalendar } from '../src/features/calendar';
import { directionOfClass, directorStatus } from '../src/features/direction';
import { journalSubmissions } from '../src/features/journal/direction/submissions';
import { teacherProfile } from '../src/data/teacherProfile';
import { plannedWeeks } from '../src/features/programme';
import { callOfDay } from '../src/features/register';
import { editRecords } from '../src/features/remediation/module/moduleContext';
import { openClassModule } from '../src/features/remediation/module/openModule';
import { loadWeeklyProgramming } from '../src/features/remediation/programming/loadWeeklyProgramming';
import { loadClassConfig, saveClassConfig } from '../src/features/remediation/records/classConfiguration';
import { buildRegisterPrintModel } from '../src/features/register/document/printModel';
import { openedRegisters } from '../src/features/register/registerEntry';
import { activeClass, classHub, makeClass } from '../src/features/schools';
import { seededRandom } from '../src/platform/simulated/seededRandom';
import { SimulatedClock } from '../src/platform/simulated/simulatedClock';
import { joinAccount, takeAccount } from './secondPhone';
import { startServices } from './startServices';
import { testBackend } from './testBackend';

/**
 * With no terms or holidays, school weeks simply count on from the return on Monday 13 September
 * 2027.
 */
const nextCalendar = {
  ...defaultCalendar,
  '2027-2028': {
    ...defaultCalendar['2026-2027']!,
    annee: '2027-2028',
    rentree: '2027-09-13',
    trimestres: [],
    conges: [],
  },
};

/** A world whose date can be set. Each phone is started anew on that day, with all that it has kept. */
function world() {
  // Replaced by `on`, not advanced. The backend reads it through `time` and so follows at once,
  // but a phone keeps the clock it was started with until it is restarted.
  let clock = new SimulatedClock('2027-06-14T08:00:00');
  const time: Clock = {
    now: () => clock.now(),
    today: () => clock.today(),
    after: (...given) => clock.after(...given),
    every: (...given) => clock.every(...given),
  };
  const backend = testBackend({ clock: time });
  const restart = (kept?: ReturnType<typeof startServices>['kept']) => startServices(backend, kept, clock);
  return {
    backend,
    restart,
    on: (day: Day): void => {
      clock = new SimulatedClock(`${day}T08:00:00`);
    },
    /** The phone is taken out of the pocket: its account opens on it, and it reads the lists. */
    wake: async ({ kept }: Pick<ReturnType<typeof startServices>, 'kept'>) => {
      const phone = restart(kept);
      // Only the phone that took the account last is answered, so this must come before the lists
      // are loaded.
      await takeAccount(phone.app);
      await phone.app.service(classHub).load();
      return phone;
    },
  };
}
/**
 * The level is fixed to suit the calls that want a CM1, so checks on the held class compare its
 * name and year instead.
 */
const heldClass = (app: App) => ({
  ...app.service(activeClass).activeClassNotifier.value!,
  level: 'CM1' as Level & 'CM1',
});
/** Opens the programming of remediation, which fills the weeks to come: the days and school weeks of its sessions. */
async function remediationDays(app: App, classId: string): Promise<readonly (readonly [Day, number | null])[]> {
  const context = await openClassModule(app, classId);
  // A configuration is saved only when the class has none. Reopening the module later therefore
  // keeps the first start date, which lets June's sessions be compared again in October.
  if (!(await loadClassConfig(context)))
    await editRecords(context, (editing) =>
      saveClassConfig(editing, { start: app.platform.clock.today(), schoolReturn: undefined }),
    );
  const { sessions } = await loadWeeklyProgramming(app, context, 'lecture');
  // A missing school week becomes null, giving `toEqual` one form to compare, such as
  // `['2027-10-05', null]`.
  return sessions.map(({ donnees: { date, semaine_scolaire } }) => [date!, semaine_scolaire ?? null]);
}
const week = (monday: Day) => ({ ...{ level: 'CM1', week: 3, revision: false, columns: [], days: [] }, monday });

test.each([
  ['with the new calendar', nextCalendar],
  ['before a new calendar is published', defaultCalendar],
])('a teacher changes school and a director stays, from June 2027 to October 2028, %s', async (_, calendar) => {
  const { backend, on, restart, wake } = world();
  const { data } = backend;

  // June 2027: a CM1 of the first school, with a call, a visaed journal and the 28th week of the programme.
  let first = restart();
  // The first load creates the teacher's account, which `firstAccount` needs.
  await loadSchools(first.app.api);
  const teacher = firstAccount(data);
  keepSchool(data, teacher, sampleSchool({ classes: { CM1: 3 } }));
  const left = keepDirection(data, 'left', { nom: 'EPP Ancienne' });
  const [oldAttachment] = attachClasses(data, left, teacher);
  keepJournal(data, oldAttachment!, { statut: 'VISE' });
  await first.app.service(teacherProfile).saveTeacherProfileFields({ schoolYear: '2026-2027' });
  // The school was written straight into the backend, so the phone has to wake to receive it.
  // `wake` returns a new application, hence the reassignment.
  first = await wake(first);
  const old = heldClass(first.app);
  expect(old).toMatchObject({ name: 'CM1 A', schoolYear: '2026-2027' });
  const register = first.app.service(openedRegisters)(old);
  await register.load();
  await register.setCall('2027-06-14', 'validé');
  await first.app.service(plannedWeeks).keep('journal', old, 28);
  const lastRemediation = await remediationDays(first.app, old.classId);
  expect(lastRemediation).toHaveLength(6);

  // July: the second phone prepares the class of the next year; nothing changes yet.
  on('2027-07-12');
  let second = restart();
  await joinAccount(second.app, first.app);
  second = await wake(second);
  const { schoolId } = old;
  await makeClass(second.app, { schoolId, niveau: 'CM1', nom: 'CM1 A', annee_scolaire: '2027-2028' });
  // Sends the new class to the backend, from where the first phone will get it in October.
  await second.app.sync.requestSync();
  // Making a class for a coming year does not make it the active one while the current year is
  // still 2026-2027.
  expect(heldClass(second.app).schoolYear).toBe('2026-2027');

  // October: the new class is attached to the school of another direction, which has a class of last year as well.
  on('2027-10-05');
  backend.content = { ...backend.content, calendar };
  const joined = restart();
  await loadSchools(joined.app.api);
  // The load by the third phone created an account besides the teacher's; it becomes the
  // director's, and the same phone reads the dashboards below.
  const director = [...data.accounts.entries()].map(([id]) => id).find((id) => id !== teacher)!;
  const school = keepDirection(data, director, { nom: 'EPP Nouvelle', classes_declarees: 1 });
  keepSchool(data, 'colleague', sampleSchool({ classes: { CE1: 6 }, random: seededRandom(9) }));
  const [lastYears] = attachClasses(data, school, 'colleague');
  // This attaches all of the teacher's classes, last year's included, and so overwrites the
  // attachment to the old school.
  attachClasses(data, school, teacher, { demande_le: '2027-09-20T08:00:00.000Z' });
  // Puts the old class back under its first school. Without this it would count among last year's
  // classes of the new one.
  data.transaction(() => data.attachments.set(oldAttachment!.id, oldAttachment!));

  for (const waking of [first, second]) {
    const { app } = await wake(waking);
    const held = heldClass(app);
    expect(held).toMatchObject({ name: 'CM1 A', schoolYear: '2027-2028' });
    // The new class starts with nothing from the old: June's call does not count for it, and week
    // 28 of the programme was kept under the other class.
    expect(await callOfDay(app, held, '2027-10-05')).toBe('à faire');
    expect(app.service(plannedWeeks).lastProgrammeWeek(held)).toBeUndefined();
    app.service(schoolCalendar).current();
    const published = calendar === nextCalendar;
    // The calendar may arrive after `current()` has returned, so the published case polls until
    // the year is there.
    await expect.poll(() => !!app.service(schoolCalendar).ofYear(held.schoolYear)).toBe(published);
    // 5 October is 22 days after the return of 13 September: three full weeks have passed, so it
    // falls in week 4. Without a calendar for the year the session is still planned, but has no
    // week number.
    expect((await remediationDays(app, held.classId))[0]).toEqual(['2027-10-05', published ? 4 : null]);
    const attached = directionOfClass((await app.service(directorStatus).fetchState())?.data, held.classId)!;
    expect(attached.establishment).toBe('EPP Nouvelle');
    const journals = app.service(journalSubmissions);
    // The first phone finds no journal for the week and submits one; the second, waking
    // afterwards, already sees it.
    expect((await journals.load(attached.id, 3))?.lundi).toBe(waking === first ? undefined : '2027-10-04');
    await journals.submit(attached.id, week('2027-10-04'), { known: undefined, register: null });
    const sent = await new DirectorApi(app.requests).sendDocument({
      ...{ categorie: 'liste_classe', titre: 'Liste de classe — CM1 A', reference: held.classId, format: 'PDF' },
      ...{ nom_fichier: 'liste.pdf', annee_scolaire: held.schoolYear, classroom_id: held.classId, octets: 'QQ==' },
    });
    expect(sent['etablissement']).toBe('EPP Nouvelle');
  }
  // Both phones submitted the same Monday, yet one record exists for it, so the second submission
  // did not add a duplicate.
  expect(data.journals.all().map(({ statut, lundi }) => [statut, lundi])).toEqual([
    ['VISE', '2026-10-05'],
    ['SOUMIS', '2027-10-04'],
  ]);

  // Last year's class stays readable: whoever goes back to it is left there, with its register.
  first = await wake(first);
  expect(first.app.service(teacherProfile).currentTeacherProfile.value.schoolYear).toBe('2027-2028');
  await first.app.service(activeClass).setActiveClass(old);
  // Waking again shows that the choice of the old class survives a restart and is not replaced by
  // the newer one.
  first = await wake(first);
  expect(heldClass(first.app).schoolYear).toBe('2026-2027');
  const kept = first.app.service(openedRegisters)(old);
  await kept.load();
  const june = buildRegisterPrintModel(kept.view.value.register, '2027-06', '2027-06-30');
  expect(june.days.find(({ date }) => date === '2027-06-14')!.state).toBe('renseigne');
  // Compares dates and week numbers with June's, so reopening the old class must neither move its
  // sessions nor add any.
  expect(await remediationDays(first.app, old.classId)).toEqual(lastRemediation);

  // The director of the new school counts this year's class, and can still read last year's.
  const api = new DirectorApi(joined.app.requests);
  // One journal awaits a visa: the one submitted for 4 October. The other is already visaed and
  // belongs to the old school.
  expect(await api.fetchState()).toMatchObject({
    directeur: { etablissement: { annee_scolaire: '2027-2028' }, journaux_a_viser: 1 },
  });
  // Two attachments point to this school, but the colleague's class is of 2026-2027, so only the
  // teacher's new class counts.
  expect(await api.fetchDashboard()).toMatchObject({ nb_classes: 1, couverture: { classes_rattachees: 1 } });
  const lastYear = await api.fetchDashboard({ year: '2026-2027' });
  // Only the CE1 appears, because the teacher's CM1 of that year was returned to its former
  // school.
  expect(lastYear).toMatchObject({ par_niveau: [{ niveau: 'CE1', effectif: 6 }], annees: ['2027-2028', '2026-2027'] });
  expect(await api.fetchJournals()).toMatchObject({ semaines: [{ lundi: '2027-10-04', non_soumis: 0 }] });
  expect(await api.fetchClassResults(String(lastYears!.id), 'ANNUEL')).toMatchObject({ donnees_disponibles: true });

  // October 2028: the year of the profile and of the direction have moved on; the class follows once there is one.
  on('2028-10-03');
  first = await wake(first);
  expect(first.app.service(teacherProfile).currentTeacherProfile.value.schoolYear).toBe('2028-2029');
  // The held class is still that of 2027-2028, so a day in October 2028 has no call to make,
  // unlike the `à faire` of the year before.
  expect(await callOfDay(first.app, heldClass(first.app), '2028-10-03')).toBe('aucun');
  await makeClass(first.app, { schoolId, niveau: 'CM2', nom: 'CM2 A', annee_scolaire: '2028-2029' });
  // This time the class belongs to the current year and becomes active at once, without a restart.
  expect(heldClass(first.app)).toMatchObject({ name: 'CM2 A', schoolYear: '2028-2029' });
  await first.app.sync.requestSync();
  // The second phone last ran in October 2027, so it can know the CM2 only through the sync just
  // above.
  expect(heldClass((await wake(second)).app)).toMatchObject({ name: 'CM2 A', schoolYear: '2028-2029' });
});
