import type { Work } from '../http/route';
import type { jobs } from './jobs';

export type Jobs = typeof jobs;
type Made<Name extends keyof Jobs> = Promise<Awaited<ReturnType<Jobs[Name]>>>;

/** Carries out what an account asks for. */
export type RunJob = <Name extends keyof Jobs>(
  account: string,
  name: Name,
  given: Parameters<Jobs[Name]>,
) => Made<Name>;

/** Has something heavy made beside the requests of others. */
export const beside = <Name extends keyof Jobs>(
  { runJob, account }: Pick<Work, 'runJob' | 'account'>,
  name: Name,
  ...given: Parameters<Jobs[Name]>
): Made<Name> => runJob(account, name, given);
