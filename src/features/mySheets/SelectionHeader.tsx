/*
 * Heads the screen during a selection: it counts the selected sheets, selects or deselects those
 * in view, deletes, and leaves the selection. It holds no state; each button reports a complete
 * new list of ids through `onSelect`.
 */
import { ListChecks, ListX, Trash2, X } from 'lucide';
import { useApp } from '../../app';
import { counted } from '../../core/numbers';
import { IconButton } from '../../ui/IconButton';
import { PageHeader } from '../../ui/pages/PageHeader';
import { deleteSheets } from './actions/changeSheets';

interface Given {
  readonly selection: readonly string[];
  /** The sheets that are seen now. */
  readonly selectable: readonly string[];
  readonly onSelect: (ids: readonly string[]) => void;
}

/** In place of the screen's head while sheets are selected. */
export function SelectionHeader({ selection, selectable, onSelect }: Given) {
  const app = useApp();
  // Sheets selected earlier but hidden by the filter must survive the toggle. With a, b and x
  // selected and a, b in view, this is true, and a tap leaves x.
  const isWhole = selectable.every((id) => selection.includes(id));
  const others = selection.filter((id) => !selectable.includes(id));
  const remove = async () => {
    // Answers only the ids that went, so refused sheets stay selected for another try, and a
    // declined dialog changes nothing.
    const done = await deleteSheets(app, selection);
    onSelect(selection.filter((id) => !done.includes(id)));
  };
  return (
    <PageHeader
      title={counted(selection.length, 'sélectionnée')}
      actions={
        <>
          <IconButton
            icon={isWhole ? ListX : ListChecks}
            label={isWhole ? 'Tout désélectionner' : 'Tout sélectionner'}
            onTap={() => onSelect(isWhole ? others : [...others, ...selectable])}
          />
          <IconButton icon={Trash2} label="Supprimer la sélection" onTap={remove} />
          <IconButton icon={X} label="Quitter la sélection" onTap={() => onSelect([])} />
        </>
      }
    />
  );
}
