/*
 * Checks which subjects stay when tests replace one another. A kept subject can hold the one
 * before it under `remplace`, and a new test leaves room for just one of the two. The cases set
 * what `besideNew` keeps against what `whatBecomesOf` tells the teacher, then follow older stored
 * data through `readKept` and `resumed`, and changes through `edited`.
 */
import { expect, test } from 'vitest';
import { besideNew, edited, readKept, resumed, whatBecomesOf, type KeptSubject } from './keptSubject';

/**
 * The title is all that tells two subjects apart in these tests.
 */
const subject = (titre: string) => ({ format: 'sujet_editable', epreuves: [{ titre, parties: [] }] });
const titleOf = (kept: KeptSubject | undefined) => (kept!.sujet as ReturnType<typeof subject>).epreuves[0]!.titre;
/**
 * `modifie` notes that something was typed, `impression` that the subject was printed; a subject
 * that is merely drawn has neither.
 */
const states = {
  drawn: { modifie: false },
  begun: { modifie: true },
  printed: { modifie: true, impression: { request_id: 'R1' } },
} satisfies Record<string, KeptSubject>;
type State = keyof typeof states;

const actual = 'Le sujet actuel restera : vous pourrez le reprendre.';
const other = 'Le sujet précédent restera : vous pourrez le reprendre.';
// Each row gives the state of the current subject, that of the one beside it, and which stays. A
// current subject that was changed but not printed stays in every case; one merely drawn or
// already printed gives way to the one beside it, if there is one.
test.each<[State, State | undefined, stays: string, text: string]>([
  ['drawn', undefined, 'actual', actual],
  ['begun', undefined, 'actual', actual],
  [
    ...(['printed', undefined, 'actual'] as const),
    "Le sujet actuel, déjà imprimé, restera jusqu'à la prochaine impression : vous pourrez le reprendre.",
  ],
  ['drawn', 'begun', 'other', `${other} Le sujet actuel sera définitivement perdu.`],
  ['printed', 'begun', 'other', `${other} Le sujet actuel, déjà imprimé, ne pourra plus être modifié.`],
  ['drawn', 'drawn', 'other', `${other} Le sujet actuel sera définitivement perdu.`],
  ['begun', 'begun', 'actual', `${actual} Le sujet précédent sera définitivement perdu.`],
  ['begun', 'printed', 'actual', `${actual} Le sujet précédent, déjà imprimé, ne pourra plus être modifié.`],
])(
  'a new test in the place of one that is %s, beside one that is %s, leaves the %s one',
  (now, beside, stays, text) => {
    const kept: KeptSubject = {
      sujet: subject('actual'),
      ...states[now],
      remplace: beside && { sujet: subject('other'), ...states[beside] },
    };
    expect(titleOf(besideNew(kept))).toBe(stays);
    // There is danger as soon as two subjects are kept, since one of them then gives way.
    expect(whatBecomesOf(kept)).toEqual({ text, danger: beside !== undefined });
  },
);

test('what a phone keeps from before changes were noted loses nothing that was typed', () => {
  // Neither subject says whether it was changed, as `modifie` is missing from both.
  const stored = readKept({ sujet: subject('drawn'), remplace: { sujet: subject('begun') } });
  expect(stored.annulable).toBe(true);
  expect(titleOf(besideNew(stored))).toBe('begun');
  // Resuming swaps the roles, and the subject the teacher had typed in must still be the one that
  // stays.
  expect(titleOf(besideNew(resumed(stored)))).toBe('begun');
  // Without a note the subject counts as changed. Were it taken for a mere draw, the one beside it
  // would stay, as in the row of two drawn ones above.
  const alone = readKept({ sujet: subject('begun') });
  expect(titleOf(besideNew({ ...alone, remplace: { sujet: subject('drawn'), modifie: false } }))).toBe('begun');
});

test('of a draw that is taken back nothing stays; one that is changed or printed has the other beside it', () => {
  const begun = { sujet: subject('begun'), modifie: true };
  // An untouched draw that can still be taken back, with a changed subject beside it.
  const kept = { sujet: subject('drawn'), modifie: false, annulable: true, remplace: begun };
  // `isReplaced` says that the document is the one from beside; `reponse` is passed only when
  // something was printed.
  const after = (titre: string, isReplaced = false, reponse?: object) =>
    edited(kept, { document: subject(titre), isReplaced, ...(reponse && { reponse: { ...reponse } }) });
  // An unchanged document gives back the very same object, hence `toBe`.
  expect(after('drawn')).toBe(kept);
  // Going back to the replaced subject drops the draw altogether, even when that subject is
  // changed further as in the next line.
  expect(after('begun', true)).toBe(begun);
  expect(after('begun, too', true)).toEqual({ sujet: subject('begun, too'), modifie: true });
  // Typing in the draw marks it as changed and ends the chance to take it back, while the other
  // stays beside it.
  expect(after('drawn, too')).toEqual({ sujet: subject('drawn, too'), modifie: true, remplace: begun });
  // Printing alone is enough to keep the draw, even with its text unchanged.
  expect(after('drawn', false, { request_id: 'R2' })).toMatchObject({ impression: {}, remplace: begun });
});
