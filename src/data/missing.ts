import { Notifier } from '../core/notifier';
import type { Preferences } from '../platform/platform';

const key = 'place_manquante';

/**
 * What this phone had no room for: the scopes of downloads, and whatever else names itself. What it keeps looks whole by
 * itself, so a restart has to know it too: a full phone has room for a preference of a few letters.
 */
export class Missing {
  readonly scopes: Notifier<readonly string[]>;

  constructor(private readonly preferences?: Pick<Preferences, 'getList' | 'setList'>) {
    this.scopes = new Notifier(preferences?.getList(key) ?? []);
  }

  /** Anything, or something of a scope that begins so. */
  has = (start = ''): boolean => this.scopes.value.some((scope) => scope.startsWith(start));

  note(scope: string): void {
    if (!this.scopes.value.includes(scope)) this.#change([...this.scopes.value, scope]);
  }

  found = (scope: string): void => this.keep((other) => other !== scope);

  /** Only what the test keeps is still missing. */
  keep(isMissing: (scope: string) => boolean): void {
    const left = this.scopes.value.filter(isMissing);
    if (left.length < this.scopes.value.length) this.#change(left);
  }

  #change(scopes: readonly string[]): void {
    this.scopes.value = scopes;
    void this.preferences?.setList(key, scopes);
  }
}
