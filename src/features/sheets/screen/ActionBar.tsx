/*
 * Builds the bar of commands for a sheet, in one of two forms: what can be done with the chosen
 * line, or the instructions while lines are being moved. Both take the draft and ask it at render
 * time what is possible, then turn the answer into a callback or an empty value; an empty value
 * disables the button. The changes themselves are left to the callbacks handed in by the parent.
 * Both forms share the same frame.
 */
import { Copy, Move, Pencil, Plus, Trash2, Undo2, X } from 'lucide';
import type { ReactNode } from 'react';
import { AppIcon, type Icon } from '../../../ui/icons/AppIcon';
import { IconButton } from '../../../ui/IconButton';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { SheetDraft } from '../model/draft';
import { defaultPartTitles } from '../model/phases';
import { useStructure } from '../page/pageContext';
import css from './ActionBar.module.css';
import { StrategyChips } from './StrategyChips';

/**
 * Places count from 0, as in the draft; the bar adds 1 for the reader, so place 0 is shown as
 * "Ligne 1".
 */
export interface RowCommands {
  readonly close: () => void;
  readonly edit: (place: number) => void;
  readonly startMoving: () => void;
  /**
   * Serves two buttons: `copy` is false for "Ajouter" and true for "Dupliquer". Both depend on the
   * same check, canAddAfter.
   */
  readonly add: (place: number, copy: boolean) => void;
  readonly remove: (place: number) => void;
  readonly undo: () => void;
}

interface RowActionsProps extends RowCommands {
  draft: SheetDraft;
  place: number;
  /** The backend takes lines that were added or deleted. */
  canRestructure: boolean;
}

/** What may be done with the line that is chosen. */
export function RowActions({ draft, place, canRestructure, ...commands }: RowActionsProps) {
  useStructure(draft);
  // Without a strategy cell on this line the result is empty, and the chips are left out.
  const strategy = draft.cellAt(place, 'modalite');
  // Two conditions must hold: the backend takes such changes, and the draft allows one at this
  // very place. With the first missing, a note under the buttons gives the reason.
  const canAdd = canRestructure && draft.canAddAfter(place);
  const canDelete = canRestructure && draft.canDeleteRow(place);
  return (
    <Bar
      title={`Ligne ${place + 1} · ${defaultPartTitles[draft.model.partAt(place)]}`}
      action={<IconButton icon={X} label="Fermer" onTap={commands.close} testId="action_fermer" />}
    >
      {strategy && <StrategyChips draft={draft} cell={strategy} testId="action_sp_" />}
      <div className={css.actions}>
        <Action
          icon={Pencil}
          label="Modifier"
          name="modifier"
          onTap={firstCellOf(draft, place) && (() => commands.edit(place))}
        />
        <Action icon={Move} label="Déplacer" name="deplacer" onTap={commands.startMoving} />
        <Action icon={Plus} label="Ajouter" name="ajouter" onTap={canAdd && (() => commands.add(place, false))} />
        <Action icon={Copy} label="Dupliquer" name="dupliquer" onTap={canAdd && (() => commands.add(place, true))} />
        <Action icon={Trash2} label="Supprimer" name="supprimer" onTap={canDelete && (() => commands.remove(place))} />
        <Action icon={Undo2} label="Annuler" name="annuler" onTap={draft.model.undoLabel && commands.undo} />
      </div>
      {!canRestructure && (
        <p className={css.note}>Ajouter, dupliquer et supprimer&nbsp;: disponibles après la mise à jour du serveur.</p>
      )}
    </Bar>
  );
}

/**
 * Finds the cell where editing a line starts, in the order of this list. Absent cells become empty
 * arrays, which flatMap drops: a line with only `modalite` and `trace_ecrite` gives its `modalite`
 * cell. With none of the four the result is undefined, and "Modifier" is disabled.
 */
export const firstCellOf = (draft: SheetDraft, place: number): string | undefined =>
  (['consigne', 'production', 'modalite', 'trace_ecrite'] as const).flatMap(
    (field) => draft.cellAt(place, field) ?? [],
  )[0];

interface MovingActionsProps {
  draft: SheetDraft;
  /**
   * Changes just the text shown here. Whether lines have handles is decided where the page is
   * built, so both must be given the same value.
   */
  canReorder: boolean;
  onUndo: () => void;
  onEnd: () => void;
}

/** While lines are carried to other places. */
export function MovingActions({ draft, canReorder, onUndo, onEnd }: MovingActionsProps) {
  useStructure(draft);
  return (
    <Bar title="Mode Déplacer">
      <p className="body-text">
        {canReorder
          ? frenchSpaces(
              "Faites glisser la poignée verte d'une ligne (ou « titre » pour un intitulé) jusqu'à sa nouvelle place. Une ligne reste toujours dans sa partie.",
            )
          : 'Déplacement disponible après la mise à jour du serveur.'}
      </p>
      <div className={css.end}>
        <TextButton icon={Undo2} label="Annuler" onTap={draft.model.undoLabel ? onUndo : undefined} />
        <TextButton look="filled" label="Terminé" onTap={onEnd} testId="action_deplacer_fin" />
      </div>
    </Bar>
  );
}

/**
 * The title serves twice, as the visible heading and as the accessible name of the section.
 */
const Bar = ({ title, action, children }: { title: string; action?: ReactNode; children: ReactNode }) => (
  <section className={css.bar} data-testid="barre_actions" aria-label={title}>
    <header className={css.head}>
      <h2 className={css.title}>{title}</h2>
      {action}
    </header>
    {children}
  </section>
);

interface ActionProps {
  icon: Icon;
  label: string;
  name: string;
  /** Nothing: not possible now. */
  onTap: (() => void) | false | '' | undefined;
}
/**
 * Callers write `condition && callback`, so false or an empty undo label can arrive here. Either
 * one disables the button, and `|| undefined` turns it into a value that onClick accepts.
 */
const Action = ({ icon, label, name, onTap }: ActionProps) => (
  <button
    type="button"
    className={`ink ${css.action}`}
    disabled={!onTap}
    onClick={onTap || undefined}
    data-testid={`action_${name}`}
  >
    <AppIcon icon={icon} size={20} />
    {label}
  </button>
);
