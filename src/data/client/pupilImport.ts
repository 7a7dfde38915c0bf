import { apiPath } from '../../api/apiPath';
import { toBase64 } from '../../core/base64';
import { AppError, RuleError } from '../../core/errors';
import { isJsonMap, mapsIn, textOf, textsIn, type JsonMap } from '../json';
import { failureText, type ApiClient } from './apiClient';
import type { PupilPlace } from './pupilEdits';
import { changeThere } from './schoolData';

/** What a spreadsheet holds for a class; nothing is written yet. */
export interface ImportPreview {
  readonly ready: number;
  readonly faults: number;
  /** They seem to be in the class already. */
  readonly duplicates: number;
  /** The lists of the file, one for each class; none where the backend reads only one. */
  readonly lists: readonly { readonly name: string; readonly pupils: number }[];
  /** The one that was read, where the backend tells; nothing also where the teacher has to choose. */
  readonly list: ReadList | undefined;
}
export interface ReadList {
  readonly name: string;
  /** The file names this class, and not the one that it is imported into. */
  readonly otherClass: string | undefined;
  readonly girls: number;
  readonly boys: number;
  /** By their names, the first pupil and the last. */
  readonly ends: readonly string[];
  readonly columns: readonly { readonly title: string; readonly field: string }[];
  readonly otherColumns: readonly string[];
  /** Lines that the teacher should look at. */
  readonly lines: readonly ReadLine[];
}
export interface ReadLine {
  readonly number: number;
  readonly name: string;
  readonly remark: string;
  /** False: the pupil does not come in. */
  readonly isTaken: boolean;
}

/** A class list weighs some kilobytes: more is another file, and would take a weak network for minutes. */
const largestFile = 5_000_000;
/** A file takes longer than other requests. */
const seconds = 60;

export async function previewImport(
  client: ApiClient,
  place: PupilPlace,
  file: Uint8Array<ArrayBuffer>,
  list?: string,
): Promise<ImportPreview> {
  if (file.length > largestFile)
    throw new RuleError('Ce fichier est trop volumineux : gardez seulement la liste des élèves, sans images.');
  const body = { fichier_base64: toBase64(file), confirmer: false, nom_feuille: list ?? null };
  const answer = await client.post(pathOf(place), body, failureText("L'analyse du fichier"), seconds);
  return {
    ready: countOf(answer, 'nb_eleves_valides'),
    faults: countOf(answer, 'nb_erreurs'),
    duplicates: countOf(answer, 'nb_doublons_potentiels'),
    lists: mapsIn(answer['listes']).map((each) => ({ name: textIn(each, 'nom'), pupils: countOf(each, 'nb_eleves') })),
    list: isJsonMap(answer['liste']) ? readList(answer['liste']) : undefined,
  };
}

const readList = (list: JsonMap): ReadList => ({
  name: textIn(list, 'nom'),
  otherClass: textOf(list['autre_classe']),
  girls: countOf(list, 'nb_filles'),
  boys: countOf(list, 'nb_garcons'),
  ends: textsIn(list['eleves']),
  columns: mapsIn(list['colonnes']).map((each) => ({ title: textIn(each, 'titre'), field: textIn(each, 'champ') })),
  otherColumns: textsIn(list['colonnes_ignorees']),
  lines: mapsIn(list['lignes']).map((line) => ({
    number: countOf(line, 'ligne'),
    name: textIn(line, 'nom'),
    remark: textIn(line, 'remarque'),
    isTaken: line['importe'] === true,
  })),
});

export interface Imported {
  readonly count: number;
  /** The new pupils' identifiers; none where the backend only counts them. */
  readonly ids: readonly string[];
}

/** Writes what the preview counted. */
export async function importPupils(
  client: ApiClient,
  place: PupilPlace,
  file: Uint8Array<ArrayBuffer>,
  list?: string,
): Promise<Imported> {
  const body = {
    fichier_base64: toBase64(file),
    confirmer: true,
    strategie_doublon: 'IGNORER',
    nom_feuille: list ?? null,
  };
  const answer = await changeThere(client, pathOf(place), body, failureText("L'import"), seconds);
  return { count: countOf(answer, 'nb_importes'), ids: textsIn(answer['eleves']) };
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
const textIn = (map: JsonMap, name: string): string => textOf(map[name]) ?? '';
