/*
 * Checks a bureau without a screen: the order of its members, the way to storage and back, what is
 * read from doubtful JSON, and the sentences built from it. `member` makes a pupil with an office
 * and nothing else, so that a test names just the fields it is about. `read` and `question` do the
 * same for stored members and for the second paragraph of the question.
 */
import { expect, test } from 'vitest';
import type { BureauMember } from '../../../core/committees';
import { readJsonMap, type JsonMap } from '../../../data/json';
import { withAddedMember, type Bureau } from './bureau';
import { bureauToDirectionContent, parseBureauJson, bureauToJson } from './storedBureau';
import { bureauSummary, completenessLine, lostWith, sendingQuestion } from './wording';

const now = new Date('2026-10-06T08:00:00Z');
const member = (id: string, more: Partial<BureauMember> = {}): BureauMember => ({
  ...{ id, fonction: 'Président(e)', categorie: 'eleve', nom: '', classe: '', contact: '' },
  ...more,
});
/**
 * More decimals than are kept: 0.123456 is stored as 0.1235, which the round trip below expects.
 */
const signature = { strokes: [[[0.123456, 1]]] } as const;

test('pupils come by their office, whatever the order of ticking; each has an identifier of its own', () => {
  // The four are added at the same `now`, so their identifiers share the moment and differ by the
  // count after it, 0 to 3.
  const bureau = [
    ['parent', "Parent d'élève"],
    ['eleve', 'Trésorier(ère) général(e)'],
    ['eleve', 'Chargé(e) des sports'],
    ['eleve', 'Président(e)'],
  ].reduce<Bureau>((before, [kind, fonction]) => withAddedMember(before, kind as 'eleve', fonction!, now), []);
  expect(bureau.map(({ fonction }) => fonction)).toEqual([
    'Président(e)',
    'Trésorier(ère) général(e)',
    'Chargé(e) des sports',
    "Parent d'élève",
  ]);
  expect(new Set(bureau.map(({ id }) => id)).size).toBe(4);
});

test('a bureau comes back as it was stored; the direction receives it without identifiers', () => {
  const bureau = [member('a', { nom: 'KONE Awa', signature }), member('b', { categorie: 'parent' })];
  const stored = readJsonMap(JSON.stringify(bureauToJson(bureau)))!;
  expect(stored).toMatchObject({ version: 1, membres: [{ id: 'a', signature: [[[0.1235, 1]]] }, { id: 'b' }] });
  expect(parseBureauJson(stored)).toEqual([{ ...bureau[0], signature: { strokes: [[[0.1235, 1]]] } }, bureau[1]]);
  expect(bureauToDirectionContent(bureau).membres[1]).toEqual({
    ...{ fonction: 'Président(e)', categorie: 'parent', nom: '', classe: '', contact: '' },
  });
});

test('what is no member, no category and no signature is passed over; a damaged signature is not', () => {
  const read = (...membres: JsonMap[]) => parseBureauJson({ membres });
  // The first has no identifier and the second no office, so both are left out; the third stays,
  // its unknown category read as `eleve`.
  expect(read({ id: '', fonction: 'x' }, { id: 'a' }, { id: 'b', fonction: 'x', categorie: 'maire' })).toEqual([
    member('b', { fonction: 'x' }),
  ]);
  // No pair of coordinates in any of these, so nothing is lost by reading them as no signature.
  for (const blank of [[], [[]], [[[0.5]]], 'texte'])
    expect(read({ id: 'a', fonction: 'x', signature: blank })![0]).not.toHaveProperty('signature');
  expect(read({ id: 'a', fonction: 'x', signature: [[['a', 1]]] })).toBeUndefined();
  expect(parseBureauJson({})).toBeUndefined();
});

test('sentences count in the singular and in the plural', () => {
  const complete = member('a', { nom: 'KONE', signature });
  // One of three is complete: blanks are no name for the second, and the third has neither name
  // nor signature.
  const three = [complete, member('b', { nom: '  ', signature }), member('c')];
  expect(bureauSummary(three)).toBe('3 fonctions · 1 complétée');
  expect(completenessLine(three)).toBe('1 sur 3 membres complété (nom et signature).');
  expect(bureauSummary([complete, complete])).toBe('2 fonctions · 2 complétées');
  const question = (...bureau: Bureau) =>
    sendingQuestion('Culture', '2026-2027', bureau, 'la direction').split('\n\n')[1];
  const later = '(nom ou signature) : vous pourrez renvoyer le bureau plus tard.';
  expect(question(complete)).toBeUndefined();
  expect(question(...three)).toBe(`2 membres ne sont pas complétés ${later}`);
  expect(question(member('c'))).toBe(`1 membre n'est pas complété ${later}`);
  // A class alone is not worth a question; a contact is.
  expect(lostWith(member('a', { classe: 'CM2' }))).toBeUndefined();
  expect(lostWith(member('a', { contact: '07' }))).toMatch(/^Le contact et la signature saisis/);
});
