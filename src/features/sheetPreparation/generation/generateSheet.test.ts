/*
 * Runs generated sheets against a test backend and checks what a repeated request gives after a
 * lost answer, and how questions and warnings reach the caller. Each test starts its own backend,
 * so the sheets counted are those it made itself. Exporting copies is made to fail in both, and
 * the answers are expected to come regardless.
 */
import { expect, test, vi } from 'vitest';
import { answerLost } from '../../../../backend/http/trouble';
import { lessonsOf } from '../../../../backend/sheets/lessons';
import { noNewContent } from '../../../../backend/http/content';
import { startServices } from '../../../../testing/startServices';
import { testBackend } from '../../../../testing/testBackend';
import { sheetCopies } from '../../sheetCopies';
import { sheetOf } from '../../sheets';
import { generatedSheet } from './generateSheet';

/**
 * Takes the first CM1 lesson of the discipline; if there were none, the destructuring would throw.
 */
function lessonOf(discipline: string) {
  const { title, id } = lessonsOf(noNewContent, 'CM1').find((lesson) => lesson.discipline === discipline)!;
  return { level: 'CM1', discipline, lesson: title, lessonId: id };
}

test('a lost answer costs no second sheet, and whoever asked is told of the one that was made', async () => {
  const backend = testBackend();
  const { app } = startServices(backend);
  vi.spyOn(app.service(sheetCopies), 'exported').mockRejectedValue(new Error('not here'));
  const onGenerated = vi.fn<(id: string, generated?: string) => void>();
  // each tap on « Générer la fiche » asks anew
  const ask = () => generatedSheet(app, { choices: lessonOf('EDHC'), header: { Semaine: '1' }, onGenerated }).load({});
  // Only the answer to the generating request is lost, after the decision was stored. The second
  // `ask` sends the same choices and header, finds that decision and reuses its `request_id`, so
  // one sheet exists after two requests.
  backend.trouble.once(answerLost, 'POST /generation/generate');
  await expect(ask()).rejects.toThrow('Pas de connexion Internet');
  const answer = await ask();
  expect(sheetOf(answer)).toMatchObject({ discipline: 'EDHC', en_tete: { Semaine: '1' } });
  const [sheet, ...others] = backend.data.sheets.all();
  expect(others).toEqual([]);
  // One call for two requests: the first threw before its answer could be received.
  expect(onGenerated.mock.calls).toEqual([[sheet!.record.fiche_id, sheet!.record.date_generation]]);
  // Success removed the stored decision, so a third identical request is decided anew and brings
  // the count to 2.
  await ask(); // one that has come may be wanted again
  expect(backend.data.sheets.all()).toHaveLength(2);
});

test('a question of the backend is answered, and its warnings come with the sheet', async () => {
  const { app } = startServices(testBackend());
  vi.spyOn(app.service(sheetCopies), 'exported').mockRejectedValue(new Error('not here'));
  const source = generatedSheet(app, { choices: lessonOf('Sciences_Technologie'), header: {} });
  const question = await source.load({});
  expect(question).toMatchObject({
    status: 'ASK_USER',
    data: { field: 'edition', options: [{ code: 'Eburnie' }, {}] },
  });
  // The same source is loaded again with the answer, which fills the edition that the choices left
  // open.
  expect(await source.load({ edition: 'Eburnie' })).toMatchObject({ status: 'SUCCESS', warnings: [] });

  const late = lessonsOf(noNewContent, 'CM1').findLast(({ discipline }) => discipline === 'EPS')!;
  const choices = { level: 'CM1', discipline: 'EPS', lesson: late.title, lessonId: late.id };
  const early = await generatedSheet(app, { choices, header: { Semaine: '2' } }).load({});
  expect(early).toMatchObject({ status: 'WARNING', warnings: [expect.stringContaining('est prévue en semaine')] });
});
