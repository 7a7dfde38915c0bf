/*
 * Checks how parents' numbers are found in freely typed contacts, and what is said when there are
 * none, one or several.
 */
import { expect, test } from 'vitest';
import { formatParentNumber, parentNumberProblem, parentShareHint } from './parentNumbers';

// Blank contacts and contacts without a number have different problems but the same advice. 'none'
// stands for the absence of a problem, so that a pattern can match it.
test.each([
  ['', /^Aucun numéro de parent/, /renseignez son numéro dans « Contacts »/],
  ['  ', /^Aucun numéro de parent/, /renseignez son numéro/],
  ['voir la tante', /^Aucun numéro valide/, /renseignez son numéro/],
  ['Mère 07 01 02 03 04', /^none$/, /au \+225\u00A007\u00A001\u00A002\u00A003\u00A004\.$/],
  ['0701020304 ou +33 6 12 34 56 78', /^none$/, / : 2 numéros trouvés, vous choisirez lequel\.$/],
])('contacts "%s"', (contacts, problem, hint) => {
  expect(parentNumberProblem(contacts) ?? 'none').toMatch(problem);
  expect(parentShareHint(contacts)).toMatch(hint);
});

test('a number of another country stays as it is', () => {
  expect(formatParentNumber('33612345678')).toBe('+33612345678');
});
