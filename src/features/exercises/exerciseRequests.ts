import { downloadFile } from '../../api/files';
import type { RequestClient } from '../../api/requestClient';
import { isJsonMap, mapsIn, textOf, type JsonMap } from '../../data/json';
import type { SheetChoices } from '../sheetPreparation';
import { readFoundExercises, type FoundExercises } from './bankExercise';

/** What exercises are asked for. */
export interface ExerciseBankQuery {
  readonly choices: SheetChoices;
  /** The discipline as it is shown: its sub-subject, where it has some. */
  readonly label: string;
  /** How many, from 1 to 20. */
  readonly count: number;
}
export interface Neighbour {
  readonly lesson: string;
  readonly count: number;
}
export type BankAnswer =
  | { readonly found: FoundExercises }
  /** Nothing for this lesson; lessons near it may have some. */
  | { readonly message: string | undefined; readonly neighbours?: readonly Neighbour[] };

/** `round` is 0 for the first answer; each further one leaves out what was seen. */
export async function fetchBankExercises(
  requests: RequestClient,
  { choices, count }: ExerciseBankQuery,
  round = 0,
  seen: readonly string[] = [],
): Promise<BankAnswer> {
  const { status, data, message } = await requests.postJson('/exercices/banque', {
    niveau: choices.level,
    discipline: choices.discipline,
    ...(choices.model && { modele: choices.model }),
    sous_matiere: choices.subSubject ?? null,
    edition: choices.edition ?? null,
    position_pedagogique: choices.lesson,
    nombre: count,
    graine: round,
    deja_vus: seen,
  });
  if (status === 'SUCCESS' && isJsonMap(data)) return { found: readFoundExercises(data) };
  const told = { message: textOf(message) };
  return status === 'WARNING' && isJsonMap(data) ? { ...told, neighbours: neighboursIn(data) } : told;
}

const neighboursIn = ({ voisines }: JsonMap): readonly Neighbour[] =>
  mapsIn(voisines).flatMap(({ intitule, nombre }) => {
    const lesson = textOf(intitule);
    return lesson === undefined ? [] : [{ lesson, count: typeof nombre === 'number' ? nombre : 0 }];
  });

/** A sheet of these exercises with their figures, and their answers behind. */
export const exportBankExercises = (
  requests: RequestClient,
  { choices, label }: ExerciseBankQuery,
  ids: readonly string[],
  format: 'PDF' | 'DOCX',
): Promise<Uint8Array<ArrayBuffer>> =>
  downloadFile(requests, 'POST', '/exercices/banque/export', {
    body: { niveau: choices.level, discipline: label, lecon: choices.lesson, ids, format },
    seconds: 90,
  });
