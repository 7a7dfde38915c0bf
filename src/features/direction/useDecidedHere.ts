import { useState } from 'react';
import type { Loaded } from '../../ui/states/useLoaded';
import type { DirectorFetchResult } from './directorStatus';

/** Asks again; what was `decided` here meanwhile is shown at once. */
export type Reload<Data> = (decided?: Partial<Data>) => Promise<void>;

/** An answer as it stands since this phone has decided something about it; `keep` puts that into the copy too. */
export function useDecidedHere<Data>(
  { value: answer, retry, ...loaded }: Loaded<DirectorFetchResult<Data> | undefined>,
  keep: (decided: Partial<Data>) => Promise<void>,
) {
  const [since, setSince] = useState({ answer, value: answer });
  const value = since.answer === answer ? since.value : answer;
  const reload: Reload<Data> = (decided) => {
    if (value && decided) {
      setSince({ answer, value: { ...value, data: { ...value.data, ...decided } } });
      void keep(decided);
    }
    return retry();
  };
  return { ...loaded, value, reload };
}
