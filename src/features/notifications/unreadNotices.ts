import { Notifier } from '../../core/notifier';

export interface UnreadNotices {
  readonly count: number;
  /** One of them tells of a new version. */
  readonly newVersion: boolean;
}

/** What the bell shows, apart from the notices themselves: the first screen needs no more. */
export const unreadNotices = () => new Notifier<UnreadNotices>({ count: 0, newVersion: false });
