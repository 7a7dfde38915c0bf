/*
 * Turns entered marks and appreciations into edits for `writeLocalFirst`, each made of a scope and
 * record key, a request to the backend and a function that writes to the phone's store. Saving and
 * restoring a mark share `keepMark`; withdrawing one goes through `eraseMark`. Taking something
 * back on the request road first compares the backend's mark with the one expected, and screens
 * are told only once the edit has gone through.
 */
import { apiPath } from '../../api/apiPath';
import {
  checkStands,
  eraseMarkLocally,
  keyOfMark,
  restoreMarkLocally,
  saveCommentLocally,
  saveMarkLocally,
  type ChangedMark,
  type EnteredComment,
  type EnteredMark,
} from '../mainStore/markEdits';
import { keyOf } from '../mainStore/queue';
import { failureText, type ApiClient } from './apiClient';
import { fetchClassMarks } from './schoolData';

/**
 * Must keep the form that `hasReceivedMarks` looks up, for instance `notes:c1|2026-2027`.
 * Appreciations use it too, since they are downloaded together with the marks.
 */
const marksOf = ({ classroom_id, annee_scolaire }: { classroom_id: string; annee_scolaire: string }) =>
  `notes:${classroom_id}|${annee_scolaire}`;
/**
 * Saving, restoring and erasing the same mark give the same record key, so they count as edits of
 * one thing.
 */
const editOf = (place: ChangedMark) => ({ scope: marksOf(place), record: keyOfMark(place) });

/** A full phone may not have the mark that was typed since. */
async function checkStandsThere(client: ApiClient, mark: ChangedMark): Promise<void> {
  // Loads the marks of the whole class and picks the one with the same key; a missing mark reaches
  // `checkStands` as undefined. Nothing is returned, so only a throw can stop the request that
  // comes next.
  const { school_id, classroom_id, annee_scolaire } = mark;
  const { notes } = await fetchClassMarks(client, school_id, classroom_id, annee_scolaire);
  checkStands(notes.find((other) => keyOfMark(other) === keyOfMark(mark))?.note_obtenue, mark);
}

export const saveMark = (client: ApiClient, mark: EnteredMark): Promise<void> =>
  keepMark(client, mark, saveMarkLocally);

/** Takes an erasure back. Screens that show results read them again. */
export async function restoreMark(client: ApiClient, mark: EnteredMark): Promise<void> {
  await keepMark(client, mark, restoreMarkLocally);
  client.marksChanged.tell({ why: 'restored', classId: mark.classroom_id });
}

/**
 * `locally` is both the function that writes to the store and the sign that tells a restoration
 * from a plain save. A wrapper around `restoreMarkLocally` would fail the comparison below and
 * skip the check.
 */
const keepMark = (client: ApiClient, mark: EnteredMark, locally: typeof saveMarkLocally): Promise<void> =>
  client.writeLocalFirst(
    editOf(mark),
    async () => {
      if (locally === restoreMarkLocally) await checkStandsThere(client, mark);
      // The fields are named one by one so that `seen`, which serves the comparison on the phone,
      // stays out of the body.
      const { classroom_id, school_id, student_id, annee_scolaire, niveau, type_evaluation, discipline } = mark;
      const { note_obtenue, bareme } = mark;
      await client.post(
        apiPath`/classes/${classroom_id}/notes`,
        { school_id, student_id, annee_scolaire, niveau, type_evaluation, discipline, note_obtenue, bareme },
        failureText("L'enregistrement de la note"),
      );
    },
    (store) => locally(store, mark),
  );

/** Takes a new mark back, unless another one has taken its place. */
export async function withdrawMark(client: ApiClient, mark: EnteredMark): Promise<void> {
  // The mark's own value becomes `seen`: a new mark of 12 is taken back where 12 still stands, but
  // not where 14 has replaced it.
  await eraseMark(client, { ...mark, seen: mark.note_obtenue }, true);
  client.marksChanged.tell({ why: 'restored', classId: mark.classroom_id });
}

/**
 * Without `onlySeen` the request goes out with no look at the mark that stands there; the store
 * function gets the flag as well and `seen` within `place`.
 */
export const eraseMark = (client: ApiClient, place: ChangedMark, onlySeen = false): Promise<void> =>
  client.writeLocalFirst(
    editOf(place),
    async () => {
      if (onlySeen) await checkStandsThere(client, place);
      const { classroom_id, school_id, student_id, annee_scolaire, type_evaluation, discipline } = place;
      await client.post(
        apiPath`/classes/${classroom_id}/notes/supprimer`,
        { school_id, student_id, annee_scolaire, type_evaluation, discipline },
        failureText('La suppression de la note'),
      );
    },
    (store) => eraseMarkLocally(store, place, onlySeen),
  );

/** The teacher's appreciation of a pupil for a school year. */
export const saveComment = (client: ApiClient, comment: EnteredComment): Promise<void> =>
  client.writeLocalFirst(
    { scope: marksOf(comment), record: keyOf.comment(comment.student_id, comment.annee_scolaire) },
    async () => {
      // `seenText` is left out of the request; the store function receives it with the whole
      // comment.
      const { classroom_id, student_id, school_id, annee_scolaire, texte } = comment;
      await client.post(
        apiPath`/classes/${classroom_id}/students/${student_id}/appreciation`,
        { school_id, annee_scolaire, texte },
        failureText("L'enregistrement de l'appréciation"),
      );
    },
    (store) => saveCommentLocally(store, comment),
  );
