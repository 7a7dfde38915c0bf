import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './dashboard.module.css';
import type { MarksCompleteness } from './dashboardAnswer';
import { completenessLines } from './dashboardTexts';

/** Which classes still have marks to enter in one evaluation. */
export function MarksCompletenessCard({ entry }: { entry: MarksCompleteness }) {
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
