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

test('« Annuler » takes back all that left a list meanwhile; a decision leaves once its message has gone', async () => {
  const clock = new SimulatedClock();
  const messages = new TimedMessages(clock);
  const done: string[] = [];
  const remove = (line: string) =>
    messages.show({
      text: 'Ligne retirée.',
      action: { label: 'Annuler', run: () => done.push(line), several: (count) => `${count} lignes retirées.` },
    });
  messages.show({ text: 'Rapport enregistré.' });
  for (const line of ['un', 'deux', 'trois']) remove(line);
  await clock.advance(1500);
  expect(messages.current.value?.text).toBe('3 lignes retirées.');
  await messages.act();
  expect(done).toEqual(['trois', 'deux', 'un']);

  const decide = (name: string) =>
    messages.show({
      text: 'Semaine visée.',
      action: { label: 'Annuler', run: () => done.push(`non ${name}`), otherwise: () => done.push(name) },
    });
  done.length = 0;
  for (const name of ['CM1', 'CM2', 'CE1', 'CE2']) decide(name);
  await clock.advance(1500);
  await messages.act();
  expect(done).toEqual(['CM1', 'non CM2']);
  messages.settle(); // the application is left
  expect(done).toEqual(['CM1', 'non CM2', 'CE1', 'CE2']);

  messages.show({ text: 'Rapport enregistré.' });
  decide('CP1');
  messages.settle();
  expect([messages.current.value?.text, done.at(-1)]).toEqual(['Rapport enregistré.', 'CP1']);
});
