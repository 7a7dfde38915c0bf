/*
 * Drives the messages by a simulated clock, so seconds pass without waiting and a limit is checked
 * on both sides of its last millisecond. Messages without an action are read from `current`, those
 * with one from `offered`, and the two run side by side. Within a test the clock, what waits and
 * what is offered carry over from step to step, so moving a step changes the times after it.
 */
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
  // The same text again starts its four seconds anew: shown at 0 and again at 3999, it goes at
  // 7999.
  messages.show({ text: 'Enregistré' });
  expect(await after(3999)).toBe('Enregistré');
  expect(await after(1)).toBeUndefined();

  messages.show({ text: 'Un' });
  messages.show({ text: 'Deux' });
  // Equal to the last one that waits, so it is dropped. Counted from here, `Un` goes at 1500,
  // `Deux` at 3000 and `Trois`, with none behind it, at 7000.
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

test('what is offered about one pupil is gone once a sheet opens, which may be that of another', () => {
  const messages = new TimedMessages(new SimulatedClock());
  messages.show({ text: 'Photo supprimée.', action: { label: 'Annuler', run: () => {} } });
  messages.show({ text: 'Aucun numéro.', about: 'numéro', action: { label: 'Renseigner', run: () => {} } });
  messages.makeRoom();
  expect(messages.offered.value?.text).toBe('Photo supprimée.');
});

test('« Annuler » takes back all that left a list meanwhile, then what was done before', async () => {
  const clock = new SimulatedClock();
  const messages = new TimedMessages(clock);
  const done: string[] = [];
  const remove = (line: string) =>
    messages.show({
      text: 'Ligne retirée.',
      action: { label: 'Annuler', run: () => done.push(line), several: (count) => `${count} lignes retirées.` },
    });
  messages.show({ text: 'Photo supprimée.', action: { label: 'Annuler', run: () => done.push('photo') } });
  // Lines are joined by the text of their parts, not by the text made of them: the third still
  // matches once two read `2 lignes retirées.` The photo has another text and stays an offer of
  // its own beneath.
  for (const line of ['un', 'deux', 'trois']) remove(line);
  messages.show({ text: 'Rapport enregistré.' });
  expect([messages.current.value?.text, messages.offered.value?.text]).toEqual([
    'Rapport enregistré.',
    '3 lignes retirées.',
  ]);
  await messages.act();
  expect(done).toEqual(['trois', 'deux', 'un']);
  await messages.act();
  expect([done.at(-1), messages.offered.value]).toEqual(['photo', undefined]);
});

test('a decision can be taken back for ten seconds, longer while it is reached for, and leaves then', async () => {
  const clock = new SimulatedClock();
  const messages = new TimedMessages(clock);
  const done: string[] = [];
  const decide = (name: string) =>
    messages.show({
      text: `${name} visée.`,
      action: { label: 'Annuler', run: () => done.push(`non ${name}`), otherwise: () => done.push(name) },
    });
  for (const name of ['CM1', 'CM2', 'CE1']) decide(name);
  await messages.act();
  expect([done.splice(0), messages.offered.value?.text]).toEqual([['non CE1'], 'CM2 visée.']);
  messages.show({ text: 'Rapport enregistré.' });
  await clock.advance(9999);
  expect(done).toEqual([]);
  await clock.advance(1);
  expect([done.splice(0), messages.offered.value]).toEqual([['CM1', 'CM2'], undefined]);

  decide('CP1');
  messages.hold('focus', true);
  messages.hold('pointer', true);
  // The focus is still there, so the timer that ends after ten seconds finds a hold and removes
  // nothing.
  messages.hold('pointer', false);
  await clock.advance(60_000);
  expect(messages.offered.value?.text).toBe('CP1 visée.');
  // The ten seconds are long over by now, so the three seconds after leaving decide: 2000 is too
  // soon, 3000 ends the offer.
  messages.hold('focus', false);
  await clock.advance(2000);
  expect(done).toEqual([]);
  await clock.advance(1000);
  expect(done.splice(0)).toEqual(['CP1']);

  decide('CP2');
  messages.settle(); // the application is left
  // Needs no await: `settle` has called `otherwise` by the time it returns.
  expect([done, messages.offered.value]).toEqual([['CP2'], undefined]);
});
