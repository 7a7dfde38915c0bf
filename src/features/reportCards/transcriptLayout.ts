/*
 * Sets a pupil's school year on one PDF page per pupil, for a whole class or a single one. The
 * texts come ready from transcriptTexts; the builders below turn them into nodes, and laidOut
 * gives each block the height by which the page is judged. Control runs from page through fitting
 * to atLevel, which builds the whole content again at each tighter level until it fits above the
 * signatures. Head, background and signatures depend on no pupil, so they are kept in the closure
 * of transcriptPages and used again from page to page.
 */
import { onceForEach } from '../../core/onceForEach';
import { box, column, flex, row, space, table, type Layout, type Node } from '../../documents/pdf';
import { circledIcon, schoolHeaderBlock, titleStamp } from './frame/headerBlocks';
import { palette } from './frame/palette';
import { labelled, pdfPanel } from './frame/panels';
import { pdfSignatureSection } from './frame/signatures';
import {
  transcriptPageTemplate,
  laidOut,
  onEveryPage,
  pageRoom,
  marksNotice,
  transcriptPageBackground,
  type Laid,
} from './frame/transcriptPage';
import type { Typeset } from './frame/typesetting';
import { birthDateText, fullNameOf, genderText, orDash } from './pupilIdentity';
import type { ResultsHead } from './resultsHead';
import { transcriptTexts, type TranscriptTexts } from './transcriptData';
import type { TranscriptDocument } from './documentData';

/** How tightly a page is set, from 0 to 3. */
export type Density = 0 | 1 | 2 | 3;
/**
 * Level and density part ways from ten subjects on: the table is then set tighter while the head
 * keeps its full size.
 */
interface Sizes {
  /** What the caller asks for; the head follows it. */
  level: Density;
  /** That, or more where there are many subjects. */
  density: Density;
  /** Vertical spaces are multiplied by it. */
  air: number;
  /**
   * Letter size in the marks table; the months' table takes 0.6 less.
   */
  text: number;
}

/**
 * One pupil without the head, which transcriptPages receives once for the class.
 */
type Card = Omit<TranscriptDocument, 'head'>;

/**
 * Sets the pages of a class. Each takes the loosest setting that holds on it, from `level` on; what is left goes to those
 * who sign. What all pages share is laid out once.
 */
export function transcriptPages(set: Typeset, head: ResultsHead) {
  // Whatever changes a shared block must be part of its key, as the level and the room are below;
  // otherwise a page would get the block made for another setting.
  const shared = onceForEach<Laid>();
  const once = (key: string, make: () => Node): Laid => shared(key, () => onEveryPage(make()));
  // The background is fitted to the height of the school's header block, which no level changes,
  // so one serves every page.
  const waves = transcriptPageBackground(laidOut(schoolHeaderBlock(set, head)).h);
  const signatures = (room: number) => once(`signatures ${room}`, () => pdfSignatureSection(set, head, room));

  // Builds everything at one level and tells how much height is left. A negative `left` means that
  // the page does not hold at this level.
  const atLevel = (card: Card, texts: TranscriptTexts, level: Density) => {
    const sizes = sizesOf(level, texts.subjects.length);
    const content = [
      once(`top ${level}`, () => pageHead(set, head, level)),
      laidOut(pupilContent(set, { head, ...card }, texts, sizes)),
    ];
    // Room to sign also gives way, from 40 at level 0 to 28 at level 3.
    const room = [40, 36, 32, 28][level]!;
    // What remains for the appreciation once the signatures, the head and the pupil's tables are
    // taken off. It can already be negative here.
    const free = content.reduce((left, { h }) => left - h, pageRoom - signatures(room).h);
    // Starts between 10.5 at density 0 and 9 at density 3. At level 3 the loop below can thus go
    // from 9 down to 7 in eight steps of 0.25, laying the text out anew each time.
    let size = 10.5 - 0.5 * sizes.density;
    let said = laidOut(appreciation(set, texts, sizes, size));
    // Every line of it is printed. Its letters get smaller only where the page can't be set more tightly.
    while (level === 3 && said.h > free && size > smallestLetters)
      said = laidOut(appreciation(set, texts, sizes, (size -= 0.25)));
    return { level, content: [...content, said], room, left: free - said.h };
  };
  // The texts do not depend on the level, so they are made once, before the levels are tried.
  const fitting = (card: Card, from: Density) => {
    const texts = transcriptTexts({ head, ...card });
    // The loop has no condition of its own: level 3 ends it, and its page is returned even when
    // `left` is still negative.
    for (let level = from; ; level++) {
      const page = atLevel(card, texts, level);
      if (page.left >= 0 || level === 3) return page;
    }
  };
  // levelOf tells the level a card needs when tried from the loosest. page takes a level to start
  // from, so several pages can be given the same look, but it still goes tighter for a card that
  // does not fit.
  return {
    levelOf: (card: Card): Density => fitting(card, 0).level,
    page(card: Card, level: Density = 0): Layout {
      const { content, room, left } = fitting(card, level);
      // For each full 12 left over, the signatures get 4 more, up to 16: 30 left gives 8, and 48
      // or more gives 16. An overfull page gives 0. Going by steps also keeps the distinct
      // signature blocks few, so that pages can share them.
      const more = Math.min(16, Math.max(0, Math.floor(left / 12) * 4));
      return transcriptPageTemplate({ content, closing: signatures(room + more), waves });
    },
  };
}

/** Of the appreciation. */
const smallestLetters = 7;

/**
 * Twelve subjects at level 0 give density 1, hence air 0.9 and text 9.8. With 13 subjects or more,
 * levels 0 to 2 all have density 2 and differ only in the head, the person icon and the room to
 * sign.
 */
function sizesOf(level: Density, subjects: number): Sizes {
  const density = Math.max(level, subjects < 10 ? 0 : subjects < 13 ? 1 : 2) as Density;
  return { level, density, air: [1.7, 0.9, 0.4, 0.1][density]!, text: [10.5, 9.8, 9, 8.2][density]! };
}

/**
 * From 12.2 at density 0 down to 2.6 at density 3.
 */
const gapOf = ({ air }: Sizes) => space(2 + 6 * air);

/**
 * Takes the level and not the density, since the number of subjects differs by pupil and this
 * block is shared by all pages of a level. The title goes from 22 to 16.
 */
function pageHead(set: Typeset, head: ResultsHead, level: Density): Node {
  const air = space(12 * [1, 0.7, 0.45, 0.3][level]!);
  return column(
    [
      schoolHeaderBlock(set, head),
      air,
      titleStamp(set, 'RELEVÉ DE NOTES', `Classe de ${head.className}`, 22 - 2 * level),
      air,
      ...marksNotice(set, head.notice),
    ],
    { cross: 'stretch' },
  );
}

/**
 * The part of the page that is the pupil's own, except the appreciation, which atLevel sets apart
 * because its letters may shrink alone. Optional parts bring their own space, so nothing is left
 * blank without them.
 */
function pupilContent(set: Typeset, data: TranscriptDocument, texts: TranscriptTexts, sizes: Sizes): Node {
  const gap = gapOf(sizes);
  return column(
    [
      identityPanel(set, data, sizes),
      gap,
      marksTable(set, texts, data.head.base, sizes),
      gap,
      summaryPanel(set, texts, sizes),
      ...(texts.incomplete ? [space(2), set(texts.incomplete, 8.5, { italic: true, colour: palette.muted })] : []),
      ...(texts.months.length > 0 ? [gap, ...monthsTable(set, texts, sizes)] : []),
      gap,
    ],
    { cross: 'stretch' },
  );
}

/**
 * The icon follows the level, while the spaces follow the density through `air`.
 */
function identityPanel(set: Typeset, { head, pupil }: TranscriptDocument, { level, air }: Sizes): Node {
  const lines = (...all: Node[]) => column(all, { cross: 'stretch', gap: 1 + air });
  return pdfPanel(
    4 + 2 * air,
    row(
      [
        circledIcon('person', 46 - 4 * level),
        space(12),
        flex(
          5,
          lines(
            labelled(set, 'Élève', fullNameOf(pupil), { size: 11.5, bold: true }),
            labelled(set, 'Genre', genderText(pupil)),
            labelled(set, 'Matricule', orDash(pupil.matricule)),
          ),
        ),
        space(12),
        flex(
          3,
          lines(
            labelled(set, 'Classe', head.className),
            labelled(set, 'Niveau', head.level),
            labelled(set, 'Né(e) le', birthDateText(pupil.date_naissance)),
          ),
        ),
      ],
      { cross: 'center' },
    ),
  );
}

const thin = { width: 0.5, colour: palette.line };
const edge = { width: 0.7, colour: palette.line };
const tableLines = { inner: thin, outer: edge, top: null };

/** `Examen blanc 1` is divided before `blanc`. */
const withoutLoneNumber = (title: string) => title.replace(/ (?=\d+$)/, '\u00A0');

/**
 * A long evaluation name may take two lines and then smaller letters, as its column is narrow when
 * there are many.
 */
const headerCell = (set: Typeset, content: string) =>
  box(
    { pad: [3.5, 6], align: [0, 0] },
    set(content, 9.5, { bold: true, colour: palette.white, align: 'center', wrap: true, maxLines: 2, shrink: true }),
  );

/**
 * Each row has one cell for the name and one for each evaluation, because marks, averages and
 * ranks were all made from the same list.
 */
function marksTable(set: Typeset, texts: TranscriptTexts, base: number, { air, text: size }: Sizes): Node {
  const pad = [1 + 2.2 * air, 6] as const;
  const subject = (name: string, bold = false) => box({ pad, align: [-1, 0] }, set(name, size, { bold }));
  const value = (content: string, bold = false) => box({ pad, align: [0, 0] }, set(content, size, { bold }));
  const closing = (name: string, values: readonly string[]) => ({
    fill: palette.highlight,
    cells: [subject(name, true), ...values.map((content) => value(content, true))],
  });
  // The subjects' column is fixed and the evaluations share the rest equally. Without evaluations,
  // the single column takes the full width.
  return table({
    columns: texts.evaluations.length > 0 ? [175.75, ...texts.evaluations.map(() => ({ flex: 1 }))] : [{ flex: 1 }],
    lines: tableLines,
    header: {
      fill: palette.green,
      cells: ['Matière (barème)', ...texts.evaluations.map(withoutLoneNumber)].map((title) => headerCell(set, title)),
    },
    rows: [
      ...texts.subjects.map(({ name, marks }) => ({ cells: [subject(name), ...marks.map((mark) => value(mark))] })),
      closing(`Moyenne (/${base})`, texts.averages),
      closing('Rang', texts.ranks),
    ],
  });
}

/**
 * Relies on the order of the four summary lines: the first two go to the left half, and the
 * general average and the yearly rank go to the right, larger and in green.
 */
function summaryPanel(set: Typeset, { summary }: TranscriptTexts, { density, air }: Sizes): Node {
  const line = ([label, value]: readonly [string, string], main: boolean) =>
    row([
      flex(1, set(label, 9.8, { colour: palette.deepGreen, bold: main })),
      space(6),
      set(value, main ? 12 : 10.5, { bold: true, ...(main && { colour: palette.green }) }),
    ], { cross: 'center' }); // prettier-ignore
  const half = (from: number, main: boolean) =>
    flex(
      1,
      column(summary.slice(from, from + 2).map((one) => line(one, main)), { cross: 'stretch', gap: 2 * air }), // prettier-ignore
    );
  return pdfPanel(
    3 + 2 * air,
    row([circledIcon('bar_chart', 42 - 6 * density), space(12), half(0, false), space(24), half(2, true)], {
      cross: 'center',
    }),
  );
}

/**
 * Returns a list, not one node, so that pupilContent can spread it among its own blocks. Each
 * month is a tuple of four texts, hence four equal columns.
 */
function monthsTable(set: Typeset, { months }: TranscriptTexts, { air, text: size }: Sizes): Node[] {
  const cell = (content: string) => box({ pad: [0.5 + 1.2 * air, 6], align: [0, 0] }, set(content, size - 0.6));
  return [
    row(
      [
        set('Compositions mensuelles', 10.5, { bold: true, colour: palette.deepGreen }),
        space(8),
        set('(ne comptent pas dans la moyenne générale)', 8.5, { colour: palette.muted }),
      ],
      { cross: 'center' },
    ),
    space(3),
    table({
      columns: [{ flex: 1 }, { flex: 1 }, { flex: 1 }, { flex: 1 }],
      lines: { inner: thin, outer: edge },
      rows: months.map((month, index) => ({
        cells: month.map(cell),
        ...(index % 2 === 0 && { fill: palette.panel }),
      })),
    }),
  ];
}

/**
 * The letter size is given apart from `sizes`, as atLevel lowers it alone. Without a text, a blank
 * space of 14 stands in place of the frame.
 */
function appreciation(set: Typeset, texts: TranscriptTexts, sizes: Sizes, size: number): Node {
  const said = row([
    circledIcon('chat', 28),
    space(10),
    flex(
      1,
      column(
        [
          set('Appréciation générale', 10.5, { bold: true, colour: palette.deepGreen }),
          space(4),
          texts.appreciation
            ? box({ border: edge, radius: 6, pad: [4, 8] }, set(texts.appreciation, size, { wrap: true }))
            : space(14),
        ],
        { cross: 'stretch' },
      ),
    ),
  ]);
  // The gap belongs to the measured height, so the signatures never touch the text on a page that
  // fits.
  return column([said, gapOf(sizes)], { cross: 'stretch' });
}
