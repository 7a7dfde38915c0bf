import { dequal } from 'dequal/lite';
import { joinChanges } from '../joinChanges';
import { isJsonMap, mapIn, readJsonMap, type JsonMap } from '../json';
import type { Statement } from '../sql';
import type { Operation } from './queue';

// What becomes of changes that wait on the phone where the backend holds something else than when they were made.

/** What the change writes in its record; nothing where it cannot be read. */
function written({ type, donnees }: Operation): JsonMap | undefined {
  if (type === 'archiver_eleve' || type === 'restaurer_eleve') return { active: type === 'restaurer_eleve' };
  const change = readJsonMap(donnees);
  if (!change) return undefined;
  const { champs, school_id: _school, classroom_id: _class, ...others } = change;
  if (type === 'effacer_note') return { note_obtenue: null };
  if (type === 'enregistrer_note') return { note_obtenue: change['note_obtenue'], bareme: change['bareme'] };
  if (type === 'enregistrer_appreciation') return { texte: change['texte'] };
  return isJsonMap(champs) ? champs : others;
}

/** The record once the change is applied to it; nothing where it is erased, or not known. */
export function layOver(record: unknown, change: Operation): JsonMap | undefined {
  const { type, donnees } = change;
  if (type === 'effacer_note') return undefined;
  if (isJsonMap(record)) return { ...record, ...written(change) };
  // the first mark or text of its place
  return type.startsWith('enregistrer_') ? readJsonMap(donnees) : undefined;
}

/** Another phone has left in the record exactly what this change would. */
export function isThereAlready(change: Operation, there: unknown): boolean {
  if (change.type === 'effacer_note') return !isJsonMap(there);
  const fields = written(change);
  if (!fields || !isJsonMap(there)) return false;
  // an empty text empties a field, `null` leaves it as it is
  const isSame = ([name, value]: [string, unknown]) => value === null || dequal(value, there[name] ?? '');
  return (there['active'] !== false || fields['active'] === false) && Object.entries(fields).every(isSame);
}

/**
 * The record without a change that the backend never had: where that still stands, what it replaced does again. What was
 * written there `since` is not its own, though it may be the same.
 */
export function takenBack(record: JsonMap, change: Operation, since: readonly Operation[]): JsonMap {
  const seen = mapIn(readJsonMap(change.reponse)?.['valeur']);
  const own = mapIn(layOver({}, change));
  const rewritten = mapIn(since.reduce<unknown>(layOver, {}));
  const stands = ([name]: [string, unknown]) =>
    Object.hasOwn(record, name) && !Object.hasOwn(rewritten, name) && dequal(record[name], own[name]);
  return { ...record, ...Object.fromEntries(Object.entries(seen).filter(stands)) };
}

/**
 * What is sent of the change, to be laid over what is there now; nothing where the teacher has to choose. What another phone
 * has changed beside it stays: a mark takes the total that the evaluation was given meanwhile. `own` was written here before:
 * to change that again is no conflict.
 */
export function carriedOver(change: Operation, there: unknown, own: JsonMap = {}): string | undefined {
  const { type, donnees, reponse } = change;
  const seen = readJsonMap(reponse)?.['valeur'];
  if (!isJsonMap(there)) return isJsonMap(seen) ? undefined : donnees;
  if (!isJsonMap(seen) && Object.keys(own).length === 0) return undefined;
  const before = { active: type !== 'restaurer_eleve', ...mapIn(seen), ...own };
  if (there['active'] === false && before['active'] !== false) return undefined;
  const { joined, disputed } = joinChanges({ before, here: { ...before, ...written(change) }, there });
  if (disputed.length > 0) return undefined;
  if (type !== 'enregistrer_note') return donnees;
  const { note_obtenue, bareme } = joined;
  if (Number(note_obtenue) > Number(bareme)) return undefined;
  return JSON.stringify({ ...readJsonMap(donnees), note_obtenue, bareme });
}

/**
 * The changes that wait behind another one of their record (`before`), once that has left it as `there`; and what the phone
 * shows with them. The first that would write over something that the teacher has not seen waits for none of them any more:
 * as it names no version, the backend will answer what it holds, and she is asked.
 */
export function reviewLater(
  later: readonly Operation[],
  there: unknown,
  before: Operation,
): { readonly writes: readonly Statement[]; readonly shown: unknown } {
  const writes: Statement[] = [];
  let shown = there;
  let own = mapIn(layOver({}, before));
  let isAsked = false;
  for (const change of later) {
    const carried: string | undefined =
      isAsked || change.etat !== 'en_attente' ? change.donnees : carriedOver(change, shown, own);
    if (carried === undefined)
      writes.push(['UPDATE operations SET apres_op = NULL, version_attendue = 0 WHERE op_id = ?', [change.op_id]]);
    else if (carried !== change.donnees)
      writes.push(['UPDATE operations SET donnees = ? WHERE op_id = ?', [carried, change.op_id]]);
    isAsked ||= carried === undefined;
    shown = layOver(shown, { ...change, donnees: carried ?? change.donnees });
    own = mapIn(layOver(own, change));
  }
  return { writes, shown };
}
