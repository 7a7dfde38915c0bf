/*
 * Checks the select inside a drawn application: choosing, closing by the back button, and an open
 * list whose options change. The same field is drawn with different options, and its value stays 2
 * even where that week is no longer offered.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { showInApplication } from '../../../testing/showInApplication';
import { Select } from './Select';

const weeks = [1, 2, 3].map((value) => ({ value, label: `Semaine ${value}` }));
const field = (options: typeof weeks, onChange: (week: number) => void = () => {}) => (
  <Select label="Semaine" options={options} value={2} onChange={onChange} />
);

test('a choice is taken from the list, which the back button closes', async () => {
  // Records the choices, to show that closing the list by the back button makes none.
  const chosen = vi.fn<(week: number) => void>();
  const { screen, phone, navigator } = showInApplication(field(weeks, chosen));
  fireEvent.click(screen.getByRole('combobox', { name: 'Semaine' }));
  await screen.findByRole('option', { name: 'Semaine 2', selected: true });
  phone.back();
  await waitFor(() => expect(screen.queryByRole('option')).toBeNull());
  expect(chosen).not.toHaveBeenCalled();

  fireEvent.click(screen.getByRole('combobox'));
  const last = await screen.findByRole('option', { name: 'Semaine 3' });
  fireEvent.pointerDown(last);
  fireEvent.click(last);
  expect(chosen).toHaveBeenCalledWith(3);
  // The open list takes part in the navigation, so after a choice no route may remain, else the
  // next back would be spent on it.
  await waitFor(() => expect(navigator.routes.value).toEqual([]));
});

test('an open list follows its options, and closes when none is left', async () => {
  const { screen, show } = showInApplication(field(weeks));
  fireEvent.click(screen.getByRole('combobox'));
  await screen.findByRole('option', { name: 'Semaine 3' });
  // Drawn again while the list is open: first one week is left, then none, and with none the
  // button itself is disabled.
  show(field(weeks.slice(0, 1)));
  await waitFor(() => expect(screen.getAllByRole('option')).toHaveLength(1));
  show(field([]));
  await waitFor(() => expect(screen.queryByRole('option')).toBeNull());
  expect((screen.getByRole('combobox') as HTMLButtonElement).disabled).toBe(true);
});

test('a list in which nothing is chosen yet begins at its first option', async () => {
  const { screen } = showInApplication(
    <Select label="Semaine" options={weeks} value={undefined} onChange={() => {}} />,
  );
  fireEvent.click(screen.getByRole('combobox'));
  const first = await screen.findByRole('option', { name: 'Semaine 1' });
  // Without a chosen option to begin at, the focus has to land on the first one, so that the
  // keyboard has a place to start from.
  await waitFor(() => expect(document.activeElement).toBe(first));
});
