import { SqlError } from '../core/errors';

export type JsonMap = Record<string, unknown>;

export const isJsonMap = (value: unknown): value is JsonMap =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Texts and numbers as text, as identifiers and versions arrive; nothing for anything else. */
export const textOf = (value: unknown): string | undefined =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : undefined;

export const listIn = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : []);
/** The objects of a list; what else stands in it is passed over. */
export const mapsIn = (value: unknown): JsonMap[] => listIn(value).filter(isJsonMap);
export const textsIn = (value: unknown): string[] => listIn(value).filter((each) => typeof each === 'string');
/** The object, or an empty one for anything else. */
export const mapIn = (value: unknown): JsonMap => (isJsonMap(value) ? value : {});
export const numberIn = (value: unknown): number | undefined => (Number.isFinite(value) ? Number(value) : undefined);
/** The version of a record, as text or number; 0 where it is none. */
export const versionIn = (version: unknown): number => (/^\d+$/.test(textOf(version) ?? '') ? Number(version) : 0);

/** The object kept in a `donnees` column. A text that is none is damage on this phone, never a missing record. */
export function decodeJsonMap<T extends object = JsonMap>(text: unknown): T {
  const value = readJsonMap(text);
  if (!value) throw new SqlError('donnees is not a JSON object', 0);
  return value as T;
}

/** The same where the damage heals: nothing instead of a failure. */
export function readJsonMap(text: unknown): JsonMap | undefined {
  try {
    const value: unknown = JSON.parse(String(text));
    return isJsonMap(value) ? value : undefined;
  } catch {
    return undefined;
  }
}
