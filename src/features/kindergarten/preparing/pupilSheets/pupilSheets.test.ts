import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { documents } from '../../../../../testing/documents';
import { readPdf } from '../../../../../testing/readPdf';
import type { SessionProposal } from '../../programme/programme';
import { pupilSheets } from './pupilSheetPdf';

test('every sheet that the programme names is drawn on one page, for a pencil to go on', async () => {
  const { fiches } = JSON.parse(readFileSync('assets/data/maternelle/propositions_catalogue.json', 'utf8')) as {
    fiches: SessionProposal[];
  };
  const named = fiches.flatMap(({ feuille_eleve: asset }) => (asset ? [asset.split('/').at(-1)!.slice(0, -4)] : []));
  expect(named.toSorted()).toEqual(Object.keys(pupilSheets).toSorted());
  for (const name of named) {
    const bytes = await documents.build('pupilSheetPdf', name);
    const { pages } = await readPdf(bytes);
    expect(pages).toHaveLength(1);
  }
  await expect(documents.build('pupilSheetPdf', 'ps-inconnue')).rejects.toThrow(/version plus récente/);
});
