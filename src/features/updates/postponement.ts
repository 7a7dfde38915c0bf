import { newerRelease, type UpdateState } from './updateState';

/** A version that the teacher put off; forgotten when the application ends. */
export interface Postponement {
  readonly versionCode: number;
  readonly at: Date;
}

const hour = 3_600_000;

const hoursLeft = ({ detectedAt }: UpdateState, now: Date) =>
  detectedAt ? (detectedAt.getTime() + 48 * hour - now.getTime()) / hour : 48;

/** Two days long; then only where the update can't be had, or did not succeed: nobody is kept out of the classes by that. */
export function mayPostpone(state: UpdateState, now: Date): boolean {
  if (hoursLeft(state, now) > 0) return true;
  if (state.phase === 'echec' || state.phase === 'refusee') return true;
  return !state.packageReady && state.checkStatus === 'horsLigne';
}

/** Of the whole hours that are left; at least one day until the last moment. */
export function daysLeft(state: UpdateState, now: Date): number {
  const left = hoursLeft(state, now);
  return left > 0 ? Math.max(1, Math.ceil(Math.floor(left) / 24)) : 0;
}

/** Whether the update is proposed over every screen. What was postponed comes back after six hours. */
export function shouldShowProposal(state: UpdateState, postponed: Postponement | undefined, now: Date): boolean {
  const newer = newerRelease(state);
  if (!newer || state.phase === 'terminee') return false;
  if (postponed?.versionCode !== newer.versionCode) return true;
  return now.getTime() - postponed.at.getTime() >= 6 * hour || !mayPostpone(state, now);
}
