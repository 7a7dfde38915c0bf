/*
 * Builds the block that closes the printed register: five cards of figures, notes below them, and
 * one visa box per signatory. `closingBlock` stacks the parts and passes `compact` on to the cards
 * and visas, which lowers paddings and the heights left for writing but not the letter sizes. The
 * figures come ready from the print model; here they are summed, worded and laid out. Days without
 * a recorded call are told apart from days without absence throughout.
 */
import { shortDayMonth } from '../../../core/days';
import { counted } from '../../../core/numbers';
import { box, column, flex, row, space, text, type Node } from '../../../documents/pdf';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { bySexText } from '../wording';
import { missingCalls, type RegisterPrintModel } from './printModel';
import { cleanText, colours, printedRate, type Fonts, type RegisterDocument } from './registerDocument';

const border = (width: number) => ({ width, colour: colours.line });
/**
 * Zero and one take no ending, as French wants: "0 renseigné", "2 renseignés".
 */
const plural = (count: number) => (count > 1 ? 's' : '');

/** The month's figures, and the space for each signature. */
export function closingBlock({ model, header }: RegisterDocument, fonts: Fonts, compact: boolean): Node {
  // With four or more visas side by side each is narrow, so label and date get lines of their own.
  const isNarrow = header.signatories.length > 3;
  const visas = header.signatories.map((signatory) => flex(1, visa(signatory, fonts, { compact, isNarrow })));
  // With no signatories the row is left out together with the space above it.
  return column(
    [
      box(
        { pad: [compact ? 6 : 9, 8], radius: 10, border: border(0.6), fill: colours.summary },
        column([cards(model, fonts, compact), space(compact ? 4 : 7), notes(model, fonts)], { cross: 'stretch' }),
      ),
      ...(visas.length > 0 ? [space(compact ? 6 : 12), row(visas, { gap: 22 })] : []),
    ],
    { cross: 'stretch' },
  );
}

function cards(model: RegisterPrintModel, { bold }: Fonts, compact: boolean): Node {
  const { stats } = model;
  const { absences, effectif, taux } = stats;
  // The days that count in the figures; `missing` holds those without a call, and the card of
  // class days shows the sum of both.
  const recorded = stats.jours_ouvrables;
  const missing = missingCalls(model).length;
  // With no recorded day a 0 would read as a real result, so a dash is printed instead.
  const known = (value: string | number) => (recorded > 0 ? String(value) : '—');
  // Each card takes an equal share of the row. Its detail may wrap to four lines and shrink, and
  // is left out altogether when undefined.
  const card = (label: string, value: string, detail?: string) =>
    flex(
      1,
      box(
        {
          margin: [0, 4],
          pad: [compact ? 4 : 6, 8],
          radius: 7,
          border: border(0.7),
          fill: '#FFFFFF',
        },
        column(
          [
            text(label, { face: bold, size: 8.8, colour: colours.ink }),
            text(value, { face: bold, size: 15, colour: colours.ink }),
            ...(detail
              ? [
                  text(
                    frenchSpaces(detail).replaceAll(': ', ':\u00a0'), // a figure stays with its name
                    { face: bold, size: 7.8, colour: colours.text },
                    { wrap: true, maxLines: 4, shrink: true },
                  ),
                ]
              : []),
          ],
          { cross: 'stretch' },
        ),
      ),
    );
  // The half-days due are summed over the pupils, as each has a count of their own.
  const due = stats.eleves.reduce((sum, { dues }) => sum + dues, 0);
  // With 18 recorded days and 2 missing, the second card shows 20 and "18 renseignés, 2 non
  // renseignés". The detail of the absences is dropped when nothing is recorded, to match its
  // dash.
  return row([
    card('Effectif', counted(effectif.total, 'élève'), bySexText(effectif)),
    card(
      'Jours de classe',
      String(recorded + missing),
      `${recorded} renseigné${plural(recorded)}, ${missing} non renseigné${plural(missing)}`,
    ),
    card('Demi-journées dues', known(due)),
    card(
      'Absences (½ journées)',
      known(absences.total),
      recorded > 0
        ? `${counted(absences.justifiees, 'justifiée')}, ${absences.non_justifiees} non justifiée${plural(absences.non_justifiees)} · ${bySexText(absences)}`
        : undefined,
    ),
    card(
      'Taux de présence de la classe',
      printedRate(taux.classe),
      `Masculin : ${printedRate(taux.garcons)} · Féminin : ${printedRate(taux.filles)}`,
    ),
  ]);
}

function notes(model: RegisterPrintModel, { regular, bold }: Fonts): Node {
  // The bold title goes out as written; only the content passes through `frenchSpaces`.
  const note = (title: string, content: string) =>
    text(
      [{ text: title, face: bold }, { text: frenchSpaces(content) }],
      { face: regular, size: 8.8, colour: colours.text },
      { wrap: true },
    );
  // A week with no recorded day is named as such rather than given a rate.
  const weeks = model.weeks.map(
    ({ lundi, jours_ouvrables, taux }) =>
      `semaine du ${shortDayMonth(lundi)} : ${jours_ouvrables > 0 ? printedRate(taux.classe) : 'non renseignée'}`,
  );
  const watched = model.stats.a_surveiller.map(
    ({ nom_prenoms, assiduite }) => `${cleanText(nom_prenoms)} (${printedRate(assiduite)})`,
  );
  // The same list as in the cards, so the days named below agree with the number printed there.
  const missing = missingCalls(model);
  // The pupils to follow have three outcomes: a dash when no day is recorded, their names with
  // rates, or 'aucun' when the list is empty. The threshold is rounded for print alone: 89.6 reads
  // as 90.
  return box(
    { pad: [0, 5] },
    column(
      [
        note('Taux par semaine : ', weeks.join('  ·  ')),
        note(
          `Élèves à suivre (assiduité inférieure à ${Math.round(model.threshold)} %) : `,
          model.stats.jours_ouvrables === 0 ? '—' : watched.join(' ; ') || 'aucun',
        ),
        ...(missing.length > 0
          ? [
              text(
                `Jours non renseignés (appel non enregistré), exclus des calculs et jamais comptés comme jours sans absence : ${missing.map(shortDayMonth).join(', ')}.`,
                { face: regular, size: 8.4, colour: colours.note },
                { wrap: true },
              ),
            ]
          : []),
      ],
      { gap: 2.5, cross: 'stretch' },
    ),
  );
}

function visa(
  signatory: { title: string; name: string },
  { regular, bold }: Fonts,
  { compact, isNarrow }: { compact: boolean; isNarrow: boolean },
): Node {
  // Dotted lines mark where someone writes by hand.
  const dots = { width: 0.6, colour: colours.note, dash: [1, 1] } as const;
  const style = { face: regular, size: 9.5, colour: colours.text };
  const centred = (content: string, face = bold) =>
    box({ align: [0, 0] }, text(content, { ...style, face }, { align: 'center' }));
  // One node used two or three times, for the lines of remarks.
  const dottedLine = box({ h: compact ? 16 : 19, border: { bottom: dots } });
  const date = centred('Date : ……… / ……… / …………');
  // Without a name, a dotted line takes its place to be filled in by hand. In a narrow visa the
  // label stands above instead of before it.
  const [label, name] = ['Nom et prénoms :', cleanText(signatory.name)];
  // The date stands beside the signature when there is room and above it when narrow, where half
  // the width would be too little for both.
  return box(
    {
      pad: [compact ? 5 : 8, 14, compact ? 6 : 9, 14],
      radius: 10,
      border: border(0.8),
      fill: '#FFFFFF',
    },
    column(
      [
        box(
          { h: 18, pad: [0, 0, 3, 0], border: { bottom: { width: 1, colour: colours.label } }, align: [0, 0] },
          text(`Visa — ${signatory.title}`, { face: bold, size: 11.5, colour: colours.ink }),
        ),
        space(5),
        ...(isNarrow ? [centred(label, regular)] : []),
        name
          ? box(
              { h: 14, align: [0, 0] },
              text([{ text: isNarrow ? '' : `${label} ` }, { text: name, face: bold }], style),
            )
          : box(
              { h: 14, align: [-1, 0] },
              row([...(isNarrow ? [] : [text(`${label} `, style)]), flex(1, box({ h: 11, border: { bottom: dots } }))]),
            ),
        space(3),
        centred('Observations / appréciations :', regular),
        ...Array.from({ length: compact ? 2 : 3 }, () => dottedLine),
        space(6),
        ...(isNarrow ? [date, space(3)] : []),
        row([
          ...(isNarrow ? [] : [flex(1, date)]),
          flex(
            1,
            column(
              [
                centred('Signature :'),
                space(2),
                box({ w: 150, h: compact ? 36 : 46, border: { width: 0.6, colour: colours.note } }),
              ],
              { cross: 'center' },
            ),
          ),
        ]),
      ],
      { cross: 'stretch' },
    ),
  );
}
