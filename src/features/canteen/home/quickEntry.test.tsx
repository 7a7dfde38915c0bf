/*
 * Runs the quick entry in a started application, from the typed number to the stored report and
 * the message shown. startOn fixes today's date and returns helpers that share that application:
 * enter types and saves, told waits for a message, and kept reads the store back.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { startApplication } from '../../../../testing/startApplication';
import { testBackend } from '../../../../testing/testBackend';
import { closeAndOpenNextMonth, newCanteenReport } from '../report/months';
import { loadCanteenReport, saveCanteenReport } from '../report/reportStore';
import { quickCanteenEntry } from './quickEntry';

async function startOn(today: string) {
  const started = await startApplication(testBackend(), { offline: true });
  started.phone.clock.today = () => today;
  const { app, phone, screen } = started;
  return {
    ...started,
    // Filtered rather than found, so a day stored twice would show up as two entries. The month is
    // fixed to 2026-10.
    kept: () => loadCanteenReport(app).months['2026-10']!.jours.filter(({ date }) => date === today),
    enter: async (value: string) => {
      // Not awaited yet: the call ends only once the sheet is answered, which happens below.
      const entry = quickCanteenEntry(app);
      const field = await screen.findByTestId<HTMLInputElement>('cantine_rapide_rationnaires');
      const before = field.value;
      fireEvent.change(field, { target: { value } });
      fireEvent.click(screen.getByRole('button', { name: 'Enregistrer' }));
      await entry;
      return before;
    },
    told: async (text: string) => {
      await screen.findByText(text);
      await phone.clock.advance(4000);
    },
  };
}

test("today's diners are recorded once, whatever was there", async () => {
  // a Wednesday is no class day: it is added
  const { phone, enter, told, kept } = await startOn('2026-10-07');
  expect(await enter('12')).toBe('');
  await told("Cantine : 12 rationnaires enregistrés pour aujourd'hui.");
  expect(await enter('1')).toBe('12');
  await told("Cantine : 1 rationnaire enregistré pour aujourd'hui.");
  // With the phone full, saving fails: the 1 stays stored and 99 is not.
  phone.full = true;
  await enter('99');
  await told('Enregistrement impossible. Réessayez.');
  expect(kept()).toEqual([{ date: '2026-10-07', t: 1 }]);
  phone.full = false;
  // Zero is kept as null, and the day itself stays in the list.
  await enter('0');
  await told("Cantine : aucun rationnaire enregistré pour aujourd'hui.");
  expect(kept()).toEqual([{ date: '2026-10-07', t: null }]);
});

test('a month that was closed too early still takes its diners', async () => {
  const { app, enter, told, kept } = await startOn('2026-10-06');
  await saveCanteenReport(app, closeAndOpenNextMonth(newCanteenReport('2026-10-05'), '2026-11'));
  await enter('149');
  await told("Cantine : 149 rationnaires enregistrés pour aujourd'hui.");
  expect(kept()).toEqual([{ date: '2026-10-06', t: 149 }]);
});

// The Saturday has a report for its month and so reaches the weekend check; December has none and
// stops before it. Neither opens the sheet.
test.each([
  ['2026-10-10', 'Pas de cantine le week-end. Ouvrez la Cantine pour saisir un autre jour.'],
  ['2026-12-01', "Commencez d'abord le rapport de décembre."],
])('on %s: %s', async (today, message) => {
  const { app, screen } = await startOn(today);
  const begun = newCanteenReport('2026-10-05');
  await saveCanteenReport(app, begun);
  await quickCanteenEntry(app);
  await screen.findByText(message);
  expect(screen.queryByTestId('cantine_rapide_rationnaires')).toBeNull();
});
