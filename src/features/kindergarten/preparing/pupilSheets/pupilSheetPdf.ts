import type { PdfContent, Workshop } from '../../../../documents/builder';
import { A4, box, column, flex, mm, row, singlePage, space, text } from '../../../../documents/pdf';
import { RuleError } from '../../../../core/errors';
import { largeSection } from './largeSection';
import { middleSection } from './middleSection';
import { drawing } from './pen';
import { smallSection } from './smallSection';
import { valueAt } from '../../../../core/valueAt';

export const pupilSheets = { ...smallSection, ...middleSection, ...largeSection };

/** A sheet by its name. */
export async function pupilSheetPdf(name: string, { face }: Workshop): Promise<PdfContent> {
  const sheet = valueAt(pupilSheets, name);
  if (!sheet) throw new RuleError("Cette feuille demande une version plus récente de l'application.");
  const [regular, bold] = await Promise.all([face('Poppins-Regular'), face('Poppins-Bold')]);
  const toFill = (label: string) =>
    row([
      text(`${label} : `, { face: regular, size: 12 }),
      flex(1, box({ h: 16, border: { bottom: { width: 0.8, colour: '#000000' } } })),
    ]);
  const layout = singlePage({
    format: { ...A4, margin: mm(15) },
    content: column([
      row([flex(3, toFill('Prénom')), space(20), flex(2, toFill('Date'))]),
      space(14),
      text(sheet.title, { face: bold, size: 20 }),
      text(sheet.instruction, { face: regular, size: 14 }, { wrap: true }),
      space(12),
      drawing(18, 21, regular, sheet.draw),
    ]),
  });
  return { layouts: [layout], info: { title: sheet.title } };
}
