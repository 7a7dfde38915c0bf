/*
 * Checks that the number of results is spoken only after a pause in typing, on a small list
 * filtered by the field's own text.
 */
import { act, fireEvent } from '@testing-library/react';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { showInApplication } from '../../../testing/showInApplication';
import { SearchField } from './SearchField';

function Pupils() {
  const [text, setText] = useState('');
  const found = ['Awa', 'Awa Marie', 'Bakary'].filter((name) => name.includes(text));
  return <SearchField hint="Rechercher" value={text} onChange={setText} found={() => found.length} />;
}

test('how many were found is told once typing pauses', async () => {
  const { screen, phone } = showInApplication(<Pupils />);
  const told = () => screen.getAllByRole('status').map(({ textContent }) => textContent);
  const type = (value: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value } });
  const wait = (milliseconds: number) => act(() => phone.clock.advance(milliseconds));
  type('A');
  await wait(900);
  type('Awa');
  await wait(900);
  // By now 1800 ms have passed since the first letter but only 900 since the last change, which
  // began the wait of 1000 anew. The next 200 complete it, and two of the three names contain
  // "Awa".
  expect(told()).not.toContain('2 résultats');
  await wait(200);
  expect(told()).toContain('2 résultats');
  type('Awax');
  await wait(1100);
  expect(told()).toContain('Aucun résultat');
});
