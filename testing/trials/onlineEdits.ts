/*
 * Translates one online request into the type, key and fields that a queued operation would have,
 * so that changes sent at once can be compared with those from a queue. The path decides the type,
 * the body gives the fields, and the answer is needed only for a new pupil's id.
 */
import type { JsonMap } from '../../src/data/json';
import { keyOf } from '../../src/data/mainStore/queue';
import type { Edit } from './trialPhone';

/** An edit that a full phone has sent at once, in the words of its queue; nothing where it was no edit. */
export function asQueued(
  path: string,
  body: JsonMap,
  answer: JsonMap,
): Pick<Edit, 'type' | 'cle' | 'donnees'> | undefined {
  // The first two parts, the empty one and the collection, are skipped: `/schools/S/classes/C`
  // gives place S, kind `classes` and id C.
  const [, , place, kind, id, action] = decodeURIComponent(path).split('/');
  const champs = Object.fromEntries(
    Object.entries(body).filter(([name, value]) => name !== 'school_id' && value !== null),
  );
  const text = (name: string) => String(body[name]);
  const mark = () =>
    keyOf.mark(text('student_id'), text('annee_scolaire'), text('type_evaluation'), text('discipline'));
  if (path.startsWith('/schools/'))
    return kind === 'classes' && id
      ? { type: 'modifier_classe', cle: keyOf.class(id), donnees: { champs } }
      : undefined;
  if (!place) return undefined;
  if (kind === 'notes') return { type: id ? 'effacer_note' : 'enregistrer_note', cle: mark(), donnees: body };
  if (!id) {
    const { student_id } = answer['eleve'] as { student_id: string };
    return { type: 'creer_eleve', cle: keyOf.pupil(student_id), donnees: { champs } };
  }
  if (action === 'appreciation')
    return { type: 'enregistrer_appreciation', cle: keyOf.comment(id, text('annee_scolaire')), donnees: body };
  // Without an action this is `modifier_eleve`; otherwise the action itself begins the type.
  return { type: `${action ?? 'modifier'}_eleve`, cle: keyOf.pupil(id), donnees: { champs } };
}
