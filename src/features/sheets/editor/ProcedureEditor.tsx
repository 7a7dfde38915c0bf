import { ArrowDown, ArrowUp, GripVertical, MoveVertical } from 'lucide';
import { BorderedCard } from '../../../ui/cards/BorderedCard';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { IconButton } from '../../../ui/IconButton';
import { useRoute } from '../../../ui/navigator';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { SheetDraft } from '../model/draft';
import { splitRoleFromStepLabel, stepTextOf } from '../model/phases';
import { DropPlace, MoveHandle, SheetMoves, type MovedItem } from '../moving/SheetMoves';
import { CellField } from './CellField';
import css from './ProcedureEditor.module.css';
import { TitleSlot } from './TitleSlot';
import { AppIcon } from '../../../ui/icons/AppIcon';

/** The lines of the lesson in their order, each with its cells; lines and titles are carried by their handles. */
export function ProcedureEditor({ draft, canReorder }: { draft: SheetDraft; canReorder: boolean }) {
  const { showTimedMessage } = useRoute();
  const { model } = draft;
  const titles = model.titleLayout();
  const done = (message: string, undone?: string) =>
    showTimedMessage(message, { label: 'Annuler', run: draft.undo, ...(undone && { undone }) });
  const titleAt = (place: number) => titles[place]?.title;

  const move = ({ kind, place }: MovedItem, to: number) => {
    const other = titleAt(to);
    if (kind === 'row') {
      if (draft.moveRow(place, to)) done('Ligne déplacée avec toutes ses cases.');
    } else if (other !== undefined && other !== place) {
      if (draft.swapTitles(place, other))
        done("Intitulés réorganisés : les autres cases n'ont pas bougé.", 'Intitulés remis à leur place.');
    } else if (draft.moveTitle(place, to)) done('Intitulé déplacé.');
  };
  /** The next line may lie beyond the screen: a tap does what dragging does. */
  const step = (from: number, to: number) =>
    model.canMoveRow(from, to) ? () => move({ kind: 'row', place: from }, to) : undefined;
  const accepts = (to: number) => (item: MovedItem) => {
    if (item.kind === 'row') return model.canMoveRow(item.place, to);
    const other = titleAt(to);
    return other !== undefined && other !== item.place
      ? model.canSwapTitles(item.place, other)
      : model.canMoveTitle(item.place, to);
  };
  const nameOf = ({ kind, place }: MovedItem) =>
    kind === 'row' ? `Ligne ${place + 1}` : titleText(draft, place) || 'Intitulé';

  return (
    <SectionCard title="Déroulement">
      <p className="body-text">{frenchSpaces(hint(model.isPnapas, canReorder))}</p>
      <SheetMoves longPress onMove={move} nameOf={nameOf}>
        {model.order.map((row, place) => (
          <div key={row} className={css.line}>
            {(place === 0 || model.partAt(place) !== model.partAt(place - 1)) && (
              <CellField draft={draft} cell={`parties.${model.partAt(place)}`} />
            )}
            <DropPlace place={place} accepts={accepts(place)}>
              {(carried) => (
                <BorderedCard>
                  <div className={css.fields}>
                    {canReorder && model.groupOf(place).length > 1 && (
                      <div className={css.moves}>
                        <MoveHandle
                          kind="row"
                          place={place}
                          className={css.handle}
                          label={`Déplacer la ligne ${place + 1} entière (appui long, puis glisser)`}
                        >
                          <AppIcon icon={GripVertical} size={18} /> Ligne
                        </MoveHandle>
                        <IconButton
                          icon={ArrowUp}
                          label={`Monter la ligne ${place + 1}`}
                          onTap={step(place, place - 1)}
                        />
                        <IconButton
                          icon={ArrowDown}
                          label={`Descendre la ligne ${place + 1}`}
                          onTap={step(place, place + 1)}
                        />
                      </div>
                    )}
                    {!model.isPnapas && (
                      <TitleSlot
                        draft={draft}
                        cell={titles[place]!}
                        carried={carried?.item.kind === 'title' ? carried : undefined}
                      >
                        <MoveHandle
                          kind="title"
                          place={titles[place]!.title ?? place}
                          className={css.handle}
                          label={`Déplacer l'intitulé ${place + 1} seul (appui long, puis glisser)`}
                        >
                          <AppIcon icon={MoveVertical} size={18} />
                        </MoveHandle>
                      </TitleSlot>
                    )}
                    <LineFields draft={draft} place={place} />
                  </div>
                </BorderedCard>
              )}
            </DropPlace>
          </div>
        ))}
      </SheetMoves>
    </SectionCard>
  );
}

function LineFields({ draft, place }: { draft: SheetDraft; place: number }) {
  const { model } = draft;
  if (model.isPnapas && !model.isActivity(place))
    return (
      <>
        <CellField draft={draft} cell={draft.cellAt(place, 'libelle_etape')} label="Intitulé de l'étape" />
        <CellField draft={draft} cell={draft.cellAt(place, 'consigne')} label="Consigne de l'étape" lines={4} />
      </>
    );
  return (
    <>
      {model.isPnapas && <CellField draft={draft} cell={draft.cellAt(place, 'libelle_role')} label="Rôle" />}
      <CellField draft={draft} cell={draft.cellAt(place, 'consigne')} lines={4} />
      <CellField draft={draft} cell={draft.cellAt(place, 'modalite')} label="Stratégie (S.P)" />
      <CellField draft={draft} cell={draft.cellAt(place, 'production')} lines={4} />
      <CellField draft={draft} cell={draft.cellAt(place, 'trace_ecrite')} lines={4} />
    </>
  );
}

const titleText = (draft: SheetDraft, place: number): string =>
  draft.text(draft.cellAt(place, 'libelle_etape') ?? '') ??
  splitRoleFromStepLabel(stepTextOf(draft.model.rowAt(place))).step ??
  '';

function hint(isPnapas: boolean, canReorder: boolean): string {
  if (canReorder)
    return (
      'Appui long sur ⠿ « Ligne » : déplacer la ligne entière, avec toutes ses cases, dans sa partie.' +
      (isPnapas
        ? ''
        : " Appui long sur ↕ à côté d'un intitulé : déplacer l'intitulé seul, les autres cases restent en place.")
    );
  return (
    (isPnapas ? '' : "Appui long sur ↕ à côté d'un intitulé : déplacer l'intitulé seul. ") +
    'Le déplacement de lignes entières sera disponible après la mise à jour du serveur.'
  );
}
