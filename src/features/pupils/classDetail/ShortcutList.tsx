/*
 * Turns shortcuts into a column of tiles, each of which hands the app to its row's `open` when
 * tapped.
 */
import { useApp } from '../../../app';
import { NavigationTile } from '../../../ui/cards/NavigationTile';
import { useTap } from '../../../ui/useTap';
import type { ClassShortcut } from './classShortcuts';
import css from './ClassDetailScreen.module.css';

/**
 * Titles serve as keys, so two rows of one list must not share a title.
 */
export const ShortcutList = ({ rows }: { rows: readonly ClassShortcut[] }) => (
  <div className={css.column}>
    {rows.map((row) => (
      <Shortcut key={row.title} row={row} />
    ))}
  </div>
);

/**
 * A component of its own because `useTap` is a hook and cannot be called inside the `map`.
 */
function Shortcut({ row }: { row: ClassShortcut }) {
  const app = useApp();
  const open = useTap(() => row.open(app));
  return <NavigationTile icon={row.icon} title={row.title} subtitle={row.line} warm={row.main} onTap={open!} />;
}
