import { expect, test } from 'vitest';
import { SimulatedClock } from '../../platform/simulated/simulatedClock';
import { TimedMessages } from './TimedMessages';

test('a message is shown for four seconds, or shorter where others wait; none is lost or said twice', async () => {
  const clock = new SimulatedClock();
  const messages = new TimedMessages(clock);
  const after = async (milliseconds: number) => {
    await clock.advance(milliseconds);
    return messages.current.value?.text;
  };
  messages.show({ text: 'Enregistré' });
  expect(await after(3999)).toBe('Enregistré');
  messages.show({ text: 'Enregistré' });
  expect(await after(3999)).toBe('Enregistré');
  expect(await after(1)).toBeUndefined();

  messages.show({ text: 'Un' });
  messages.show({ text: 'Deux' });
  messages.show({ text: 'Deux' });
  messages.show({ text: 'Trois' });
  expect(await after(0)).toBe('Un');
  expect(await after(1500)).toBe('Deux');
  expect(await after(1500)).toBe('Trois');
  expect(await after(3999)).toBe('Trois');
  expect(await after(1)).toBeUndefined();

  messages.show({ text: 'Justifiée', about: 'case' });
  messages.show({ text: 'Plus justifiée', about: 'case' });
  expect(await after(3999)).toBe('Plus justifiée');
});
