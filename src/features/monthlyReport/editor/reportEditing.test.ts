/*
 * Checks how an editor that is open, or was left, shares a report with the store and a simulated
 * backend. `openedBefore` starts from a begun report that has since changed on the backend,
 * `openedAgain` from a month that is not begun and whose proposal has grown meanwhile. The tests
 * type through `write`, let the store load or send, and compare the editor's content with what the
 * phone or the backend holds. The editor's pauses are passed by moving the phone's clock by hand.
 */
import { expect, test } from 'vitest';
import {
  directorWithReports,
  filledReport,
  reportedMonth as month,
  writeElsewhere,
} from '../../../../testing/directorWithReports';
import { attachClasses } from '../../../../backend/sample/sampleDirection';
import { keepSchool, sampleSchool } from '../../../../backend/sample/sampleSchool';
import { seededRandom } from '../../../platform/simulated/seededRandom';
import { reportStatusLabel } from '../store/loadResult';
import { openReport, type ReportEditing } from './reportEditing';

/**
 * The order matters: the first load puts 'Ouvert' on the phone, and only then does the backend get
 * 'Plus récent'. `openReport` can thus show the kept text while its own request is still
 * unanswered. `end` is what `begin` returns, and leaves the editor.
 */
async function openedBefore() {
  const given = await directorWithReports();
  const { app, backend, store } = given;
  writeElsewhere(backend, filledReport('Ouvert'));
  await store.loadMonthlyReport(month);
  writeElsewhere(backend, filledReport('Plus récent'));
  const editing = await openReport(app, store, month);
  return { ...given, editing, end: editing.begin() };
}
const bilanOf = ({ content }: ReportEditing) => content.value.conclusion.bilan;
/**
 * Builds a new content object for each edit. The editor compares objects by identity to tell
 * whether its content was touched while a request was under way.
 */
const write = (editing: ReportEditing, bilan: string) =>
  editing.change((content) => ({ ...content, conclusion: { ...content.conclusion, bilan } }));

test('a report known to the phone opens at once; a newer one takes the place of an untouched content', async () => {
  const { store, editing } = await openedBefore();
  expect(bilanOf(editing)).toBe('Ouvert');
  await store.loadMonthlyReport(month);
  expect(bilanOf(editing)).toBe('Plus récent');
  // The content now stands on the newer revision, so saving this edit gives a plain draft and no
  // conflict.
  write(editing, 'Complété');
  expect(reportStatusLabel(await editing.save())).toBe('Brouillon');
});

test('what was typed meanwhile stays, and is a conflict with the newer report', async () => {
  const { store, editing, end } = await openedBefore();
  write(editing, 'Écrit ici');
  await store.loadMonthlyReport(month);
  expect(bilanOf(editing)).toBe('Écrit ici');
  end(); // before the pause is over
  // Leaving stored the text with the revision of 'Ouvert', which the backend has passed since. The
  // send must end in a conflict that still holds the typed text.
  const { conflict, content } = await store.sendLocalCopy(month);
  expect([conflict?.code, content.conclusion.bilan]).toEqual(['CONFLIT_REVISION', 'Écrit ici']);
});

test('what « Annuler » puts back goes into the report as it stands, though its editor was left', async () => {
  const { app, store, editing, end } = await openedBefore();
  await store.loadMonthlyReport(month);
  write(editing, 'Écrit ici');
  end();
  await store.sendLocalCopy(month);
  // `editing` is closed by now, so the edit goes through `store.changeLater`. `change` returns no
  // promise to wait for, hence the polling.
  write(editing, 'Remis');
  await expect.poll(() => store.keptReport(month).content.conclusion.bilan).toBe('Remis');
  expect(reportStatusLabel(await store.sendLocalCopy(month))).toBe('Brouillon');
  const again = await openReport(app, store, month);
  again.begin();
  write(editing, 'Remis encore');
  // Read without waiting: an edit made through the closed editor must show at once in the one that
  // is open.
  expect(bilanOf(again)).toBe('Remis encore');

  await again.finalise();
  write(again, 'Remis trop tard');
  expect(bilanOf(again)).toBe('Remis encore');
  expect(app.navigator.messages.current.value?.text).toMatch(/^Rapport finalisé/);
});

test('an open editor gets what the backend proposes for a month begun without it', async () => {
  const { app, phone, backend, school, store } = await directorWithReports();
  keepSchool(backend.data, 'teacher', sampleSchool({ classes: { CM1: 6 } }));
  attachClasses(backend.data, school, 'teacher');
  phone.offline = true;
  const editing = await openReport(app, store, month);
  editing.begin();
  write(editing, 'Écrit ici');
  phone.offline = false;
  await store.loadMonthlyReport(month); // by the list behind it
  expect([bilanOf(editing), editing.content.value.classes]).toMatchObject(['Écrit ici', [{ nom: 'CM1 A' }]]);
});

/** A month that was opened before the second class was attached, opened again over a slow network. */
async function openedAgain() {
  const given = await directorWithReports();
  const { app, phone, backend, school, store } = given;
  const attach = (level: string, random = seededRandom(1)) => {
    keepSchool(backend.data, level, sampleSchool({ classes: { [level]: 6 }, random }));
    attachClasses(backend.data, school, level);
  };
  attach('CM1');
  await store.loadMonthlyReport(month);
  attach('CM2', seededRandom(9));
  let answer = () => {};
  const late = new Promise<void>((resolve) => (answer = resolve));
  backend.trouble.once((handle) => late.then(handle), 'GET /directeur/rapport-mensuel');
  const opening = openReport(app, store, month);
  // A month that is not begun waits up to 400 ms for the backend. With the request held back until
  // `answer` is called, the clock wins that race, and the editor opens on what the phone kept: CM1
  // without CM2.
  await phone.clock.advance(400);
  const editing = await opening;
  editing.begin();
  const classes = () => editing.content.value.classes.map(({ nom }) => nom);
  expect(classes()).toEqual(['CM1 A']);
  return { editing, answer, classes };
}

test('a newer proposal takes the place of one that nobody has touched', async () => {
  const { answer, classes } = await openedAgain();
  answer();
  await expect.poll(classes).toEqual(['CM1 A', 'CM2 A']);
});

test('a report that was begun from an earlier proposal follows the lists, and keeps what was typed and removed', async () => {
  const { editing, answer } = await openedAgain();
  write(editing, 'Écrit ici');
  // Empties the staff lines by hand. The late answer may add the line of CM2, but must not bring
  // back that of CM1.
  editing.change((content) => ({ ...content, personnel: { ...content.personnel, lignes: [] } }));
  answer();
  const lines = () => editing.content.value.effectifs.lignes;
  await expect.poll(() => lines().at(-1)).toMatchObject({ niveau: 'CM2', garcons: expect.any(Number) });
  expect([bilanOf(editing), editing.content.value.personnel.lignes]).toMatchObject(['Écrit ici', [{ cours: 'CM2' }]]);
});

test('text written on after a sending behind the editor is no conflict with it', async () => {
  const { phone, store, backend, editing } = await openedBefore();
  await store.loadMonthlyReport(month);
  for (const bilan of ['Un', 'Deux']) {
    write(editing, bilan);
    // Typed text is stored after 700 ms, so each round leaves one report to send. After 'Un' the
    // editor has to take over the revision that the sending gave; 'Deux' would otherwise be stored
    // on an outdated one and meet a conflict.
    await phone.clock.advance(700);
    expect(await store.sendPendingReports()).toBe(1);
  }
  expect(backend.data.monthlyReports.all().map(({ contenu }) => contenu.conclusion.bilan)).toEqual(['Deux']);
  expect(reportStatusLabel(editing.state.value.result)).toBe('Brouillon');
});
