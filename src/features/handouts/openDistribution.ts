import type { App } from '../../app';
import { onceForEach } from '../../core/onceForEach';
import { keptObject } from '../../data/keptObject';
import { openedForm, type OpenedForm } from '../../data/openedForm';
import type { Preferences } from '../../platform/platform';
import type { ClassEntry } from '../schools';
import { entriesOf, type DistributionEntries } from './classDistribution';
import type { DistributionMode } from './distributionEntry';

/** What a class received, on this phone only. */
export const openedDistributions = ({ platform: { preferences } }: App) => {
  const opened = onceForEach<OpenedForm<DistributionEntries>>();
  return (mode: DistributionMode, { record, schoolYear }: ClassEntry) => {
    const key = keyOf(preferences, `saisie_document_classe_${mode}_${record.classroom_id}_`, schoolYear);
    const kept = keptObject(preferences, key, entriesOf);
    return opened(key, () => openedForm(kept.read() ?? {}, (entries) => kept.save(entries)));
  };
};

/** A class is in one school year. Where that was corrected since, what it received is still under the former one. */
function keyOf(preferences: Preferences, ofClass: string, schoolYear: string): string {
  const key = ofClass + schoolYear;
  const kept = preferences.keys(ofClass).filter((each) => /^\d{4}-\d{4}$/.test(each.slice(ofClass.length)));
  return kept.includes(key) ? key : (kept.at(-1) ?? key);
}
