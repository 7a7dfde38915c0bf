import type { Backend } from '../../backend/backend';
import { answerCut, answerLost, page, unreachable, type Fault } from '../../backend/http/trouble';
import type { SimulatedClock } from '../../src/platform/simulated/simulatedClock';
import type { Dice } from './dice';

interface Held {
  readonly device: string;
  /** It has not reached the backend yet. */
  readonly leaving: boolean;
  goOn(): Promise<void>;
}

/** Carries requests as a weak network does: some are lost, cut or late, and late ones overtake each other. */
export class BadNetwork {
  calm = false;
  #held: Held[] = [];
  /** Operations that have reached the backend. */
  readonly #seen = new Set<string>();

  constructor(
    private readonly backend: Pick<Backend, 'fetch'>,
    private readonly clock: SimulatedClock,
    private readonly dice: Dice,
  ) {}

  carry(device: string, request: Request): Promise<Response> {
    const arrive = () => this.#arrive(device, request);
    const fates = { fine: 70, lost: 5, answerLost: 8, cut: 5, portal: 2, refusal: 4, late: 6, lateAnswer: 6 };
    const fate = this.calm ? 'fine' : this.dice.weighted(fates);
    const faults: Partial<Record<typeof fate, Fault>> = {
      lost: unreachable,
      answerLost,
      cut: answerCut,
      portal: page(),
    };
    if (fate === 'late') return this.#hold(device, true, arrive);
    if (fate === 'lateAnswer') return arrive().then((answer) => this.#hold(device, false, async () => answer));
    if (fate === 'refusal' && isSending(request)) return this.#refuseOne(device, request);
    return faults[fate]?.(arrive, this.clock) ?? arrive();
  }

  /** One of the late requests or answers goes on. */
  async release(): Promise<void> {
    const next = this.dice.pick(this.#held);
    this.#held = this.#held.filter((held) => held !== next);
    await next?.goOn();
  }

  /** What is still on its way to the backend never arrives: no request is late by as much as a teacher's decision. */
  loseLateOnes(device: string): void {
    this.#held = this.#held.filter((held) => !(held.leaving && held.device === device));
  }

  #hold(device: string, leaving: boolean, work: () => Promise<Response>): Promise<Response> {
    return new Promise((resolve, reject) => {
      this.#held.push({ device, leaving, goOn: () => work().then(resolve, reject) });
    });
  }

  async #arrive(device: string, request: Request): Promise<Response> {
    if (!isSending(request)) return this.backend.fetch(request);
    const { operations, acquitter } = (await request.clone().json()) as Exchange;
    // nor by as much as a whole exchange, after which the backend forgets what the phone has confirmed
    if (acquitter.length > 0) this.loseLateOnes(device);
    for (const { op_id } of operations) this.#seen.add(op_id);
    return this.backend.fetch(request);
  }

  /** The backend refuses one operation of the batch that it has never seen, and that no other follows, for a reason of its own. */
  async #refuseOne(device: string, request: Request): Promise<Response> {
    const body = (await request.clone().json()) as Exchange;
    const followed = new Set(body.operations.map(({ apres_op }) => apres_op));
    const refused = this.dice.pick(
      body.operations.filter(({ op_id }) => !this.#seen.has(op_id) && !followed.has(op_id)),
    );
    if (!refused) return this.#arrive(device, request);
    this.loseLateOnes(device);
    const index = body.operations.indexOf(refused);
    body.operations.splice(index, 1);
    const answer = await this.#arrive(device, new Request(request, { method: 'POST', body: JSON.stringify(body) }));
    const content = (await answer.json()) as { data?: { resultats: object[] } };
    content.data?.resultats.splice(index, 0, { op_id: refused.op_id, statut: 'REFUSEE' });
    return Response.json(content, { status: answer.status });
  }
}
/** Of changes: those of the main store, or of the records of a module. */
const isSending = ({ method, url }: Request) => method === 'POST' && /\/sync\/\w+$/.test(url);

interface Exchange {
  readonly operations: { op_id: string; apres_op?: string }[];
  readonly acquitter: unknown[];
}
