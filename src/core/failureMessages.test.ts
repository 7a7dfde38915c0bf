/*
 * Checks the French sentence told for each kind of failure, whether it counts as a connection
 * failure, and whether it is logged. Rows leave out the third value where no connection failure is
 * expected.
 */
import { expect, test, vi } from 'vitest';
import { PermissionError, StorageFullError } from '../platform/platform';
import {
  AppError,
  NoConnectionError,
  PlatformError,
  RuleError,
  ServerRefusal,
  SqlError,
  TimeoutError,
  UnreadableAnswerError,
} from './errors';
import { isConnectionFailure, networkErrorMessage } from './failureMessages';

/**
 * Patterns fix only how a sentence begins, so its ending can be reworded without touching the
 * rows.
 */
const noConnection = /^Pas de connexion Internet/;
const slow = /^Le serveur met trop de temps/;
const unavailable = /^Le serveur est momentanément indisponible/;
const file = /^Le téléphone n'a pas pu lire ou enregistrer/;
const unexpected = /^Un problème inattendu/;
const unreadable = /^Les données enregistrées sur le téléphone/;
const camera = /^L'appareil photo/;
const french = 'Cette école a déjà une classe de ce nom.';

// A plain string passes if the message contains it. French text carried by a failure is expected
// to be told, also behind `Exception: ` or `Bad state: `, while English, blank, one-word or very
// long text gives the unexpected sentence. An `AppError` with the wording of `NoConnectionError`
// still counts as a connection failure.
test.for<[failure: unknown, sentence: string | RegExp, connection?: boolean]>([
  [new TimeoutError(), slow, true],
  [new DOMException('signal timed out', 'TimeoutError'), slow, true],
  [new NoConnectionError(), noConnection, true],
  [new AppError(new NoConnectionError().message), noConnection, true],
  [new UnreadableAnswerError('not JSON'), unavailable, true],
  [new StorageFullError('full'), file],
  [new DOMException('gone', 'NotReadableError'), file],
  [new SqlError('database or disk is full', 13), /^La mémoire du téléphone est pleine/],
  [new SqlError('UNIQUE constraint failed', 2067), unreadable],
  [new PermissionError(), /^Le téléphone a refusé l'accès/],
  [new PlatformError('camera_access_denied'), camera],
  [new PlatformError('PRINT_FAILED'), /^L'impression/],
  [new PlatformError('other', french), french],
  [new PlatformError('other', 'Device busy'), unexpected],
  [new AppError(french, 'DOUBLON'), french],
  [new ServerRefusal(500, undefined, french), french],
  [new ServerRefusal(500, 'X', 'Internal Error in module'), unexpected],
  [new ServerRefusal(500, undefined, 'The teacher was here'), unexpected],
  [new Error(`Exception: ${french}`), french],
  [`Bad state: ${french}`, french],
  [new Error(' '), unexpected],
  [new Error('été'), unexpected],
  [new Error(`é${'a'.repeat(400)}`), unexpected],
  [new RuleError('eleve obligatoire'), 'eleve obligatoire'],
  [
    new TypeError('Failed to fetch dynamically imported module: https://a.b/c.js'),
    /^Une partie de l'application n'est/,
  ],
  [new TypeError("Cannot read properties of undefined (reading 'le')"), unexpected],
  [undefined, unexpected],
])('%s is told as %s', ([failure, sentence, connection = false]) => {
  // The spy stays on the same console from row to row, so its calls are cleared first, or those of
  // earlier rows could be counted.
  const console = vi.spyOn(globalThis.console, 'error').mockClear().mockReturnValue();
  expect(networkErrorMessage(failure)).toMatch(sentence);
  // `includes` compares patterns by identity: a row has to use the constants `unexpected` and
  // `unreadable`, as an equal literal would expect no log. Those two are logged once, with the
  // failure itself; other sentences log nothing.
  expect(console.mock.calls).toEqual(
    [unexpected, unreadable].includes(sentence as RegExp) ? [['[inattendu]', failure]] : [],
  );
  expect(isConnectionFailure(failure)).toBe(connection);
});
