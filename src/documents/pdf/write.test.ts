import { expect, test } from 'vitest';
import { documents } from '../../../testing/documents';
import { readPdf } from '../../../testing/readPdf';

test('a document is read back with its texts and fonts', async () => {
  const { pages } = await readPdf(await documents.build('pupilList', ['Koné Ève', 'Noël']));
  expect(pages.map(({ text }) => text)).toEqual(['Liste des élèves Koné Ève Noël']);
  expect(pages[0]!.texts.map(({ font, size }) => `${font} ${size}`)).toEqual([
    'Poppins-Bold 16',
    'Poppins-Regular 11',
    'Poppins-Regular 11',
  ]);
});
