/*
 * Holds a whole subject open for changes and has it printed. One SubjectEditing is made at the
 * start and shared through the context; the cards below write to it, its state notifies, and the
 * screen draws the new tests while the caller hears of it through onChange. There are two ways
 * out: going back answers with the subject as it stands, and a successful print closes with the
 * document and the backend's reply.
 */
import { ArrowDownUp, Printer, Redo2, Undo2 } from 'lucide';
import { useEffect, useState } from 'react';
import { counted } from '../../../core/numbers';
import type { JsonMap } from '../../../data/json';
import { BigButton } from '../../../ui/BigButton';
import { NoteBox } from '../../../ui/cards/NoteBox';
import { confirm } from '../../../ui/ConfirmDialog';
import { IconButton } from '../../../ui/IconButton';
import { useBackAnswer, useNotifier, useRoute } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { PageFoot } from '../../../ui/pages/PageFoot';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { runWithProgress } from '../../../ui/ProgressDialog';
import { TextButton } from '../../../ui/TextButton';
import { questionsToComplete } from '../document/points';
import { SubjectEditing } from '../document/subjectEditing';
import { EditingContext } from './editing';
import { OrderSheet } from './OrderSheet';
import { printingDoubts } from './printingDoubts';
import css from './SubjectEditor.module.css';
import { TestCard } from './TestCard';

export interface EditedSubject {
  readonly document: JsonMap;
  /** What the backend answered, where the subject was printed. */
  readonly reponse?: JsonMap;
  /** Whether it is the one that was replaced: the new one was taken back. */
  readonly isReplaced: boolean;
}
interface SubjectEditorProps {
  subject: JsonMap;
  /** The one in whose place it has come, as long as nothing was changed since. */
  replaced?: JsonMap | undefined;
  /** Has the files made; fails with what is to be told. */
  print: (subject: JsonMap) => Promise<JsonMap>;
  /** After every change; the subject is written out only where its document is asked for. */
  onChange: (edited: EditedSubject) => void;
}

/** Everything in a test can be changed before it is printed. Answers the subject as it was left. */
export default function SubjectEditorScreen({ subject, replaced, print, onChange }: SubjectEditorProps) {
  const { navigator, close, showTimedMessage } = useRoute();
  // Made once, at the first drawing: a later subject or replaced does not reach it, so another
  // subject needs a newly mounted screen.
  const [editing] = useState(() => new SubjectEditing(subject, replaced));
  // Getters on one lasting object: whoever holds it reads the state of that moment, and toJson
  // runs when document is read, not at each keystroke.
  const [left] = useState(() => ({
    get document() {
      return editing.toJson();
    },
    get isReplaced() {
      return editing.isReplaced;
    },
  }));
  // Each notification brings new lists; with an empty past or future, the matching header button
  // gets no onTap.
  const { tests, past, future } = useNotifier(editing.state);
  const missing = questionsToComplete(tests);
  // Unlike what printSubject gives to close, this has no reponse, which tells the caller that the
  // subject was left and not printed.
  useBackAnswer(left satisfies EditedSubject);
  // The receiver gets the same left each time: to keep a snapshot it must read document there and
  // then, as a later read gives later changes.
  useEffect(() => editing.state.subscribe(() => onChange(left)), [editing, left, onChange]);
  useEffect(() => {
    // « Annuler » would take back the next change, and once the editor is closed nothing
    const withdraw = () => navigator.messages.withdraw(editing.undo);
    // Messages are found by their action, so editing.undo has to stay the same function that was
    // given to showTimedMessage. useApplyChange makes its change first and shows its message
    // afterwards, so that message is not withdrawn by its own change.
    const end = editing.state.subscribe(withdraw);
    return () => {
      end();
      withdraw();
    };
  }, [navigator, editing]);

  // The message has editing.undo as its action like the others, so the first change withdraws this
  // one too. It would be shown again if one of the dependencies became another object, which is
  // why they have to be stable.
  useEffect(() => {
    const undone = 'Le sujet précédent est revenu.';
    if (replaced) showTimedMessage('Ce sujet remplace le précédent.', { label: 'Annuler', run: editing.undo, undone });
  }, [showTimedMessage, editing, replaced]);

  const printSubject = async () => {
    // Undefined where there is nothing to tell, and then no question is asked; declining it leaves
    // the editor as it was.
    const doubts = printingDoubts(tests);
    if (doubts && !(await confirm(navigator, { title: 'Imprimer quand même ?', text: doubts, yes: 'Imprimer' })))
      return;
    // Written out before the wait, so that what is sent to print and what close hands over are the
    // same document, whatever is changed meanwhile.
    const document = editing.toJson();
    const late = () => showTimedMessage('Le sujet peut maintenant être imprimé : touchez « Imprimer le sujet ».');
    const reponse = await runWithProgress(navigator, () => print(document), { title: 'Impression en cours…', late });
    // Without an answer the editor stays open with its changes and history, and printing can be
    // tried again.
    if (reponse) close({ document, reponse, isReplaced: editing.isReplaced } satisfies EditedSubject);
  };

  return (
    <EditingContext value={editing}>
      <Page
        header={
          <ScreenHeader
            title="Modifier le sujet"
            actions={
              <>
                <IconButton
                  icon={Undo2}
                  label={past.length > 0 ? 'Annuler la dernière modification' : 'Rien à annuler'}
                  onTap={past.length > 0 ? editing.undo : undefined}
                  testId="annuler_modification"
                />
                <IconButton
                  icon={Redo2}
                  label={future.length > 0 ? 'Rétablir la modification annulée' : 'Rien à rétablir'}
                  onTap={future.length > 0 ? editing.redo : undefined}
                  testId="retablir_modification"
                />
              </>
            }
          />
        }
        footer={
          <PageFoot>
            <BigButton
              icon={Printer}
              label="Imprimer le sujet"
              unavailable={tests.length === 0 && "Ce sujet n'a plus d'épreuve."}
              onTap={printSubject}
              testId="imprimer_sujet"
            />
          </PageFoot>
        }
      >
        <div className={css.editor}>
          <p className="body-text">{introduction}</p>
          {missing > 0 && (
            <NoteBox
              warning
              text={`${counted(missing, 'question')} à compléter : la banque ne les fournit pas pour ces leçons.`}
            />
          )}
          {tests.map((test, index) => (
            <TestCard key={test.id} test={test} startsOpen={index === 0} />
          ))}
          {tests.length > 1 && (
            <TextButton
              look="outlined"
              icon={ArrowDownUp}
              label="Ordre des épreuves"
              onTap={() => navigator.show(<OrderSheet editing={editing} />)}
            />
          )}
        </div>
      </Page>
    </EditingContext>
  );
}

const introduction =
  "Tout est modifiable : textes, questions, points et organisation. Appui long sur la poignée à gauche d'une question pour la déplacer. Rien n'est imprimé avant « Imprimer le sujet ».";
