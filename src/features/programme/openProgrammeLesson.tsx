/*
 * Leads from a lesson of the programme to its sheet, a new one or one that was made before. The
 * known sheets are reduced to one for each session; without any, the preparation opens at once,
 * else a dialog returns the teacher's choice. A saved sheet is opened in a fixed order: kept
 * corrections are sent, the sheet is loaded, and only then is its screen shown. A failure ends in
 * a message or in the PDF copy on the phone.
 */
import { FilePlus, FolderOpen } from 'lucide';
import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { formatShortDate } from '../../core/days';
import { AppError } from '../../core/errors';
import { isConnectionFailure, networkErrorMessage } from '../../core/failureMessages';
import { subjectNamed } from '../../data/timetableLessons';
import { routes } from '../../routes';
import { BigButton } from '../../ui/BigButton';
import { useRoute } from '../../ui/navigator';
import { runWithProgress } from '../../ui/ProgressDialog';
import { Sheet } from '../../ui/Sheet';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { openDocument } from '../documents';
import {
  dayOfSheet,
  findOfflineCopy,
  sessionOfSheet,
  sheetList,
  sheetsOfLesson,
  type ListedSheet,
} from '../sheetCopies';
import { saveKeptCorrections, storedSheet } from '../sheets';
import type { LessonReference } from './lessons';
import css from './openProgrammeLesson.module.css';

/** The newest sheet of each session that has one, in their order. */
export function sheetsBySession(
  sheets: readonly ListedSheet[],
  schoolClass: ActiveClass,
  { discipline, lesson }: LessonReference,
): readonly ListedSheet[] {
  const found = sheetsOfLesson(sheets, schoolClass, { subject: subjectNamed(discipline) ?? { discipline }, lesson });
  // A later entry of a Map replaces an earlier one with the same key, so the reversal lets the
  // first sheet of the list win: this relies on the newest coming first. A sheet that names no
  // session counts as session 1.
  const sessions = new Map(found.toReversed().map((sheet) => [Number(sessionOfSheet(sheet) ?? 1), sheet]));
  return [...sessions].toSorted(([one], [other]) => one - other).map(([, sheet]) => sheet);
}

/** Begins the sheet of a lesson; where there are some already, the teacher may open one of them instead. */
export async function openProgrammeLesson(app: App, schoolClass: ActiveClass, lesson: LessonReference): Promise<void> {
  // Until the list has its sheets, none is known and the preparation opens without asking.
  const known = sheetsBySession(app.service(sheetList).state.value.sheets ?? [], schoolClass, lesson);
  const choice =
    known.length > 0 ? await app.navigator.show<Choice>(<KnownSheets lesson={lesson} sheets={known} />) : 'nouvelle';
  // A dialog closed without a choice gives nothing, and neither branch runs.
  if (choice === 'nouvelle') await app.navigator.open(routes.sheetPreparation, { schoolClass, lesson });
  else if (choice?.id) await openSavedProgrammeSheet(app, choice.id);
}

type Choice = 'nouvelle' | ListedSheet;

function KnownSheets({ lesson: { lesson, sessions = 1 }, sheets }: Known) {
  const { close } = useRoute();
  // Once every session has its sheet, opening one is the main action; before that, preparing
  // another is. A lesson without a number of sessions needs one sheet.
  const isWhole = sheets.length >= sessions;
  return (
    <Sheet title={frenchSpaces(`« ${lesson} »`)}>
      <div className={css.choices}>
        {sheets.map((sheet) => {
          const day = dayOfSheet(sheet);
          const session = sessions > 1 ? `séance ${sessionOfSheet(sheet)}` : 'fiche';
          return (
            <BigButton
              key={sheet.id}
              secondary={!isWhole}
              icon={FolderOpen}
              label={`Ouvrir la ${session}${day ? ` · ${formatShortDate(day)}` : ''}`}
              onTap={() => close(sheet)}
              testId="ouvrir_fiche_existante"
            />
          );
        })}
        <BigButton
          secondary={isWhole}
          icon={FilePlus}
          label="Préparer une nouvelle fiche"
          onTap={() => close('nouvelle')}
          testId="nouvelle_fiche"
        />
      </div>
    </Sheet>
  );
}
interface Known {
  readonly lesson: LessonReference;
  readonly sheets: readonly ListedSheet[];
}

async function openSavedProgrammeSheet(app: App, sheetId: string): Promise<void> {
  const { navigator } = app;
  const source = storedSheet(app, sheetId);
  try {
    const answer = await runWithProgress(navigator, async () => {
      // Must come before the load, or the answer could still hold the text from before the
      // corrections.
      await saveKeptCorrections(app, sheetId); // they may be leaving just now
      return source.load({});
    });
    if (!answer) return; // the teacher no longer waits
    const returnToProgramme = () => navigator.backTo(routes.programme);
    // The answer is here already, so `load` hands it over and the screen needn't fetch it again.
    void navigator.open(routes.sheet, {
      source: { ...source, load: () => Promise.resolve(answer), returnToProgramme },
    });
  } catch (failure) {
    // A sheet that is gone is recognised only by these words in the message; with other words the
    // failure falls through to the branches below.
    if (failure instanceof AppError && /inconnu|introuvable/.test(failure.message)) {
      // The list still names the lost sheet: loading it again takes the sheet off the programme.
      void app.service(sheetList).load();
      navigator.showTimedMessage("Cette fiche n'existe plus. Touchez l'icône pour en préparer une nouvelle.");
    } else if (isConnectionFailure(failure)) {
      const copy = await findOfflineCopy(app, { fiche_id: sheetId }, 'PDF');
      if (copy) await openDocument(app, copy);
      else navigator.showTimedMessage('Connexion nécessaire pour ouvrir la fiche enregistrée.');
    } else navigator.showTimedMessage(`La fiche n'a pas pu être ouverte. ${networkErrorMessage(failure)}`);
  }
}
