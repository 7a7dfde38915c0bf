/*
 * Tells which kits and manuals were noted for a class, and passes them to another class when its
 * pupils are matched there. Passing on works per mode: entries are joined under the new
 * identifiers, saved, and answered with a function that puts the former ones back.
 */
import type { ClassWork } from '../../classWork';
import { counted } from '../../core/numbers';
import { readPupilDistributionEntry, type ManualEntry, type PupilDistributionEntry } from './distributionEntry';
import { openedDistributions } from './openDistribution';

/** The kits and manuals that were ticked. */
export const handoutsOfClass: ClassWork = {
  async noted(app, entry) {
    const open = app.service(openedDistributions);
    const given = (['kits', 'manuels'] as const).flatMap((mode) =>
      Object.entries(open(mode, entry).current.value).flatMap(([pupil, { recu, manuels }]) =>
        recu || manuels.francais.recu || manuels.mathematiques.recu ? pupil : [],
      ),
    );
    // A pupil ticked in both modes appears twice in `given` but counts once.
    const pupils = new Set(given).size;
    return pupils > 0 ? `kits ou manuels de ${counted(pupils, 'élève')}` : undefined;
  },
  async passOn(app, from, to, pairs) {
    const open = app.service(openedDistributions);
    const takeBack = (['kits', 'manuels'] as const).map(async (mode) => {
      const [given, kept] = [open(mode, from).current.value, open(mode, to)];
      // Read before the change, as both the joining and the way back need the former entries.
      const before = kept.current.value;
      const passed: Record<string, PupilDistributionEntry> = {};
      // Looks in `passed` first, so two pupils matched to the same one are both joined instead of
      // the second replacing the first.
      for (const [id, other] of pairs)
        if (given[id]) passed[other] = joined(passed[other] ?? before[other] ?? nothing, given[id]);
      const ids = Object.keys(passed);
      if (ids.length === 0) return () => Promise.resolve();
      await kept.change((all) => ({ ...all, ...passed }));
      const former = Object.fromEntries(ids.map((id) => [id, before[id] ?? nothing]));
      return () => kept.change((all) => ({ ...all, ...former }));
    });
    const all = await Promise.all(takeBack);
    return () => Promise.all(all.map((each) => each()));
  },
};

const nothing = readPupilDistributionEntry({});

function joined(kept: PupilDistributionEntry, other: PupilDistributionEntry): PupilDistributionEntry {
  // A manual is taken whole, so its condition never comes from the other copy.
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
