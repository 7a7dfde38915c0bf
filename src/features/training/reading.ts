/*
 * Narrows unknown JSON values without converting them: a non-array becomes an empty list, and "5"
 * or NaN `undefined`.
 */
import { isJsonMap, type JsonMap } from '../../data/json';

export const listIn = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : []);
export const mapsIn = (value: unknown): JsonMap[] => listIn(value).filter(isJsonMap);
export const numberIn = (value: unknown): number | undefined =>
  Number.isFinite(value) ? (value as number) : undefined;
