import { useEffect, useState } from 'react';
import type { BegunWork } from '../data/begunWork';
import { mapIn } from '../data/json';

/**
 * The state of a form in a dialog or sheet, and whether it was changed: give that to `unsaved`. Where the phone ended the
 * application meanwhile, it is there again when the form opens for the same thing.
 */
export function useBegunForm<T extends object>(begun: BegunWork | undefined, first: T) {
  const [opened] = useState(first);
  const [form, setForm] = useState<T>(() => {
    const kept = begun?.read();
    const isSame = kept && JSON.stringify(kept['opened']) === JSON.stringify(opened);
    return isSame ? { ...opened, ...mapIn(kept['typed']) } : opened;
  });
  const changed = form !== opened;
  useEffect(() => {
    if (changed) begun?.keepSoon(() => JSON.stringify({ opened, typed: form }));
  }, [begun, opened, form, changed]);
  // However it is closed, the teacher has decided.
  useEffect(() => () => begun?.forget(), [begun]);
  return [form, setForm, changed] as const;
}
