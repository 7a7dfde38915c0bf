/*
 * Gives the sections their common building blocks: the card with its rows, a heading inside it,
 * and one line of a list. The line reads the disabled flag from ReportForm, so it can only be
 * drawn inside one.
 */
import { Trash2 } from 'lucide';
import type { ReactNode } from 'react';
import { ExpandableSection } from '../../../ui/cards/ExpandableSection';
import { TapArea } from '../../../ui/cards/TapArea';
import { IconButton } from '../../../ui/IconButton';
import type { Icon } from '../../../ui/icons/AppIcon';
import css from './editor.module.css';
import { useReportForm } from './ReportForm';

interface ReportSectionProps {
  /**
   * Goes into the test id alone: 'b2' gives rm_rubrique_b2.
   */
  letter: string;
  icon: Icon;
  title: string;
  subtitle?: string;
  children: ReactNode;
}

/** One card of the report; only an open one is drawn. */
export const ReportSection = ({ letter, children, ...card }: ReportSectionProps) => (
  <ExpandableSection {...card} asCard testId={`rm_rubrique_${letter}`}>
    <div className={css.rows}>{children}</div>
  </ExpandableSection>
);

export const SubHeading = ({ text }: { text: string }) => <h4 className={css.strong}>{text}</h4>;

interface ListedLineProps {
  title: string;
  subtitle?: string;
  /**
   * Left out where a line can be removed but not changed, as for the needs.
   */
  onEdit?: () => void;
  onRemove: () => void;
  testId?: string;
  children?: ReactNode;
}

/** A person, a class or a need. */
export function ListedLine({ title, subtitle, onEdit, onRemove, testId, children }: ListedLineProps) {
  const { disabled } = useReportForm();
  // In a disabled report the line loses its tap action and its removal button, while its texts and
  // children stay readable.
  return (
    <div className={css.line}>
      <div className={css.lineTexts}>
        <TapArea onTap={disabled ? undefined : onEdit} testId={testId}>
          <span className={css.lineTitle}>{title}</span>
          {subtitle && <span className="body-text">{subtitle}</span>}
        </TapArea>
        {children}
      </div>
      {!disabled && <IconButton icon={Trash2} size={20} label="Retirer" about={title} onTap={onRemove} />}
    </div>
  );
}
