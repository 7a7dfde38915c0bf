/*
 * Renders `LevelGate` for CM1 and CM2 with a class of a listed level, one of another level and
 * none at all, and checks the text that appears.
 */
import { expect, test } from 'vitest';
import { showInApplication } from '../../../testing/showInApplication';
import type { Level } from '../../core/levels';
import { LevelGate } from './LevelGate';

test.each<[Level | undefined, RegExp]>([
  ['CM1', /^Le poème$/],
  [
    'CE2',
    /^La banque de poèmes concerne le CM1 et le CM2\. Votre classe active est le CE2 : pour y accéder, changez votre classe active\.$/,
  ],
  [undefined, /^Aucune classe active\./],
])('an active class of %s', (level, shown) => {
  const { screen } = showInApplication(
    <LevelGate
      levels={['CM1', 'CM2']}
      concerned="La banque de poèmes concerne"
      title="Banque de poèmes"
      level={level}
      onOpenClasses={() => {}}
    >
      <p>Le poème</p>
    </LevelGate>,
  );
  // `getByText` itself throws when nothing or more than one element matches.
  expect(screen.getByText(shown)).toBeTruthy();
});
