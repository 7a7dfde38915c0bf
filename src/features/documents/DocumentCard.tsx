/*
 * Shows a saved document as a card, with a wide button that opens it and a menu of actions. The
 * card carries none of them out: a tap or a choice becomes a `DocumentAction` passed to
 * `onAction`, and the parent does the work. The extension of the file name decides the icon, the
 * tint and whether printing is offered.
 */
import {
  EllipsisVertical,
  ExternalLink,
  File,
  FileSpreadsheet,
  FileText,
  FileType,
  Printer,
  Share2,
  Trash2,
} from 'lucide';
import { useRef } from 'react';
import { useApp } from '../../app';
import { dayOf } from '../../core/clock';
import type { DocumentIndexEntry } from '../../documents/documentIndex';
import { endOfDocument } from '../../documents/myDocuments';
import { displayNameOf, extensionOf } from '../../documents/fileNames';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { IconButton } from '../../ui/IconButton';
import { AccentIconTile } from '../../ui/icons/AccentIconTile';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { useRoute } from '../../ui/navigator';
import { showMenu, type MenuItem } from '../../ui/PopupMenu';
import { AccentChip } from '../../ui/texts/AccentChip';
import { useTap } from '../../ui/useTap';
import css from './DocumentCard.module.css';
import { createdText, leavingText, sizeText } from './presentation';
import { valueAt } from '../../core/valueAt';

export type DocumentAction = 'open' | 'share' | 'print' | 'delete';

/**
 * Looked up by extension; one that is not listed gets `otherKind`. The tint colours both the
 * icon's tile and the chip with the size, so they match.
 */
const kinds = {
  pdf: { icon: FileText, tint: 'rose' },
  docx: { icon: FileType, tint: 'bleu' },
  xlsx: { icon: FileSpreadsheet, tint: 'vert' },
} as const;
const otherKind = { icon: File, tint: 'lavande' } as const;

interface DocumentCardProps {
  document: DocumentIndexEntry;
  onAction: (action: DocumentAction) => Promise<void>;
}

export function DocumentCard({ document, onAction }: DocumentCardProps) {
  const { navigator } = useRoute();
  // The end of the document is reduced to its day before it is compared with today, so the hour
  // plays no part. When the result is empty, the card leaves that line out.
  const leaving = leavingText(dayOf(endOfDocument(document)), useApp().platform.clock.today());
  // Gives the menu the element it belongs to. The span is on the page before its button can be
  // tapped, which is why `chooseAction` may rely on `current` being set.
  const menu = useRef<HTMLSpanElement>(null);
  const extension = extensionOf(document.fichier);
  const { icon, tint } = valueAt(kinds, extension) ?? otherKind;
  // A menu closed without a choice gives no action, and nothing happens. The action is awaited, so
  // the promise handed to the button lasts until it ends.
  const chooseAction = async () => {
    const action = await showMenu(navigator, menu.current!, actionsFor(extension));
    if (action) await onAction(action);
  };
  // The menu stands beside the wide button, not inside it: HTML allows no button within another,
  // and a tap on the menu would reach the opening too. `useTap` is a hook called within the
  // markup, so it must not be put under a condition.
  return (
    <SurfaceCard padding={0}>
      <div className={css.card}>
        <button type="button" className={`ink ${css.open}`} onClick={useTap(() => onAction('open'))}>
          <AccentIconTile icon={icon} tint={tint} />
          <span className={css.texts}>
            <span className={css.name}>{displayNameOf(document.fichier)}</span>
            <span className={css.badges}>
              <AccentChip text={document.type} />
              <AccentChip text={`${extension.toUpperCase()} · ${sizeText(document.taille)}`} tint={tint} />
            </span>
            <span className={css.date}>{createdText(document.cree_le)}</span>
            {leaving && <span className={css.leaving}>{frenchSpaces(leaving)}</span>}
          </span>
        </button>
        <span ref={menu}>
          <IconButton
            icon={EllipsisVertical}
            label="Actions"
            about={displayNameOf(document.fichier)}
            onTap={chooseAction}
          />
        </span>
      </div>
    </SurfaceCard>
  );
}

/**
 * A `pdf` gets four items, any other extension three, as printing is for `pdf` alone. `as const`
 * keeps `print` a literal type; as a plain string it would not fit `DocumentAction`.
 */
const actionsFor = (extension: string): MenuItem<DocumentAction>[] => [
  { value: 'open', label: 'Ouvrir', icon: ExternalLink },
  { value: 'share', label: 'Partager', icon: Share2 },
  ...(extension === 'pdf' ? [{ value: 'print', label: 'Imprimer', icon: Printer } as const] : []),
  { value: 'delete', label: 'Supprimer', icon: Trash2, danger: true },
];
