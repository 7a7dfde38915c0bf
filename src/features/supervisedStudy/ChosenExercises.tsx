/*
 * Takes the day's selection to the history or to a PDF or Word file, and guards it against loss
 * until it is saved. The selection, the last saved value and the busy flag belong to the parent,
 * which hands them down with callbacks. Saving and exporting both pass through working, which
 * raises the busy flag, reports a failure and lowers the flag again. A successful save hands the
 * chosen value back as the kept one, and that ends the unsaved state.
 */
import { askToLeave } from '../../ui/askToLeave';
import { useBegunWork } from '../../ui/useBegunWork';
import { BegunWork } from '../../data/begunWork';
import { FileText, ListChecks, Save } from 'lucide';
import { useApp } from '../../app';
import type { Day } from '../../core/clock';
import { counted } from '../../core/numbers';
import { BigButton } from '../../ui/BigButton';
import { SectionCard } from '../../ui/cards/SectionCard';
import { useNotifier, useRoute, useLeaveGuard } from '../../ui/navigator';
import { ProgressBar } from '../../ui/states/ProgressBar';
import { TextButton } from '../../ui/TextButton';
import { showFileCreatedSheet } from '../documents';
import { ChoicesSheet } from './ChoicesSheet';
import css from './SupervisedStudy.module.css';
import { studyFileName } from './studyDocument';
import { studyHistory } from './studyHistory';
import type { StudySelection } from './useStudySelection';

interface ChosenExercisesProps {
  /** Of the collection that the exercises come from. */
  version: string;
  date: Day;
  /**
   * The notifier itself, not its value, so that the sheet of choices can change it while this
   * component follows it.
   */
  selection: StudySelection;
  /** The selection as it was last kept, and what keeps it until then. */
  kept: StudySelection['value'];
  onKept: (kept: StudySelection['value']) => void;
  begun: BegunWork;
  /**
   * Held by the parent because the lesson fields, the exercise cards and the history button are
   * blocked by it too.
   */
  busy: boolean;
  onBusy: (busy: boolean) => void;
}

/** What is done with the exercises of the day: looked through, kept, printed. */
export function ChosenExercises(given: ChosenExercisesProps) {
  const { version, date, selection, kept, onKept, begun, busy, onBusy } = given;
  const app = useApp();
  const { navigator, showTimedMessage } = useRoute();
  const chosen = useNotifier(selection);
  const exercises = [...chosen.values()];
  const count = exercises.length;
  // Compared by identity, not by content: a changed selection has to be a new object to count as
  // unsaved. After a save, chosen and kept are the same object and this is false. An empty
  // selection has nothing to lose and is never unsaved.
  const unsaved = count > 0 && chosen !== kept;
  // Passes false when nothing is unsaved. Otherwise only the ids and the date are handed over,
  // under the names exercices and date that the screen reads when it starts; the exercises are
  // found again in the collection.
  useBegunWork(begun, unsaved && { exercices: [...chosen.keys()], date });
  useLeaveGuard(unsaved, () => askToLeave(navigator, begun));

  // Failures end here: the promise resolves either way, so callers need no catch of their own. The
  // message given as failed is what the user sees, and the cause goes to the console.
  const working = async (work: () => Promise<unknown>, failed: string) => {
    onBusy(true);
    try {
      await work();
    } catch (failure) {
      console.warn(failure);
      showTimedMessage(failed);
    } finally {
      // In finally, so that a failed save or export also frees the buttons.
      onBusy(false);
    }
  };
  const keep = () =>
    working(async () => {
      await app.service(studyHistory).saveSelection(date, exercises, version);
      // Reached only if the save succeeded; otherwise the selection stays unsaved and the leave
      // guard stays on. chosen comes from the same render as the exercises just saved, so a
      // selection changed in the meantime would still count as unsaved.
      onKept(chosen);
      showTimedMessage('Sélection du jour enregistrée.');
    }, "Enregistrement impossible. Vos choix restent affichés et l'historique est conservé.");
  const exportStudyDocument = (format: 'pdf' | 'docx', answerKey: boolean) =>
    working(async () => {
      // One object feeds both the builder and the file name, so the name cannot disagree with the
      // content about the date or the answers.
      const document = { date, exercises, answerKey };
      const bytes = await app.documents.build(format === 'pdf' ? 'studyPdf' : 'studyDocx', document);
      // Awaited inside working, so the buttons stay blocked until this call has ended.
      await showFileCreatedSheet(app, { name: studyFileName(document, format), bytes }, { subFolder: 'etudes' });
    }, 'Export impossible. Votre sélection est conservée.');
  /** Nothing can be done while something is under way, nor with an empty selection. */
  const ready = (tap: () => unknown) => ({
    unavailable: count === 0 && "Choisissez d'abord des exercices.",
    onTap: busy ? undefined : tap,
  });

  return (
    <>
      <SectionCard title="Ma sélection du jour" subtitle={counted(count, 'exercice choisi')}>
        <div className={css.buttons}>
          <BigButton
            secondary
            icon={ListChecks}
            label={`Mes choix (${count})`}
            {...ready(() => navigator.show(<ChoicesSheet selection={selection} />))}
          />
          <BigButton icon={Save} label="Enregistrer les choix du jour" {...ready(keep)} />
        </div>
      </SectionCard>
      <SectionCard title="Exporter" subtitle="Le sujet ne contient aucune réponse ; le corrigé est un document séparé.">
        <div className={css.exports}>
          {sheets.map(({ title, pdfLabel, answerKey }) => (
            <div key={title}>
              <h3 className="emphasis">{title}</h3>
              <div className={css.formats}>
                <TextButton
                  look="filled"
                  icon={FileText}
                  label={pdfLabel}
                  {...ready(() => exportStudyDocument('pdf', answerKey))}
                />
                <TextButton
                  look="outlined"
                  label="Word"
                  {...ready(() => exportStudyDocument('docx', answerKey))}
                  testId={answerKey ? 'corrige_word' : 'exercices_word'}
                />
              </div>
            </div>
          ))}
        </div>
        {busy && <ProgressBar label="Travail en cours" />}
      </SectionCard>
    </>
  );
}

/**
 * Each entry gives one block with a PDF and a Word button. answerKey decides which document is
 * built and also the Word button's test id.
 */
const sheets = [
  { title: 'Exercices des élèves', pdfLabel: 'PDF des exercices', answerKey: false },
  { title: 'Corrigé', pdfLabel: 'PDF du corrigé', answerKey: true },
];
