/*
 * Lists the filtered sheets a portion at a time and carries out what the cards ask for. Each card
 * sends a command and its sheet to one shared `run`, which looks the action up in a table:
 * opening, printing, deleting, starring, downloading or selecting. The state of the offline copies
 * comes from the `sheetCopies` service and is worked out per card by `copyOf`.
 */
import { useMemo, useState } from 'react';
import { useApp } from '../../app';
import { useRows } from '../../ui/lists/useRows';
import { useNotifier } from '../../ui/navigator';
import { TextButton } from '../../ui/TextButton';
import {
  copiesEnd,
  type CopyDownload,
  type ListedSheet,
  offlineCopyStatusText,
  type OfflineIndex,
  sheetCopies,
} from '../sheetCopies';
import { deleteSheet, toggleFavourite } from './actions/changeSheets';
import { editSheet, openAsPdf, openSheet, printSheet } from './actions/openSheet';
import { SheetCard, type CopyState, type SheetCommand } from './SheetCard';
import css from './SheetCards.module.css';

interface Given {
  readonly sheets: readonly ListedSheet[];
  readonly selected: ReadonlySet<string>;
  /**
   * Takes a function of the former selection rather than a new set, so `run` need not depend on
   * `selected` and keeps its identity while sheets are ticked.
   */
  readonly onSelect: (change: (selected: ReadonlySet<string>) => ReadonlySet<string>) => void;
  readonly onPrepare: () => Promise<void>;
}
/**
 * Also the step of « Afficher plus de fiches »: of 95 sheets 40 are offered, then 80, then all,
 * and the button goes.
 */
const portion = 40;

/** The cards, a portion at a time: a year has hundreds of sheets, and the newest stand first. */
export function SheetCards({ sheets, selected, onSelect, onPrepare }: Given) {
  const app = useApp();
  const copies = app.service(sheetCopies);
  const index = useNotifier(copies.index);
  const downloads = useNotifier(copies.offlineCopyTransfers);
  const [count, setCount] = useState(portion);
  const drawn = useRows(
    useMemo(() => sheets.slice(0, count), [sheets, count]),
    6,
  );
  // One function serves all rows; if it were made anew on each render, the `memo` of `SheetCard`
  // would spare nothing.
  const run = useMemo(() => {
    const toggle = ({ id }: ListedSheet) =>
      onSelect((before) => {
        // A copy, because React tells a change of state by identity.
        const after = new Set(before);
        // `delete` answers true where the id was there, which deselects it; otherwise it is added.
        if (id && !after.delete(id)) after.add(id);
        return after;
      });
    const commands: Readonly<Record<SheetCommand, (sheet: ListedSheet) => unknown>> = {
      ouvrir: (sheet) => openSheet(app, sheet),
      modifier: (sheet) => editSheet(app, sheet),
      pdf: (sheet) => openAsPdf(app, sheet),
      imprimer: (sheet) => printSheet(app, sheet),
      refaire: onPrepare,
      selectionner: toggle,
      supprimer: (sheet) => deleteSheet(app, sheet),
      favori: (sheet) => toggleFavourite(app, sheet),
      // A download needs both the id and `generated`; where one is missing the command does
      // nothing.
      telecharger: ({ id, generated }) => id && generated && copies.downloadAll({ id, generated }),
    };
    return (command: SheetCommand, sheet: ListedSheet) => commands[command](sheet);
  }, [app, copies, onSelect, onPrepare]);

  if (sheets.length === 0) return <p className={css.none}>Aucune fiche ne correspond à votre recherche.</p>;
  return (
    <>
      <ul className={css.cards}>
        {drawn.map((sheet, place) => (
          <SheetCard
            key={sheet.id ?? `sans-${place}`}
            sheet={sheet}
            today={app.platform.clock.today()}
            {...copyOf(sheet, index, downloads, app.platform.clock.now())}
            selected={sheet.id !== undefined && selected.has(sheet.id)}
            selecting={selected.size > 0}
            onCommand={run}
          />
        ))}
      </ul>
      {sheets.length > count && (
        <TextButton look="outlined" label="Afficher plus de fiches" onTap={() => setCount(count + portion)} />
      )}
    </>
  );
}

function copyOf(
  { id, onPhone, generated }: ListedSheet,
  index: OfflineIndex | undefined,
  downloads: ReadonlyMap<string, CopyDownload>,
  now: Date,
): { copy?: CopyState; availability?: string } {
  // An empty answer means no mark at all on the card.
  if (!id || onPhone || !index) return {};
  const download = downloads.get(`${id}|PDF`);
  const kept = index.get(id);
  // An older copy serves on where a newer one did not come
  const missing = generated && copiesEnd(generated) > now ? 'enLigne' : 'expiree';
  // A running download comes first, then a kept PDF, then the download's own state, then
  // `missing`. So a failed download with an older PDF kept reads `disponible`, and without one
  // `echec`. With neither download nor copy it is `enLigne` while `copiesEnd` lies ahead, else
  // `expiree`.
  const copy = download !== 'telechargement' && kept?.copies.PDF ? 'disponible' : (download ?? missing);
  return { copy, availability: offlineCopyStatusText(kept, download) };
}
