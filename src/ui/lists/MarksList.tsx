/*
 * Lays out marks as pairs of term and description, with the total as the last pair.
 */
import css from './MarksList.module.css';

interface MarksListProps {
  /**
   * The subject is the key of its row, so it must not occur twice.
   */
  marks: readonly { readonly subject: string; readonly mark: string }[];
  /**
   * Shown as given; nothing is added up here.
   */
  total: string;
}

/** Marks subject by subject, and their total. */
export const MarksList = ({ marks, total }: MarksListProps) => (
  <dl className={css.marks}>
    {marks.map(({ subject, mark }) => (
      <div key={subject}>
        <dt>{subject}</dt>
        <dd>{mark}</dd>
      </div>
    ))}
    <div className={css.total}>
      <dt>Total</dt>
      <dd>{total}</dd>
    </div>
  </dl>
);
