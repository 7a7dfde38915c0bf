/*
 * Shows a warning card as long as a class holds entries that standingTwice groups as one pupil.
 * One button passes the groups to putDoublesAway; the other stores their ids under namesakesKey,
 * and such groups are then left out.
 */
import { UsersRound } from 'lucide';
import { useMemo, useState } from 'react';
import { useApp } from '../../../app';
import { counted } from '../../../core/numbers';
import { namesakesKey, standingTwice } from '../../../data/samePupils';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { TextButton } from '../../../ui/TextButton';
import type { ClassEntry } from '../../schools';

/** A list that was typed on one phone and imported on the other has every pupil twice. */
export function DoublesNotice({ entry }: { entry: ClassEntry }) {
  const app = useApp();
  const { preferences } = app.platform;
  const [different, setDifferent] = useState(() => preferences.getList(namesakesKey) ?? []);
  // A group is hidden only when all its ids are known as different. If A and B were declared so
  // and C joins their group later, the three show again.
  const groups = useMemo(
    () =>
      standingTwice(entry.record.eleves).filter(
        (group) => !group.every(({ student_id }) => different.includes(student_id)),
      ),
    [entry.record.eleves, different],
  );
  if (groups.length === 0) return null;
  const keepAll = async () => {
    const next = [...different, ...groups.flat().map(({ student_id }) => student_id)];
    // The state comes first, so the card goes without waiting for the preferences to be written.
    setDifferent(next);
    await preferences.setList(namesakesKey, next);
  };
  const putAway = async () => (await import('./putDoublesAway')).putDoublesAway(app, entry, groups);
  const subject = counted(groups.length, 'nom');
  return (
    <NoticeCard
      tone="alerte"
      icon={UsersRound}
      message={`${subject} ${groups.length > 1 ? 'figurent' : 'figure'} deux fois dans cette classe.`}
      action={
        <>
          <TextButton look="outlined" label="Ranger les doublons" onTap={putAway} />
          <TextButton label="Ce sont d'autres élèves" onTap={keepAll} />
        </>
      }
    />
  );
}
