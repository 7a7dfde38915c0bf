/*
 * Shows one sheet with its files and chooses what to offer by what can be reached. Once the detail
 * has loaded, the outline, the exports and the editor are available; until then, or without
 * network, copies on the phone can be opened and printed. With neither detail nor copy there is a
 * loading or an error panel. Opening a copy and exporting share one message, cleared at the start
 * of each. Export prefers a current copy and fetches the newest file where there is none.
 */
import { FileText, FileType, Pencil, Printer, RefreshCw } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { networkErrorMessage } from '../../../core/failureMessages';
import { mapIn, textOf } from '../../../data/json';
import type { PickedFile } from '../../../platform/platform';
import { routes } from '../../../routes';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { IconButton } from '../../../ui/IconButton';
import { useNotifier, useRoute } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { ProgressBar } from '../../../ui/states/ProgressBar';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { handOverMade, openDocument, printDocument, PupilSheetButton, showFileCreatedSheet } from '../../documents';
import {
  offlineCopyStatusText,
  findOfflineCopy,
  newestFile,
  sessionText,
  sheetCopies,
  type SheetEntry,
} from '../../sheetCopies';
import { disciplineName } from '../../../core/disciplineNames';
import { cellText } from '../model/cellText';
import type { SheetFormat } from '../../../data/client/sheets';
import { correctionsWaitText, keptCorrections } from '../requests/keptCorrections';
import { storedSheet } from '../requests/storedSheet';
import { SheetOutline } from './SheetOutline';
import css from './SheetViewerScreen.module.css';
import { useStoredSheet } from './useStoredSheet';

/**
 * The entry is there before any loading, so title, place and the search for copies work from it
 * while the detail is awaited.
 */
export interface SheetViewerGiven {
  /** As the list of sheets has it. */
  sheet: SheetEntry;
}

/** One kept sheet at a glance, with its files; without network, the copies that the phone has of them. */
export default function SheetViewerScreen({ sheet }: SheetViewerGiven) {
  const app = useApp();
  const { id: route, navigator, showTimedMessage } = useRoute();
  const { value, failure: unreachable, loading, retry: reload } = useStoredSheet(sheet);
  const detail = value?.detail;
  const [message, setMessage] = useState<string>();
  const [exporting, setExporting] = useState(false);
  const copies = app.service(sheetCopies);
  const id = textOf(sheet['fiche_id']) ?? '';
  // Follows the index of copies, so the buttons below appear or go as copies are added or removed.
  const kept = useNotifier(copies.index)?.get(id);
  const downloads = useNotifier(copies.offlineCopyTransfers);
  // The transfer looked up is that of the PDF; a Word download under way does not show in this
  // text.
  const availability = offlineCopyStatusText(kept, downloads.get(`${id}|PDF`));

  /** Without network an older copy serves too. */
  const withCopy = (format: SheetFormat, failed: string, handOver: (file: PickedFile) => Promise<void>) => async () => {
    // Clears the message of an earlier attempt, which would otherwise stand beside a success.
    setMessage(undefined);
    try {
      const file = await findOfflineCopy(app, sheet, format);
      // No copy is not an exception here: it has its own message, whereas a failure in finding or
      // handing over gets the given prefix.
      if (file) await handOver(file);
      else setMessage('Copie hors ligne indisponible. Vérifiez votre connexion.');
    } catch (failure) {
      setMessage(failed + networkErrorMessage(failure));
    }
  };
  const open = (format: SheetFormat) => withCopy(format, "Échec de l'ouverture. ", (file) => openDocument(app, file));
  const print = withCopy('PDF', "Échec de l'impression. ", (file) => printDocument(app, file));
  // Read once loading has ended, for the case that no value came: corrections kept on the phone
  // are then still announced. With a value, its own `waiting` counts instead.
  const isKept = !loading && keptCorrections(app.platform, id).read() !== undefined;
  const waiting = value ? value.waiting : isKept && correctionsWaitText;
  const hasCopy = (format: SheetFormat) => kept?.copies[format] !== undefined;

  /** The phone's files can be opened while the sheet itself is awaited. */
  const copied = hasCopy('PDF') || hasCopy('DOCX');

  const exportFile = (format: SheetFormat) => async () => {
    setMessage(undefined);
    setExporting(true);
    try {
      // `current` is asked for here, unlike in `withCopy`: an export should not hand out an older
      // copy while a newer file can be fetched.
      const copy = await findOfflineCopy(app, detail ?? sheet, format, { current: true });
      if (copy) await openDocument(app, copy);
      // The tap is long past when a file has come over a weak network: the teacher is asked for another one
      else
        await handOverMade(app, { id: route }, await newestFile(app, detail ?? sheet, format), 'fiches', (file) =>
          showFileCreatedSheet(app, file, { subFolder: 'fiches' }),
        );
    } catch (failure) {
      setMessage(`Échec de l'export. ${networkErrorMessage(failure)}`);
    } finally {
      // Runs after a failure too. While `exporting` is true both export buttons have no `onTap`,
      // so without this they would stay dead.
      setExporting(false);
    }
  };
  const edit = async () => {
    await navigator.open(routes.sheet, { source: storedSheet(app, id) });
    // The detail on the screen dates from before the editing, so it is loaded again; nothing waits
    // for the result.
    void reload();
  };
  const prepareAgain = async () => {
    // Shown before the other screen opens, because the lesson is not passed along and has to be
    // chosen there again.
    showTimedMessage('Resélectionnez la même leçon pour régénérer une version à jour.');
    await navigator.open(routes.sheetPreparation);
  };

  // Empty parts are dropped before joining, so a sheet without a session shows its position with
  // no dot after it.
  const where = [cellText(sheet['position']), sessionText(sheet)].filter(Boolean).join(' · ');
  const title = disciplineName(textOf(sheet['discipline']) ?? '') || 'Fiche';
  // Absent until the detail is there, so a sheet known just from its copies offers no editing.
  const actions = detail && <IconButton icon={Pencil} label="Modifier" onTap={edit} />;
  return (
    <Page header={<ScreenHeader title={title} actions={actions} />}>
      <p className="title">{frenchSpaces(where)}</p>
      {waiting && <NoticeCard tone="alerte" message={waiting} />}
      {loading && !copied && <LoadingOrErrorPanel />}
      {detail && (
        <>
          <SheetOutline detail={detail} />
          {message && <NoticeCard tone="erreur" message={message} />}
          <div className={css.buttons}>
            <TextButton
              look="outlined"
              icon={FileType}
              label="Word"
              onTap={exporting ? undefined : exportFile('DOCX')}
            />
            <TextButton look="outlined" icon={FileText} label="PDF" onTap={exporting ? undefined : exportFile('PDF')} />
          </div>
          {exporting && <ProgressBar label="Export en cours" />}
          <PupilSheetButton
            asset={textOf(mapIn(detail['contenu'])['feuille_eleve'])}
            level={cellText(sheet['niveau'])}
            lesson={cellText(sheet['position'])}
          />
          {kept && <p className="body-text">{availability}</p>}
          <TextButton icon={RefreshCw} label="Régénérer cette fiche" onTap={prepareAgain} />
        </>
      )}
      {unreachable && !copied && (
        <LoadingOrErrorPanel message={'Impossible de charger cette fiche.\nEn ligne uniquement'} onRetry={reload} />
      )}
      {!detail && copied && (
        <>
          <p className="body-text">{availability}</p>
          {message && <NoticeCard tone="erreur" message={message} />}
          {hasCopy('PDF') && (
            <>
              <TextButton look="filled" icon={FileText} label="Ouvrir le PDF" onTap={open('PDF')} />
              <TextButton look="outlined" icon={Printer} label="Imprimer" onTap={print} />
            </>
          )}
          {hasCopy('DOCX') && (
            <TextButton look="outlined" icon={FileType} label="Ouvrir le Word" onTap={open('DOCX')} />
          )}
          {/* Below: what changes late moves nothing under the finger. */}
          {unreachable ? (
            <NoticeCard tone="neutre" message="Hors ligne : le détail de la fiche n'est disponible qu'en ligne." />
          ) : (
            <ProgressBar label="Chargement de la fiche" />
          )}
        </>
      )}
    </Page>
  );
}
