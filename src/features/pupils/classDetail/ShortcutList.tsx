import { useApp } from '../../../app';
import { NavigationTile } from '../../../ui/cards/NavigationTile';
import { useTap } from '../../../ui/useTap';
import type { ClassEntry } from '../../schools';
import type { ClassShortcut } from './classShortcuts';
import css from './ClassScreen.module.css';

interface ShortcutListProps {
  rows: readonly ClassShortcut[];
  entry: ClassEntry;
}
export const ShortcutList = ({ rows, entry }: ShortcutListProps) => (
  <div className={css.column}>
    {rows.map((row) => (
      <Shortcut key={row.title} row={row} entry={entry} />
    ))}
  </div>
);

function Shortcut({ row, entry }: { row: ClassShortcut; entry: ClassEntry }) {
  const app = useApp();
  const open = useTap(() => row.open(app, entry));
  const line = typeof row.line === 'string' ? row.line : row.line(entry);
  return <NavigationTile icon={row.icon} title={row.title} subtitle={line} warm={row.main} onTap={open!} />;
}
