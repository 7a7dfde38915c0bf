import { ExternalLink, Send, Share2 } from 'lucide';
import type { App } from '../../app';
import { myDocuments, type SavedDocument } from '../../documents/myDocuments';
import { documentCopySavedMessage } from '../../documents/saveMessage';
import type { PickedFile } from '../../platform/platform';
import { NoteBox } from '../../ui/cards/NoteBox';
import { useRoute } from '../../ui/navigator';
import type { RouteInside } from '../../ui/navigation/useRoute';
import { Sheet } from '../../ui/Sheet';
import { SheetAction } from '../../ui/SheetAction';
import { sendDocumentToDirection, type DocumentForDirection } from './direction';
import css from './FileCreatedSheet.module.css';
import { openDocument, saveDocument, shareDocument } from './handOver';

export interface FileCreatedOptions {
  /** The word of the document's kind: `releves`, `registres`, `cantine`… */
  readonly subFolder?: string;
  /** What is shared with the file. */
  readonly shareText?: string;
  /** What the teacher should know of its content. */
  readonly note?: string | undefined;
  /** There is a copy: not where the phone is full. */
  readonly onKept?: () => void;
  /** Offers to send it to the direction too. */
  readonly direction?: DocumentForDirection;
}

type Choice = 'open' | 'share' | 'send';

/** Keeps a new document, then offers what to do with it; ends when the teacher has chosen. */
export async function showFileCreatedSheet(
  app: App,
  file: PickedFile,
  options: FileCreatedOptions = {},
): Promise<void> {
  const saved = await app.service(myDocuments).copyToDownloads(file.name, file.bytes, options.subFolder);
  if (saved.copies.savedInMyDocuments || saved.copies.downloadsCopyPath) options.onKept?.();
  const choice = await app.navigator.show<Choice>(
    <FileCreatedSheet document={saved} note={options.note} sendable={options.direction !== undefined} />,
  );
  if (choice === 'open') await openDocument(app, saved);
  if (choice === 'share') await shareDocument(app, saved, options.shareText);
  // a weak network takes minutes for it: the screen behind does not wait
  if (choice === 'send') void sendDocumentToDirection(app, options.direction!, saved);
}

/** For one that is ready when its teacher no longer waits for it: nothing may open over what is done meanwhile. */
export async function keepLateDocument(app: App, file: PickedFile, { subFolder }: FileCreatedOptions): Promise<void> {
  const { copies } = await app.service(myDocuments).copyToDownloads(file.name, file.bytes, subFolder);
  app.navigator.showTimedMessage(`« ${file.name} » est prêt. ${documentCopySavedMessage(copies)}`);
}

/** What the backend has made: handed to `take` where the teacher still waits for it on the screen that asked, else it is kept. */
export async function handOverMade(
  app: App,
  { id }: Pick<RouteInside, 'id'>,
  file: PickedFile,
  subFolder: string,
  take: (file: PickedFile) => Promise<unknown>,
): Promise<void> {
  await (app.navigator.top === id ? take(file) : keepLateDocument(app, file, { subFolder }));
}

/** A document of the direction: kept, and shared where its director still waits for it. */
export function shareMadeDocument(app: App, route: RouteInside, file: PickedFile, shareText: string): Promise<void> {
  const subFolder = 'directeur';
  return handOverMade(app, route, file, subFolder, async () =>
    shareDocument(app, await saveDocument(app, file, subFolder), shareText),
  );
}

interface FileCreatedSheetProps {
  document: SavedDocument;
  note?: string | undefined;
  sendable: boolean;
}
function FileCreatedSheet({ document, note, sendable }: FileCreatedSheetProps) {
  const { close } = useRoute();
  const choose = (choice: Choice) => () => close(choice);
  return (
    <Sheet title="Fichier créé">
      <p className={css.name}>{document.name}</p>
      <p className={css.copies}>{documentCopySavedMessage(document.copies)}</p>
      {note && <NoteBox text={note} />}
      <SheetAction icon={ExternalLink} label="Ouvrir" onTap={choose('open')} />
      <SheetAction icon={Share2} label="Partager" onTap={choose('share')} />
      {sendable && (
        <SheetAction
          icon={Send}
          label="Envoyer au directeur"
          detail="Copie pour la direction de votre école"
          testId="envoyer_au_directeur"
          onTap={choose('send')}
        />
      )}
    </Sheet>
  );
}
