import { Notifier } from '../../core/notifier';

export interface NewVersion {
  readonly versionCode: number;
  readonly version: string;
}

/** The version that can be installed, told by whoever finds it; nothing while none is known. */
export const newVersion = () => new Notifier<NewVersion | undefined>(undefined);
