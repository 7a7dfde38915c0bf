import { dayOf, isWithin, type Day } from '../core/clock';
import { Notifier } from '../core/notifier';
import { safeParse } from '../core/safeParse';
import { withTimeLimit } from '../core/timeLimit';
import type { Platform } from '../platform/platform';
import { exchange, objectOf, readDeclared, type JsonObject } from './exchange';

/** What the backend says of the installed version; stored as it stands here. */
export interface UpdateStatus {
  /** `A_JOUR`, `MAJ_RECOMMANDEE`, `MAJ_REQUISE_BIENTOT` or `MAJ_BLOQUANTE`; anything else means `A_JOUR`. */
  readonly etat: string;
  readonly message: string | null;
  readonly url_telechargement: string | null;
  readonly jours_restants: number | null;
  readonly bloquer_a_partir_du: string | null;
  readonly build_min: number | null;
}

const storedUnder = 'maj_derniere_evaluation';

/** Whether the installed version may still be used. */
export class VersionEvaluation {
  readonly updateStatus = new Notifier<UpdateStatus | undefined>(undefined);
  #lastStartedAt = -Infinity;
  #restored = false;

  constructor(
    private readonly platform: Platform,
    private readonly baseUrl: string,
    private readonly headers: () => Record<string, string>,
  ) {}

  get isBlockingUpdate(): boolean {
    return this.updateStatus.value?.etat === 'MAJ_BLOQUANTE';
  }

  /** Asks the backend. Silent: where no good answer comes, what was known stands. */
  async fetchVersionEvaluation(): Promise<void> {
    const { clock, network, preferences } = this.platform;
    this.#lastStartedAt = clock.now().getTime();
    try {
      const answer = await withTimeLimit(clock, 10, (signal) =>
        exchange(network, this.baseUrl, { method: 'GET', path: '/app/version' }, this.headers(), signal),
      );
      const data = answer.status === 200 && objectOf(readDeclared(answer)['data']);
      if (!data) return;
      this.updateStatus.value = statusOf(data);
      await preferences.setText(storedUnder, JSON.stringify(this.updateStatus.value));
    } catch {
      // the next occasion asks again
    }
  }

  start(): void {
    void this.restoreVersionEvaluationAtStartup();
    this.platform.lifecycle.onResumed(() => void this.reevaluateOnResume());
  }

  /** Once at the start: a version that was refused stays refused without network, until it has been updated. */
  async restoreVersionEvaluationAtStartup(): Promise<void> {
    if (this.#restored) return;
    this.#restored = true;
    this.updateStatus.value ??= this.#storedStatus();
    await this.fetchVersionEvaluation();
  }

  /** The backend refused a request because of this version. */
  setBlockingUpdate(): void {
    if (!this.isBlockingUpdate)
      this.updateStatus.value = statusOf({
        etat: 'MAJ_BLOQUANTE',
        message: "Cette version de l'application n'est plus autorisée. Mettez l'application à jour pour continuer.",
      });
    void this.fetchVersionEvaluation();
  }

  /** The application is seen again: asks when the last answer is 5 minutes old, and always where it is blocked. */
  async reevaluateOnResume(): Promise<void> {
    if (this.isBlockingUpdate || !isWithin(5 * 60_000, this.#lastStartedAt, this.platform.clock))
      await this.fetchVersionEvaluation();
  }

  #storedStatus(): UpdateStatus | undefined {
    const status = readStatus(this.platform.preferences.getText(storedUnder));
    const { build } = this.platform.device.version;
    if (!status?.build_min || !/^\d+$/.test(build) || Number(build) >= status.build_min) return undefined;
    if (status.etat !== 'MAJ_BLOQUANTE' && status.etat !== 'MAJ_REQUISE_BIENTOT') return undefined;
    const blocked =
      status.etat === 'MAJ_BLOQUANTE' || isDeadlineReached(status.bloquer_a_partir_du, this.platform.clock.today());
    return blocked ? { ...status, etat: 'MAJ_BLOQUANTE', jours_restants: null } : status;
  }
}

function isDeadlineReached(deadline: string | null, today: Day): boolean {
  const moment = deadline === null ? undefined : safeParse(deadline);
  return moment !== undefined && dayOf(moment) <= today;
}

function readStatus(stored: string | undefined): UpdateStatus | undefined {
  try {
    const object = objectOf(JSON.parse(stored ?? 'null'));
    return object && statusOf(object);
  } catch {
    return undefined;
  }
}

function statusOf(data: JsonObject): UpdateStatus {
  const text = (member: string) => (typeof data[member] === 'string' ? data[member] : null);
  const whole = (member: string) => (Number.isInteger(data[member]) ? (data[member] as number) : null);
  return {
    etat: text('etat') ?? 'A_JOUR',
    message: text('message'),
    url_telechargement: text('url_telechargement'),
    jours_restants: whole('jours_restants'),
    bloquer_a_partir_du: text('bloquer_a_partir_du'),
    build_min: whole('build_min'),
  };
}
