import { foldSheetText } from './cellText';
import { phaseNumeral, splitRoleFromStepLabel, stepTextOf } from './phases';
import { isModelB, mapsOf, wholeNumber, type LessonSheet, type PartNumeral, type ProcedureRow } from './sheet';

/** Consecutive lines of one part, by their places on the screen. */
export interface SheetPartBlock {
  readonly part: PartNumeral;
  readonly first: number;
  readonly last: number;
  /** The places of the lines that begin a step; the first line always does. */
  readonly titleRows: readonly number[];
}

/** What stands in the title cell of a line: its title, the rest of the step above, or nothing. */
export interface TitleCell {
  readonly continuation: boolean;
  /** The place of the line whose title is shown here. */
  readonly title: number | undefined;
}

interface EditorUndoEntry {
  readonly order: readonly number[];
  readonly titlePositions: ReadonlyMap<number, number>;
  readonly label: string;
  readonly restore: (() => void) | undefined;
}

/**
 * The order of a sheet's lines and the line on which the title of each step stands, with what keeps both within their
 * part. Lines are known by their index in `rows`, which never changes; `order` says which one is shown at each place.
 */
export class SheetEditorModel {
  readonly isPnapas: boolean;
  readonly rows: (ProcedureRow | undefined)[];
  order: readonly number[];
  parts: readonly SheetPartBlock[] = [];
  /** For a line whose title stands on another one: that line. */
  titlePositions: ReadonlyMap<number, number> = new Map();
  readonly initialOrder: readonly number[];
  readonly initialTitlePositions: ReadonlyMap<number, number>;
  #undoStack: readonly EditorUndoEntry[] = [];

  constructor(sheet: LessonSheet) {
    this.isPnapas = isModelB(sheet);
    const lines = mapsOf(sheet['deroulement']);
    this.rows = [];
    for (const [index, row] of lines) this.rows[index] = row;
    this.order = lines.map(([index]) => index);
    this.initialOrder = this.order;
    this.parts = this.#blocks();
    this.titlePositions = this.#placedTitles();
    this.initialTitlePositions = this.titlePositions;
  }

  rowAt = (place: number): ProcedureRow => this.rows[this.order[place] ?? -1] ?? {};
  partAt = (place: number): PartNumeral => phaseNumeral(this.rowAt(place)['phase']);
  /** Who acts in the line of a model B sheet; a line without it is the banner of a step. */
  isActivity = (place: number): boolean => splitRoleFromStepLabel(stepTextOf(this.rowAt(place))).role !== undefined;

  canMoveRow(from: number, to: number): boolean {
    if (from === to || !this.#shows(from) || !this.#shows(to)) return false;
    const now = this.groupKeys(this.order);
    return this.groupKeys(moved(this.order, from, to)).every((key, place) => key === now[place]);
  }

  moveRow(from: number, to: number): boolean {
    if (!this.canMoveRow(from, to)) return false;
    this.pushUndo('Ligne déplacée');
    this.changeOrder(moved(this.order, from, to), this.partAt(from));
    return true;
  }

  /** In the part that changed, every title goes back on its own line. */
  changeOrder(order: readonly number[], part: PartNumeral): void {
    this.order = order;
    this.parts = this.#blocks();
    this.titlePositions = new Map(
      [...this.titlePositions].filter(([row]) => phaseNumeral(this.rows[row]?.['phase']) !== part),
    );
  }

  /** The lines around one among which it may move. */
  groupOf(place: number): number[] {
    const keys = this.groupKeys(this.order);
    let [first, last] = [place, place];
    while (first > 0 && keys[first - 1] === keys[place]) first -= 1;
    while (last < keys.length - 1 && keys[last + 1] === keys[place]) last += 1;
    return Array.from({ length: last - first + 1 }, (_, index) => first + index);
  }

  groupKeys(order: readonly number[]): string[] {
    let [part, step] = ['', ''];
    return order.map((index) => {
      const row = this.rows[index] ?? {};
      const own = phaseNumeral(row['phase']);
      if (!this.isPnapas) return own;
      const label = splitRoleFromStepLabel(stepTextOf(row));
      step = label.step ?? (own === part ? step : '');
      part = own;
      return `${part}|${step}|${label.role === undefined ? 'bandeau' : 'activite'}`;
    });
  }

  titleLayout(): TitleCell[] {
    if (this.isPnapas) return this.order.map((_, place) => ({ continuation: false, title: place }));
    return this.parts.flatMap((block) =>
      Array.from({ length: block.last - block.first + 1 }, (_, offset) => {
        const place = block.first + offset;
        const title = block.titleRows.findLast((row) => this.titlePlace(row) <= place);
        if (title === undefined) return { continuation: place > block.first, title };
        return this.titlePlace(title) === place
          ? { continuation: false, title }
          : { continuation: true, title: undefined };
      }),
    );
  }

  /** Where the title of the line at this place is shown. */
  titlePlace(title: number): number {
    const row = this.titlePositions.get(this.order[title]!);
    const place = row === undefined ? -1 : this.order.indexOf(row);
    return place < 0 ? title : place;
  }

  /** Between which places a title may stand; nothing for a line that begins no step. */
  titleRange(title: number): readonly [number, number] | undefined {
    const block = this.parts.find(({ titleRows }) => titleRows.includes(title));
    if (!block) return undefined;
    const index = block.titleRows.indexOf(title);
    const before = block.titleRows[index - 1];
    const after = block.titleRows[index + 1];
    return [
      before === undefined ? block.first : this.titlePlace(before) + 1,
      after === undefined ? block.last : this.titlePlace(after) - 1,
    ];
  }

  canMoveTitle(title: number, to: number): boolean {
    const range = this.isPnapas ? undefined : this.titleRange(title);
    return range !== undefined && to >= range[0] && to <= range[1] && to !== this.titlePlace(title);
  }

  moveTitle(title: number, to: number): boolean {
    if (!this.canMoveTitle(title, to)) return false;
    this.pushUndo('Intitulé déplacé');
    this.titlePositions = new Map(this.titlePositions).set(this.order[title]!, this.order[to]!);
    return true;
  }

  canSwapTitles(one: number, other: number): boolean {
    const together = ({ titleRows }: SheetPartBlock) => titleRows.includes(one) && titleRows.includes(other);
    return !this.isPnapas && one !== other && this.parts.some(together);
  }

  pushUndo(label: string, restore?: () => void): void {
    this.#undoStack = [...this.#undoStack, { order: this.order, titlePositions: this.titlePositions, label, restore }];
  }

  /** What would be undone; nothing where there is nothing to undo. */
  get undoLabel(): string | undefined {
    return this.#undoStack.at(-1)?.label;
  }

  undo(): boolean {
    const last = this.#undoStack.at(-1);
    if (!last) return false;
    this.#undoStack = this.#undoStack.slice(0, -1);
    last.restore?.();
    this.order = last.order;
    this.parts = this.#blocks();
    this.titlePositions = last.titlePositions;
    return true;
  }

  /** A title that may not stand where `starts` says stays on its own line. */
  arrange(order: readonly number[], starts: ReadonlyMap<number, number>): void {
    this.order = arranged(order, this.order, this.groupKeys(this.order));
    this.parts = this.#blocks();
    for (const [head, start] of starts) this.moveTitle(this.order.indexOf(head), this.order.indexOf(start));
    this.#undoStack = [];
  }

  #shows = (place: number): boolean => Number.isInteger(place) && place >= 0 && place < this.order.length;

  #blocks(): SheetPartBlock[] {
    const blocks: { part: PartNumeral; first: number; last: number; titleRows: number[] }[] = [];
    let step = '';
    this.order.forEach((index, place) => {
      const row = this.rows[index] ?? {};
      const part = phaseNumeral(row['phase']);
      const title = foldSheetText(this.#stepTitle(row));
      const block = blocks.at(-1);
      if (block?.part !== part) blocks.push({ part, first: place, last: place, titleRows: [place] });
      else {
        block.last = place;
        if (!title || title === step) return;
        block.titleRows.push(place);
      }
      step = title;
    });
    return blocks;
  }

  #stepTitle(row: ProcedureRow): string {
    const text = stepTextOf(row);
    return this.isPnapas ? (splitRoleFromStepLabel(text).step ?? '') : text;
  }

  /** Where the sheet itself says that a step begins on another line than the one that names it. */
  #placedTitles(): Map<number, number> {
    const titles = new Map<number, number>();
    for (const { first, last, titleRows } of this.isPnapas ? [] : this.parts) {
      let free = first;
      const startOf = (place: number) => this.order.indexOf(wholeNumber(this.rowAt(place)['debut_sous_etape']) ?? -1);
      // A title may stand on the line of the next one, where that has moved on too
      const starts = titleRows.map((place) => (startOf(place) < 0 ? place : startOf(place)));
      const inTurn = starts.every((start, index) => start <= last && start > (starts[index - 1] ?? first - 1));
      titleRows.forEach((place, index) => {
        const end = ((inTurn ? starts : titleRows)[index + 1] ?? last + 1) - 1;
        const { decalage_libelle } = this.rowAt(place);
        const start = startOf(place);
        const shift = wholeNumber(decalage_libelle) ?? 0;
        const shown = start >= free && start <= end ? start : Math.min(place + shift, end);
        if (shown !== place) titles.set(this.order[place]!, this.order[shown]!);
        free = shown + 1;
      });
    }
    return titles;
  }
}

/**
 * Every line once, as `wanted` has them, each among those of its own key. One that `wanted` does not know stays behind the
 * line above it: another phone has added it there.
 */
export function arranged(wanted: readonly number[], lines: readonly number[], keys: readonly string[]): number[] {
  const groups = new Map(keys.map((key): [string, number[]] => [key, []]));
  const groupOf = (line: number): number[] => groups.get(keys[lines.indexOf(line)] ?? '') ?? [];
  for (const line of new Set(wanted)) groupOf(line).push(line);
  const last = new Map<number[], number>();
  for (const line of lines) {
    const group = groupOf(line);
    if (!group.includes(line)) group.splice(group.indexOf(last.get(group) ?? -1) + 1, 0, line);
    last.set(group, line);
  }
  return keys.map((key) => groups.get(key)!.shift()!);
}

function moved<T>(list: readonly T[], from: number, to: number): T[] {
  const rest = list.toSpliced(from, 1);
  return rest.toSpliced(to, 0, list[from]!);
}
