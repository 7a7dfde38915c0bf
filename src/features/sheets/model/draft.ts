import { Listeners } from '../../../core/listeners';
import { drawBelow, type Random } from '../../../core/random';
import { addedRow } from './applyCorrections';
import { initialCells, type CellKey } from './cells';
import {
  buildSheetCorrections,
  firstAddedRank,
  mostAddedRows,
  type AddedRow,
  type SheetCorrections,
} from './corrections';
import { nameOf } from './disputes';
import { SheetEditorModel } from './editorModel';
import { rankOf, rowFields, type LessonSheet, type PartNumeral, type RowField } from './sheet';

/** A sheet under correction: its texts, its lines and what of it is already saved. */
export class SheetDraft {
  readonly session: string | undefined;
  readonly model: SheetEditorModel;
  readonly #initialTexts: Map<CellKey, string>;
  readonly #texts: Map<CellKey, string>;
  /** Every line that was added here, by its rank: the order of the lines tells which of them are still there. */
  readonly #addedRows = new Map<number, AddedRow>();
  /** As far as is known, what stands where the sheet is kept. */
  readonly #known: Map<CellKey, string>;
  /** The texts as they were last sent: those of deleted lines are not. */
  #inFlight: ReadonlyMap<CellKey, string> = new Map();
  /** Sent, and perhaps arrived without an answer. */
  readonly #unsure = new Map<CellKey, string[]>();
  /** Told again with each saving: what was sent once is not taken back by silence. */
  readonly #sent = new Set<CellKey>();
  /** The added lines among it, by their rank. */
  readonly #sentRows = new Set<number>();
  /** Lines that are deleted in what is kept, unless it is told that they stand there again. */
  #keptDeletions: readonly number[] = [];
  #ranksWereSent = false;
  #orderWasSent = false;
  #startsWereSent = false;
  readonly #listeners = new Listeners();
  #version = 0;
  #structure = 0;

  /** `startsAnew`: the teacher went back to this sheet, and what was corrected before ends. */
  constructor(
    readonly sheet: LessonSheet,
    private readonly random: Random,
    private startsAnew = false,
  ) {
    const cells = initialCells(sheet);
    this.session = cells.session;
    this.#initialTexts = new Map(cells.texts);
    this.#texts = new Map(cells.texts);
    this.#known = new Map(cells.texts);
    this.model = new SheetEditorModel(sheet);
  }

  subscribe = this.#listeners.add;
  /** Another number after each change. */
  version = (): number => this.#version;
  /** Another number once lines or titles have changed their place, or the whole sheet went back. */
  structure = (): number => this.#structure;

  /** Nothing where the sheet has no such cell. */
  text = (key: CellKey): string | undefined => this.#texts.get(key);
  initialText = (key: CellKey): string => this.#initialTexts.get(key) ?? '';
  keys = (): CellKey[] => [...this.#texts.keys()];
  /** The key of a cell of the line at this place, where it has one. */
  cellAt(place: number, field: RowField): CellKey | undefined {
    const key = `der.${this.model.order[place]}.${field}`;
    return this.#texts.has(key) ? key : undefined;
  }

  edit(key: CellKey, text: string): void {
    if (!this.#texts.has(key) || this.#texts.get(key) === text) return;
    this.#texts.set(key, text);
    this.#tell();
  }

  moveRow = (from: number, to: number): boolean => this.#telling(this.model.moveRow(from, to));
  moveTitle = (title: number, to: number): boolean => this.#telling(this.model.moveTitle(title, to));

  swapTitles(one: number, other: number): boolean {
    const keys = [this.cellAt(one, 'libelle_etape'), this.cellAt(other, 'libelle_etape')] as const;
    if (!this.model.canSwapTitles(one, other) || !keys[0] || !keys[1]) return false;
    const swap = () => {
      const text = this.#texts.get(keys[0]!)!;
      this.#texts.set(keys[0]!, this.#texts.get(keys[1]!)!);
      this.#texts.set(keys[1]!, text);
    };
    this.model.pushUndo('Intitulés échangés', swap);
    swap();
    return this.#telling(true);
  }

  canDeleteRow(place: number): boolean {
    const { order, isPnapas } = this.model;
    return place in order && order.length >= 2 && (!isPnapas || this.model.isActivity(place));
  }

  deleteRow(place: number): boolean {
    if (!this.canDeleteRow(place)) return false;
    this.model.pushUndo('Ligne supprimée');
    return this.#reorder(this.model.order.toSpliced(place, 1), this.model.partAt(place));
  }

  canAddAfter(place: number): boolean {
    const { order, isPnapas } = this.model;
    const added = order.filter((_, at) => this.#rankAt(at) >= firstAddedRank).length;
    return place in order && added < mostAddedRows && (!isPnapas || this.model.isActivity(place));
  }

  /**
   * The new line stands at the place below; a copy keeps every text as it is now, another one only its titles. The
   * situation, which one line holds for the whole lesson, would be told twice. `rank` is that of a line added earlier.
   */
  addRowAfter(place: number, copy: boolean, rank = this.#newRank()): boolean {
    if (!this.canAddAfter(place)) return false;
    const { rows, order } = this.model;
    this.model.pushUndo(copy ? 'Ligne dupliquée' : 'Ligne ajoutée');
    this.#addedRows.set(rank, { source: this.#rankAt(place), copie: copy });
    const row = rows.push(addedRow(this.model.rowAt(place), rank, copy)) - 1;
    for (const field of rowFields) {
      const source = this.cellAt(place, field);
      if (!source) continue;
      const keeps = field.startsWith('libelle') || (copy && field !== 'situation');
      const text = keeps ? this.#texts.get(source)! : '';
      this.#initialTexts.set(`der.${row}.${field}`, text);
      this.#texts.set(`der.${row}.${field}`, text);
    }
    return this.#reorder(order.toSpliced(place + 1, 0, row), this.model.partAt(place));
  }

  /** An order and the lines on which titles stand, as they were left; nothing of it can be undone. */
  arrange(order: readonly number[], starts: ReadonlyMap<number, number>): void {
    this.model.arrange(order, starts);
    this.#changed();
  }

  undo = (): boolean => this.#telling(this.model.undo());

  /** All that differs from the sheet as it was opened. */
  corrections = (): SheetCorrections =>
    this.#correctionsOf((key, isAdded) => isAdded || this.#sent.has(key) || this.#differs(key, this.#initialTexts));

  /** What is not known to be kept yet, with the texts that it replaces. */
  news(): SheetCorrections {
    const before = this.startsAnew ? this.#initialTexts : this.#known;
    const news = this.#correctionsOf((key) => this.#unsure.has(key) || this.#differs(key, before));
    // of the header's lists some are told with another one that was corrected
    const isTold = (key: CellKey) => key.startsWith('en_tete.') && Object.hasOwn(news.en_tete ?? {}, key.slice(8));
    const replaced = [...this.#known].filter(([key]) => isTold(key) || this.isOwn(key));
    if (replaced.length > 0 || this.startsAnew) news.remplace = Object.fromEntries(replaced.map(([key, text]) => [this.#nameOf(key), text])); // prettier-ignore
    return news;
  }

  /** What stood there, by the names of the cells, when what differs now was typed. */
  knew(before: ReadonlyMap<string, string>): void {
    for (const key of this.keys()) {
      const text = before.get(this.#nameOf(key));
      const isShown = !this.#differs(key, this.#initialTexts);
      // What the sheet shows has arrived, though its answer may have been lost.
      if (text !== undefined && (!isShown || this.startsAnew)) this.#known.set(key, text);
      // What is kept by now may be neither, or this one, which may be on its way.
      if (!isShown) this.#unsure.set(key, [this.#texts.get(key)!]);
    }
  }
  known = (): ReadonlyMap<string, string> => new Map([...this.#known].map(([key, text]) => [this.#nameOf(key), text]));

  /** The cell that is called so, where it is shown. */
  cellNamed = (name: string): CellKey | undefined => this.keys().find((key) => this.#nameOf(key) === name);
  /** Whether it was corrected here, and is not known to be kept yet. */
  isOwn = (cell: CellKey): boolean => this.#unsure.has(cell) || this.#differs(cell, this.#known);
  /** Whether it was written here, in a saving whose answer was lost. */
  hasSent = (cell: CellKey, text: string): boolean => this.#unsure.get(cell)?.includes(text) ?? false;

  /** Another text stands there by now, which the next saving replaces, or which is taken. */
  settle(cell: CellKey, there: string, takes: boolean): void {
    this.#known.set(cell, there);
    this.#unsure.delete(cell);
    if (takes) this.#texts.set(cell, there);
    this.#tell();
  }

  #differs = (key: CellKey, from: ReadonlyMap<CellKey, string>): boolean => this.#texts.get(key) !== from.get(key);
  #nameOf = (key: CellKey): string => nameOf(key, (row) => rankOf(this.model.rows[Number(row)] ?? {}, Number(row)));

  #correctionsOf(isTold: (key: CellKey, isAdded: boolean) => boolean): SheetCorrections {
    const shown = new Set(this.model.order.map((_, place) => this.#rankAt(place)));
    const changed = this.keys().filter((key) => {
      const rank = this.#addedRowOf(key);
      return (rank === undefined || shown.has(rank)) && isTold(key, rank !== undefined);
    });
    const opened = this.model.initialOrder.map((row) => rankOf(this.model.rows[row] ?? {}, row));
    const deletedRows = [...opened, ...this.#sentRows].filter((rank) => !shown.has(rank));
    const shownAgain = this.#keptDeletions.filter((rank) => shown.has(rank));
    return buildSheetCorrections({
      sheet: this.sheet,
      session: this.session,
      model: this.model,
      texts: this.#texts,
      changed: new Set(changed),
      addedRows: this.#addedAmong(shown),
      deletedRows: new Set(deletedRows),
      forKept: {
        ...(this.startsAnew && { depuis_origine: true }),
        ...(shownAgain.length > 0 && { lignes_retablies: shownAgain }),
      },
      ranksWereSent: this.#ranksWereSent,
      orderWasSent: this.#orderWasSent,
      startsWereSent: this.#startsWereSent,
    });
  }

  /** These corrections may be kept elsewhere now: from here on their cells and their order are always told. */
  markSent(sent: SheetCorrections): void {
    const shown = new Set(this.model.order.map(String));
    const isTold = (key: CellKey) => !key.startsWith('der.') || shown.has(key.split('.')[1]!);
    this.#inFlight = new Map([...this.#texts].filter(([key]) => isTold(key)));
    for (const [key, text] of this.#inFlight)
      if (this.#differs(key, this.#known)) this.#unsure.set(key, [...(this.#unsure.get(key) ?? []), text]);
    for (const key of this.keys())
      if (this.#texts.get(key) !== this.#initialTexts.get(key) && this.#addedRowOf(key) === undefined)
        this.#sent.add(key);
    for (const rank of Object.keys(sent.lignes_ajoutees ?? {})) this.#sentRows.add(Number(rank));
    if (sent.cles_deroulement) this.#ranksWereSent = true;
    if (sent.ordre_deroulement) this.#orderWasSent = true;
    const lines = Object.values(sent.deroulement ?? {});
    if (sent.debuts_sous_etapes || lines.some((line) => 'debut_sous_etape' in line)) this.#startsWereSent = true;
    this.#keptDeletions = [...new Set([...this.#keptDeletions, ...(sent.lignes_supprimees ?? [])])];
  }

  /** They are kept for sure: what was said of earlier ones is not said again, for others may have changed them since. */
  markKept({ lignes_supprimees = [] }: SheetCorrections): void {
    this.startsAnew = false;
    for (const [key, text] of this.#inFlight) {
      this.#known.set(key, text);
      this.#unsure.delete(key);
    }
    this.#keptDeletions = lignes_supprimees;
    this.#tell();
  }

  /** Another phone may add a line to the same sheet: neither may take the number of the other. */
  #newRank(): number {
    const last = Math.max(firstAddedRank, ...this.model.rows.map((row, index) => rankOf(row ?? {}, index)));
    return last + 1 + drawBelow(this.random, 1_000_000_000);
  }

  /** The added lines that are shown. Where the line that one was added to is gone, that one's own stands for it. */
  #addedAmong(shown: ReadonlySet<number>): ReadonlyMap<number, AddedRow> {
    const isGone = (rank: number) => this.#addedRows.has(rank) && !shown.has(rank);
    const standing = (rank: number): number => (isGone(rank) ? standing(this.#addedRows.get(rank)!.source) : rank);
    return new Map(
      [...this.#addedRows]
        .filter(([rank]) => shown.has(rank))
        .map(([rank, { source, copie }]) => [rank, { source: standing(source), copie }]),
    );
  }

  #rankAt = (place: number): number => rankOf(this.model.rowAt(place), this.model.order[place] ?? -1);

  /** The rank of the line that was added here and has this cell. */
  #addedRowOf(key: CellKey): number | undefined {
    const [table, index] = key.split('.');
    const row = Number(index);
    const generated = table !== 'der' || row < this.#generatedRows;
    return generated ? undefined : rankOf(this.model.rows[row] ?? {}, row);
  }

  get #generatedRows(): number {
    return Array.isArray(this.sheet['deroulement']) ? this.sheet['deroulement'].length : 0;
  }

  #reorder(order: readonly number[], part: PartNumeral): boolean {
    this.model.changeOrder(order, part);
    return this.#telling(true);
  }

  #telling(changed: boolean): boolean {
    if (changed) this.#changed();
    return changed;
  }

  #changed(): void {
    this.#structure += 1;
    this.#tell();
  }

  #tell(): void {
    this.#version += 1;
    this.#listeners.tell();
  }
}
