/*
 * Checks how the texts of phone and account are merged, given what both agreed on last. A table
 * covers the rule for an ordinary field, with the IEPP as the example; the tests after it cover
 * the fields treated differently: name, school, contact and director. Results are fed back in as
 * the next input where a decision has to last beyond one exchange.
 */
import { expect, test } from 'vitest';
import { sharedProfileKeys } from '../../../data/teacherProfile';
import { mergeProfiles, type Choice, type Merge, type SharedTexts, type SomeTexts } from './mergeProfiles';

/**
 * Fills in each shared key that a case does not mention with an empty text, so both sides are
 * complete as the merge expects.
 */
const texts = (given: SomeTexts): SharedTexts =>
  Object.fromEntries(sharedProfileKeys.map((key) => [key, given[key] ?? ''])) as SharedTexts;
const send = (iepp: string) => ({ send: { iepp } });
const apply = (iepp: string) => ({ apply: { iepp } });
const conflict = { conflicts: { iepp: { telephone: 'Cocody', administration: 'Plateau' } } };
/**
 * A choice keeps both values that the teacher saw, not only the side taken. That is how a later
 * correction can be told from the one already answered.
 */
const chosen = (choix: Choice['choix'], administration = 'Plateau') => ({ choix, telephone: 'Cocody', administration });
const [keep, take] = [chosen('TELEPHONE'), chosen('ADMINISTRATION')];
const resolved = (resolution: object) => ({
  resolutions: [{ champ: 'iepp', ...resolution } as Merge['resolutions'][0]],
});

interface Case {
  phone: string;
  account: string;
  /** What they agreed on last. */
  base?: string;
  choice?: Choice;
  /**
   * Only the parts that are not empty; the test adds the empty ones.
   */
  expected: Partial<Merge>;
  /**
   * The base for the next exchange. In an open conflict it stays at the old value, so the conflict
   * is found again.
   */
  agreed: string;
}
// The side that differs from the base wins: with base `Abobo`, a phone at `Cocody` sends and an
// account at `Plateau` is applied. Where both differ, the teacher is asked. A choice made against
// `Bouaké` no longer counts once the account says `Plateau`. Taking a correction finds both sides
// equal already, yet still reports the value set aside.
test.each<[string, Case]>([
  ['in step', { phone: 'Cocody', account: 'Cocody', base: 'Abobo', expected: {}, agreed: 'Cocody' }],
  ['edited', { phone: 'Cocody', account: 'Abobo', base: 'Abobo', expected: send('Cocody'), agreed: 'Cocody' }],
  ['emptied', { phone: '', account: 'Abobo', base: 'Abobo', expected: send(''), agreed: '' }],
  ['corrected', { phone: 'Abobo', account: 'Plateau', base: 'Abobo', expected: apply('Plateau'), agreed: 'Plateau' }],
  ['both', { phone: 'Cocody', account: 'Plateau', base: 'Abobo', expected: conflict, agreed: 'Abobo' }],
  ['first exchange, new phone', { phone: '', account: 'Plateau', expected: apply('Plateau'), agreed: 'Plateau' }],
  ['first exchange, new account', { phone: 'Cocody', account: '', expected: send('Cocody'), agreed: 'Cocody' }],
  ['first exchange, both filled in', { phone: 'Cocody', account: 'Plateau', expected: conflict, agreed: '' }],
  [
    'the teacher keeps theirs',
    {
      ...{ phone: 'Cocody', account: 'Plateau', base: 'Abobo', choice: keep },
      expected: { ...send('Cocody'), ...resolved({ choix: 'TELEPHONE' }) },
      agreed: 'Cocody',
    },
  ],
  [
    'the teacher takes the correction',
    {
      ...{ phone: 'Plateau', account: 'Plateau', base: 'Abobo', choice: take },
      expected: resolved({ choix: 'ADMINISTRATION', valeur_ecartee: 'Cocody' }),
      agreed: 'Plateau',
    },
  ],
  [
    'corrected again since the choice',
    {
      ...{ phone: 'Cocody', account: 'Plateau', base: 'Abobo', choice: chosen('TELEPHONE', 'Bouaké') },
      expected: conflict,
      agreed: 'Abobo',
    },
  ],
])('%s', (_, { phone, account, base, choice, expected, agreed }) => {
  // No base at all means that the two have never exchanged anything, which differs from having
  // agreed on an empty text.
  const merge = mergeProfiles({
    phone: texts({ iepp: phone }),
    account: texts({ iepp: account }),
    base: base === undefined ? undefined : { iepp: base },
    choices: choice ? { iepp: choice } : {},
  });
  // The whole result is compared, so an unexpected entry in another part or another field fails
  // the case too.
  const nothing = { send: {}, apply: {}, conflicts: {}, resolutions: [], kept: {} };
  expect(merge).toEqual({ ...nothing, ...expected, base: texts({ iepp: agreed }) });
});

test('an account that has lost its texts empties only what a teacher can do without', () => {
  const phone = texts({ nom_prenoms: 'KOFFI Awa', iepp: 'Abobo' });
  // Phone and base are equal, so by the ordinary rule both emptied texts would be applied. The
  // name is sent back instead, and only the IEPP is emptied.
  const { send: sent, apply: applied } = mergeProfiles({ phone, account: texts({}), base: phone, choices: {} });
  expect([sent, applied]).toEqual([{ nom_prenoms: 'KOFFI Awa' }, { iepp: '' }]);
});

test("a correction of the school's name is asked for: the classes are in that school", () => {
  // Only the account has changed, which for the IEPP would be applied without a word.
  const sides = { phone: texts({ ecole: 'EPP 1' }), account: texts({ ecole: 'EPP 2' }), choices: {} };
  const { conflicts, apply: applied } = mergeProfiles({ ...sides, base: { ecole: 'EPP 1' } });
  expect([conflicts, applied]).toEqual([{ ecole: { telephone: 'EPP 1', administration: 'EPP 2' } }, {}]);
});

test('neither name nor number passes from one phone to another unasked, and both stay where the teacher keeps theirs', () => {
  const [salif, awa] = [
    texts({ nom_prenoms: 'TRAORE Salif', contact: '0707070707' }),
    texts({ nom_prenoms: 'KOFFI Awa' }),
  ];
  const asked = { telephone: 'TRAORE Salif', administration: 'KOFFI Awa' };
  const merge = (sides: Partial<Parameters<typeof mergeProfiles>[0]>) =>
    mergeProfiles({ phone: salif, account: awa, base: undefined, choices: {}, ...sides });
  // With or without an earlier agreement only the name is asked about. The contact, which the
  // account lacks, is no conflict.
  for (const base of [undefined, salif]) expect(merge({ base }).conflicts).toEqual({ nom_prenoms: asked });
  const kept = merge({ choices: { nom_prenoms: { choix: 'TELEPHONE', ...asked } } });
  // The earlier result goes in with its `base` and `kept` but without the choice. The names still
  // differ, yet nothing is sent or asked again.
  const later = merge(kept);
  for (const { send: sent, conflicts } of [kept, later]) expect([sent, conflicts]).toEqual([{}, {}]);
  // Editing the kept name afterwards is a new change by the teacher, and that one is sent.
  expect(merge({ ...later, phone: texts({ nom_prenoms: 'TRAORÉ Salif' }) }).send).toEqual({
    nom_prenoms: 'TRAORÉ Salif',
  });

  // The school that they share is the same; later on either may teach in another one.
  const directed = { account: texts({ nom_prenoms: 'KOFFI Awa', directeur: 'KONE Ali' }) };
  expect(merge({ ...later, ...directed }).apply).toEqual({ directeur: 'KONE Ali' });
  // The phone now names a school that the account does not. The two directors belong to different
  // schools, so neither is sent, applied or asked about.
  const moved = { ...salif, ecole: 'EPP Abobo', directeur: 'BAMBA Rose' };
  const { send: sent, apply: applied, conflicts } = merge({ ...later, ...directed, phone: moved });
  expect([sent, applied, conflicts]).toEqual([{}, {}, {}]);
});
