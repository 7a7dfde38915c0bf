/*
 * Carries one test through its phases: rules, loading, questions, sending, then the result or back
 * to an earlier phase. Every change is published through `state`, which the views watch, and
 * progress is also kept on the phone so that `resume` can pick it up. A timed test runs against an
 * absolute deadline and sends itself when that passes. After `leave` the instance publishes no
 * more progress, so going on takes a new one.
 */
import { ServerRefusal } from '../../../core/errors';
import { networkErrorMessage } from '../../../core/failureMessages';
import { Notifier } from '../../../core/notifier';
import { BegunWork } from '../../../data/begunWork';
import type { Platform } from '../../../platform/platform';
import type { TrainingService } from '../training';
import { readBegunTest, type Answers, type Question, type TestDraw, type TestResult } from './testContent';

export interface TestState {
  /** The rules, waiting for the questions, answering them, sending the answers, the result. */
  readonly phase: 'accueil' | 'chargement' | 'questions' | 'envoi' | 'resultat';
  readonly message?: string | undefined;
  readonly draw?: TestDraw;
  readonly answers: Answers;
  /** The place of the question that is shown. */
  readonly place: number;
  /** Of a timed test. */
  readonly secondsLeft?: number | undefined;
  /** The answers can only be sent now, not changed. */
  readonly timeUp: boolean;
  readonly result?: TestResult;
}

/**
 * Shared by all instances, so its map must never be changed in place; `toggleChoice` copies it.
 */
const atRest: TestState = { phase: 'accueil', answers: new Map(), place: 0, timeUp: false };

/** One test, from its rules to its result. Draw and answers outlive the application, which a call may end. */
export class TrainingTest {
  readonly state = new Notifier(atRest);
  /**
   * In milliseconds on the platform's clock; it stays 0 as long as no timer has been started.
   */
  #deadline = 0;
  /**
   * Does nothing until a timer runs, so it can be called at any moment.
   */
  #stopTimer = () => {};
  #left = false;
  readonly #begun: BegunWork;

  constructor(
    private readonly training: Pick<TrainingService, 'startTest' | 'finishTest'>,
    private readonly platform: Pick<Platform, 'clock' | 'lifecycle' | 'preferences'>,
    private readonly course: string,
  ) {
    this.#begun = new BegunWork(platform, `test_commence_${course}`);
  }

  /** Goes on with a test that the phone has interrupted; its time has gone on too. */
  resume(): void {
    // Kept work is taken up only from the resting state, never over a test already under way.
    const kept = readBegunTest(this.#begun.read());
    if (!kept || this.state.value.phase !== 'accueil') return;
    const { deadline, ...test } = kept;
    this.#change({ ...test, phase: 'questions' });
    // The smaller value wins, so a phone clock that was set back can't give more than the full
    // time. With 60 s allowed and 10 s gone, 50 s remain; a negative rest ends the test at the
    // first tick.
    if (test.draw.seconds) this.#startTimer(Math.min(test.draw.seconds, (deadline - this.#now()) / 1000));
  }

  start = async (): Promise<void> => {
    this.#stopTimer();
    // Replaces the whole state instead of merging, or the draw, answers and result of the previous
    // round would stay.
    this.state.value = { ...atRest, phase: 'chargement' };
    try {
      const draw = await this.training.startTest(this.course);
      // Left while the request was running: going on would start a timer that `leave` could no
      // longer stop, and keep a state without a draw.
      if (this.#left) return;
      this.#change({ phase: 'questions', draw, secondsLeft: draw.seconds });
      if (draw.seconds) this.#startTimer(draw.seconds);
      this.#keep();
    } catch (failure) {
      this.#change({ phase: 'accueil', message: networkErrorMessage(failure) });
    }
  };

  get question(): Question | undefined {
    const { draw, place } = this.state.value;
    return draw?.questions[place];
  }

  /** Numbers of the questions without an answer. */
  get unanswered(): number[] {
    const { draw, answers } = this.state.value;
    return (draw?.questions ?? []).flatMap(({ number }) => (answers.get(number)?.size ? [] : number));
  }

  show(place: number): void {
    if (this.state.value.phase !== 'questions') return;
    this.#change({ place });
    this.#keep();
  }

  toggleChoice(choice: number): void {
    const { phase, timeUp, answers } = this.state.value;
    const { question } = this;
    if (phase !== 'questions' || timeUp || !question) return;
    // A single choice starts from an empty set, so the new tick replaces the old one and tapping
    // the same choice again keeps it. Several choices start from a copy of the present ticks.
    const ticked = new Set(question.multiple ? answers.get(question.number) : []);
    if (!ticked.delete(choice)) ticked.add(choice);
    this.#change({ answers: new Map(answers).set(question.number, ticked) });
    this.#keep();
  }

  send = async (): Promise<void> => {
    const { phase, draw, answers, timeUp } = this.state.value;
    // The phase becomes `envoi` before the first `await`, so a second call, or the timer running
    // out meanwhile, stops here.
    if (phase !== 'questions' || !draw) return;
    this.#change({ phase: 'envoi', message: timeUp ? 'Temps écoulé : vos réponses sont envoyées.' : undefined });
    try {
      const result = await this.training.finishTest(draw.id, answers);
      this.#stopTimer();
      // Forgotten only after the backend has answered; until then an interrupted sending can be
      // resumed.
      this.#begun.forget();
      this.#change({ phase: 'resultat', message: undefined, result });
    } catch (failure) {
      const message = networkErrorMessage(failure);
      // The backend has answered and said no, so the test ends. After other failures the answers
      // may still be accepted later; the timer, if it has time left, keeps running.
      if (failure instanceof ServerRefusal) {
        this.#stopTimer();
        this.#begun.forget();
        this.#change({ phase: 'accueil', message });
      } else {
        const kept = 'Vos réponses sont gardées : touchez « Terminer » pour les renvoyer.';
        this.#change({ phase: 'questions', message: `${message} ${kept}` });
      }
    }
  };

  /** The teacher quits: the answers are gone. */
  giveUp(): void {
    this.#begun.forget();
    this.leave();
  }

  /** The screen is closed: nothing leaves any more by itself. */
  leave(): void {
    // What is kept stays on the phone, unlike in `giveUp`, so the test can be resumed.
    this.#left = true;
    this.#stopTimer();
  }

  #startTimer(seconds: number): void {
    const { clock, lifecycle } = this.platform;
    this.#deadline = this.#now() + seconds * 1000;
    // The tick on return recomputes from the deadline, so time spent in the background counts at
    // once.
    const ends = [clock.every(1000, this.#tick), lifecycle.onResumed(this.#tick)]; // timers of a hidden page stand still
    this.#stopTimer = () => ends.forEach((end) => end());
  }

  #tick = (): void => {
    // Rounded down: with 900 ms to go, `left` is 0 and the time is over.
    const left = Math.trunc((this.#deadline - this.#now()) / 1000);
    this.#change({ secondsLeft: Math.max(0, left), timeUp: left < 1 });
    if (left >= 1) return;
    // Stopped before sending, or a failed sending would be repeated every second.
    this.#stopTimer();
    void this.send();
  };

  #now = (): number => this.platform.clock.now().getTime();

  #keep(): void {
    // Passed as a function, so it stores the state as it is when called, not as it was when the
    // change was made.
    this.#begun.keepSoon(() => {
      const { draw, answers, place } = this.state.value;
      // JSON would turn maps and sets into empty objects. As arrays, choice 2 on question 1
      // becomes `[[1,[2]]]`, which `readBegunTest` turns back.
      const ticked = Array.from(answers, ([number, choices]) => [number, [...choices]]);
      return JSON.stringify({ draw, place, answers: ticked, deadline: this.#deadline });
    });
  }

  #change(change: Partial<TestState>): void {
    if (!this.#left) this.state.value = { ...this.state.value, ...change };
  }
}
