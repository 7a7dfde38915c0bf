/*
 * Sends a finished document to the direction of a class, after asking the teacher. The receiving
 * direction is looked up first so that the question can name it; once agreed, `send` posts the
 * file and replaces the progress message by the outcome. A failure ends in a message with a
 * button, either to attach the class or to send again, and does not throw to the caller.
 */
import { DirectorApi, directorErrorText } from '../../api/directorApi';
import type { App } from '../../app';
import { toBase64 } from '../../core/base64';
import type { ActiveClass } from '../../core/activeClass';
import { schoolYearOf } from '../../core/schoolYears';
import type { SentCategory } from '../../core/sentCategories';
import { valueAt } from '../../core/valueAt';
import { extensionOf } from '../../documents/fileNames';
import type { PickedFile } from '../../platform/platform';
import { AnswerButton } from '../../ui/AnswerButton';
import { Dialog } from '../../ui/Dialog';
import type { TimedMessage } from '../../ui/navigation/TimedMessages';
import { attachFirst, receivingDirection } from '../direction';

/** How the direction of a class files a document: the next one of the same kind and part replaces it. */
export interface DocumentForDirection {
  readonly categorie: SentCategory;
  readonly titre: string;
  /** Which one of its kind, where the class has several: `Composition 1`, `S3`. */
  readonly part?: string;
  /**
   * The class gives both the identifier and the school year sent along with the file.
   */
  readonly schoolClass: Pick<ActiveClass, 'classId' | 'schoolYear'>;
}

/** Asks, sends and tells the outcome; true when the direction has the file. */
export async function sendDocumentToDirection(
  app: App,
  document: DocumentForDirection,
  { name, bytes }: PickedFile,
): Promise<boolean> {
  const { format, label } = formatOf(name);
  const { classId, schoolYear } = document.schoolClass;
  const { direction } = await receivingDirection(app, { classId });
  const agreed = await app.navigator.show<boolean>(
    <SendQuestion title={document.titre} format={label} direction={direction} />,
  );
  // Leaving the dialog without an answer gives undefined, which counts as a refusal like
  // `Annuler`.
  if (!agreed) return false;
  const { messages } = app.navigator;
  // A function of its own so that `Réessayer` can run it again with the same file and no second
  // question. The caller has had its `false` by then, so a later success is told by message only.
  const send = async (): Promise<boolean> => {
    const sending = { text: 'Envoi au directeur…', seconds: 180 }; // until the outcome is told
    messages.show(sending);
    const tell = (text: string, action?: TimedMessage['action']) => {
      // The progress message could stay for up to 180 seconds, so it is moved on before the
      // outcome is shown. Comparing the object itself avoids cutting short some other message that
      // has taken its place.
      if (messages.current.value === sending) messages.next();
      messages.show({ text, action });
    };
    try {
      // `reference` joins part and class: `S3` and `CLS-1` give `S3|CLS-1`, and without a part it
      // is `CLS-1` alone, with no stray bar.
      const { remplace, etablissement } = await new DirectorApi(app.requests).sendDocument({
        categorie: document.categorie,
        titre: document.titre,
        reference: [document.part, classId].filter(Boolean).join('|'),
        nom_fichier: name,
        format,
        annee_scolaire: schoolYearOf(schoolYear),
        classroom_id: classId,
        octets: toBase64(bytes),
      });
      const what = remplace ? 'Nouvelle copie envoyée' : 'Document envoyé';
      tell(`${what} à ${etablissement ?? 'la direction'}.`);
      return true;
    } catch (failure) {
      // Offered only when `attachFirst` has no action for this failure.
      const again = { label: 'Réessayer', run: send };
      tell(`Document non envoyé. ${directorErrorText(failure)}`, attachFirst(app, failure) ?? again); // its teacher is elsewhere by now
      return false;
    }
  };
  return send();
}

const formats = {
  docx: { format: 'DOCX', label: 'Word' },
  xlsx: { format: 'XLSX', label: 'Excel' },
} satisfies Readonly<Record<string, { format: string; label: string }>>;
/**
 * `Liste.XLSX` gives Excel. An extension that is not in `formats` is announced and sent as PDF, so
 * a new file type needs its entry there.
 */
const formatOf = (name: string) => valueAt(formats, extensionOf(name)) ?? { format: 'PDF', label: 'PDF' };

const SendQuestion = ({ title, format, direction }: { title: string; format: string; direction: string }) => (
  <Dialog
    title="Envoyer au directeur ?"
    text={`« ${title} » sera transmis à ${direction} (copie du fichier ${format}). Si vous renvoyez ce document plus tard, la nouvelle copie remplacera celle-ci.`}
    actions={
      <>
        <AnswerButton label="Annuler" answer={false} />
        <AnswerButton label="Envoyer" answer look="filled" testId="confirmer_envoi_directeur" />
      </>
    }
  />
);
