/*
 * Checks the training service from the outside: what it keeps on the phone, how a finished test
 * changes the kept catalogue, which defaults the readers fill in, and how the backend corrects.
 * Most cases run against the test backend. The catalogue case scripts its own answers, to control
 * exactly what comes back.
 */
import { expect, test } from 'vitest';
import { refusing, unreachable } from '../../../backend/http/trouble';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { connectPhone, json } from '../../../testing/connectPhone';
import { noConnectionText } from '../../core/errors';
import { readCatalogue } from './catalogue';
import { readCourse } from './course/course';
import { TrainingService, training } from './training';

/**
 * Must equal the key in `training.ts`, since the test reads and writes the stored text directly.
 */
const catalogueKey = 'formation_continue_catalogue_v1';
const start = () => {
  const backend = testBackend();
  const { app, phone } = startServices(backend);
  return { backend, phone, service: app.service(training) };
};

test('what was opened once lies on the phone', async () => {
  const { backend, phone, service } = start();
  const catalogue = await service.catalogue.load();
  const course = await service.course('classe-nombreuse').load();

  phone.offline = true;
  expect([await service.catalogue.copy(), await service.course('classe-nombreuse').copy()]).toEqual([
    catalogue,
    course,
  ]);
  // This course was never loaded, so there is nothing to fall back on.
  await expect(service.course('enseigner-lecture').load()).rejects.toThrow(noConnectionText);

  phone.offline = false;
  // With the network back and a copy on the phone, `load` still rejects with the backend's own
  // message and code; falling back on the copy is left to the caller.
  backend.trouble.once(refusing(403, 'FERME', 'Les cours sont fermés.'), 'GET /formation');
  await expect(service.catalogue.load()).rejects.toMatchObject({ message: 'Les cours sont fermés.', code: 'FERME' });
});

test('a full phone still shows what the backend has just answered', async () => {
  const { phone, service } = start();
  // The catalogue can't be stored now, and loading must succeed all the same.
  phone.full = true;
  expect((await service.catalogue.load()).courses.length).toBeGreaterThan(0);
});

test('a test counts in the kept catalogue: its best score, its medal, those of all courses', async () => {
  let result: object = {};
  const { phone, requests } = connectPhone(() => json(200, { status: 'SUCCESS', data: result }));
  const service = new TrainingService(requests, phone.texts);
  const finish = async (answer: object) => {
    // Changes what the scripted connection answers next; `module` tells which summary the result
    // belongs to.
    result = { module: 'a', ...answer };
    await service.finishTest('t', new Map());
    return JSON.parse((await phone.texts.read(catalogueKey)) ?? 'null') as { modules: object[]; medailles: object };
  };
  // Without a kept catalogue, finishing a test doesn't create one.
  expect(await finish({})).toBeNull();

  await phone.texts.write(catalogueKey, JSON.stringify({ modules: [{ id: 'a' }, { id: 'b' }], seuil: 0.5 }));
  // Missing values start from nothing: one attempt, best score 0, no medal. Course `b` is left as
  // it was.
  expect((await finish({})).modules).toEqual([
    { id: 'a', essais: 1, meilleur_pourcentage: 0, medaille_gagnee: false },
    { id: 'b' },
  ]);
  await finish({ pourcentage: 75, reussi: true, medailles: { nb: 1 } });
  // Third attempt: 60 doesn't lower the best score of 75, failing doesn't take the medal away, and
  // the `medailles` of the second answer remain because this one brings none.
  expect(await finish({ pourcentage: 60, reussi: false })).toEqual({
    modules: [{ id: 'a', essais: 3, meilleur_pourcentage: 75, medaille_gagnee: true }, { id: 'b' }],
    medailles: { nb: 1 },
    seuil: 0.5,
  });
});

test('what the backend leaves out has its usual value', () => {
  // The entry that isn't an object is dropped, and the medal takes the course's title as its name.
  expect(readCatalogue({ modules: [{ titre: 'Lire' }, 'x'] })).toMatchObject({
    threshold: 80,
    questions: 20,
    courses: [{ chapters: 5, minutes: '?', best: undefined, medal: { won: false, name: 'Lire' } }],
  });
  const minutes = (chronometre_s?: number) => readCourse({ test: { chronometre_s } }).test.minutes;
  // Seconds become whole minutes by rounding: 1.5 gives 2, 2.5 gives 3, a third of a minute gives
  // 0. No value stays undefined, which means untimed.
  expect([90, 150, 20, undefined].map(minutes)).toEqual([2, 3, 0, undefined]);
});

test('the backend corrects a test once, also where its first answer was lost', async () => {
  const { backend, service } = start();
  const draw = await service.startTest('securite-ecole');
  // 20 different texts show that no question was drawn twice.
  expect([draw.seconds, new Set(draw.questions.map(({ text }) => text)).size]).toEqual([900, 20]);
  const wrong = await service.finishTest(draw.id, new Map());
  expect(wrong).toMatchObject({ percentage: 0, passed: false, total: 20 });
  // Sending the same draw again with other answers returns the first correction, and the progress
  // below still counts one attempt. A phone that missed the answer can therefore send again.
  expect(await service.finishTest(draw.id, new Map([[1, new Set([0])]]))).toEqual(wrong);
  expect(backend.data.trainingProgress.all()).toMatchObject([{ attempts: 1, medal: false }]);
  await expect(service.finishTest('unknown', new Map())).rejects.toThrow(/nouveau test/);
  backend.trouble.once(unreachable, 'POST /formation');
  await expect(service.startTest('securite-ecole')).rejects.toThrow(noConnectionText);
});
