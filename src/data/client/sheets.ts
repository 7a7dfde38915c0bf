import { apiPath } from '../../api/apiPath';
import { fileIn } from '../../api/files';
import type { RequestClient } from '../../api/requestClient';
import { AppError } from '../../core/errors';
import { isJsonMap, type JsonMap } from '../json';

/** A sheet that the backend keeps: its record, with the sheet itself under `contenu`. */
export async function fetchSheet(requests: RequestClient, deviceId: string, sheetId: string): Promise<JsonMap> {
  const refused = 'Cette fiche est introuvable : elle a peut-être été supprimée.';
  const path = apiPath`/fiches/${sheetId}?device_id=${deviceId}`;
  const { fiche } = await requests.ask('GET', path, undefined, { refused });
  if (!isJsonMap(fiche)) throw new AppError(refused);
  return fiche;
}

export type SheetFormat = 'PDF' | 'DOCX';
/** How pictures are shown: drawn or described by a sentence, and their sizes, by the number of each in the sheet. */
interface Pictures {
  readonly shown?: boolean;
  readonly size?: string;
  readonly sizes?: Readonly<Record<string, string>>;
}

export interface SheetChanges {
  readonly corrections?: JsonMap | undefined;
  readonly images?: Pictures | undefined;
}

export async function saveSheetCorrections(
  requests: RequestClient,
  deviceId: string,
  sheetId: string,
  { corrections = {}, images }: SheetChanges,
): Promise<void> {
  const body = { device_id: deviceId, modifications: corrections, ...imageKeys(images) };
  const refused = "L'enregistrement n'a pas abouti. Réessayez.";
  await requests.ask('POST', apiPath`/fiches/${sheetId}/modifications`, body, { refused });
}

export interface ExportOrder extends SheetChanges {
  readonly format: SheetFormat;
  /** The teacher's name, for the foot of the pages. */
  readonly teacher?: string | undefined;
}

/** The file of a sheet that the backend keeps. */
export const exportSheet = (
  requests: RequestClient,
  deviceId: string,
  sheetId: string,
  order: ExportOrder,
): Promise<Uint8Array<ArrayBuffer>> =>
  fileFrom(requests, apiPath`/fiches/${sheetId}/export`, { device_id: deviceId, ...exportKeys(order) });

/** The file of a sheet that was generated and not kept. */
export const exportGeneratedSheet = (
  requests: RequestClient,
  requestId: string,
  order: ExportOrder,
): Promise<Uint8Array<ArrayBuffer>> =>
  fileFrom(requests, '/generation/export', { request_id: requestId, ...exportKeys(order) });

const fileFrom = async (requests: RequestClient, path: string, body: object): Promise<Uint8Array<ArrayBuffer>> =>
  fileIn(
    await requests.sendForBytes('POST', path, body, 30),
    "L'export n'a pas abouti. Réessayez ; vérifiez votre connexion si le problème continue.",
  );

function exportKeys({ format, corrections, images, teacher }: ExportOrder): JsonMap {
  const name = teacher?.trim();
  return {
    format,
    ...(corrections && Object.keys(corrections).length > 0 && { modifications: corrections }),
    ...imageKeys(images),
    ...(name && { enseignant: name }),
  };
}

const imageKeys = ({ shown, size, sizes }: Pictures = {}): JsonMap => ({
  ...(size && { taille_images: size }),
  ...(sizes && Object.keys(sizes).length > 0 && { tailles_images: sizes }),
  ...(shown !== undefined && { afficher_images: shown }),
});
