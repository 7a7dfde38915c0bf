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
import { disciplineIcon } from '../programme';
import css from './DayCard.module.css';
import { cellKey, countLessons, type JournalDraft } from './draft';
import { journalDayDate } from './journalWeek';

type OnType = (key: string, text: string) => void;

/** One day, opened to be corrected. */
export function DayCard({ draft, day, onType }: { draft: JournalDraft; day: number; onType: OnType }) {
  const [open, setOpen] = useState(false);
  const { template, columns, texts } = draft;
  const date = journalDayDate(draft, day);
  const { name, closed } = template.days[day]!;
  const lessons = closed ? 0 : countLessons(draft, day);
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
            {columns.map(({ key, label }) => (
              <CellText
                key={key}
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

const dayTints = ['vert', 'peche', 'bleu', 'lavande'] as const;

/** Drawn again only when its own text changes. */
const CellText = memo(
  ({ name, label, text, onType }: { name: string; label: string; text: string; onType: OnType }) => (
    <TextField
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
  ),
);
CellText.displayName = 'CellText';
