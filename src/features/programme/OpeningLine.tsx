import { ChevronDown, ChevronUp } from 'lucide';
import type { Tint } from '../../ui/tints';
import { AccentIconTile } from '../../ui/icons/AccentIconTile';
import { AppIcon, type Icon } from '../../ui/icons/AppIcon';
import { AccentChip } from '../../ui/texts/AccentChip';
import css from './OpeningLine.module.css';

interface OpeningLineProps {
  icon: Icon;
  tint: Tint;
  name: string;
  /** It is this week. */
  current?: boolean;
  /** What it holds: `17 leçons`. */
  count: string | undefined;
  open: boolean;
  /** Nothing where there is nothing more to see. */
  onToggle: (() => void) | undefined;
}

/** Names a week or a discipline, and opens what lies below it. */
export function OpeningLine({ icon, tint, name, current, count, open, onToggle }: OpeningLineProps) {
  const content = (
    <>
      <AccentIconTile icon={icon} tint={tint} size={36} />
      <span className={css.texts}>
        <span className="title">{name}</span>
        {count && <AccentChip text={count} tint={tint} />}
        {current && <AccentChip text="Cette semaine" strong />}
      </span>
    </>
  );
  if (!onToggle) return <div className={css.line}>{content}</div>;
  return (
    <button type="button" className={css.tappable} aria-expanded={open} onClick={onToggle}>
      {content}
      <AppIcon icon={open ? ChevronUp : ChevronDown} size={22} colour="var(--text-muted)" />
    </button>
  );
}
