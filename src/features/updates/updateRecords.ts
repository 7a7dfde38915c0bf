import { localMomentText } from '../../core/days';
import { safeParse } from '../../core/safeParse';
import type { Platform } from '../../platform/platform';

const hour = 3_600_000;

/** What the phone remembers of its updates. */
export class UpdateRecords {
  constructor(private readonly platform: Pick<Platform, 'preferences' | 'clock'>) {}

  get lastCheckAt(): Date | undefined {
    return this.#moment('maj_integree_derniere_verification');
  }
  noteAttempt = () => this.#noteNow('maj_integree_dernier_essai');
  noteCheck = () => this.#noteNow('maj_integree_derniere_verification');

  /** Twice a day, and after a failure every hour. */
  isCheckDue(): boolean {
    const now = this.platform.clock.now().getTime();
    const isOver = (moment: Date | undefined, hours: number) => {
      const age = moment ? now - moment.getTime() : -1;
      return age < 0 || age >= hours * hour; // noted while the clock was ahead: of no use
    };
    return isOver(this.lastCheckAt, 12) && isOver(this.#moment('maj_integree_dernier_essai'), 1);
  }

  /** Whether the version went up since the last launch. */
  noteLaunch(versionCode: number): boolean {
    const { preferences } = this.platform;
    const key = 'maj_integree_version_code_lance';
    const before = preferences.getNumber(key);
    if (before !== versionCode) void preferences.setNumber(key, versionCode);
    return before !== undefined && before < versionCode;
  }

  /** When the phone first heard of this version. */
  detectionOf(versionCode: number): Date {
    const { preferences, clock } = this.platform;
    const key = 'maj_integree_detection';
    const [code, moment, ...more] = preferences.getText(key)?.split('|') ?? [];
    const known = more.length === 0 && code === String(versionCode) ? safeParse(moment ?? '') : undefined;
    const now = clock.now();
    if (known && known <= now) return known;
    void preferences.setText(key, `${versionCode}|${localMomentText(now)}`);
    return now;
  }

  /** The backend learns of it with the next request. */
  noteEvent(versionCode: number, stage: string, outcome: string): void {
    const day = this.platform.clock.now().toISOString().slice(0, 10);
    void this.platform.preferences.setText(
      'maj_integree_dernier_evenement',
      [versionCode, stage, outcome, day].join(';'),
    );
  }

  /** From the day after it was first thought of, and once only. */
  mayProposePermission(): boolean {
    const key = 'maj_premier_lancement';
    const first = this.#moment(key);
    if (!first) void this.#noteNow(key);
    const age = first ? this.platform.clock.now().getTime() - first.getTime() : 0;
    return age >= 24 * hour && this.platform.preferences.getFlag('maj_autorisation_proposee') !== true;
  }
  notePermissionProposed(): void {
    void this.platform.preferences.setFlag('maj_autorisation_proposee', true);
  }

  #moment = (key: string) => safeParse(this.platform.preferences.getText(key) ?? '');
  #noteNow = (key: string) => this.platform.preferences.setText(key, localMomentText(this.platform.clock.now()));
}
