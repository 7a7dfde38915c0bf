/*
 * Makes the lines and titles of the page movable. MovingRows surrounds the page and carries out a
 * drop on the draft, while movableRow wraps one line as a drop target with its handles. They work
 * as a pair: the kind and place set on a handle come back in `accepts` and in `onMove`.
 */
import { GripVertical } from 'lucide';
import type { ReactNode } from 'react';
import type { SheetDraft } from '../model/draft';
import { DropPlace, MoveHandle, SheetMoves, type MovedItem } from '../moving/SheetMoves';
import css from './MovingRows.module.css';
import { AppIcon } from '../../../ui/icons/AppIcon';

/** The page while its lines are carried to other places. */
export const MovingRows = ({ draft, children }: { draft: SheetDraft; children: ReactNode }) => (
  <SheetMoves
    nameOf={({ kind, place }) =>
      kind === 'title'
        ? 'Intitulé : déposez-le à sa nouvelle place'
        : `Ligne ${place + 1} : déposez-la à sa nouvelle place`
    }
    onMove={({ kind, place }, to) => (kind === 'row' ? draft.moveRow(place, to) : draft.moveTitle(place, to))}
  >
    {children}
  </SheetMoves>
);

/** A line with its handle, and that of the title which stands on it. */
export function movableRow(draft: SheetDraft, place: number, row: ReactNode): ReactNode {
  const { model } = draft;
  // This is the number of the title that stands on the line, not the line's own place. It can be
  // 0, so the handle is shown on a comparison with undefined and not on truthiness.
  const title = model.isPnapas ? undefined : model.titleLayout()[place]?.title;
  // Asks the model with the same two values that the drop will pass to moveRow or moveTitle: where
  // the item comes from, and this line as its destination.
  const accepts = (item: MovedItem) =>
    item.kind === 'row' ? model.canMoveRow(item.place, place) : model.canMoveTitle(item.place, place);
  return (
    <DropPlace place={place} accepts={accepts} testId={`cible_ligne_${place}`}>
      {() => (
        <>
          <div className={css.handles}>
            <MoveHandle
              kind="row"
              place={place}
              label={`Déplacer la ligne ${place + 1}`}
              testId={`poignee_apercu_ligne_${place}`}
            >
              <AppIcon icon={GripVertical} size={16} />
            </MoveHandle>
            {title !== undefined && (
              <MoveHandle
                kind="title"
                place={title}
                label={`Déplacer l'intitulé de la ligne ${place + 1}`}
                testId={`poignee_apercu_intitule_${title}`}
              >
                <AppIcon icon={GripVertical} size={16} /> titre
              </MoveHandle>
            )}
          </div>
          {row}
        </>
      )}
    </DropPlace>
  );
}
