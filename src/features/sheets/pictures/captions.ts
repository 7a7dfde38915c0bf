/*
 * Turns the loose French fields of a picture record into the words printed for it. A caption takes
 * the description first, then a legend that says something, then the book page named in the source
 * or legend. Patterns are tried on folded text, while the words shown are cut from the original.
 * The line under a row uses cleaned legends alone.
 */
import { capitalizeFirst } from '../../../core/names';
import { textOf, type JsonMap } from '../../../data/json';
import { foldSheetText } from '../model/cellText';

/** A picture of a sheet as it arrives: `legende`, `description`, `source`, `type_image`, `nature`, `fichier`, `colonne`. */
export type ImageRecord = Readonly<JsonMap>;

export const textIn = (image: ImageRecord, field: string): string => (textOf(image[field]) ?? '').trim();

const situationPrefix = /^\s*(image|illustration)s?\s+de\s+la\s+situation\s+d.apprentissage\s*:\s*/;
/**
 * Tested on what is left after the prefixes are cut: "Exemple" or "Support…" tells a reader
 * nothing, so the caption falls back to the book page.
 */
const saysNothing =
  /^\s*(image|illustration)s?\s+de\s+la\s+situation\s+d.apprentissage\s*(\.\s*)?$|^\s*illustration\s+de\s+l.\s*etape\b|^\s*exemples?\s*(\.\s*)?$|^\s*support\b|^\s*production attendue\b|^\s*reponse attendue\b|^\s*corrige\b|^\s*image\(s\) du livre|^\s*livre.eleve\b|^\s*images?\s*(\.\s*)?$|^\s*images?\s+a\s+observer\b/;
const stepPrefix = /^\s*illustration\s+de\s+l['’]\s*etape\s*«[^»]*»\s*(?:[—–-]\s*activites?\s+d(?:u|es)\s+\w+\s*)?/;
const printedPage = /page imprimee\s*(\d+)\s+du livre/;
const bookPages = /(livre|decodable|manuel|\blep\b|dechiffrable)[^;|]*?\bpages?\s*(\d+(?:\s*(?:-|a|et)\s*\d+)?)/;

/** `Illustration de l'étape « Découverte » (une balance)` is `Une balance`. */
export function cleanedLegend(image: ImageRecord): string {
  const legend = textIn(image, 'legende');
  // Matched in the folded text but cut from the original by length, so folding must keep the
  // number of characters up to there.
  const prefix = stepPrefix.exec(foldSheetText(legend))?.[0];
  if (prefix === undefined) return legend;
  return capitalizeFirst(
    legend
      .slice(prefix.length)
      .trim()
      .replace(/^\((.*)\)$/s, '$1')
      .trim(),
  );
}

/** What stands in place of a picture that is not drawn. */
function imageCaption(image: ImageRecord): string {
  const description = textIn(image, 'description');
  if (description) return description;
  const legend = textIn(image, 'legende');
  const prefix = situationPrefix.exec(foldSheetText(legend))?.[0];
  const text = prefix === undefined ? cleanedLegend(image) : legend.slice(prefix.length).trim();
  if (text && !saysNothing.test(foldSheetText(text))) return capitalizeFirst(text);

  // The bar stops `bookPages`, which crosses neither `;` nor `|`: a book named in the source is
  // not paired with a page from the legend.
  const source = foldSheetText(`${textIn(image, 'source')} | ${legend}`);
  const pages = printedPage.exec(source)?.[1] ?? bookPages.exec(source)?.[2];
  if (!pages) return "Voir l'image du livre.";
  // Folding took the accent from "à": "12 a 13" becomes "12 à 13", whose non-digits then make
  // "page" plural.
  const read = pages.replace(/(?<!\s)\s*(-|a|et)\s*/, (_, between: string) =>
    between === '-' ? '-' : between === 'a' ? ' à ' : ' et ',
  );
  return `Voir l'image du livre, page${/\D/.test(read) ? 's' : ''} ${read}.`;
}

export function captionParagraph(image: ImageRecord): string {
  const caption = imageCaption(image);
  return caption.startsWith("Voir l'image") ? caption : `Image : ${caption}`;
}

/** The one line under the pictures of a row. */
export function captionLine(images: readonly ImageRecord[]): string {
  const line = [...new Set(images.map(cleanedLegend).filter(Boolean))].join(' ; ');
  return line.length > 140 ? `${line.slice(0, 139).trimEnd()}…` : line;
}
