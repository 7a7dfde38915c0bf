/*
 * Shows a heading that is itself a button and opens or closes the content below it. The open state
 * lives here and drives the content, its `hidden` attribute and what a screen reader hears.
 */
import { ChevronDown } from 'lucide';
import { useId, useState, type ReactNode } from 'react';
import { AppIcon, type Icon } from '../icons/AppIcon';
import { IconBadge } from '../icons/IconBadge';
import css from './ExpandableSection.module.css';
import { SurfaceCard } from './SurfaceCard';

export interface ExpandableSectionProps {
  icon?: Icon;
  title: string;
  subtitle?: string;
  children: ReactNode;
  /**
   * Read at the first render only; changing it later neither opens nor closes the section.
   */
  startExpanded?: boolean;
  asCard?: boolean;
  testId?: string;
}

/** Only what is open is drawn. */
export function ExpandableSection({
  icon,
  title,
  subtitle,
  children,
  startExpanded,
  asCard,
  testId,
}: ExpandableSectionProps) {
  const [open, setOpen] = useState(startExpanded ?? false);
  const content = useId();
  // A card stands directly below the screen's title, other sections inside one.
  const Heading = asCard ? 'h2' : 'h3';
  // The content's div stays in the page while closed, so that `aria-controls` still points to an
  // existing element. The children themselves are unmounted, and state they hold is lost on
  // closing.
  const section = (
    <section data-testid={testId}>
      <Heading>
        <button
          type="button"
          className={css.header}
          aria-expanded={open}
          aria-controls={content}
          onClick={() => setOpen(!open)}
        >
          {icon && <IconBadge icon={icon} size={34} circle />}
          <span className={css.texts}>
            <span className={css.title}>{title}</span>
            {subtitle && <span className="body-text">{subtitle}</span>}
          </span>
          <span className={css.arrow}>
            <AppIcon icon={ChevronDown} size={22} />
          </span>
        </button>
      </Heading>
      <div id={content} className={css.content} hidden={!open}>
        {open && children}
      </div>
    </section>
  );
  // SurfaceCard gets no `onTap` and so should stay a plain block, since the header inside is
  // already a button.
  return asCard ? (
    <div className={css.card}>
      <SurfaceCard padding={0}>{section}</SurfaceCard>
    </div>
  ) : (
    section
  );
}
