import { Notifier } from '../../core/notifier';

export interface NewVersion {
  readonly versionCode: number;
  readonly version: string;
}

/** The version that can be installed, or `null` for none; `undefined` until somebody has looked. */
export const newVersion = () => new Notifier<NewVersion | null | undefined>(undefined);
