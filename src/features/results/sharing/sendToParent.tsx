import { Phone } from 'lucide';
import type { App } from '../../../app';
import { extractPhoneNumbers } from '../../../core/phoneNumbers';
import type { SavedDocument } from '../../../documents/myDocuments';
import { AnswerButton } from '../../../ui/AnswerButton';
import { Dialog } from '../../../ui/Dialog';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';
import { shareDocument } from '../../documents';
import { formatParentNumber } from './parentNumbers';

/** The one number of the contacts, or the one that the teacher takes; nothing where there is none or they left. */
export async function parentNumberChooser(app: App, contacts: string | null | undefined): Promise<string | undefined> {
  const numbers = extractPhoneNumbers(contacts);
  return numbers.length > 1 ? app.navigator.show<string>(<NumberSheet numbers={numbers} />) : numbers[0];
}

function NumberSheet({ numbers }: { numbers: readonly string[] }) {
  const { close } = useRoute();
  return (
    <Sheet title="Quel numéro utiliser ?">
      {numbers.map((number) => (
        <SheetAction key={number} icon={Phone} label={formatParentNumber(number)} onTap={() => close(number)} />
      ))}
    </Sheet>
  );
}

/** Hands the file to the parent's conversation. Where it can't be attached, the teacher chooses another way. */
export async function sendToParent(app: App, number: string, file: SavedDocument, message: string): Promise<void> {
  const { outside } = app.platform;
  if (await outside.sendByWhatsApp?.(number, message, file)) return;
  const way = await app.navigator.show<'whatsapp' | 'partager'>(
    <WhatsAppDialog number={number} fileName={file.name} hasFailed={!!outside.sendByWhatsApp} />,
  );
  if (way === 'partager') await shareDocument(app, file, message);
  if (way !== 'whatsapp') return;
  // Other applications don't see what is kept here. Before the conversation, which ends what the tap allows.
  if (file.copies.downloadsCopyPath === undefined) await outside.download(file);
  if (!(await outside.openLink(`https://wa.me/${number}?text=${encodeURIComponent(message)}`)))
    app.navigator.showTimedMessage("WhatsApp n'a pas pu être ouvert.");
}

interface WhatsAppDialogProps {
  number: string;
  fileName: string;
  /** The phone can attach the file, and could not this time. */
  hasFailed: boolean;
}
/** The way by hand: the only one in a browser. */
const WhatsAppDialog = ({ number, fileName, hasFailed }: WhatsAppDialogProps) => (
  <Dialog
    title={hasFailed ? 'Envoi direct impossible' : 'Envoyer par WhatsApp'}
    text={`${
      hasFailed
        ? `Le PDF n'a pas pu être joint automatiquement à la conversation de ${formatParentNumber(number)}.`
        : `Le résultat part en deux gestes vers ${formatParentNumber(number)} : la conversation, puis le PDF.`
    }\n\n• « Ouvrir WhatsApp » place le PDF dans vos téléchargements, puis ouvre la conversation avec le message ; joignez-y le fichier (trombone, Document) : ${fileName}\n• « Partager autrement » ouvre la liste des applications avec le PDF.`}
    actions={
      <>
        <AnswerButton label="Annuler" />
        <AnswerButton label="Partager autrement" answer="partager" />
        <AnswerButton label="Ouvrir WhatsApp" answer="whatsapp" look="filled" />
      </>
    }
  />
);
