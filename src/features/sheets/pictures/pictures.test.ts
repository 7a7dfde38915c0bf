/*
 * Pins down the words, kinds, sizes and addresses of sheet pictures with plain records, without a
 * screen or network. Captions are followed through each fallback, from the description to the bare
 * mention of the book. Sizes are checked at the limits where height, room or the situation box
 * takes over.
 */
import { describe, expect, it } from 'vitest';
import { captionLine, captionParagraph, cleanedLegend } from './captions';
import { imageKind, isAlwaysDrawn, pictureSize, situationPictureSize } from './kinds';
import { picturePath } from './sheetPictures';

describe('the words for a picture', () => {
  it('leave out what only says where it stands', () => {
    expect(cleanedLegend({ legende: 'Illustration de l’étape « Découverte » (une balance)' })).toBe('Une balance');
    // The empty record has no legend and the repeated one counts once, so no separator is left
    // behind.
    expect(captionLine([{ legende: 'Un abaque' }, { legende: 'Un abaque' }, {}])).toBe('Un abaque');
    // At 140 characters the line is left whole; one more cuts it to 139 and the ellipsis, which
    // makes 140 again.
    expect(captionLine([{ legende: 'a'.repeat(140) }])).toHaveLength(140);
    expect(captionLine([{ legende: 'a'.repeat(141) }])).toBe(`${'a'.repeat(139)}…`);
  });

  it.each([
    [{ description: 'Des élèves plantent un arbre.' }, 'Image : Des élèves plantent un arbre.'],
    [{ legende: "Image de la situation d'apprentissage : le marché" }, 'Image : Le marché'],
    [
      { legende: "Image de la situation d'apprentissage", source: 'Livre élève page 12 à 13' },
      "Voir l'image du livre, pages 12 à 13.",
    ],
    [{ legende: 'Exemple', source: 'Page imprimée 7 du livre' }, "Voir l'image du livre, page 7."],
    [{ legende: 'Images à observer' }, "Voir l'image du livre."],
  ])('%o', (image, caption) => expect(captionParagraph(image)).toBe(caption));
});

describe('the size of a picture', () => {
  it('follows what it shows', () => {
    expect(imageKind({ legende: 'Livre élève page 3' })).toBe('document');
    expect(imageKind({ legende: 'Tableau de numération' })).toBe('tableau');
    expect(imageKind({ legende: 'Une droite graduée' })).toBe('diagramme');
    expect(imageKind({ legende: 'Un arbre' })).toBe('illustration');
    // By its legend alone this would be an illustration, as above: the nature is asked first.
    expect(imageKind({ nature: 'Schéma', legende: 'Un arbre' })).toBe('diagramme');
    // The kind is `illustration` here, so the folder alone keeps it drawn, whatever its capitals
    // and slashes.
    expect(isAlwaysDrawn({ legende: 'Un arbre', fichier: 'Maths\\CP\\arbre.png' })).toBe(true);
    expect(isAlwaysDrawn({ legende: 'Un arbre', fichier: 'lecture/arbre.png' })).toBe(false);
  });

  it('keeps its proportions within the room', () => {
    // The room of 19 does not matter: `grande` stops at 12 wide, and the height limit then narrows
    // the page further.
    const page = pictureSize('document', 'grande', 19, { width: 2000, height: 3000 });
    expect(page.height).toBe(14);
    expect(page.width).toBeCloseTo(9.33);
    expect(pictureSize('diagramme', 'petite', 5, { width: 300, height: 100 })).toEqual({ width: 2.7, height: 0.9 });
    expect(pictureSize('tableau', 'grande', 3, { width: 400, height: 100 })).toEqual({ width: 3, height: 0.75 });
    expect(situationPictureSize({ width: 100, height: 100 })).toEqual({ width: 3.7, height: 3.7 });
  });
});

it('the path of a picture keeps its folders and encodes the rest', () => {
  expect(picturePath('maths/CE1 page é 12.png')).toBe('/images-fiches/maths/CE1%20page%20%C3%A9%2012.png');
  // Refused before any request is made, since resolving the address would drop the `..` and climb
  // out of the folder.
  expect(() => picturePath('../secret')).toThrow('Image sans fichier.');
});
