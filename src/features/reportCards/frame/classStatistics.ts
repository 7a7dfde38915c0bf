/*
 * Lays out the figures of a whole class in one evaluation as a block of nested rows and boxes.
 * `classStatistics` puts a heading above two columns, which share the width 7 to 4: six tiles from
 * `cards`, and the space from `observation` to write in by hand. The averages and counts come
 * ready in `statistiques`; only half the base and the number of pupils not ranked are worked out
 * here. All texts go through the `set` that the caller passes in.
 */
import type { EvaluationResults } from '../../../core/classResults';
import { box, column, flex, pdfIconFromSvgPath, row, space, type Node } from '../../../documents/pdf';
import { formatDecimalComma, isMonthlyComposition } from '../resultTexts';
import { circledIcon } from './headerBlocks';
import { palette } from './palette';
import type { Typeset } from './typesetting';

/**
 * Exported because the result of a single pupil prints the same sentence under its own figures.
 */
export const monthlyNote = 'Composition mensuelle : non comptée dans la moyenne générale annuelle.';

/** The figures of a class in one evaluation, with lines to write an observation on. */
export function classStatistics(set: Typeset, results: EvaluationResults, base: number, compact: boolean): Node {
  // `compact` takes 2 off the padding above and below and 2 off the gap under the heading, 6 in
  // all. The tiles and the observation keep their height.
  return box(
    { fill: palette.zebra, radius: 9, pad: [compact ? 5 : 7, 8] },
    column(
      [
        row([
          box(
            { w: 330, fill: palette.green, radius: 10, pad: [4, 0], align: [0, 0] },
            set('Statistiques générales de la classe', 11.5, { bold: true, colour: palette.white }),
          ),
        ]),
        space(compact ? 4 : 6),
        row([flex(7, cards(set, results, base)), space(10), flex(4, observation(set))]),
        ...(isMonthlyComposition(results) ? [space(5), set(monthlyNote, 8.5, { colour: palette.muted })] : []),
      ],
      { cross: 'stretch' },
    ),
  );
}

function cards(set: Typeset, { statistiques: figures }: EvaluationResults, base: number): Node {
  const outOf = (value: number | null) => `${formatDecimalComma(value)} / ${base}`;
  // A missing count is taken as 0, so that every pupil is then shown as not ranked. With
  // `effectif` 30 and 28 ranked, the last tile says 2 not ranked.
  const ranked = figures.effectif_classe ?? 0;
  // The order is the order on paper: the first three make the upper row, the rest the lower one.
  const all: readonly Node[] = [
    card(set, 'groups', palette.green, 'Effectif', String(figures.effectif), 'élèves'),
    card(set, 'bar_chart', palette.green, 'Moyenne de la classe', outOf(figures.moyenne_classe)),
    card(set, 'emoji_events', palette.gold, 'Plus forte moyenne', outOf(figures.plus_forte)),
    card(set, 'arrow_downward', palette.red, 'Plus faible moyenne', outOf(figures.plus_faible)),
    card(set, 'groups', palette.midGreen, `Élèves ayant au moins ${base / 2}/${base}`, String(figures.nb_moyenne ?? 0)),
    card(
      set,
      'description',
      palette.blue,
      'Élèves classés',
      String(ranked),
      `Non classés : ${figures.effectif - ranked}`,
    ),
  ];
  const line = (some: readonly Node[]) => row(some.map((one) => flex(1, one)));
  return column([line(all.slice(0, 3)), line(all.slice(3))], { cross: 'stretch' });
}

/**
 * The fixed height keeps the tiles of a row equal, whether the label takes one line or two and
 * whether or not there is a note.
 */
const card = (set: Typeset, icon: string, colour: string, label: string, value: string, note?: string): Node =>
  box(
    {
      h: 58 + 5,
      margin: 2.5,
      pad: [4, 6, 4, 8],
      radius: 7,
      fill: palette.white,
      border: { width: 0.6, colour: palette.gridLine },
      align: [-1, 0],
    },
    row(
      [
        pdfIconFromSvgPath(icon, colour, 24),
        space(7),
        flex(
          1,
          column([
            set(label, 8, { bold: true, wrap: true, maxLines: 2 }),
            space(1),
            set(value, 12.5, { bold: true }),
            ...(note ? [set(note, 7.5)] : []),
          ]),
        ),
      ],
      { cross: 'center' },
    ),
  );

/**
 * The same `line` node is placed three times, 54 high in all. The padding leaves 95 of the 110, so
 * about 35 remain for the heading after its gap of 6.
 */
function observation(set: Typeset): Node {
  const line = box({ h: 18, border: { bottom: { width: 0.6, colour: palette.muted, dash: [1, 1] } } });
  return column(
    [
      space(3),
      row([
        circledIcon('edit', 34),
        space(8),
        flex(
          1,
          box(
            { h: 110, fill: palette.totals, radius: 8, pad: [7, 10, 8, 10] },
            column([set('Observation générale', 9.5, { bold: true }), space(6), line, line, line], {
              cross: 'stretch',
            }),
          ),
        ),
      ]),
    ],
    { cross: 'stretch' },
  );
}
