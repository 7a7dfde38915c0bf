import type { App } from '../../app';
import { Notifier } from '../../core/notifier';
import { onceForEach } from '../../core/onceForEach';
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

/**
 * What a class received in one school year, on this phone only. A class has one for the whole application: « Annuler » may
 * come after its screen was closed and opened again.
 */
export const openedDistributions = ({ platform: { preferences } }: App) => {
  const opened = onceForEach<OpenedDistribution>();
  return (mode: DistributionMode, { record, schoolYear }: ClassEntry): OpenedDistribution => {
    const key = classDocumentDraftKey(mode, record.classroom_id, schoolYear);
    return opened(key, () => openDistribution(preferences, key));
  };
};

function openDistribution(preferences: Preferences, key: string): OpenedDistribution {
  const kept = keptObject(preferences, key);
  const entries = new Notifier(entriesOf(kept.read() ?? {}));
  return {
    entries,
    change(edit) {
      entries.value = edit(entries.value);
      return kept.save(entries.value);
    },
  };
}
