import type { App } from '../../app';
import { myDocuments } from '../../documents/myDocuments';
import type { Signatory } from '../../documents/signatories';
import type { RouteInside } from '../../ui/navigation/useRoute';
import { showFileCreatedSheet, type FileCreatedOptions } from './FileCreatedSheet';
import { askDocumentSignatures } from './SignatoriesSheet';
import type { SignatureKind } from './signatureChoice';

interface SignedDocument extends FileCreatedOptions {
  readonly kind: SignatureKind;
  /** Loaded while the teacher says who signs. */
  readonly builder: Parameters<App['documents']['prepare']>[0];
  readonly name: string;
  readonly make: (signatories: readonly Signatory[]) => Promise<Uint8Array<ArrayBuffer>>;
  readonly onBusy: (busy: boolean) => void;
}

/**
 * Asks who signs, makes the document and offers what to do with it; one that is ready after its screen was left is kept
 * all the same. Answers whether there is one.
 */
export async function makeSignedDocument(app: App, route: RouteInside, document: SignedDocument): Promise<boolean> {
  const { kind, builder, name, make, onBusy, ...after } = document;
  const isShown = () => app.navigator.isOpen(route.id);
  app.documents.prepare(builder);
  const signatories = await askDocumentSignatures(app, kind);
  if (!signatories || !isShown()) return false;
  let bytes;
  onBusy(true);
  try {
    bytes = await make(signatories);
  } catch (failure) {
    console.warn(failure);
    route.showTimedMessage('Impossible de générer le fichier. Réessayez.');
    return false;
  } finally {
    onBusy(false);
  }
  if (isShown()) await showFileCreatedSheet(app, { name, bytes }, after);
  else await app.service(myDocuments).copyToDownloads(name, bytes, after.subFolder);
  return true;
}
