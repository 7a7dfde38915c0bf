import type { PdfContent, Workshop } from '../../src/documents/builder';
import { A4, box, column, flow, pageBreak, table, text } from '../../src/documents/pdf';
import { serveDocuments } from '../../src/documents/serveDocuments';

const line = { width: 0.5, colour: '#3c3c3c' };
const subjects = ['Lecture', 'Écriture', 'Dictée', 'Mathématiques', 'Histoire', 'Géographie', 'Sciences', 'EDHC', 'Dessin', 'Sport']; // prettier-ignore

export const builders = {
  sixtyPages: async () =>
    async function sixtyPages(_: undefined, { face }: Workshop): Promise<PdfContent> {
      const [regular, bold] = await Promise.all([face('Poppins-Regular'), face('Poppins-Bold')]);
      const cell = (content: string, heading = false) =>
        box({ pad: [3, 6], align: [-1, 0] }, text(content, { face: heading ? bold : regular, size: 10 }));
      const card = (pupil: number) =>
        column([
          text(`Élève KOUASSI Aya ${pupil}`, { face: bold, size: 16 }),
          table({
            columns: [{ flex: 2 }, 60, 60, { flex: 2 }],
            lines: { outer: line, inner: line },
            header: { fill: '#dddddd', cells: ['Matière', 'Note', 'Barème', 'Appréciation'].map((name) => cell(name, true)) }, // prettier-ignore
            rows: subjects.map((subject, index) => {
              const mark = (pupil * 7 + index * 3) % 21;
              const remark = mark < 10 ? 'Des efforts à poursuivre' : 'Travail satisfaisant';
              return { h: 22, cells: [subject, String(mark), '20', remark].map((content) => cell(content)) };
            }),
          }),
        ]);
      const layout = flow({
        format: { ...A4, margin: 40 },
        footer: ({ page, pages }) => text(`Page ${page} / ${pages}`, { face: regular, size: 8 }),
        body: Array.from({ length: 60 }, (__, pupil) => (pupil ? [pageBreak, card(pupil)] : [card(pupil)])).flat(),
      });
      return { layouts: [layout] };
    },
};
serveDocuments(builders);
