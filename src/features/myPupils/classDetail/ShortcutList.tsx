/*
 * Draws a column of navigation tiles, one per shortcut, and hands the app to the shortcut's `open`
 * when its tile is tapped.
 */
import { useApp } from '../../../app';
import { NavigationTile } from '../../../ui/cards/NavigationTile';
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

function Shortcut({ row }: { row: ClassShortcut }) {
  const app = useApp();
  const { icon, title, line, main, open } = row;
  return <NavigationTile icon={icon} title={title} subtitle={line} warm={main} onTap={() => open(app)} />;
}
