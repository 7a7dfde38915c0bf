import type { App } from '../../app';
import { onceForEach } from '../../core/onceForEach';
import { keptObject } from '../../data/keptObject';
import { openedForm, type OpenedForm } from '../../data/openedForm';
import { classDocumentDraftKey } from '../pupils';
import type { ClassEntry } from '../schools';
import { entriesOf, type DistributionEntries } from './classDistribution';
import type { DistributionMode } from './distributionEntry';

/** What a class received in one school year, on this phone only. */
export const openedDistributions = ({ platform: { preferences } }: App) => {
  const opened = onceForEach<OpenedForm<DistributionEntries>>();
  return (mode: DistributionMode, { record, schoolYear }: ClassEntry) => {
    const key = classDocumentDraftKey(mode, record.classroom_id, schoolYear);
    const kept = keptObject(preferences, key, entriesOf);
    return opened(key, () => openedForm(kept.read() ?? {}, (entries) => kept.save(entries)));
  };
};
