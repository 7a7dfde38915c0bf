/*
 * Draws the subjects of a class in list order, one row for each, with its name and the total it is
 * marked on. With `edit`, a tap hands the row's index to the caller, which changes its own state
 * and renders again with a new list. Nothing is kept here.
 */
import { ArrowUp, X } from 'lucide';
import { subjectDisplayName } from '../../../core/evaluations';
import { frenchNumber } from '../../../core/numbers';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { IconButton } from '../../../ui/IconButton';
import type { SubjectTotal } from './editing';
import css from './SubjectList.module.css';

interface SubjectListProps {
  /**
   * A subject may stand here just once: its name is the React key of the row and part of the test
   * ids.
   */
  list: readonly SubjectTotal[];
  /** None: the list is only read. */
  edit?: {
    /**
     * An index counts from 0 in the `list` of the same render, so it may mean another subject once
     * the list has changed.
     */
    readonly changeTotal: (index: number) => unknown;
    /**
     * Not called for index 0: that row has none above it and gets no tap handler.
     */
    readonly moveUp: (index: number) => void;
    readonly remove: (index: number) => unknown;
  };
}

export const SubjectList = ({ list, edit }: SubjectListProps) => (
  <SurfaceCard padding="4px 4px 4px 14px">
    <ul>
      {list.map(({ subject, total }, index) => (
        <li key={subject} className={css.subject} data-testid={`matiere_${subject}`}>
          <span className={css.name}>{subjectDisplayName(subject)}</span>
          <span className={css.controls}>
            <button
              type="button"
              className={css.total}
              aria-label={`sur ${frenchNumber(total)} : ${subjectDisplayName(subject)}`}
              disabled={!edit}
              onClick={() => edit?.changeTotal(index)}
              data-testid={`bareme_${subject}`}
            >
              sur {frenchNumber(total)}
            </button>
            {edit && (
              <>
                <IconButton
                  icon={ArrowUp}
                  size={20}
                  label="Monter"
                  about={subjectDisplayName(subject)}
                  onTap={index > 0 ? () => edit.moveUp(index) : undefined}
                />
                <IconButton
                  icon={X}
                  size={20}
                  label="Retirer"
                  about={subjectDisplayName(subject)}
                  onTap={() => edit.remove(index)}
                  testId={`retirer_${subject}`}
                />
              </>
            )}
          </span>
        </li>
      ))}
    </ul>
  </SurfaceCard>
);
