import type { App } from '../../app';
import { myDocuments, type SavedDocument } from '../../documents/myDocuments';
import { documentCopySavedMessage } from '../../documents/saveMessage';
import type { PickedFile } from '../../platform/platform';
import { confirm } from '../../ui/ConfirmDialog';

/** Keeps a new document and tells where its copies are. `subFolder`: the word of its kind, `releves`, `registres`… */
export async function saveDocument(app: App, { name, bytes }: PickedFile, subFolder = ''): Promise<SavedDocument> {
  const saved = await app.service(myDocuments).copyToDownloads(name, bytes, subFolder);
  app.navigator.messages.show({ text: documentCopySavedMessage(saved.copies), seconds: 5 });
  return saved;
}

// Call these within the tap that asks for them.

export async function openDocument(app: App, { name, bytes }: PickedFile): Promise<void> {
  if (!(await app.platform.outside.openFile(name, bytes)))
    app.navigator.showTimedMessage('Aucune application ne peut ouvrir ce fichier. Utilisez « Partager ».');
}

export async function shareDocument(app: App, file: PickedFile, text?: string): Promise<void> {
  const { outside } = app.platform;
  const share = () => outside.share({ files: [file], text });
  let result = await share();
  if (result === 'needsTap') {
    const ready = { title: 'Le document est prêt', text: "Touchez « Partager » pour l'envoyer.", yes: 'Partager' };
    if (!(await confirm(app.navigator, ready))) return;
    result = await share();
  }
  if (result === 'done' || result === 'cancelled') return;
  // browsers share PDF files, but neither Word nor Excel files
  const handedOver = await outside.openFile(file.name, file.bytes);
  app.navigator.showTimedMessage(
    handedOver
      ? "Ce fichier ne peut pas être partagé d'ici. Il s'ouvre ou se télécharge : partagez-le de là."
      : 'Partage impossible. Réessayez.',
  );
}

/** Most phones print from a PDF reader only: the file is handed to that one. Rejects where nothing takes it. */
export async function printDocument({ platform: { outside }, navigator }: App, file: PickedFile): Promise<void> {
  try {
    await outside.print(file.name.replace(/\.pdf$/i, ''), file.bytes);
  } catch (failure) {
    if (!(await outside.openFile(file.name, file.bytes))) throw failure;
    navigator.showTimedMessage(
      "Ce téléphone n'imprime pas d'ici. Le fichier s'ouvre ou se télécharge : imprimez-le de là.",
    );
  }
}
