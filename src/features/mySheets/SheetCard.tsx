/*
 * Draws one sheet as a list row with its texts, badges, menu, star and mark of the offline copy.
 * It changes nothing itself: a tap, long press, menu choice or button becomes a `SheetCommand`,
 * which goes with the sheet to `onCommand`. Whether the sheet lives on the phone decides much of
 * the row, since such a sheet has no star, no checkbox and a shorter menu. The component is
 * memoised, so a row is drawn again only when one of its props changes identity.
 */
import { CloudAlert, CloudCheck, CloudDownload, CloudOff, Star } from 'lucide';
import { memo } from 'react';
import type { Day } from '../../core/clock';
import { normaliseLabelKey } from '../../core/labels';
import type { Tint } from '../../ui/tints';
import { IconButton } from '../../ui/IconButton';
import { AppIcon, type Icon } from '../../ui/icons/AppIcon';
import { MenuButton } from '../../ui/MenuButton';
import { AccentChip } from '../../ui/texts/AccentChip';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { ToneBadge } from '../../ui/texts/ToneBadge';
import { useTap } from '../../ui/useTap';
import { dateText, infoLine, kindText, subtitle } from './list/sheetTexts';
import css from './SheetCard.module.css';
import type { ListedSheet } from '../sheetCopies';

/**
 * The cards' command table is a `Record` over this union, so a new member does not compile until
 * it has an action there.
 */
export type SheetCommand =
  | 'ouvrir'
  | 'modifier'
  | 'pdf'
  | 'imprimer'
  | 'refaire'
  | 'selectionner'
  | 'supprimer'
  | 'favori'
  | 'telecharger';
/** `expiree`: copies are kept for 30 days, and none comes any more. */
export type CopyState = 'disponible' | 'telechargement' | 'echec' | 'enLigne' | 'expiree';

/**
 * Props are compared one by one by `memo`; a sheet changed in place, with the same object kept,
 * would not be drawn again.
 */
interface SheetCardProps {
  sheet: ListedSheet;
  today: Day;
  /** Of its PDF on the phone; nothing where there can be none. */
  copy?: CopyState;
  /** The same in words. */
  availability?: string;
  selected: boolean;
  /** Taps select instead of opening. */
  selecting: boolean;
  /**
   * Should be the same function from render to render, or every row is drawn anew.
   */
  onCommand: (command: SheetCommand, sheet: ListedSheet) => unknown;
}

/**
 * « ouvrir » must stay first: a sheet on the phone is offered `menu.slice(0, 1)`, thus this entry
 * alone.
 */
const menu: readonly { value: SheetCommand; label: string; danger?: boolean }[] = [
  { value: 'ouvrir', label: 'Ouvrir la fiche' },
  { value: 'modifier', label: 'Modifier' },
  { value: 'pdf', label: 'Ouvrir en PDF' },
  { value: 'imprimer', label: 'Imprimer' },
  { value: 'refaire', label: 'Préparer à nouveau' },
  { value: 'selectionner', label: 'Sélectionner' },
  { value: 'supprimer', label: 'Supprimer', danger: true },
];
/**
 * `enLigne` and `expiree` share an icon; the label, and whether the mark can be tapped, tell them
 * apart.
 */
const copyIcons: Readonly<Record<CopyState, Icon>> = {
  disponible: CloudCheck,
  telechargement: CloudDownload,
  echec: CloudAlert,
  enLigne: CloudOff,
  expiree: CloudOff,
};

/** One lesson sheet in a list. */
export const SheetCard = memo(function SheetCard(props: SheetCardProps) {
  const { sheet, today, copy, selected, selecting, onCommand } = props;
  // `entry` is the raw record, and the badges below compare its values strictly. A missing
  // `audit_statut` therefore counts as still to be checked, and a missing `synchronise` as still
  // to be sent.
  const { entry, onPhone, favourite, id } = sheet;
  // Selection works by id, and the selection's only bulk action archives on the backend, so a
  // phone sheet is left out.
  const isSelectable = !onPhone && id !== undefined;
  const run = (command: SheetCommand) => onCommand(command, sheet);
  // While others are being selected, a tap on a sheet that cannot be selected still opens it.
  const tap = useTap(() => run(selecting && isSelectable ? 'selectionner' : 'ouvrir'));
  const tint = tintOf(sheet.discipline);
  return (
    <li
      className={css.card}
      data-selected={selected || undefined}
      data-today={dateText(sheet, today) === "Aujourd'hui" || undefined}
      style={{ '--tint': `var(--${tint}-pale)`, '--strong': `var(--${tint})` }}
    >
      <button
        type="button"
        className={css.open}
        aria-pressed={selecting && isSelectable ? selected : undefined}
        onClick={tap}
        onContextMenu={(event) => {
          // Without this the browser's own context menu would come up over the selection.
          event.preventDefault(); // a long press
          if (isSelectable) run('selectionner');
        }}
      >
        <span className={css.title}>{frenchSpaces(sheet.title)}</span>
        <span className="body-text">{subtitle(sheet)}</span>
        <span className={css.chips}>
          {onPhone ? (
            <AccentChip text="Remédiation PNAPAS" tint="rose" />
          ) : (
            <AccentChip text={kindText(sheet)} tint={tint} />
          )}
          {onPhone && entry['synchronise'] !== true && <ToneBadge text="À synchroniser" tone="attente" />}
          {entry['validee'] === true && (
            <span data-testid="fiche_validee">
              <ToneBadge text="Validé" tone="succes" />
            </span>
          )}
          {!onPhone && entry['audit_statut'] !== 'AUDIT_PASS' && (
            <span data-testid="fiche_a_verifier">
              <ToneBadge text="À vérifier" tone="alerte" />
            </span>
          )}
        </span>
        <span className={css.info} data-testid="fiche_duree_pages">
          {infoLine(sheet, today)}
        </span>
      </button>
      <div className={css.side} data-selecting={selecting || undefined}>
        {selecting ? (
          isSelectable && (
            <input type="checkbox" className={css.box} checked={selected} readOnly tabIndex={-1} aria-hidden />
          )
        ) : (
          <MenuButton label="Options" about={sheet.title} items={onPhone ? menu.slice(0, 1) : menu} onChoose={run} />
        )}
        {!onPhone && (
          <span className={css.star} data-on={favourite || undefined}>
            <IconButton
              icon={Star}
              size={20}
              label={favourite ? 'Retirer des favoris' : 'Ajouter aux favoris'}
              about={sheet.title}
              onTap={() => run('favori')}
              testId="fiche_favori"
            />
          </span>
        )}
        {copy && (
          <CopyMark
            copy={copy}
            about={sheet.title}
            label={props.availability ?? ''}
            onDownload={() => run('telecharger')}
          />
        )}
      </div>
    </li>
  );
});

/**
 * `about` carries the sheet's title to the button, since the label speaks only of the copy.
 */
interface CopyMarkProps {
  copy: CopyState;
  label: string;
  about: string;
  onDownload: () => unknown;
}
function CopyMark({ copy, label, about, onDownload }: CopyMarkProps) {
  // Only these two states leave something to fetch or to retry, so only they become a button. A
  // copy that is there, under way or expired is a plain image with a spoken label.
  if (copy === 'echec' || copy === 'enLigne')
    return <IconButton icon={copyIcons[copy]} size={20} label={label} about={about} onTap={onDownload} />;
  return (
    <span className={css.copy} role="img" aria-label={label} title={label} data-testid="fiche_hors_ligne">
      <AppIcon icon={copyIcons[copy]} size={20} />
    </span>
  );
}

/**
 * The first match wins, so order matters: a key such as "histoire des arts" fits both the fourth
 * and the last pattern and becomes `miel`. The patterns also match inside words, so a short one
 * like `art` reaches further than it seems and is best kept late.
 */
const tints: readonly (readonly [RegExp, Tint])[] = [
  [/math/, 'lavande'],
  [/fran|lecture|ecriture/, 'bleu'],
  [/science/, 'vert'],
  [/histoire|geo/, 'miel'],
  [/edhc/, 'peche'],
  [/eps|sport|aec|art/, 'vert'],
];
/**
 * A discipline that no pattern knows gets `rose`. The name returned is also part of the CSS
 * variables the card reads, `--rose` and `--rose-pale`, so each tint needs both.
 */
const tintOf = (discipline: string): Tint =>
  tints.find(([pattern]) => pattern.test(normaliseLabelKey(discipline)))?.[1] ?? 'rose';
