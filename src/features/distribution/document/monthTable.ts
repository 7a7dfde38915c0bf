/*
 * Builds the table of a printed month: a header of week ranges, then one row per discipline with a
 * cell for each week. The constructor settles what holds for the whole table, such as the padding
 * unit and whether most cells are blank, and the cell builders read it from there. Reading `node`
 * starts the work. A week cell is then parsed line by line, given dotted lines to write on, or
 * left blank. Sizes and paddings follow the look's scale, so that one number resizes the table.
 */
import { isPreparatoryLevel } from '../../../core/levels';
import { box, column, table, text, type Node, type Span } from '../../../documents/pdf';
import type { PdfFontSet } from '../../../documents/pdf/fonts';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import {
  emptyCell,
  namedLine,
  weekRangeLabel,
  type MonthlyDistributionModel,
  type DistributionRow,
} from './printedMonth';

export interface Look {
  /** Of every letter and distance. */
  readonly scale: number;
  /** With less room above and below the texts. */
  readonly compact: boolean;
}

/** A row for each discipline, a column for each week. */
export class MonthTable {
  private readonly preparatory: boolean;
  /** So little is planned that the page is a form to fill in by hand. */
  private readonly mostlyEmpty: boolean;
  private readonly lineHeight: number;
  private readonly vertical: number;

  constructor(
    private readonly document: MonthlyDistributionModel,
    private readonly fonts: PdfFontSet,
    private readonly look: Look,
  ) {
    this.preparatory = isPreparatoryLevel(document.level);
    const cells = document.rows.flatMap(({ texts }) => texts);
    // Blank cells must outnumber the filled ones: of 10 cells, 4 filled give 8 < 10 and count as
    // mostly empty, 5 filled give 10 and do not. A table without cells needs its own test, since 0
    // < 0 is false.
    this.mostlyEmpty = cells.length === 0 || cells.filter((content) => content.trim()).length * 2 < cells.length;
    this.lineHeight = look.compact ? 1.1 : 1.2;
    // Unit of the paddings above and below a text: at scale 1, a padding of 5 stays 5, or becomes
    // 2.25 when compact.
    this.vertical = look.scale * (look.compact ? 0.45 : 1);
  }

  /**
   * Built anew at each reading. Cells meet their columns by position alone, so the `texts` of a
   * row must follow the order of `weeks`, one for each.
   */
  get node(): Node {
    const { weeks, rows } = this.document;
    const line = { width: 0.7, colour: '#7FA398' };
    return table({
      columns: ['content', ...weeks.map(() => ({ flex: 1 }))],
      lines: { outer: line, inner: line },
      header: {
        fill: '#0F3B35',
        cells: ['DISCIPLINES', ...weeks.map(weekRangeLabel)].map((title) => this.pdfColumnHeaderCell(title)),
      },
      rows: rows.map((own) => ({
        cells: [this.discipline(own), ...own.texts.map((content) => this.pdfWeekCell(own.key, content))],
      })),
    });
  }

  private pdfColumnHeaderCell(content: string): Node {
    const { scale: x } = this.look;
    const style = { face: this.fonts.bold, size: 9.2 * x, colour: '#FFFFFF' };
    return box(
      { pad: [6 * this.vertical, 5 * x], align: [0, 0] },
      text(content, style, { align: 'center', wrap: true, lineHeight: this.lineHeight }),
    );
  }

  private discipline({ lines }: DistributionRow): Node {
    const { scale: x } = this.look;
    const style = { face: this.fonts.bold, size: (this.preparatory ? 9.6 : 8.8) * x, colour: '#072E28' };
    return box(
      { fill: '#B3D9C6', align: [-1, 0], pad: [5 * this.vertical, 6 * x + 1, 5 * this.vertical, 6 * x] },
      column(lines.map((line) => text(line, style, { lineHeight: this.lineHeight }))),
    );
  }

  /**
   * A planned cell is white with its text. A blank one is white with lines to write on if the
   * table is mostly empty, else tinted with nothing in it.
   */
  private pdfWeekCell(key: string, content: string): Node {
    const { scale: x, compact } = this.look;
    const planned = content.trim() !== '';
    return box(
      {
        fill: planned || this.mostlyEmpty ? '#FFFFFF' : '#E6F1EC',
        pad: [5 * this.vertical, (compact ? 4 : 6) * x],
        align: [-1, 1],
      },
      column(planned ? this.pdfWeekCellContent(content) : this.mostlyEmpty ? this.toFillIn(key) : [], {
        cross: 'stretch',
      }),
    );
  }

  private pdfWeekCellContent(content: string): Node[] {
    // Trimming has to come first: the tests below for a dash, a name or a reference all look at
    // the very start of the line.
    const lines = content.split('\n').map((line) => line.trim()).filter(Boolean); // prettier-ignore
    // A dash tells one lesson from the next: a single one needs none.
    const single = lines.filter((line) => line.startsWith('- ')).length === 1;
    return lines.map((line) => {
      // `Gram : Les noms` gives `start` = `Gram : `, 7 characters, and `name` = `Gram`. What
      // follows those 7 is set as plain text, and the colon is written again between them so that
      // it is not underlined.
      const [start, name] = namedLine.exec(line) ?? [];
      if (start && name)
        return this.paragraph([this.name(name), { text: ' : ' }, { text: breakable(line.slice(start.length)) }]);
      // The space after `p.` counts: `LM p. 12` is set as a reference, `LM p.12` as an ordinary
      // paragraph.
      if (/^(LE|LM|MCQ|CA|CE)\s+p\.\s/.test(line)) return this.reference(line);
      return this.paragraph([{ text: breakable(single ? line.replace(/^- /, '').trim() : line) }]);
    });
  }

  private toFillIn(key: string): Node[] {
    const { scale: x } = this.look;
    const dots = { width: 0.6, colour: '#4F5F55', dash: [1, 1] } as const;
    // Each line is an empty box with only its lower border drawn, 1.5 times as high as the 9.3
    // text of `paragraph`: 13.95 at scale 1.
    const lines = (count: number) =>
      Array.from({ length: count }, () => box({ w: 'fill', h: 9.3 * 1.5 * x, border: { bottom: dots } }));
    // Preparatory levels get the same count whatever the discipline, and one line less from the
    // tenth row on.
    if (this.preparatory) return lines(this.document.rows.length <= 9 ? 5 : 4);
    const empty = emptyCell(this.document.level, key);
    if (empty.names.length === 0) return lines(empty.lines);
    // Two names with 2 lines each give 6 nodes. The spread keeps the bold, underlined face of
    // `name` but replaces its colour, so Gram and Conj do not stand out here.
    return empty.names.flatMap((name) => [
      this.paragraph([{ ...this.name(name), text: `${name} :`, colour: '#2D6B4F' }]),
      ...lines(empty.lines),
    ]);
  }

  private name(name: string): Span {
    const colour = name === 'Gram' || name === 'Conj' ? '#8A6A1F' : '#2D6B4F';
    return { text: name, face: this.fonts.bold, underline: true, colour };
  }

  private paragraph(spans: readonly Span[]): Node {
    const style = { face: this.fonts.regular, size: 9.3 * this.look.scale, colour: '#111111' };
    return text(spans, style, { wrap: true, lineHeight: this.lineHeight });
  }

  private reference(line: string): Node {
    const style = { face: this.fonts.italic, size: 8.6 * this.look.scale, colour: '#2F4A45' };
    return box({ pad: [1.5 * this.vertical, 0, 0, 0] }, text(line, style, { wrap: true, lineHeight: this.lineHeight }));
  }
}

/** A line may end after a stroke or a hyphen too, but a suffix such as « -eur » keeps its own. */
const breakable = (content: string): string => frenchSpaces(content).replace(/(?<=\S)[/-]+/g, '$&\u200B');
