/*
 * Checks both selections that a numeric `TextField` makes: the one at focus, and the one repeated
 * a frame later only if the field still has the focus.
 */
import { render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { TextField } from './TextField';

test('a number is selected to be replaced, but not once the next field has the focus: selecting would take it back', async () => {
  const fields = ['Garçons', 'Filles'].map((label) => (
    <TextField key={label} label={label} keyboard="numeric" value="20" onChange={() => {}} />
  ));
  const { getByLabelText } = render(<>{fields}</>);
  const [left, typedIn] = ['Garçons', 'Filles'].map((label) => getByLabelText(label) as HTMLInputElement);
  left!.focus();
  typedIn!.focus();
  expect([typedIn!.selectionStart, typedIn!.selectionEnd]).toEqual([0, 2]);
  const later: unknown[] = [];
  for (const field of [left!, typedIn!]) field.addEventListener('select', () => later.push(field));
  // Requested after the frames of both fields, so their callbacks have run by the time this one
  // resolves.
  await new Promise(requestAnimationFrame);
  expect(later).toEqual([typedIn]);
});
