/*
 * Renders fields whose parent alters or ignores each change, and checks that they end up showing
 * the given value, not what the browser put there. The text fields share one state that keeps
 * digits only; the two rows have handlers that do nothing.
 */
import { fireEvent } from '@testing-library/react';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { showInApplication } from '../../../testing/showInApplication';
import { CheckRow } from '../choices/CheckRow';
import { SwitchRow } from '../choices/SwitchRow';
import { SearchField } from './SearchField';
import { TextField } from './TextField';

function Digits() {
  const [digits, setDigits] = useState('12');
  // « 12a » becomes « 12 », which is the state already held: setting it gives no reason to draw
  // again, so the field itself has to.
  const change = (text: string) => setDigits(text.replace(/\D/g, ''));
  return (
    <>
      <TextField label="Note" value={digits} onChange={change} />
      <TextField label="Notes" lines={2} value={digits} onChange={change} />
      <SearchField hint="Chercher une note" value={digits} onChange={change} found={() => 0} />
      <CheckRow label="Présent" checked onChange={() => {}} />
      <SwitchRow label="Sons" checked={false} onChange={() => {}} />
    </>
  );
}

test('a field shows what the screen made of a change, also where that is what stood there before', () => {
  const { screen } = showInApplication(<Digits />);
  for (const name of ['Note', 'Notes', 'Chercher une note']) {
    const field = screen.getByRole<HTMLInputElement>('textbox', { name });
    fireEvent.change(field, { target: { value: '12a' } });
    expect(field.value).toBe('12');
  }
  // The row's `checked` stays true, so the query after the click throws if the tick was lost.
  fireEvent.click(screen.getByRole('checkbox', { name: 'Présent', checked: true }));
  screen.getByRole('checkbox', { name: 'Présent', checked: true });
  fireEvent.click(screen.getByRole('switch', { name: 'Sons', checked: false }));
  expect(screen.getByRole<HTMLInputElement>('switch', { name: 'Sons' }).checked).toBe(false);
});
