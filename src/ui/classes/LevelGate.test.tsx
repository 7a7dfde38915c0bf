import { expect, test } from 'vitest';
import { showInApplication } from '../../../testing/showInApplication';
import type { ActiveClass } from '../../core/activeClass';
import { LevelGate } from './LevelGate';

const active = { schoolId: '', classId: 'CLS-1', name: 'Ma classe', schoolName: '', schoolYear: '' };

test.each<[string, () => Promise<ActiveClass | undefined>, RegExp]>([
  ['a level of the tool', () => Promise.resolve({ ...active, level: 'CM1' }), /^Le poème$/],
  [
    'another level',
    () => Promise.resolve({ ...active, level: 'CE2' }),
    /^La banque de poèmes concerne le CM1 et le CM2\. Votre classe active est le CE2 : pour y accéder, changez votre classe active\.$/,
  ],
  ['no level', () => Promise.resolve(active), /^Aucune classe active\./],
  ['a class that cannot be read', () => Promise.reject(new Error('unreadable')), /^Aucune classe active\./],
])('%s', async (_, loadActiveClass, shown) => {
  const { screen } = showInApplication(
    <LevelGate
      levels={['CM1', 'CM2']}
      toolPhrase="La banque de poèmes"
      title="Banque de poèmes"
      loadActiveClass={loadActiveClass}
      onOpenClasses={() => {}}
    >
      <p>Le poème</p>
    </LevelGate>,
  );
  expect(await screen.findByText(shown)).toBeTruthy();
});
