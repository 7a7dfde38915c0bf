/*
 * Offers the actions on a finished sheet: validate, restore, open, print, share, export to Word
 * and leave. The validated file decides what is possible: without it the PDF actions are
 * unavailable and validation is offered, with it the confirmation takes that place. Failures of
 * the PDF actions are written to work.error, which the line at the top displays and scrolls into
 * view. Validation and export go through saveFromTrash and may end after the teacher has left the
 * screen, so they check for that.
 */
import { CalendarDays, Check, FileText, Printer, Share2, FileType } from 'lucide';
import { useApp } from '../../../app';
import { networkErrorMessage } from '../../../core/failureMessages';
import { BigButton } from '../../../ui/BigButton';
import { confirm } from '../../../ui/ConfirmDialog';
import { useNotifier, useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { ErrorLine } from '../../../ui/texts/ErrorLine';
import { handOverMade, openDocument, printDocument, shareDocument, showFileCreatedSheet } from '../../documents';
import { sheetFileName } from './fileName';
import { saveFromTrash } from './leaving';
import css from './SheetCommands.module.css';
import { ValidatedStrip } from './SheetNotices';
import type { SheetWork } from './SheetWork';

interface SheetCommandsProps {
  work: SheetWork;
  onReturnToProgramme?: (() => unknown) | undefined;
}

/** What went wrong is told under the page, which may be far from where the teacher is. */
const seen = (told: HTMLElement | null) => told?.scrollIntoView({ block: 'center' });

/** Under the page: validation first, then what is done with the validated sheet. */
export function SheetCommands({ work, onReturnToProgramme }: SheetCommandsProps) {
  const app = useApp();
  const route = useRoute();
  const { navigator } = route;
  const busy = useNotifier(work.busy);
  const error = useNotifier(work.error);
  // Undefined as long as the sheet isn't validated. What follows uses this one value for the
  // buttons and for the file they act on, so the two can't disagree.
  const pdf = useNotifier(work.validated)?.file;

  /** Runs within the tap; a failure is told on the screen after its own opening words. */
  const withPdf = (failed: string, run: (file: NonNullable<typeof pdf>) => Promise<void>) => {
    // With no file there is no handler at all, rather than one that does nothing.
    if (!pdf) return undefined;
    return async () => {
      // Removes the message of an earlier attempt, which would otherwise still stand there after
      // this one succeeds.
      work.error.value = undefined;
      try {
        // Nothing may be awaited before this call, or it would no longer run within the tap. The
        // await itself is needed for a rejected promise to reach the catch below.
        await run(pdf);
      } catch (failure) {
        // The opening words end with a space because the two parts are simply joined, as in "Échec
        // du partage. " followed by the network message.
        work.error.value = failed + networkErrorMessage(failure);
      }
    };
  };
  const open = withPdf("Échec de l'ouverture. ", (file) => openDocument(app, file));
  const print = withPdf("Échec de l'impression. ", (file) => printDocument(app, file));
  const share = withPdf('Échec du partage. ', ({ bytes }) => {
    const name = `${sheetFileName(work.draft.sheet, app.platform.clock.now())}.pdf`;
    return shareDocument(app, { name, bytes }, 'Fiche pédagogique générée avec Le Marelune');
  });
  // Either false or the reason to give, so the three buttons share one explanation.
  const unavailable = !pdf && "Validez d'abord la fiche.";
  /** What failed stands on the screen; whoever has left it hears of it. */
  const tellIfLeft = () => {
    // Needs both an error and a closed route. While the screen is open the error line already
    // shows it, and an attempt that ended without an error stays silent.
    if (work.error.value && !navigator.isOpen(route.id)) route.showFailure(work.error.value);
  };
  const validate = async () => {
    // An empty result means that the sheet wasn't validated; the reason, if there is one, is in
    // work.error.
    if (!(await saveFromTrash(navigator, work, work.validate))) tellIfLeft();
  };
  const exportWord = async () => {
    const file = await saveFromTrash(navigator, work, work.exportSheetAsWord);
    // Without a file there is nothing to hand over, so the function ends here after telling what
    // went wrong.
    if (!file) return tellIfLeft();
    await handOverMade(app, route, file, 'fiches', (made) => showFileCreatedSheet(app, made, { subFolder: 'fiches' }));
  };
  const restore = async () => {
    // Restoring discards the corrections, so it waits for the answer; anything but a yes leaves
    // the sheet as it is.
    const sure = await confirm(navigator, {
      title: "Rétablir le texte d'origine ?",
      text: 'Toutes vos corrections de cette fiche seront perdues.',
      yes: 'Rétablir',
      danger: true,
    });
    if (sure) work.restoreOrigin();
  };

  return (
    <div className={css.commands}>
      <ErrorLine message={error} ref={seen} />
      {pdf ? (
        <ValidatedStrip />
      ) : (
        <>
          <BigButton
            icon={Check}
            label="Valider la fiche"
            minHeight={54}
            busy={busy}
            onTap={validate}
            testId="valider_fiche"
          />
          <TextButton label="Rétablir le texte d'origine" onTap={busy ? undefined : restore} />
        </>
      )}
      <div className={css.row}>
        <TextButton look="outlined" icon={FileText} label="Ouvrir" unavailable={unavailable} onTap={open} />
        <TextButton look="outlined" icon={Printer} label="Imprimer" unavailable={unavailable} onTap={print} />
        <TextButton look="outlined" icon={Share2} label="Partager" unavailable={unavailable} onTap={share} />
      </div>
      <TextButton look="outlined" icon={FileType} label="Exporter en Word" onTap={busy ? undefined : exportWord} />
      {onReturnToProgramme && (
        <TextButton
          look="outlined"
          icon={CalendarDays}
          label="Retour au programme"
          onTap={busy ? undefined : onReturnToProgramme}
          testId="retour_programme"
        />
      )}
      <TextButton label="Retour à l'accueil" onTap={() => navigator.backTo('home')} />
    </div>
  );
}
