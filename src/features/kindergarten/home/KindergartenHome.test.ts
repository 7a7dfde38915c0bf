/*
 * Checks the state that KindergartenHome publishes, against a simulated phone and backend holding
 * a GS class. Several tests start two operations without awaiting the first, because the rules at
 * stake concern answers that arrive after the teacher has moved on. Others write to the store, the
 * preferences or the backend first, then look at what loading makes of it.
 */
import { expect, test } from 'vitest';
import type { SheetRecord } from '../../../../backend/data/model';
import { seededRandom } from '../../../platform/simulated/seededRandom';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { firstAccount, keepSchool, sampleSchool } from '../../../../backend/sample/sampleSchool';
import { kindergartenRecords } from '../../../data/moduleRecords/moduleRecords';
import type { RecordStore } from '../../../data/moduleRecords/recordStore';
import { classHub } from '../../schools';
import { begunSheet } from '../preparing/begunSheet';
import { keepObservations } from '../observations/keepObservations';
import { visibleObservations } from '../observations/observation';
import { sheetCopies } from '../../sheetCopies';
import { KindergartenHome } from './KindergartenHome';

/**
 * Stores the discipline before the home is loaded, since `load` reads that preference to choose
 * among the programme's disciplines. The empty options leave section and discipline to be worked
 * out, and `() => true` keeps the screen open throughout.
 */
async function openHome(discipline = 'MATH') {
  const { app, backend, phone, place, pupils } = await phoneWithClass({ level: 'GS' });
  await phone.preferences.setText('maternelle_discipline', discipline);
  const home = new KindergartenHome(app, {}, () => true);
  await home.load();
  return { backend, phone, home, place, pupils };
}

// The discipline asked for goes before the stored one: with MATH in the preferences, 'Francais'
// still gives FR, found by name rather than code. 'LATIN' matches nothing, so the initial FR
// stays.
test('opens the class that the teacher has, in the discipline of last time', async () => {
  const { home, place, pupils } = await openHome();
  expect(home.state.value).toMatchObject({
    section: 'GS',
    discipline: 'MATH',
    current: { schoolId: place.schoolId },
    records: [],
  });
  expect(home.state.value.pupils).toHaveLength(pupils.length);
  const forLesson = new KindergartenHome(home.app, { discipline: 'Francais' }, () => true);
  await forLesson.load();
  expect(forLesson.state.value.discipline).toBe('FR');
  expect((await openHome('LATIN')).home.state.value.discipline).toBe('FR');
});

// A reload compares section and class with those it started from, and drops its records if either
// has changed.
test('records that come for a class chosen before are not shown', async () => {
  const { home, place } = await openHome();
  const { store } = home.state.value as { store: RecordStore };
  const donnees = { niveau: 'GS' };
  await store.edit((records) =>
    records.createRecord({ type: 'journal', school_id: place.schoolId, classroom_id: place.classId, donnees }),
  );
  // Each state change after subscribing adds one length. `chooseSection` has already emptied the
  // records by then, so the single 0 is the PS reading; a late GS reading let through would add a
  // 1.
  const shown: number[] = [];
  // Not awaited: it must have started for GS before the section changes on the next line.
  const late = home.reloadKindergartenRecords();
  const chosen = home.chooseSection('PS');
  const stop = home.state.subscribe(() => shown.push(home.state.value.records.length));
  await Promise.all([late, chosen]);
  stop();
  expect(shown).toEqual([0]);
  expect(home.state.value).toMatchObject({ current: undefined, pupils: [] });
  await home.chooseSection('GS');
  expect(home.state.value.records).toHaveLength(1);
});

// The home is opened for MS and GS is chosen during loading: `load` sees that the section is no
// longer the one it began with, and looks for a class of GS instead.
test('a section chosen while the classes are read stays, and nothing is called empty before it is read', async () => {
  const { app, place } = await phoneWithClass({ level: 'GS' });
  const store = await app.service(kindergartenRecords).open();
  const donnees = { niveau: 'GS' };
  await store.edit((records) =>
    records.createRecord({ type: 'journal', school_id: place.schoolId, classroom_id: place.classId, donnees }),
  );
  const home = new KindergartenHome(app, { section: 'MS' }, () => true);
  // Gathers the record counts shown as final for a class. The class has one record, so a 0 here
  // would mean that an unread list had passed for an empty one.
  const counted = new Set<number>();
  home.state.subscribe(() => {
    const { current, recordsRead, records } = home.state.value;
    if (current && recordsRead) counted.add(records.length);
  });
  const loading = home.load();
  await home.chooseSection('GS');
  await loading;
  expect(home.state.value).toMatchObject({ section: 'GS', current: { schoolId: place.schoolId } });
  // Leaving and coming back empties the records again, but `recordsRead` turns false in the same
  // change, so that moment is not counted.
  await home.chooseSection('PS');
  await home.chooseSection('GS');
  expect([...counted]).toEqual([1]);
});

test('a section shows the class of this year until another is chosen, and a preparation that the phone ended is there again', async () => {
  const { app, phone, backend } = await phoneWithClass({ level: 'GS' });
  // A second GS class, of the year before, makes the choice ambiguous. The hub is loaded again
  // below so that it knows of it before the home asks for the classes.
  const last = sampleSchool({ classes: { GS: 2 }, annee_scolaire: '2025-2026', random: seededRandom(2) });
  keepSchool(backend.data, firstAccount(backend.data), last);
  await app.service(classHub).load();
  const home = new KindergartenHome(app, {}, () => true);
  await home.load();
  const { current, classes, discipline } = home.state.value;
  expect([classes.length, current?.schoolYear]).toEqual([2, '2026-2027']);
  await home.chooseSection('PS');
  await home.chooseSection('GS');
  expect(home.state.value.current?.schoolYear).toBe('2026-2027');
  // Chosen by hand, last year's class survives the next `load`, which looks for the chosen
  // `classroom_id` first and falls back on the school year only if it is gone.
  await home.chooseClass(classes.find(({ schoolYear }) => schoolYear === '2025-2026'));
  await home.load('GS'); // pupils were added to it
  expect(home.state.value.current?.schoolYear).toBe('2025-2026');

  const sheet = { ...home.state.value.sheet, sessionId: 'S2', minutes: '25', week: '4' };
  // The day on which the sheet was begun decides about its week: begun today, week 4 comes back;
  // begun on 2026-09-28, the week is left out while lesson, session and minutes return.
  for (const [today, week] of [
    [home.today, '4'],
    ['2026-09-28', undefined],
  ] as const) {
    const begun = begunSheet({ section: 'GS', discipline, lessonId: 'L1', sheet }, today);
    // Must be written before the next home is built, because the constructor reads the begun work
    // and `load` only resumes it.
    await phone.preferences.setText('preparation_maternelle_commencee', JSON.stringify(begun));
    const again = new KindergartenHome(app, {}, () => true);
    await again.load();
    expect(again.state.value).toMatchObject({ lessonId: 'L1', sheet: { sessionId: 'S2', minutes: '25', week } });
  }
});

// `keepObservations` answers with a function that takes back what it has just kept.
test('what was observed by mistake is taken back, a correction by what it corrected', async () => {
  const { home, pupils } = await openHome();
  const common = { niveau: 'GS', discipline: 'MATH', date: '2026-10-05', contexte: 'Atelier' };
  const observed = pupils.slice(0, 2).map(({ student_id }) => ({
    pupilId: student_id,
    observation: { ...common, critere: 'Compte', appreciation: 'acquis' } as const,
  }));
  // Reloads first, so that the answer comes from the store and not from records read before the
  // last change.
  const shown = async () => {
    await home.reloadKindergartenRecords();
    return visibleObservations(home.state.value.records).map(({ donnees }) => donnees['critere']);
  };
  // The inner await keeps both observations, the outer one takes them back at once: nothing may
  // remain.
  await (
    await keepObservations(home, observed)
  )();
  expect(await shown()).toEqual([]);
  await keepObservations(home, observed);
  expect(await shown()).toEqual(['Compte', 'Compte']);
  const [corrected] = visibleObservations(home.state.value.records, observed[0]!.pupilId);
  const observation = { ...observed[0]!.observation, critere: 'Dessine' };
  // Given `corrected`, the new observation stands in for the old one: one pupil shows 'Dessine',
  // the other still 'Compte'. Taking it back makes the corrected one visible again, hence two
  // 'Compte' at the end.
  const takeCorrectionBack = await keepObservations(home, [{ ...observed[0]!, observation, corrected }]);
  expect(new Set(await shown())).toEqual(new Set(['Compte', 'Dessine']));
  await takeCorrectionBack();
  expect(await shown()).toEqual(['Compte', 'Compte']);
});

test('one action at a time, whose failure is told', async () => {
  const { home } = await openHome();
  // Left running on purpose: `runBusy` sets `busy` before it waits for anything, so the second
  // call returns without starting its action. Awaiting this one does not throw, since the failure
  // ends up in `error`.
  const failing = home.runBusy(() => Promise.reject(new Error('Le téléphone est plein.')));
  let began = false;
  await home.runBusy(async () => void (began = true));
  await failing;
  expect(began).toBe(false);
  expect(home.state.value).toMatchObject({ busy: false, error: 'Le téléphone est plein.' });
});

test('the sheets of the class are those that the backend keeps for it', async () => {
  const { backend, phone, home, place } = await openHome();
  const keep = (fiche_id: string, niveau: string, classroom_id: string) =>
    backend.data.sheets.set(fiche_id, {
      ...{ account: firstAccount(backend.data), active: true, contenu: {}, modifications: {}, reglages_images: null },
      record: { fiche_id, niveau, classroom_id } as SheetRecord,
    });
  // Only sheet 1 fits both section and class: 2 belongs to another class, 3 to another level.
  backend.data.transaction(() => {
    keep('1', 'GS', place.classId);
    keep('2', 'GS', 'CLS-autre');
    keep('3', 'CM1', place.classId);
  });
  await home.loadSheets();
  expect(home.state.value).toMatchObject({ serverSheets: [{ fiche_id: '1' }], sheetsFailed: false });
  // « Mes fiches » shows the same list without network
  const copies = await home.app.service(sheetCopies).open();
  // The cached list holds all three, because the home filters its own view after the list is
  // fetched. Polled, so that the copy may be written after `loadSheets` has returned.
  await expect.poll(async () => (await copies.readCachedSheetList())?.sheets).toHaveLength(3);
  phone.offline = true;
  // A failed request clears the list shown before instead of leaving it to look current.
  await home.loadSheets();
  expect(home.state.value).toMatchObject({ serverSheets: undefined, sheetsFailed: true });
});
