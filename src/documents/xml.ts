import { valueAt } from '../core/valueAt';

export const xmlDeclaration = '<?xml version="1.0" encoding="UTF-8"?>';
export const standaloneXmlDeclaration = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';

/** What XML 1.0 allows in a text, halves of surrogate pairs excluded. */
const forbidden = /[^\t\n\r\u{20}-\u{D7FF}\u{E000}-\u{FFFD}\u{10000}-\u{10FFFF}]/gu;
const entities = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' } satisfies Record<string, string>;

/**
 * A text as it stands in an element or between double quotes. Forbidden characters, which come with pasted texts, are
 * dropped: one of them is enough for Word and Excel to refuse the whole file.
 */
export const escapeXml = (text: string): string =>
  text.replace(forbidden, '').replace(/[&<>"]/g, (character) => valueAt(entities, character)!);
