/*
 * Drives the converter screen through one long sequence of taps and typing. Each step starts from
 * the units and text left by the one before, so the order of the steps matters.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../testing/library';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { appView } from '../../app';
import UnitConverterScreen from './UnitConverterScreen';

test('a value is converted between the units of its category, exactly', async () => {
  const { app } = startServices(testBackend());
  render(appView(app, UnitConverterScreen));
  const field = await screen.findByLabelText<HTMLInputElement>('Valeur à convertir');
  // The two paragraphs are joined with nothing between them, hence `=10 hm`. Non-breaking spaces
  // become plain ones for the comparison.
  const result = () => screen.getByTestId('resultat_conversion').textContent.replaceAll('\u00a0', ' ');
  const tap = (name: string | RegExp, role = 'button') => fireEvent.click(screen.getByRole(role, { name }));
  const type = (value: string) => fireEvent.change(field, { target: { value } });
  expect(result()).toBe('1 km =10 hm');

  tap('Inverser');
  // After the swap hm is the source, and this row of the full list sets the target to cm: 2.5 ×
  // 100 / 0.01 = 25 000.
  tap(/^cm ·/);
  type('2,5');
  expect(result()).toBe('2,5 hm =25 000 cm');
  for (const unread of ['1,5,2', ',', '']) {
    type(unread);
    // One dash for each of the two paragraphs.
    expect(result()).toBe('——');
    expect(screen.queryByText('Dans toutes les unités')).toBeNull();
  }
  type('12..5');
  screen.getByText("« 12..5 » n'est pas un nombre.");
  type('12.5');

  tap('Volume et capacité', 'radio');
  expect(result()).toBe('12,5 m³ =12 500 dm³');
  type('0,1');
  tap(/^ml ·/);
  expect(result()).toBe('0,1 m³ =100 000 ml');
  tap('Durée', 'radio');
  type('1');
  tap(/^s ·/);
  // The pair was sem to s, so the swap gives 1 / 604 800.
  tap('Inverser');
  expect(result()).toBe('1 s =0,000001653439153 sem');
});
