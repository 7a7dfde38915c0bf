import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { showInApplication } from '../../testing/showInApplication';
import { RuleError } from '../core/errors';
import { TextButton } from './TextButton';

test('a tap waits for the one before; its failure is told, and it can be tried again', async () => {
  const attempts: ((reason: Error) => void)[] = [];
  const save = () => new Promise((_, reject) => attempts.push(reject));
  const { screen } = showInApplication(<TextButton label="Enregistrer" onTap={save} />);
  const tap = () => fireEvent.click(screen.getByText('Enregistrer'));
  tap();
  tap();
  expect(attempts).toHaveLength(1);
  attempts[0]!(new RuleError('Donnez un nom à la classe.'));
  await screen.findByText('Donnez un nom à la classe.');
  await waitFor(() => {
    tap();
    expect(attempts).toHaveLength(2);
  });
});
