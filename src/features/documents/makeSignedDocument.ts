import type { App } from '../../app';
import { myDocuments } from '../../documents/myDocuments';
import type { Signatory, SigningPeople } from '../../documents/signatories';
import type { RouteInside } from '../../ui/navigation/useRoute';
import type { DocumentForDirection } from './direction';
import { showFileCreatedSheet, type FileCreatedOptions } from './FileCreatedSheet';
import { askDocumentSignatures } from './SignatoriesSheet';
import type { SignatureKind } from './signatureChoice';

interface OfferedDocument extends FileCreatedOptions {
  readonly name: string;
  readonly make: () => Promise<Uint8Array<ArrayBuffer>>;
  readonly onBusy: (busy: boolean) => void;
  /** Where there is more to say than that it failed. */
  readonly failureText?: (failure: unknown) => string;
}

/**
 * Makes a document and offers what to do with it; one that is ready after its screen was left is kept all the same.
 * Answers whether there is one.
 */
export async function makeOfferedDocument(app: App, route: RouteInside, document: OfferedDocument): Promise<boolean> {
  const { name, make, onBusy, failureText, ...after } = document;
  let bytes;
  onBusy(true);
  try {
    bytes = await make();
  } catch (failure) {
    console.warn(failure);
    route.showTimedMessage(failureText?.(failure) ?? 'Impossible de générer le fichier. Réessayez.');
    return false;
  } finally {
    onBusy(false);
  }
  if (app.navigator.isOpen(route.id)) await showFileCreatedSheet(app, { name, bytes }, after);
  else await app.service(myDocuments).copyToDownloads(name, bytes, after.subFolder);
  return true;
}

interface SignedDocument extends Omit<OfferedDocument, 'make'> {
  readonly direction: DocumentForDirection;
  readonly kind: SignatureKind;
  /** Those who sign, where they are not as in the profile. */
  readonly people?: SigningPeople;
  /** Loaded while the teacher says who signs. */
  readonly builder: Parameters<App['documents']['prepare']>[0];
  readonly make: (signatories: readonly Signatory[]) => Promise<Uint8Array<ArrayBuffer>>;
}

/** Asks who signs first. */
export async function makeSignedDocument(app: App, route: RouteInside, document: SignedDocument): Promise<boolean> {
  const { kind, people, builder, make, ...offered } = document;
  app.documents.prepare(builder);
  const signatories = await askDocumentSignatures(app, {
    kind,
    classId: document.direction.schoolClass.classId,
    people,
  });
  if (!signatories || !app.navigator.isOpen(route.id)) return false;
  return makeOfferedDocument(app, route, { ...offered, make: () => make(signatories) });
}
