/*
 * Checks ChoiceGroup's keyboard, click and selection behaviour through SegmentedChoice.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { showInApplication } from '../../../testing/showInApplication';
import { SegmentedChoice } from './SegmentedChoice';

const options = ['CP1', 'CP2', 'CE1'].map((value) => ({ value, label: value }));

test('one stop for the keyboard, from which the arrows lead on and choose nothing; the selected option answers too', () => {
  const chosen = vi.fn<(value: string) => void>();
  const { screen } = showInApplication(
    <SegmentedChoice label="Niveau" options={options} value="CP1" onChange={chosen} />,
  );
  const [first, , last] = screen.getAllByRole('radio') as [HTMLElement, HTMLElement, HTMLElement];
  expect(screen.getAllByRole('radio').map((choice) => choice.tabIndex)).toEqual([0, -1, -1]);
  expect(screen.getByRole('radio', { checked: true })).toBe(first);
  // From index 0 a step of -1 wraps round: (0 - 1 + 3) % 3 = 2, the last option.
  fireEvent.keyDown(first, { key: 'ArrowLeft' });
  expect(document.activeElement).toBe(last);
  expect(chosen).not.toHaveBeenCalled();
  // `value` stays "CP1" throughout, as nothing renders again. The second click therefore lands on
  // the option already selected and must still be reported.
  for (const choice of [last, first]) fireEvent.click(choice);
  expect(chosen.mock.calls).toEqual([['CE1'], ['CP1']]);
});

test('a value that is not among the options leaves all unselected', () => {
  const { screen } = showInApplication(
    <SegmentedChoice label="Niveau" options={options} value="CM2" onChange={() => {}} />,
  );
  // `queryByRole` returns null when nothing matches, where `getByRole` would throw.
  expect(screen.queryByRole('radio', { checked: true })).toBeNull();
});
