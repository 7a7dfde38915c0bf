/*
 * A sheet for dragging the tests of a subject, or the parts of one test, into another order. It
 * reads the tests from `editing.state` and sends each move back to `editing`, keeping no list of
 * its own. `partName` is also used where a question is sent to another part.
 */
import { AnswerButton } from '../../../ui/AnswerButton';
import { ReorderableList } from '../../../ui/lists/ReorderableList';
import { useNotifier } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import type { SubjectEditing } from '../document/subjectEditing';
import { moved } from '../document/subjectTree';
import css from './SubjectEditor.module.css';

export const partName = ({ titre }: { readonly titre: string }): string => titre || 'Partie sans titre';

interface OrderSheetProps {
  editing: SubjectEditing;
  /** Orders the parts of this test; without it, the tests. */
  testId?: string;
}

export function OrderSheet({ editing, testId }: OrderSheetProps) {
  const { tests } = useNotifier(editing.state);
  const test = tests.find(({ id }) => id === testId);
  // Tests and parts both have an `id` and a `titre`, and the list needs no more than these.
  const items: readonly { readonly id: string; readonly titre: string }[] = test ? test.parts : tests;
  // `to` counts places once the item has been taken out: in A, B, C a move from 0 to 2 leaves B, C
  // and puts A at 2, giving B, C, A. Parts change within their test, whereas tests have no node
  // above them and go through `arrange`.
  const move = (from: number, to: number) =>
    test
      ? editing.restructure(test, ({ parts }) => ({ parts: moved(parts, from, to) }))
      : editing.arrange((all) => moved(all, from, to));
  return (
    <Sheet title={testId ? 'Ordre des parties' : 'Ordre des épreuves'}>
      <p className="body-text">Appui long sur une ligne puis glisser.</p>
      <ReorderableList items={items} keyOf={({ id }) => id} nameOf={partName} onMove={move} longPress wholeLine>
        {(item, _, handle) => (
          <div className={css.orderRow}>
            {handle}
            <span className="emphasis">{partName(item)}</span>
          </div>
        )}
      </ReorderableList>
      <AnswerButton label="Terminé" look="filled" />
    </Sheet>
  );
}
