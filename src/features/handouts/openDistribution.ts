import { Notifier } from '../../core/notifier';
import { keptObject } from '../../data/keptObject';
import type { Preferences } from '../../platform/platform';
import { classDocumentDraftKey } from '../pupils';
import type { ClassEntry } from '../schools';
import { entriesOf, type DistributionEntries } from './classDistribution';
import type { DistributionMode } from './distributionEntry';

export interface OpenedDistribution {
  readonly entries: Notifier<DistributionEntries>;
  /** Shows the change, then writes all entries; fails where the phone refuses them. */
  readonly change: (edit: (entries: DistributionEntries) => DistributionEntries) => Promise<void>;
}

/** What a class received in one school year, on this phone only. */
export function openDistribution(
  preferences: Preferences,
  mode: DistributionMode,
  { record, schoolYear }: ClassEntry,
): OpenedDistribution {
  const kept = keptObject(preferences, classDocumentDraftKey(mode, record.classroom_id, schoolYear));
  const entries = new Notifier(entriesOf(kept.read() ?? {}));
  return {
    entries,
    change(edit) {
      entries.value = edit(entries.value);
      return kept.save(entries.value);
    },
  };
}
