/*
 * Moves a class's ticked kits and manuals to the matching pupils of another class, for each mode
 * apart. The entries of `from` are read and left as they are; those of `to` are joined with them,
 * and the answer restores what `to` held for these pupils.
 */
import type { App } from '../../app';
import type { ClassEntry } from '../schools';
import { readPupilDistributionEntry, type ManualEntry, type PupilDistributionEntry } from './distributionEntry';
import { openedDistributions } from './openDistribution';

/**
 * A child was entered twice, or a class made twice: what was ticked passes to those who stay, by their identifiers. Answers
 * what takes that back.
 */
export async function passHandoutsOn(app: App, from: ClassEntry, to: ClassEntry, pairs: ReadonlyMap<string, string>) {
  const open = app.service(openedDistributions);
  const takeBack = (['kits', 'manuels'] as const).map(async (mode) => {
    const [given, kept] = [open(mode, from).current.value, open(mode, to)];
    const before = kept.current.value;
    const passed: Record<string, PupilDistributionEntry> = {};
    for (const [id, other] of pairs)
      if (given[id]) passed[other] = joined(passed[other] ?? before[other] ?? nothing, given[id]);
    const ids = Object.keys(passed);
    if (ids.length === 0) return () => Promise.resolve();
    await kept.change((all) => ({ ...all, ...passed }));
    // Limited to the identifiers that were passed, so taking back leaves other pupils' entries
    // alone. Who had none gets a blank entry.
    const former = Object.fromEntries(ids.map((id) => [id, before[id] ?? nothing]));
    return () => kept.change((all) => ({ ...all, ...former }));
  });
  const all = await Promise.all(takeBack);
  return () => Promise.all(all.map((each) => each()));
}

const nothing = readPupilDistributionEntry({});

function joined(kept: PupilDistributionEntry, other: PupilDistributionEntry): PupilDistributionEntry {
  // The kept manual gives way only if it was not received and the other was: unticked against
  // ticked `BON` gives the ticked one, with its condition.
  const manual = (one: ManualEntry, two: ManualEntry) => (one.recu || !two.recu ? one : two);
  return {
    recu: kept.recu || other.recu,
    nom_parent: kept.nom_parent || other.nom_parent,
    contact: kept.contact || other.contact,
    manuels: {
      francais: manual(kept.manuels.francais, other.manuels.francais),
      mathematiques: manual(kept.manuels.mathematiques, other.manuels.mathematiques),
    },
  };
}
