import { FilePlus, FolderOpen } from 'lucide';
import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { AppError } from '../../core/errors';
import { isConnectionFailure, networkErrorMessage } from '../../core/failureMessages';
import { routes } from '../../routes';
import { BigButton } from '../../ui/BigButton';
import { useRoute } from '../../ui/navigator';
import { runWithProgress } from '../../ui/ProgressDialog';
import { Sheet } from '../../ui/Sheet';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { openDocument } from '../documents';
import { findOfflineCopy } from '../sheetCopies';
import { storedSheet } from '../sheets';
import { lessonKey, type LessonReference } from './lessons';
import css from './openProgrammeLesson.module.css';
import { programmeSheets } from './programmeSheets';

/** Begins the sheet of a lesson; where there is one already, the teacher may open that instead. */
export async function openProgrammeLesson(app: App, schoolClass: ActiveClass, lesson: LessonReference): Promise<void> {
  const key = lessonKey(lesson);
  const sheetId = app.service(programmeSheets).programmeSheetIdOf(key);
  const choice = sheetId && (await app.navigator.show<Choice>(<KnownSheet lesson={lesson.lesson} />));
  if (sheetId && choice === 'ouvrir') await openSavedProgrammeSheet(app, key, sheetId);
  if (!sheetId || choice === 'nouvelle') await app.navigator.open(routes.sheetPreparation, { schoolClass, lesson });
}

type Choice = 'ouvrir' | 'nouvelle';

function KnownSheet({ lesson }: { lesson: string }) {
  const { close } = useRoute();
  return (
    <Sheet title="Une fiche est déjà enregistrée pour cette leçon">
      <div className={css.choices}>
        <p className="emphasis">{frenchSpaces(`« ${lesson} »`)}</p>
        <BigButton
          icon={FolderOpen}
          label="Ouvrir la fiche"
          onTap={() => close('ouvrir')}
          testId="ouvrir_fiche_existante"
        />
        <BigButton
          secondary
          icon={FilePlus}
          label="Préparer une nouvelle fiche"
          onTap={() => close('nouvelle')}
          testId="nouvelle_fiche"
        />
      </div>
    </Sheet>
  );
}

async function openSavedProgrammeSheet(app: App, key: string, sheetId: string): Promise<void> {
  const { navigator } = app;
  const source = storedSheet(app, sheetId);
  try {
    const answer = await runWithProgress(navigator, () => source.load({}));
    if (!answer) return; // the teacher no longer waits
    const returnToProgramme = () => navigator.backTo(routes.programme);
    void navigator.open(routes.sheet, {
      source: { ...source, load: () => Promise.resolve(answer), returnToProgramme },
    });
  } catch (failure) {
    if (failure instanceof AppError && /inconnu|introuvable/.test(failure.message)) {
      await app.service(programmeSheets).forgetProgrammeSheet(key);
      navigator.showTimedMessage("Cette fiche n'existe plus. Touchez l'icône pour en préparer une nouvelle.");
    } else if (isConnectionFailure(failure)) {
      const copy = await findOfflineCopy(app, { fiche_id: sheetId }, 'PDF');
      if (copy) await openDocument(app, copy);
      else navigator.showTimedMessage('Connexion nécessaire pour ouvrir la fiche enregistrée.');
    } else navigator.showTimedMessage(`La fiche n'a pas pu être ouverte. ${networkErrorMessage(failure)}`);
  }
}
