/*
 * Draws one day of the journal draft as a card that unfolds into a text field for each column. The
 * card holds nothing but whether it is open: the texts come from `draft`, and what is typed goes
 * up through `onType` under the key of its cell. A closed day shows its reason, and its fields
 * can't be typed in.
 */
import { CalendarCheck, ChevronDown, ChevronUp } from 'lucide';
import { memo, useState } from 'react';
import { formatShortDate } from '../../core/days';
import { counted } from '../../core/numbers';
import { textLengths } from '../../core/textLengths';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { TextField } from '../../ui/fields/TextField';
import { AccentIconTile } from '../../ui/icons/AccentIconTile';
import { AppIcon } from '../../ui/icons/AppIcon';
import { AccentChip } from '../../ui/texts/AccentChip';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { disciplineIcon } from '../programme';
import css from './DayCard.module.css';
import { cellKey, closedOn, countLessons, type JournalDraft } from './draft';
import { journalDayDate } from './journalWeek';

/**
 * `key` is what `cellKey` makes of the day and the column, the same key under which `draft.texts`
 * is read.
 */
type OnType = (key: string, text: string) => void;

/** One day, opened to be corrected. */
export function DayCard({ draft, day, onType }: { draft: JournalDraft; day: number; onType: OnType }) {
  const [open, setOpen] = useState(false);
  // `day` is an index into `template.days` and must lie within it: the name is read below without
  // a check.
  const { template, columns, texts } = draft;
  const date = journalDayDate(draft, day);
  const { name } = template.days[day]!;
  // The text of the reason, or a falsy value on an open day. In the filter below an empty cell
  // counts as if it held the reason, and cells equal to the reason are left out. With « Férié »,
  // cells holding nothing or « Férié » disappear, while « Lecture » stays.
  const closed = closedOn(draft, day);
  // What was written before it was closed is seen, and there again should it be opened.
  const shown = closed ? columns.filter(({ key }) => (texts[cellKey(day, key)] || closed) !== closed) : columns;
  // Texts kept from before the closing must not be counted as lessons, so a closed day gets no
  // such chip.
  const lessons = closed ? 0 : countLessons(draft, day);
  // The four tints come round again: day 4 has that of day 0.
  const tint = dayTints[day % dayTints.length]!;
  return (
    <SurfaceCard padding={0}>
      <section>
        <h3>
          <button
            type="button"
            className={css.header}
            aria-expanded={open}
            onClick={() => setOpen(!open)}
            data-testid={`jour_${day}`}
          >
            <AccentIconTile icon={CalendarCheck} tint={tint} size={38} />
            <span className={css.texts}>
              <span className={css.name}>
                {name}
                {date && `  ·  ${formatShortDate(date)}`}
              </span>
              {closed && <AccentChip text={closed} tint={tint} />}
              {lessons > 0 && <AccentChip text={counted(lessons, 'séance')} tint={tint} />}
            </span>
            <AppIcon icon={open ? ChevronUp : ChevronDown} size={22} colour="var(--text-muted)" />
          </button>
        </h3>
        {open && (
          <div className={css.cells}>
            {closed && <p className="body-text">{frenchSpaces(closedText)}</p>}
            {shown.map(({ key, label }) => (
              <CellText
                key={key}
                disabled={!!closed}
                name={cellKey(day, key)}
                label={label}
                text={texts[cellKey(day, key)] ?? ''}
                onType={onType}
              />
            ))}
          </div>
        )}
      </section>
    </SurfaceCard>
  );
}

const closedText =
  "Jour sans classe : seul ce motif est imprimé. Si vous avez cours, touchez « Rouvrir ce jour » dans le registre d'appel.";

const dayTints = ['vert', 'peche', 'bleu', 'lavande'] as const;

interface CellTextProps {
  /**
   * The key of the cell, handed back to `onType` with the text.
   */
  name: string;
  label: string;
  /**
   * Also sets the height of the field: one line more than it holds, from 2 to 8. An empty text
   * gives 2, three lines give 4, ten give 8.
   */
  text: string;
  disabled: boolean;
  /**
   * Must stay the same function from one drawing to the next; a new one counts as a changed prop,
   * and then typing in one cell would draw all the open ones again.
   */
  onType: OnType;
}
/** Drawn again only when its own text changes. */
const CellText = memo(({ name, label, text, disabled, onType }: CellTextProps) => (
  <TextField
    disabled={disabled}
    label={label}
    icon={disciplineIcon(label)}
    value={text}
    onChange={(typed) => onType(name, typed)}
    hint="À renseigner"
    capitals="sentences"
    longest={textLengths.page}
    lines={Math.min(8, Math.max(2, text.split('\n').length + 1))}
    testId={`case_${name}`}
  />
));
// The arrow function inside `memo` has no name of its own to show in React's tools and warnings.
CellText.displayName = 'CellText';
