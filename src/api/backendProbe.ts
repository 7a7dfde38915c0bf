import { isWithin } from '../core/clock';
import { withTimeLimit } from '../core/timeLimit';
import type { Platform } from '../platform/platform';

/** Whether the backend answers at all, asked at most every 20 seconds: stored data are then shown without waiting. */
export class BackendProbe {
  #last: { readonly reachable: boolean; readonly at: number } | undefined;
  #underWay: Promise<boolean> | undefined;

  constructor(
    private readonly platform: Pick<Platform, 'clock' | 'network'>,
    private readonly baseUrl: string,
  ) {
    // before all others that hear of it, who ask again at once
    platform.network.onChange(() => this.forgetBackendProbe());
  }

  isBackendReachable(): Promise<boolean> {
    if (this.#last && isWithin(20_000, this.#last.at, this.platform.clock))
      return Promise.resolve(this.#last.reachable);
    if (this.#underWay) return this.#underWay;
    const asked = this.#ask().then((reachable) => {
      if (this.#underWay !== asked) return reachable; // it tells of another network
      this.#last = { reachable, at: this.#now() };
      this.#underWay = undefined;
      return reachable;
    });
    return (this.#underWay = asked);
  }

  /** The next probe really asks. */
  forgetBackendProbe(): void {
    this.#last = undefined;
    this.#underWay = undefined;
  }

  async #ask(): Promise<boolean> {
    const { clock, network } = this.platform;
    if (!network.connected) return false;
    try {
      const { status } = await withTimeLimit(clock, 5, (signal) =>
        network.fetch(new Request(`${this.baseUrl}/app/version`, { signal, cache: 'no-store' })),
      );
      return ![502, 503, 504].includes(status);
    } catch {
      return false;
    }
  }

  #now = () => this.platform.clock.now().getTime();
}
