/*
 * Decides what sort of picture a record holds, and from that how large it is printed and whether
 * it must stay drawn. The kind comes from the declared type first, then from the nature, and last
 * from keywords in the folded legend. Sizes are in centimetres and keep the picture's proportions
 * once its pixels are known; before that, fixed shapes hold its place.
 */
import { valueAt } from '../../../core/valueAt';
import { foldSheetText } from '../model/cellText';
import type { ImageSize } from '../model/sheet';
import { cleanedLegend, textIn, type ImageRecord } from './captions';

export type ImageKind = 'document' | 'diagramme' | 'tableau' | 'illustration';

/**
 * Like the two patterns below, written without accents or capitals because it is tested on folded
 * text. "bande dessinée" is kept out, so that a comic strip does not pass for a number strip.
 */
const lines =
  /droite\s+(numerique|graduee)|\bdroites?\s+(reelle\s+)?(de\s+)?\d|bande\s+numerique|\bfrises?\b|\bschemas?\b|\bgraphiques?\b|\bdiagrammes?\b|\bfigures?\b|\bpatrons?\b|\btriangles?\b|\brectangles?\b|\bcarres?\b|\bcercles?\b|\bsegments?\b|\bangles?\b|\bquadrillages?\b|\breperes?\b|\bterrains?\b|\bparcours\b|mise en place|\borganisation\b|\babaques?\b|\bhorloges?\b|\bbonds?\b|\bles droites\b|\bpaves?\b|\bcubes? \(|\bdeveloppements?\b|\bcouloirs?\b|\bdispositifs?\b|\bzones?\b|\baires?\b|\bbandes?\b(?!\s+dessinee)/;
const tables =
  /^\s*tableaux?\b|dans (le|les|un|ce) tableaux?\b|\btableaux? a (completer|cocher|remplir)\b|\btableaux?\s+(de|des|du|a|a double)\b|\bgrilles?\b|\btables?\s+(de|d')/;
const counting =
  /\d|\bcollections?\b|\bpoints?\b|\bbase\s*(10|dix)\b|\bbarres?\b|\bunites?\b|\bdizaines?\b|\bcentaines?\b|\bmateriels?\b|\btableaux?\b|\breglettes?\b|\bplanches?\b|\betiquet|\bgroupements?\b|\bchiffres?\b|\bnombres?\b|\boperations?\b|\badditions?\b|\bsoustractions?\b|\bcalculs?\b|\bexercices?\b|\bcomptages?\b|\bjetons?\b|\bbuchettes?\b|\bpions?\b|\bbilles?\b|\bmonnaie\b|\bmesures?\b|\bcomparaisons?\b|\bclassements?\b|\btris?\b|\bmodeles?\b|diagramme|\btotal\b|\brestes?\b|\breunions?\b|\brythmes?\b|\bperiodes?\b|\bronds?\b|\bcarreaux?\b|\bfleches?\b|\bpropositions?\b|\bnumerot|\b(deux|trois|quatre|cinq|six|sept|huit|neuf|dix|onze|douze|treize|quatorze|quinze|seize|vingt|cent)\b/;

/**
 * The keys are in folded form, as the nature is folded before it is looked up: "Schéma" finds
 * `schema`.
 */
const natures = {
  ...named('diagramme', ['diagramme', 'diagrammes', 'schema', 'figure']),
  ...named('tableau', ['tableau', 'tableaux']),
  ...named('illustration', ['illustration', 'illustrations', 'dessin', 'dessins', 'image']),
} satisfies Readonly<Record<string, ImageKind>>;

function imageType(image: ImageRecord): 'situation' | 'document' | 'schema' {
  const type = foldSheetText(textIn(image, 'type_image'));
  if (type === 'situation' || type === 'document' || type === 'schema') return type;
  // Reached when the type is absent or unknown: a legend that opens with "Livre élève" is taken
  // for a page of the book, everything else for a `schema`.
  return /^livre[- ]eleve/.test(foldSheetText(textIn(image, 'legende'))) ? 'document' : 'schema';
}

export function imageKind(image: ImageRecord): ImageKind {
  if (imageType(image) === 'document') return 'document';
  const nature = foldSheetText(textIn(image, 'nature'));
  // A nature that is empty or not listed falls through to the legend.
  if (Object.hasOwn(natures, nature)) return valueAt(natures, nature)!;
  // The title of a step says nothing about the picture: in "Un arbre (étape « Les nombres »)" the
  // word "nombres" would otherwise make a diagram of a tree.
  const legend = foldSheetText(cleanedLegend(image)).replace(/etape\s*«[^»]*»/g, ' ');
  // The order decides where several patterns match. `counting` also accepts "tableau" and any
  // digit, so "Tableau de 3 nombres" stays a table because `tables` is asked before it.
  if (lines.test(legend)) return 'diagramme';
  if (tables.test(legend)) return 'tableau';
  return counting.test(legend) ? 'diagramme' : 'illustration';
}

/** What remains drawn where the teacher wants pictures described: without it the lesson could not be held. */
export function isAlwaysDrawn(image: ImageRecord): boolean {
  // Comes first, so a situation picture may be replaced by words even when its file is in the
  // maths folder.
  if (imageType(image) === 'situation') return false;
  const file = textIn(image, 'fichier').replaceAll('\\', '/').toLowerCase();
  const kind = imageKind(image);
  return file.startsWith('maths') || kind === 'diagramme' || kind === 'tableau';
}

export interface Measures {
  readonly width: number;
  readonly height: number;
}

/**
 * Heights in centimetres; the width follows from the proportions. `wide` is for long diagrams,
 * which would be too flat to read at the usual height.
 */
const heights: Readonly<Record<Exclude<ImageKind, 'document'> | 'wide', Record<ImageSize, number>>> = {
  tableau: { petite: 0.8, moyenne: 1.1, grande: 1.5 },
  illustration: { petite: 0.6, moyenne: 0.7, grande: 1 },
  diagramme: { petite: 0.7, moyenne: 0.85, grande: 1.25 },
  wide: { petite: 0.9, moyenne: 1.3, grande: 1.9 },
};
const pageWidths = { petite: 7, moyenne: 8.5, grande: 12 };

/** In centimetres on paper. `pixels` are unknown until the picture has come. */
export function pictureSize(kind: ImageKind, size: ImageSize, room: number, pixels?: Measures): Measures {
  if (kind === 'document') {
    const width = Math.min(room, pageWidths[size]);
    if (!pixels) return { width, height: 0.75 * width };
    // A page is fitted by width, then held to 14 cm of height: 2000 × 3000 pixels at `grande`
    // would be 12 × 18, and becomes 9.33 × 14.
    const height = (width * pixels.height) / pixels.width;
    return height > 14 ? { width: (14 * pixels.width) / pixels.height, height: 14 } : { width, height };
  }
  // At 300 × 100 pixels the ratio is 3, so a `petite` diagram gets 0.9 of height instead of 0.7,
  // and 2.7 of width.
  const wide = kind === 'diagramme' && pixels && pixels.width >= 2.5 * pixels.height;
  const height = heights[wide ? 'wide' : kind][size];
  const width = pixels ? (height * pixels.width) / pixels.height : height;
  // Too wide for its room, a picture takes the room's width and loses height in proportion: a
  // `grande` table of 400 × 100 pixels would be 6 × 1.5, and in 3 cm becomes 3 × 0.75.
  return width > room && pixels ? { width: room, height: (room * pixels.height) / pixels.width } : { width, height };
}

/**
 * Fits the picture into a box of 10.5 × 3.7 cm, whichever side is reached first; without pixels
 * the whole box is reserved.
 */
export function situationPictureSize(pixels?: Measures): Measures {
  if (!pixels) return { width: 10.5, height: 3.7 };
  const height = (10.5 * pixels.height) / pixels.width;
  return height > 3.7 ? { width: (3.7 * pixels.width) / pixels.height, height: 3.7 } : { width: 10.5, height };
}

/** The column of a row in which a picture stands, by itself. */
export function isForPupils(image: ImageRecord): boolean {
  // A column that is named wins over the legend, which is searched only when the column is empty
  // or unknown.
  const column = foldSheetText(textIn(image, 'colonne'));
  if (/^(eleves?|apprenants?)$/.test(column)) return true;
  if (/^(maitre|enseignant)$/.test(column)) return false;
  return /activites? des (eleves|apprenants)/.test(foldSheetText(textIn(image, 'legende')));
}

/**
 * Has to stay a function declaration: `natures` calls it while the module loads, above this line,
 * where a `const` would not be set yet.
 */
function named(kind: ImageKind, words: readonly string[]): Record<string, ImageKind> {
  return Object.fromEntries(words.map((word) => [word, kind]));
}
