/*
 * Drives the sheet form against a simulated backend, from the choice of a level to the body of the
 * generation request. Most tests make choices on a form, or let `startForm` make them, and then
 * read the state, the header texts or the preparation kept on the phone. Failures and delays are
 * queued on the backend just before the question they are to hit. The tables towards the end check
 * the helpers for titles, remediation and missing items directly, without a form.
 */
import { expect, test } from 'vitest';
import { slow, unreachable } from '../../../../backend/http/trouble';
import { startServices } from '../../../../testing/startServices';
import { testBackend } from '../../../../testing/testBackend';
import { SimulatedClock } from '../../../platform/simulated/simulatedClock';
import { allowedSheetTypes, buildGenerationRequestBody } from '../choices/sheetChoices';
import { emptyHeader, headerTexts, propose, startAnew, written } from './headerFields';
import { guidance, missingItems, missingText } from './missingItems';
import { placesOfRemediation, pnapasDiscipline } from './pnapasRows';
import { matchLessonTitle } from './programmeLesson';
import { loadPreparation } from './savedPreparation';
import { SheetGeneratorForm } from './SheetGeneratorForm';
import { startForm } from './startForm';

/**
 * The backend runs on the returned clock, so a delayed answer arrives once a test advances it.
 * `now` is a function because each change replaces the state object: a state read earlier keeps
 * its old values. The form has no class, so an answered model is not remembered for later forms.
 */
function openForm() {
  const clock = new SimulatedClock();
  const backend = testBackend({ clock });
  const { app, phone, kept } = startServices(backend);
  const form = new SheetGeneratorForm(app);
  return { clock, backend, app, phone, kept, form, now: () => form.state.value };
}

test('from the level to the session, and the preparation is there again later', async () => {
  const { app, phone, form, now } = openForm();
  await form.selectLevel('CM1');
  await form.selectDiscipline('Francais');
  // Nobody selected this model: the backend named a single one, and `selectDiscipline` chose it
  // before its promise resolved.
  expect(now().choices.model).toBe('A_CM1_CM2');
  await form.selectSubSubject('Lecture');
  const [lesson] = now().lessons;
  await form.selectLesson(lesson!.title);
  // With more than one session none is chosen automatically, so the duration and the sheet number,
  // which come from the session, are missing too. The week is not, since `weekOf` falls back on
  // that of the lesson.
  expect(now().sessions.length).toBeGreaterThan(1);
  expect(missingItems(now())).toEqual(['la séance', 'la durée', 'la date', 'le N° de fiche']);
  form.selectSession('2');
  expect(headerTexts(now().header)).toEqual({ Duree: '45 min', Semaine: lesson!.week, NumeroFiche: '2' });
  expect(guidance(now())).toBe('Renseignez la date pour générer la fiche.');
  form.changeHeader({ ...now().header, date: written('2026-10-08', now().header.date) });
  expect(loadPreparation(phone)).toMatchObject({ seance: '2', date: '2026-10-08' });
  form.changeHeader({ ...now().header, sheetNumber: written('7', now().header.sheetNumber) });
  // The level is already chosen and nothing failed, so this must return before `#choose`, which
  // would clear everything down to the session.
  await form.selectLevel('CM1');
  expect(now().choices.session).toBe('2');

  // A second form starts empty and has to reach the same choices from the kept preparation alone,
  // including the sheet number 7 that was typed over the proposed 2.
  const begun = loadPreparation(phone)!;
  const next = new SheetGeneratorForm(app);
  await startForm(app, next, 'CM1', { begun });
  expect(next.state.value.choices).toEqual(now().choices);
  expect(headerTexts(next.state.value.header)).toEqual(headerTexts(now().header));
});

test('each session of a poem has its own week, and what was typed for one sheet ends with it', async () => {
  const { app, form, now } = openForm();
  const poem = { level: 'CM1', discipline: 'POÉSIE', lesson: 'La nuit de la tortue', references: [] } as const;
  expect(await startForm(app, form, 'CM1', { lesson: poem })).toBe('found');
  form.selectSession('2');
  const { header } = now();
  // The week of the session goes before that of the lesson, so it moves from 14 to 15 when session
  // 3 is chosen below.
  expect(header.week.text).toBe('14');
  form.changeHeader({
    ...header,
    date: written('2027-01-08', header.date),
    sheetNumber: written('40', header.sheetNumber),
  });
  // Ends what was typed for this sheet: the date is gone afterwards, and the number 40 no longer
  // holds back the 3 that session 3 proposes.
  form.sheetMade();
  form.selectSession('3');
  expect(headerTexts(now().header)).toEqual({ Duree: '30 min', Semaine: '15', NumeroFiche: '3' });
});

test('opening the form, or failing to go on with it, keeps what was begun', async () => {
  const before = openForm();
  await before.form.selectLevel('CM1');
  await before.form.selectDiscipline('EDHC');
  const begun = loadPreparation(before.phone);
  expect(begun).toMatchObject({ niveau: 'CM1', discipline: 'EDHC' });
  // The phone's storage is carried over but the app is new, so the disciplines have to be fetched
  // again and the queued failure is really met.
  const { app, phone } = startServices(before.backend, before.kept); // which knows no lists yet
  before.backend.trouble.once(unreachable, 'GET /disciplines');
  // Three starts that must not overwrite what is kept: one cut by the failure, one without a
  // preparation, and one at CE1, for which the CM1 preparation does not fit and a message says so.
  await startForm(app, new SheetGeneratorForm(app), 'CM1', { begun });
  await startForm(app, new SheetGeneratorForm(app), 'CM1', {});
  await startForm(app, new SheetGeneratorForm(app), 'CE1', { begun });
  expect(loadPreparation(phone)).toEqual(begun);
  expect(app.navigator.messages.offered.value?.text).toContain('Cette préparation concerne le CM1.');
});

test('a lesson of the programme makes its own choices, as far as they are certain', async () => {
  const { app, form, now } = openForm();
  const histoire = { level: 'CM1', discipline: 'HISTOIRE', week: 1, references: [] } as const;
  const lesson = "Les grandes périodes de l'histoire";
  expect(await startForm(app, form, 'CM1', { lesson: { ...histoire, lesson } })).toBe('found');
  expect(now()).toMatchObject({ choices: { lesson, session: '1' }, header: { week: { text: '1' } } });
  const strokes = { level: 'CP1', discipline: 'Graphisme', lesson: 'Les traits penchés', references: [] } as const;
  expect(await startForm(app, new SheetGeneratorForm(app), 'CP1', { lesson: strokes })).toBe('found');
  const unknown = new SheetGeneratorForm(app);
  // An unknown lesson stops the search, but the discipline found on the way stays chosen, so the
  // teacher can go on from there.
  expect(await startForm(app, unknown, 'CM1', { lesson: { ...histoire, lesson: 'Les dinosaures' } })).toBe('notFound');
  expect(unknown.state.value.choices).toMatchObject({ discipline: 'Histoire' });
});

// The cuts fall on the first list, on the model and on the sessions, the last question of the
// chain. As the failure occurs once, the second start on the same form gets through: choosing the
// same level again while a failure is set repeats the failed question.
test.each(['GET /disciplines', 'POST /generation/resolve', 'GET /seances'])(
  'a start that was cut at %s goes on to the lesson',
  async (cut) => {
    const { backend, app, form, now } = openForm();
    const lesson = "Les grandes périodes de l'histoire";
    const wanted = { lesson: { level: 'CM1', discipline: 'HISTOIRE', references: [], lesson } } as const;
    backend.trouble.once(unreachable, cut);
    await startForm(app, form, 'CM1', wanted);
    expect(now()).toMatchObject({ interrupted: true });
    expect(await startForm(app, form, 'CM1', wanted)).toBe('found');
    expect(now()).toMatchObject({ choices: { lesson, session: '1' }, failure: undefined });
  },
);

test('a lesson whose model only the teacher knows is found once that is told, unless another discipline was chosen', async () => {
  const { app, form, now } = openForm();
  const lesson = {
    level: 'CE2',
    discipline: 'Mathématiques',
    lesson: 'Les triangles particuliers',
    references: [],
  } as const;
  // Runs three times on the same form with the same lesson, so the results differ only by what the
  // teacher chose in between.
  const start = () => startForm(app, form, 'CE2', { lesson });
  expect(await start()).toBe('asksModel');
  await form.selectModel('B_PNAPAS');
  expect(await start()).toBe('found');
  expect(now().choices).toMatchObject({ model: 'B_PNAPAS', lesson: lesson.lesson });
  // A new discipline clears the model, which has to be told again. The start then leaves Francais
  // in place instead of going back to the discipline of the lesson.
  await form.selectDiscipline('Francais');
  await form.selectModel('B_PNAPAS');
  expect(await start()).toBe('notFound');
  expect(now().choices.discipline).toBe('Francais');

  // Only the label of the sub-subject is given, not its code, so it has to be looked up in the
  // list, which arrives after the model is told.
  const begun = { niveau: 'CE2', discipline: 'Francais', sousMatiereLibelle: 'Lecture' };
  const ofSlot = new SheetGeneratorForm(app);
  expect(await startForm(app, ofSlot, 'CE2', { begun })).toBe('asksModel');
  await ofSlot.selectModel('B_PNAPAS');
  await startForm(app, ofSlot, 'CE2', { begun });
  // The same model must change nothing; going through `#choose` would empty the sub-subject and
  // the lessons expected below.
  await ofSlot.selectModel('B_PNAPAS'); // touched once more
  expect(ofSlot.state.value.choices.subSubject).toBe('Lecture');
  expect(ofSlot.state.value.lessons).not.toEqual([]);
  const grammar = { niveau: 'CM1', discipline: 'Francais', sousMatiereLibelle: 'Grammaire' };
  const ofGrammar = new SheetGeneratorForm(app);
  await startForm(app, ofGrammar, 'CM1', { begun: grammar });
  // The label and the code may differ: Grammaire is found in a part that the programme lists under
  // another code.
  expect(ofGrammar.state.value.choices.subSubject).toBe('Exploitation_de_texte_2');
});

test('a class has one answer to how it is taught, which can be changed', async () => {
  const { app } = openForm();
  // Opens a new form each time, so a model can only be carried over by the preferences, under a
  // key made of the class. Both options must stay in `models` even after an answer, or it could
  // not be changed.
  const modelOf = async (classId: string, discipline: string, answer?: string) => {
    const form = new SheetGeneratorForm(app, classId);
    await form.selectLevel('CE2');
    await form.selectDiscipline(discipline);
    if (answer) await form.selectModel(answer);
    expect(form.state.value.models).toHaveLength(2);
    return form.state.value.choices.model;
  };
  expect(await modelOf('A', 'Francais')).toBeUndefined();
  await modelOf('A', 'Francais', 'B_PNAPAS');
  // Answered for Francais, valid for Mathematiques: the key holds no discipline. The later answer
  // replaces it for both, while class B still has none.
  expect(await modelOf('A', 'Mathematiques')).toBe('B_PNAPAS');
  await modelOf('A', 'Mathematiques', 'A_CM1_CM2');
  expect([await modelOf('A', 'Francais'), await modelOf('B', 'Francais')]).toEqual(['A_CM1_CM2', undefined]);
});

test('what failed is asked again, and a late answer never fills the lists of another choice', async () => {
  const { clock, backend, form, now } = openForm();
  await form.selectLevel('CM1');
  backend.trouble.once(unreachable, 'POST /generation/resolve');
  await form.selectDiscipline('EPS');
  expect(now()).toMatchObject({ loading: undefined, lessons: [] });
  expect(now().failure).toContain('Pas de connexion Internet');
  // Repeats the question together with what follows its answer, so the model is chosen and the
  // lists are loaded down to the lessons, not just the failure removed.
  await form.retry();
  expect(now()).toMatchObject({ failure: undefined });
  expect(now().lessons.length).toBeGreaterThan(0);

  const [lesson, other] = now().lessons;
  await form.selectLesson(lesson!.title, { session: '1' });
  expect(headerTexts(now().header)).not.toEqual({});
  backend.trouble.once(unreachable, 'GET /seances');
  // The header is started anew before the sessions are asked, so even when that fails the values
  // of the former lesson do not stand under the new title.
  await form.selectLesson(other!.title);
  expect(headerTexts(now().header)).toEqual({});

  backend.trouble.once(slow(5000), 'POST /generation/resolve');
  // Not awaited on purpose: its question goes out first and takes the delay, and Histoire is
  // chosen while it is pending.
  const late = form.selectDiscipline('AEC');
  await form.selectDiscipline('Histoire');
  const { lessons } = now();
  await clock.advance(6000);
  await late;
  // The answer for AEC comes at 5000, within the 6000 advanced, but `#look` drops it because the
  // count of choices has moved on. `toBe` compares identity, so even an equal list set anew would
  // fail.
  expect(now().lessons).toBe(lessons);
});

test('the only edition that is not complementary is chosen, and the model is asked where schools differ', async () => {
  const { form, now } = openForm();
  await form.selectLevel('CM1');
  await form.selectDiscipline('Sciences_Technologie');
  // Chosen without a click, since complementary editions exist and exactly one other is left. Its
  // lessons are loaded in the same go.
  expect(now().choices.edition).toBe('Eburnie');
  expect(now().lessons.length).toBeGreaterThan(0);
  await form.selectLevel('CE2');
  await form.selectDiscipline('Mathematiques');
  expect(guidance(now())).toBe('Précisez le modèle pédagogique.');
  await form.selectModel('B_PNAPAS');
  expect(now().choices.model).toBe('B_PNAPAS');
  await form.selectModel('A_CM1_CM2'); // the first one was a slip
  expect(now()).toMatchObject({ choices: { model: 'A_CM1_CM2' }, subSubjects: [] });
  await form.selectLevel('CP1');
  // `fetchDisciplines` filters history, geography and sciences out at the preparatory levels,
  // whatever the backend lists.
  expect(now().disciplines).not.toContain('Histoire');
});

test('proposals give way to what the teacher wrote, until another lesson is chosen', () => {
  const first = propose(emptyHeader, { minutes: '45', week: '7', sheetNumber: '3' });
  const typed = { ...first, sheetNumber: written('12', first.sheetNumber) };
  // A proposal that is withdrawn empties its field, so the 45 minutes go, but the typed 12
  // withstands the proposed 4. After `startAnew` it counts as typed no longer and gives way to 9.
  const other = propose(typed, { minutes: undefined, week: undefined, sheetNumber: '4' });
  expect(other).toMatchObject({ minutes: { text: '' }, sheetNumber: { text: '12' } });
  expect(propose(startAnew(other), { minutes: '30', week: '8', sheetNumber: '9' }).sheetNumber.text).toBe('9');
});

test.each([
  [['la durée'], 'Renseignez la durée pour générer la fiche.'],
  [['la séance', 'la durée', 'la semaine'], 'Renseignez la séance, la durée et la semaine pour générer la fiche.'],
])('%j is missing', (items, text) => expect(missingText(items)).toBe(text));

// Case and accents do not matter, and the beginning of a title is enough where it fits one alone.
// "Les" and "La phrase" each begin two titles, and "Accent" begins none, though it occurs inside
// two.
test.each([
  ['les accents et le trema', 'Les accents et le tréma'],
  ['Les accents', 'Les accents et le tréma'],
  ['Accent', undefined],
  ['Les', undefined],
  ['La phrase', undefined],
])('the programme’s %j is %j', (wanted, found) => {
  const titles = ['Les accents et le tréma', 'La phrase verbale', 'La phrase nominale', 'Les mots accentués'];
  expect(matchLessonTitle(titles, wanted)).toBe(found);
});

// Places count from 0. The evaluation at 1 is already followed by a remediation, so the offer
// moves behind that, to 2; the Bilan at 4 gives the other. Without any evaluation the last lesson
// is taken, and an empty list gives nothing. The flag is false throughout, so the titles alone
// decide.
test.each([
  [
    ['Les sons', 'Évaluation des sons', 'Remédiation', 'Les mots', 'Bilan'],
    [2, 4],
  ],
  [['Révision des nombres', 'Les angles'], [0]],
  [['Les angles', 'Les droites'], [1]],
  [[], []],
])('remediation is offered behind the evaluations of %j', (titles, places) =>
  expect(placesOfRemediation(titles.map((title) => ({ title, evaluation: false })))).toEqual(places),
);

// Undefined means that the module has no counterpart: Ecriture has one at CP1 but not at CM2, and
// Mathematiques has one at CE1 but not at GS.
test.each([
  ['CP1', 'Francais', 'Ecriture', 'lecture_ecriture'],
  ['CM2', 'Francais', 'Lecture', 'lecture'],
  ['CM2', 'Francais', 'Ecriture', undefined],
  ['GS', 'Mathematiques', undefined, undefined],
  ['CE1', 'Mathematiques', undefined, 'mathematiques'],
])('%s %s %s is taught by the remediation module as %s', (level, discipline, subSubject, taught) =>
  expect(pnapasDiscipline({ level, discipline, subSubject })).toBe(taught),
);

test('a type of sheet is sent only where the discipline has it', () => {
  const subject = { model: 'A_CM1_CM2', discipline: 'Francais', subSubject: 'Exploitation_de_texte_2' };
  const choices = { ...subject, type: 'exercices' } as const;
  expect(allowedSheetTypes(choices)).toEqual(['approfondissement', 'exercices']);
  expect(buildGenerationRequestBody(choices).type_fiche).toBe('exercices');
  // `choose` does not clear the type when the sub-subject changes, so it may outlast the part that
  // had it; it is left out when the body is built.
  expect(buildGenerationRequestBody({ ...choices, subSubject: 'Lecture' }).type_fiche).toBeNull();
  // Even without choices every key is present, as null: an undefined value would vanish from the
  // JSON. The comparison also fixes their order.
  expect(Object.keys(buildGenerationRequestBody({}))).toEqual(
    'niveau discipline modele edition sous_matiere position_id position_pedagogique seance profil_apprenants type_fiche school_id classe_id annee_scolaire'.split(
      ' ',
    ),
  );
});
