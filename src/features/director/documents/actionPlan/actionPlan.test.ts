/*
 * Checks the plan's arithmetic, the order of its lines and how plans are kept from year to year.
 * The first tests call plain functions on the template; the last goes through the `actionPlans`
 * service and opens it a second time on the same storage.
 */
import { wholeNumberIn } from '../../../../core/numbers';
import { expect, test } from 'vitest';
import { startServices } from '../../../../../testing/startServices';
import { testBackend } from '../../../../../testing/testBackend';
import { costOf, formatAmount, linesByRubric, planTotals, withLine } from './actionPlan';
import { newLine, defaultActionPlan } from './defaultActionPlan';
import { actionPlans } from './keptPlan';

// Spaces and dots group thousands and what follows a comma is cut, so "1500,50" is 1500 and not
// 150 050. A minus sign is ignored; no digits, far too many of them or no value at all give 0.
test.each([
  ['1 500 F', 1500],
  ['1.500', 1500],
  ['1500,50', 1500],
  ['1 500 000,00 F', 1_500_000],
  ['-12', 12],
  ['cent', 0],
  ['9'.repeat(30), 0],
  [undefined, 0],
])('%s is an amount of %d francs', (typed, amount) => expect(wholeNumberIn(typed)).toBe(amount));

test('the template costs what it says, by rubric and in all', () => {
  expect(linesByRubric(defaultActionPlan).map(([rubric, lines]) => [rubric, costOf(lines)])).toEqual([
    ['PÉDAGOGIE', 516_700],
    ['ÉQUIPEMENT', 322_000],
    ['CHARGES FIXES', 114_000],
    ['SENSIBILISATION', 20_000],
  ]);
  // The four rubrics come to 972 700; with the office's 150 000 that makes 1 122 700.
  const totals = { office: 150_000, expenses: 1_122_700, left: 377_300 };
  expect(planTotals({ subvention: 1_500_000, lignes: defaultActionPlan })).toEqual(totals);
  // A tenth of 5 is 0.5, which is rounded up to a whole franc.
  expect(planTotals({ subvention: 5, lignes: [] }).office).toBe(1);
  expect(formatAmount(-72_700)).toBe('-72\u00A0700\u00A0F');
});

test('a new line goes below its rubric, a changed one stays, and unknown rubrics come last', () => {
  const bought = { ...newLine, rubrique: 'ÉQUIPEMENT', resultat: 'Ballons' };
  const longer = withLine(defaultActionPlan, bought);
  // The template has 23 lines for PÉDAGOGIE and 10 for ÉQUIPEMENT, at 0 to 32, so the new one
  // lands at 33, before CHARGES FIXES.
  expect(longer[33]).toBe(bought);
  const moved = { ...bought, rubrique: 'DIVERS' };
  const changed = withLine(longer, moved, bought);
  // The line is found by identity and keeps its index even though its rubric changed; only the
  // grouping moves it to the end.
  expect(changed[33]).toBe(moved);
  expect(linesByRubric(changed).at(-1)).toEqual(['DIVERS', [moved]]);
});

test('last year’s plan is shown as such until the new one is begun, and stays as it was', async () => {
  const { app, kept: phoneKept } = startServices(testBackend());
  const plans = app.service(actionPlans);
  const old = { subvention: 500, lignes: [newLine] };
  await plans.change('2026-2027', () => old);
  // The year between has no plan and is passed over.
  expect([plans.lastKept('2028-2029'), plans.lastKept('2025-2026')]).toEqual(['2026-2027', undefined]);
  await plans.change('2028-2029', () => ({ subvention: 900 }));
  expect(plans.lastKept('2028-2029')).toBe('2028-2029');
  // A second start on the same storage has to read both plans back instead of reusing the ones in
  // memory. The newer one was given only a subsidy, so its lines are the template's.
  const kept = startServices(testBackend(), phoneKept).app.service(actionPlans);
  expect(kept.plan('2026-2027').value).toEqual({ year: '2026-2027', ...old });
  expect(kept.plan('2028-2029').value).toEqual({ year: '2028-2029', subvention: 900, lignes: defaultActionPlan });
});
