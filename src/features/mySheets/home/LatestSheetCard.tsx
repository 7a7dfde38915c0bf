/*
 * Draws the card of the last work in one of four states: loading, nothing recent, a finished
 * sheet, or a preparation under way. The early returns narrow the `LastWork` union step by step,
 * so their order matters to the types as well as to the display. The states other than loading
 * share `Row`, which lays out a tappable text with optional extras. Deleting a sheet or exporting
 * it is left to shared actions, whereas giving up a preparation is handled here and reported
 * through `onChange`.
 */
import { FilePlus, FileText, Trash2 } from 'lucide';
import { useState, type ReactNode } from 'react';
import { useApp } from '../../../app';
import { formatShortDate } from '../../../core/days';
import { dayOf } from '../../../core/clock';
import { routes } from '../../../routes';
import { HomeCard } from '../../../ui/cards/HomeCard';
import { TapArea } from '../../../ui/cards/TapArea';
import { confirm } from '../../../ui/ConfirmDialog';
import { IconButton } from '../../../ui/IconButton';
import { AccentIconTile } from '../../../ui/icons/AccentIconTile';
import { useRoute } from '../../../ui/navigator';
import { ProgressBar } from '../../../ui/states/ProgressBar';
import { ProgressRing } from '../../../ui/ProgressRing';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { WordExportButton } from '../../../ui/WordExportButton';
import { handOverMade, openDocument } from '../../documents';
import { findOfflineCopy, type ListedSheet, newestFile } from '../../sheetCopies';
import { disciplineName } from '../../../core/disciplineNames';
import { forgetPreparation } from '../../sheetPreparation';
import { deleteSheet } from '../actions/changeSheets';
import { openSheet } from '../actions/openSheet';
import { preparationProgress, type LastWork } from './lastWork';
import css from './LatestSheetCard.module.css';

export function LatestSheetCard({ work, onChange }: { work: LastWork | undefined; onChange: () => void }) {
  const app = useApp();
  const route = useRoute();
  const { navigator } = app;
  const [exporting, setExporting] = useState(false);
  // Looks for a current copy on the device first and asks for the newest file when there is none.
  // `finally` also runs when a step throws, so the button doesn't stay busy after a refused
  // export; the error itself still goes on to the caller.
  const exportWord = async ({ entry }: ListedSheet) => {
    setExporting(true);
    try {
      const copy = await findOfflineCopy(app, entry, 'DOCX', { current: true });
      const file = copy ?? (await newestFile(app, entry, 'DOCX'));
      await handOverMade(app, route, file, 'fiches', (made) => openDocument(app, made));
    } finally {
      setExporting(false);
    }
  };
  // `undefined` means that the work isn't known yet. This test has to come first, because the `in`
  // checks below would throw on it.
  if (!work)
    return (
      <HomeCard>
        <div className={css.loading}>
          <ProgressRing />
        </div>
      </HomeCard>
    );
  // `never` is tested by its presence, not its value: both `true` and `false` mean that there is
  // nothing to show, and the value chooses between the two invitations.
  if ('never' in work)
    return (
      <Row icon="new" onTap={() => navigator.open(routes.sheetPreparation)}>
        {work.never
          ? "Aucune fiche pour l'instant. Touchez ici pour préparer votre première fiche."
          : 'Aucun travail ces 8 dernières heures. Touchez ici pour préparer une fiche.'}
      </Row>
    );
  if ('sheet' in work) {
    const { sheet } = work;
    const { title, levelText, discipline, generated } = sheet;
    // Stays undefined for a sheet without a generation moment. `filter(Boolean)` below then drops
    // it, along with an empty level, so that no separator is left dangling.
    const date = generated && formatShortDate(dayOf(generated));
    return (
      <Row
        onTap={() => openSheet(app, sheet)}
        onDelete={() => deleteSheet(app, sheet)}
        beside={!sheet.onPhone && <WordExportButton busy={exporting} onTap={() => exportWord(sheet)} />}
      >
        <b>{frenchSpaces(title)}</b>
        <span className={css.details}>
          {` · ${[levelText, disciplineName(discipline), date].filter(Boolean).join(' · ')}`}
        </span>
      </Row>
    );
  }
  // Of the union, just the preparation is left at this point.
  const { preparation } = work;
  // `done` is absent once level, discipline and position are all chosen, and then no bar is drawn.
  // With two of the three, the status is « En cours 2/3 » and the bar stands at 2/3.
  const { title, status, action, done } = preparationProgress(preparation);
  const abandon = async () => {
    const agreed = await confirm(navigator, {
      title: 'Abandonner cette préparation ?',
      text: `Les choix de « ${title} » seront effacés. Aucune fiche n'a encore été générée.`,
      yes: 'Supprimer',
      danger: true,
    });
    // Any falsy answer leaves the preparation as it was.
    if (!agreed) return;
    // Has to finish before `onChange`, which makes the section read the stored preparation again:
    // called earlier, it could find the one being deleted and leave it on the card.
    await forgetPreparation(app.platform);
    onChange();
  };
  return (
    <Row
      label={action}
      onTap={() => navigator.open(routes.sheetPreparation, { begun: preparation })}
      onDelete={abandon}
      below={done !== undefined && <ProgressBar value={done} height={4} label={status} />}
    >
      <b>{frenchSpaces(title)}</b>
      <span className={css.details}>
        {` · ${preparation.niveau} · `}
        <span className={css.status}>{status}</span>
      </span>
    </Row>
  );
}

interface RowProps {
  icon?: 'new';
  /** What a tap does, for a screen reader. */
  label?: string;
  children: ReactNode;
  below?: ReactNode;
  /**
   * Stands next to the delete button and inside the same condition, so it isn't drawn for a row
   * without `onDelete`.
   */
  beside?: ReactNode;
  onTap: () => unknown;
  /**
   * Left out by the invitation rows, where there is nothing to delete.
   */
  onDelete?: () => unknown;
}
const Row = ({ icon, label, children, below, beside, onTap, onDelete }: RowProps) => (
  <HomeCard>
    <div className={css.row}>
      <TapArea onTap={onTap}>
        <span className={css.open}>
          <AccentIconTile icon={icon ? FilePlus : FileText} tint="lavande" />
          <span className={css.texts}>
            <span className={css.text}>{children}</span>
            {below}
            {label && <span className={css.action}>{label}</span>}
          </span>
        </span>
      </TapArea>
      {onDelete && (
        <span className={css.buttons}>
          {beside}
          <IconButton icon={Trash2} size={20} label="Supprimer" onTap={onDelete} testId="dernier_travail_supprimer" />
        </span>
      )}
    </div>
  </HomeCard>
);
