/*
 * Runs the director client over a real `RequestClient` whose sender is replaced by a fixed answer
 * or by a promise that never settles, with a `SimulatedClock` for the time. The cases cover the
 * sentence told for a failure, the time limit chosen by the size of the body, which answers count
 * as a file, and what is left out of an answer before screens get it.
 */
import { expect, test } from 'vitest';
import { UnreadableAnswerError } from '../core/errors';
import { networkErrorMessage } from '../core/failureMessages';
import { SimulatedClock } from '../platform/simulated/simulatedClock';
import { DirectorApi, directorErrorText } from './directorApi';
import { RequestClient } from './requestClient';

const answering = (status: number, body: string) =>
  new DirectorApi(
    new RequestClient(new SimulatedClock(), () =>
      Promise.resolve({ status, headers: new Headers(), bytes: new TextEncoder().encode(body) }),
    ),
  );

test.each([
  [403, '{"code":"ROLE_ABSENT","message":"non"}', "Le rôle Directeur n'est pas (ou plus) actif sur ce compte."],
  [200, '{"status":"ERREUR","code":12,"message":"Déjà reçu."}', 'Déjà reçu.'],
  [500, '{"status":"SUCCESS","data":{}}', 'Refus du serveur.'],
  [200, '<html></html>', networkErrorMessage(new UnreadableAnswerError())],
])('the refusal %d %s is told as "%s"', async (status, body, text) => {
  const failure = await answering(status, body)
    .request('GET', '/directeur/etat')
    .catch((error: unknown) => error);
  expect(directorErrorText(failure)).toBe(text);
});

// The limit is strict: 200,000 characters still get 25 seconds, one more gets 180. The JSON around
// the text takes 13 characters, hence `length - 13`.
test.each([
  [200_000, 25],
  [200_001, 180],
])('a body of %d characters may take %d seconds', async (length, seconds) => {
  const clock = new SimulatedClock();
  const api = new DirectorApi(new RequestClient(clock, () => new Promise(() => {})));
  const outcome = api
    .request('POST', '/directeur/document', { octets: 'a'.repeat(length - 13) })
    .catch(directorErrorText);
  await clock.advance(seconds * 1000 - 1);
  // The race gives the ready promise only while `outcome` is pending, so one millisecond before
  // the limit nothing may have failed yet.
  expect(await Promise.race([outcome, Promise.resolve('still waiting')])).toBe('still waiting');
  await clock.advance(1);
  expect(await outcome).toBe('Pas de connexion au serveur.');
});

// Only 200 brings a file: 201 with the same bytes is a failure.
test.each([
  [200, '%PDF', '%PDF'],
  [201, '%PDF', 'Échec du document.'],
  [404, '{"code":"INCONNU"}', 'Échec du document.'],
  [403, '{"code":"CONSENTEMENT_ABSENT"}', 'accepté le partage nominatif'],
])('a document answered with %d %s gives "%s"', async (status, body, given) => {
  const outcome = answering(status, body).requestExport('effectifs', 'PDF', 'ANNUEL');
  expect(await outcome.then((bytes) => new TextDecoder().decode(bytes), directorErrorText)).toContain(given);
});

test('what stands in place of a list or an object counts as missing', async () => {
  const api = (data: object) => answering(200, JSON.stringify({ status: 'SUCCESS', data }));
  // The null members, the null entry and the bare 'CM2' all go, and so does the number given as
  // `periodes_disponibles`.
  const classes = [{ nom: 'CM1 A', resultats_annuels: null, derniere_periode: null }, null, 'CM2'];
  expect(await api({ classes, periodes_disponibles: 3 }).fetchClasses()).toEqual({
    classes: [{ nom: 'CM1 A' }],
  });
  const cases = { MATHS: [['Calcul', 'Le boulier'], null], EPS: null };
  expect(await api({ contenu: { jours: [{ cases }] }, registre: null }).fetchJournal('1')).toEqual({
    contenu: { jours: [{ cases: { MATHS: [['Calcul', 'Le boulier']] } }] },
  });
});
