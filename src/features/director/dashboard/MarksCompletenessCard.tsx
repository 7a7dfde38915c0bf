/*
 * Shows how far the entry of marks has come in one evaluation, with all the wording and its order
 * left to completenessLines.
 */
import type { Received } from '../../../api/answerForm';
import type { MarksCompleteness } from '../../../core/directorAnswers';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './dashboard.module.css';
import { completenessLines } from './dashboardTexts';

/** Which classes still have marks to enter in one evaluation. */
export function MarksCompletenessCard({ entry }: { entry: Received<MarksCompleteness> }) {
  // The summary line comes first whatever the entry holds, so head is there even when missing is
  // empty.
  const [head, ...missing] = completenessLines(entry);
  return (
    <div>
      <p className={css.strong}>{frenchSpaces(head!)}</p>
      {missing.map((line) => (
        <p key={line} className="body-text">
          {frenchSpaces(line)}
        </p>
      ))}
    </div>
  );
}
