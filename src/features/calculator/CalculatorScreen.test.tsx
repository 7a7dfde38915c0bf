/*
 * Checks two ways of entering figures on the calculator: quick touches on its buttons and the keys
 * of a computer.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../testing/library';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { touch } from '../../../testing/touch';
import { appView } from '../../app';
import CalculatorScreen from './CalculatorScreen';

test('the same digit typed quickly counts each time, but once for a finger that trembles', async () => {
  const { app } = startServices(testBackend());
  render(appView(app, CalculatorScreen));
  const zero = await screen.findByRole('button', { name: '0' });
  touch(screen.getByRole('button', { name: '5' }), 10_000);
  // The gaps are 200, 150, 30 and 120 ms. The touch only 30 ms after the one before is taken for a
  // tremble, so three zeros follow the 5.
  for (const moment of [10_200, 10_350, 10_380, 10_500]) touch(zero, moment, { clientY: 200 });
  expect(screen.getByTestId('affichage_calculatrice').textContent.replace(/\s/g, '')).toBe('5000');
});

test('the keys of a computer are heard; Enter gives the result, also after a button was clicked', async () => {
  const { app } = startServices(testBackend());
  render(appView(app, CalculatorScreen));
  const two = await screen.findByRole('button', { name: '2' });
  // `fireEvent` returns false when the event's default action was prevented.
  expect(fireEvent.mouseDown(two)).toBe(false); // the button gets no focus, by which Enter would press it again
  fireEvent.click(two);
  // Backspace turns 40 into 4, so Enter works out 2,5 × 4 = 10.
  for (const key of ['.', '5', '*', '4', '0', 'Backspace', 'Enter']) fireEvent.keyDown(document.body, { key });
  expect(screen.getByTestId('affichage_calculatrice').textContent).toBe('10');
});
