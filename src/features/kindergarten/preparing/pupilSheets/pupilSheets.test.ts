import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { documents } from '../../../../../testing/documents';
import { readPdf } from '../../../../../testing/readPdf';
import type { Face } from '../../../../documents/pdf';
import type { SessionProposal } from '../../programme/programme';
import { drawing, type Pen } from './pen';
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

test('beads that pupils colour are white', () => {
  const filled: unknown[] = [];
  const pen = { path: (_: unknown, colour?: string) => colour && filled.push(colour) };
  const draw = (own: Pen) =>
    pupilSheets['ms-collier-de-perles'].draw({ ...silent, fill: (...given) => own.fill(...given) });
  const silent = { line() {}, dotted() {}, thick() {}, dot() {}, word() {} };
  const block = drawing(18, 21, {} as Face, draw).layout({ minW: 0, maxW: 1000, minH: 0, maxH: 1000 });
  block.paint(pen as never, 0, 0);
  expect(new Set(filled)).toEqual(new Set(['#ffffff']));
});
