import { capitalizeFirst } from '../../../core/names';
import { removeAccents } from '../../../core/searchText';
import { isJsonMap } from '../../../data/json';

/** What texts of sheets are compared by: lower case, without accents. */
export const foldSheetText = (text: string): string => removeAccents(text.toLowerCase());

const isUndetermined = (text: string): boolean =>
  /^non determinee?s?$/.test(foldSheetText(text).replace(/[_-]/g, ' ').trim());

/** The text of a value of a sheet. What was not determined is never shown. */
export function cellText(value: unknown): string {
  if (value === null || value === undefined) return '';
  if (Array.isArray(value)) return value.map(cellText).filter(Boolean).join(', ');
  if (isJsonMap(value))
    return determinedEntries(value)
      .map(([key, text]) => `${capitalizeFirst(key)} : ${text}`)
      .join(' ; ');
  const text = typeof value === 'string' ? value : JSON.stringify(value);
  return isUndetermined(text) ? '' : text;
}

/** The entries of a map that say something. */
export const determinedEntries = (map: object): [string, string][] =>
  Object.entries(map).flatMap(([key, value]) => {
    const text = cellText(value);
    return text.trim() ? [[key, text] as [string, string]] : [];
  });
