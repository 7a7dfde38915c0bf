import { expect, test } from 'vitest';
import { NoConnectionError, ServerRefusal } from '../../../core/errors';
import { simulatedPhone } from '../../../platform/simulated/simulatedPhone';
import { readDraw, readResult, type Answers } from './testContent';
import { TrainingTest } from './TrainingTest';

/** A test of three questions, the second with several right choices; `outcomes` is what each sending meets. */
async function begin({ seconds = 0, outcomes = [] as (Error | undefined)[] } = {}) {
  const phone = simulatedPhone(() => Promise.reject(new Error('no network in this test')));
  const sent: Record<number, number[]>[] = [];
  const service = {
    // Answers in the backend's own format, read by the real readers. The questions carry no
    // `numero`, so they are numbered 1, 2, 3 by position, and 0 seconds reads as untimed.
    startTest: async () =>
      readDraw({
        tirage: 7,
        chronometre_s: seconds,
        questions: ['unique', 'multiple', 'unique'].map((type) => ({ type, choix: ['a', 'b', 'c'] })),
      })!,
    finishTest: async (_: string, answers: Answers) => {
      // Noted before the outcome is thrown, so failed sendings count in `sent` too.
      sent.push(Object.fromEntries(Array.from(answers, ([number, ticked]) => [number, [...ticked]])));
      const outcome = outcomes.shift();
      if (outcome) throw outcome;
      return readResult({});
    },
  };
  const run = new TrainingTest(service, phone, 'course');
  await run.start();
  /** The application was ended, and the test is opened again. */
  const again = () => {
    // A second instance on the same phone and course shares nothing with the first but what the
    // phone has kept.
    const next = new TrainingTest(service, phone, 'course');
    next.resume();
    return next;
  };
  return { phone, run, sent, again, state: () => run.state.value };
}

// Question 1 takes one choice, so 2 replaces 0 and a second tap on 2 leaves it ticked. Question 2
// ends with an empty set, question 3 without any entry, and both count as unanswered. Two sendings
// at once make one request.
test('one choice replaces the other, several add up; a question whose ticks are gone counts as unanswered', async () => {
  const { run, sent } = await begin();
  run.toggleChoice(0);
  run.toggleChoice(2);
  run.toggleChoice(2);
  run.show(1);
  run.toggleChoice(0);
  run.toggleChoice(1);
  run.toggleChoice(0);
  run.toggleChoice(1);
  expect(run.unanswered).toEqual([2, 3]);
  await Promise.all([run.send(), run.send()]);
  expect(sent).toEqual([{ 1: [2], 2: [] }]);
});

// At 59 s one second is left; at 60 s the answers go and meet a failure. The later tick is ignored
// and another minute sends nothing, so the second entry in `sent` comes from the explicit `send`.
test('the answers leave by themselves when the time is over; after that they can only be sent again', async () => {
  const { phone, run, sent, state } = await begin({ seconds: 60, outcomes: [new NoConnectionError()] });
  run.toggleChoice(1);
  await phone.clock.advance(59_000);
  expect([state().secondsLeft, sent.length]).toEqual([1, 0]);
  await phone.clock.advance(1000);
  expect(sent).toHaveLength(1);
  expect(state()).toMatchObject({ phase: 'questions', timeUp: true, secondsLeft: 0 });
  expect(state().message).toMatch(/^Pas de connexion.* touchez « Terminer » pour les renvoyer\.$/);
  run.toggleChoice(2);
  await phone.clock.advance(60_000);
  await run.send();
  expect([sent, state().phase]).toEqual([[{ 1: [1] }, { 1: [1] }], 'resultat']);
});

test('a failed sending keeps the answers, a refused one ends the test', async () => {
  const { run, state } = await begin({
    outcomes: [new NoConnectionError(), new ServerRefusal(200, undefined, 'Test expiré, désolé.')],
  });
  run.show(2);
  run.toggleChoice(1);
  await run.send();
  // Place 2 is the question numbered 3: places count from 0, numbers from 1.
  expect(state()).toMatchObject({ phase: 'questions', place: 2, answers: new Map([[3, new Set([1])]]) });
  await run.send();
  expect(state()).toMatchObject({ phase: 'accueil', message: 'Test expiré, désolé.' });
});

test('a test that was left sends nothing', async () => {
  const { phone, run, sent } = await begin({ seconds: 10 });
  run.leave();
  await phone.clock.advance(20_000);
  expect(sent).toEqual([]);
});

// Resumed 10 s after the start, the test has 50 s left, and 49 after the next tick. Left again at
// 12 s and opened at 72 s, it is past its deadline, so the first tick sends the kept answers.
test('a test that a call interrupted goes on where it was, with what is left of its time; one that was quit does not', async () => {
  const { phone, run, sent, again } = await begin({ seconds: 60 });
  run.toggleChoice(1);
  run.show(2);
  await phone.clock.advance(1000);
  run.leave();
  await phone.clock.advance(9000);
  const resumed = again();
  await phone.clock.advance(1000);
  expect(resumed.state.value).toMatchObject({ phase: 'questions', place: 2, secondsLeft: 49 });
  resumed.toggleChoice(0);
  await phone.clock.advance(1000);
  resumed.leave();
  await phone.clock.advance(60_000);
  const late = again();
  await phone.clock.advance(1000);
  expect([sent, late.state.value.phase]).toEqual([[{ 1: [1], 3: [0] }], 'resultat']);
  // Once the result has arrived nothing is kept, so opening again shows the rules.
  expect(again().state.value.phase).toBe('accueil');

  const other = await begin();
  other.run.toggleChoice(1);
  await other.phone.clock.advance(1000);
  other.run.giveUp();
  expect(other.again().state.value.phase).toBe('accueil');
});
