import { createBackend, type Backend } from '../../backend/backend';
import { Data } from '../../backend/data/data';
import type { Change } from '../../backend/data/tables';
import { seededRandom } from '../../src/platform/simulated/seededRandom';
import { SimulatedClock } from '../../src/platform/simulated/simulatedClock';
import { joinAccount } from '../secondPhone';
import { BadNetwork } from './badNetwork';
import { Dice } from './dice';
import { TrialPhone, turns } from './trialPhone';

/** So many steps, then what must hold at the end. */
export async function play(
  trial: { readonly around: Surroundings; step(): Promise<void>; end(): Promise<void> },
  steps: number,
): Promise<void> {
  try {
    for (let step = 0; step < steps; step++) await trial.step();
    await trial.end();
  } finally {
    await trial.around.close();
  }
}

/** The phones of one account and their backend, with a bad network between them, all drawn from the seed. */
export class Surroundings {
  readonly dice: Dice;
  readonly backend: Backend;
  readonly network: BadNetwork;
  readonly phones: TrialPhone[] = [];
  readonly #malformed: string[] = [];
  readonly #time = new SimulatedClock(undefined, turns);

  private constructor(seed: number, noteChanges: (changes: readonly Change[]) => void) {
    this.dice = new Dice(seed);
    this.backend = createBackend({
      clock: this.#time,
      random: seededRandom(seed),
      onMalformed: (fault) => this.#malformed.push(fault),
      data: new Data(noteChanges),
    });
    this.network = new BadNetwork(this.backend, this.#time, this.dice);
  }

  static async begin(seed: number, noteChanges: (changes: readonly Change[]) => void): Promise<Surroundings> {
    const around = new Surroundings(seed, noteChanges);
    const { network, phones, dice } = around;
    network.calm = true;
    for (const name of ['un', 'deux', 'trois'].slice(0, 2 + (seed % 2))) {
      const phone = new TrialPhone(name, (device, request) => network.carry(device, request), dice);
      await phone.start(around.now());
      const [first] = phones;
      if (first) await joinAccount(phone.app, first.app);
      phones.push(phone);
    }
    network.calm = false;
    return around;
  }

  /** Nothing before the backend has heard of the phone. */
  #accountOf = ({ store }: TrialPhone) => this.backend.data.devices.get(store.identity)?.account;

  /** Whether another phone has the account: without one, all is lost with a phone that is reset. */
  isShared = (phone: TrialPhone): boolean =>
    this.phones.some((other) => other !== phone && this.#accountOf(other) === this.#accountOf(phone));

  /** A phone loses all that it holds. */
  async reset(phone: TrialPhone): Promise<void> {
    if (!this.isShared(phone)) return;
    this.network.loseLateOnes(phone.name);
    const { identity } = phone.store;
    await phone.reset(this.now(), (operation) => this.hasArrived(identity, operation));
  }
  hasArrived = (identity: string, operation: string): boolean =>
    this.backend.data.appliedOperations.has(`${identity}|${operation}`);

  /** After a reset a phone has an account of its own; the second of the two gives the code. */
  async join(one: TrialPhone, other: TrialPhone): Promise<void> {
    if (this.#accountOf(one) !== this.#accountOf(other)) await joinAccount(one.app, other.app);
  }

  now = (): string => this.#time.now().toISOString();

  async advance(milliseconds: number): Promise<void> {
    const clocks = [this.#time, ...this.phones.map(({ phone }) => phone.clock)];
    await Promise.all(clocks.map((clock) => clock.advance(milliseconds)));
  }

  checkRequests(): void {
    if (this.#malformed.length > 0) throw new Error(`requests of a wrong shape: ${this.#malformed.join('\n')}`);
  }

  async close(): Promise<void> {
    for (const phone of this.phones) await phone.close();
  }
}
