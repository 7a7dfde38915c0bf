import { apiPath } from '../../api/apiPath';
import { toBase64 } from '../../core/base64';
import { AppError, RuleError } from '../../core/errors';
import type { JsonMap } from '../json';
import { failureText, type ApiClient } from './apiClient';
import type { PupilPlace } from './pupilEdits';

/** What a spreadsheet holds for a class; nothing is written yet. */
export interface ImportPreview {
  readonly ready: number;
  readonly faults: number;
  /** They seem to be in the class already. */
  readonly duplicates: number;
}

/** A class list weighs some kilobytes: more is another file, and would take a weak network for minutes. */
const largestFile = 5_000_000;
/** A file takes longer than other requests. */
const seconds = 60;

export async function previewImport(
  client: ApiClient,
  place: PupilPlace,
  file: Uint8Array<ArrayBuffer>,
): Promise<ImportPreview> {
  if (file.length > largestFile)
    throw new RuleError('Ce fichier est trop volumineux : gardez seulement la liste des élèves, sans images.');
  const body = { fichier_base64: toBase64(file), confirmer: false, nom_feuille: null };
  const answer = await client.post(pathOf(place), body, failureText("L'analyse du fichier"), seconds);
  return {
    ready: countOf(answer, 'nb_eleves_valides'),
    faults: countOf(answer, 'nb_erreurs'),
    duplicates: countOf(answer, 'nb_doublons_potentiels'),
  };
}

/** Writes what the preview counted, and tells how many pupils came in. */
export async function importPupils(
  client: ApiClient,
  place: PupilPlace,
  file: Uint8Array<ArrayBuffer>,
): Promise<number> {
  const body = {
    fichier_base64: toBase64(file),
    confirmer: true,
    strategie_doublon: 'IGNORER',
    nom_feuille: null,
  };
  return countOf(await client.post(pathOf(place), body, failureText("L'import"), seconds), 'nb_importes');
}

/** The empty spreadsheet to fill in for a class. */
export async function downloadImportTemplate(
  client: ApiClient,
  { schoolId, classId }: PupilPlace,
  { name, level }: { name: string; level: string },
): Promise<Uint8Array<ArrayBuffer>> {
  const path = apiPath`/import-excel/modele?nom_classe=${name}&niveau=${level}&school_id=${schoolId}&classroom_id=${classId}`;
  const { status, bytes } = await client.requests.sendForBytes('GET', path, undefined, 15);
  if (status !== 200) throw new AppError(failureText('Le téléchargement du modèle'));
  return bytes;
}

const pathOf = ({ schoolId, classId }: PupilPlace): string =>
  apiPath`/schools/${schoolId}/classes/${classId}/import-excel`;
const countOf = (answer: JsonMap, name: string): number => Number(answer[name] ?? 0) || 0;
