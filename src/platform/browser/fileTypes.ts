/*
 * Tells the media type of a file from the ending of its name.
 */
import { valueAt } from '../../core/valueAt';

const types = {
  pdf: 'application/pdf',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  json: 'application/json',
  txt: 'text/plain',
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
} satisfies Readonly<Record<string, string>>;
/**
 * `Notes.PDF` gives `pdf`. A name without a dot is looked up whole, because -1 + 1 is 0.
 */
export const typeOf = (name: string): string =>
  valueAt(types, name.slice(name.lastIndexOf('.') + 1).toLowerCase()) ?? 'application/octet-stream';
