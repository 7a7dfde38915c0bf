import { Listeners } from '../../../core/listeners';
import { drawBelow, type Random } from '../../../core/random';
import { addedRow } from './applyCorrections';
import { initialCells, type CellKey } from './cells';
import {
  buildSheetCorrections,
  firstAddedRank,
  mostAddedRows,
  withAddedRanks,
  type AddedRow,
  type SheetCorrections,
  type Standing,
} from './corrections';
import { nameOf } from './disputes';
import { SheetEditorModel } from './editorModel';
import { rankOf, rowFields, type LessonSheet, type PartNumeral, type RowField } from './sheet';

/** A sheet under correction: its texts, its lines and what of it is already saved. */
export class SheetDraft {
  readonly session: string | undefined;
  readonly model: SheetEditorModel;
  readonly #texts: Map<CellKey, string>;
  /** Every line that was added here, by its rank: the order of the lines tells which of them are still there. */
  readonly #addedRows = new Map<number, AddedRow>();
  readonly #opened: Standing;
  /** The ways in which the kept sheet may stand: the one that is known, and one for each saving without an answer. */
  #standings: readonly Standing[];
  /** The texts in whose place corrections come: another phone may have written others since. */
  #replaced: ReadonlyMap<string, string>;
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
    this.#texts = new Map(cells.texts);
    this.model = new SheetEditorModel(sheet);
    this.#opened = this.#now();
    this.#standings = [this.#opened];
    this.#replaced = this.#opened.texts;
  }

  subscribe = this.#listeners.add;
  /** Another number after each change. */
  version = (): number => this.#version;
  /** Another number once lines or titles have changed their place, or the whole sheet went back. */
  structure = (): number => this.#structure;

  /** Nothing where the sheet has no such cell. */
  text = (key: CellKey): string | undefined => this.#texts.get(key);
  initialText = (key: CellKey): string => this.#opened.texts.get(this.#nameOf(key)) ?? '';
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
      this.#texts.set(`der.${row}.${field}`, keeps ? this.#texts.get(source)! : '');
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
  corrections = (): SheetCorrections => this.#since([this.#opened]);

  /** What is not known to be kept yet, with the texts that it replaces. */
  news(): SheetCorrections {
    const news = this.#since(this.#before);
    if (this.startsAnew) news.depuis_origine = true;
    // of the header's lists some are told with another one that was corrected
    const isTold = (key: CellKey) => key.startsWith('en_tete.') && Object.hasOwn(news.en_tete ?? {}, key.slice(8));
    const replaced = this.keys().flatMap((key) => {
      const text = this.#replacedBy(key) ?? (isTold(key) ? this.text(key) : undefined);
      return text === undefined ? [] : [[this.#nameOf(key), text] as const];
    });
    const isNews = Object.keys(news).length > 0; // a text that went with its line is none
    if (isNews && (replaced.length > 0 || this.startsAnew)) news.remplace = Object.fromEntries(replaced);
    return news;
  }

  /** Corrections of an earlier opening stand in it again, and may be on their way; `gone`: what is kept lacks these lines. */
  resumed({ remplace = {} }: SheetCorrections, gone: Standing['gone']): void {
    const [opened, now] = [this.#opened.texts, this.#now().texts];
    // What the sheet shows has arrived, though its answer may have been lost
    const waits = (name: string) => this.startsAnew || now.get(name) !== opened.get(name);
    this.#replaced = new Map([...opened, ...Object.entries(remplace).filter(([name]) => waits(name))]);
    this.#standings = [{ ...this.#opened, gone }];
    this.markSent();
  }

  /** The sheet was open in another draft, which knows how it is kept. */
  follow(draft: SheetDraft): void {
    this.#standings = draft.#standings;
    this.#replaced = draft.#replaced;
  }

  /** The cell that is called so, where it is shown. */
  cellNamed = (name: string): CellKey | undefined => this.keys().find((key) => this.#nameOf(key) === name);
  /** Whether it was corrected here, and is not known to be kept yet. */
  isOwn = (cell: CellKey): boolean => this.#replacedBy(cell) !== undefined;
  /** Whether it was written here, in a saving whose answer was lost; kept texts have no blanks around them. */
  hasSent = (cell: CellKey, text: string): boolean =>
    this.#standings.slice(1).some(({ texts }) => texts.get(this.#nameOf(cell))?.trim() === text);

  /** Another text stands there by now, which the next saving replaces, or which is taken. */
  settle(cell: CellKey, there: string, takes: boolean): void {
    const settled = (texts: ReadonlyMap<string, string>) => new Map(texts).set(this.#nameOf(cell), there);
    this.#replaced = settled(this.#replaced);
    this.#standings = this.#standings.map((one) => ({ ...one, texts: settled(one.texts) }));
    if (takes) this.#texts.set(cell, there);
    this.#tell();
  }

  /** The news leave now, and may be kept although no answer comes. */
  markSent(): void {
    const before = this.#before;
    const { ordre_deroulement, lignes_ajoutees, cles_deroulement } = this.#since(before);
    const now = this.#now();
    // Nobody knows where deleted lines stand in an order that was told, or may have been
    const [first, ...others] = before.map(({ order }) => withAddedRanks(order, lignes_ajoutees));
    const isSure = !ordre_deroulement && others.every((order) => String(order) === String(first));
    // Deleted lines have the texts that they had, as far as those are sure
    const left = [...before[0]!.texts].filter(([name, text]) => before.every(({ texts }) => texts.get(name) === text));
    const wasTold = (rank: number) => before.some(({ order, gone }) => order.includes(rank) || gone.has(rank));
    const kept: Standing = {
      ...now,
      texts: new Map([...left, ...now.texts]),
      order: isSure ? first! : now.order,
      gone: new Set([...now.gone].filter(wasTold)),
      byRank: before.at(-1)!.byRank || cles_deroulement !== undefined,
    };
    this.#standings = [...this.#standings, kept];
    this.#version += 1; // nothing has changed that would have to be shown or kept on the phone
  }

  /** What was sent last is kept for sure: it is not said again, for others may have changed it since. */
  markKept(): void {
    this.startsAnew = false;
    this.#standings = this.#standings.slice(-1);
    this.#replaced = this.#standings[0]!.texts;
    this.#tell();
  }

  /** From what the news differ: where the teacher went back to this sheet, all that is kept ends with them. */
  get #before(): readonly Standing[] {
    return this.startsAnew ? [this.#opened] : this.#standings;
  }

  /** Another text that may stand where this one goes. */
  #replacedBy(cell: CellKey): string | undefined {
    const [name, own] = [this.#nameOf(cell), this.text(cell)];
    const texts = [this.#replaced, ...this.#standings.map((one) => one.texts)].map((one) => one.get(name));
    return texts.find((text) => text !== undefined && text !== own);
  }

  #nameOf = (key: CellKey): string => nameOf(key, (row) => rankOf(this.model.rows[Number(row)] ?? {}, Number(row)));

  #since(before: readonly Standing[]): SheetCorrections {
    const { sheet, session, model } = this;
    const now = this.#now();
    const isTold = (rank: number) => now.order.includes(rank) || before.every(({ order }) => order.includes(rank));
    // Where a line was added to one that is gone untold, that one's own stands for it
    const standing = (rank: number): number => {
      const added = this.#addedRows.get(rank);
      return added && !isTold(rank) ? standing(added.source) : rank;
    };
    const addedRows = now.order.flatMap((rank) => {
      const added = this.#addedRows.get(rank);
      return added ? [[rank, { ...added, source: standing(added.source) }] as const] : [];
    });
    return buildSheetCorrections({ sheet, session, model, now, addedRows }, before);
  }

  #now(): Standing {
    const { model } = this;
    const order = model.order.map((_, place) => this.#rankAt(place));
    const shown = new Set(model.order.map(String));
    const cells = this.keys().filter((key) => !key.startsWith('der.') || shown.has(key.split('.')[1]!));
    const heads = model.parts.flatMap(({ titleRows }) => titleRows);
    return {
      order,
      texts: new Map(cells.map((key) => [this.#nameOf(key), this.#texts.get(key)!])),
      gone: new Set(model.rows.map((row, index) => rankOf(row ?? {}, index)).filter((rank) => !order.includes(rank))),
      starts: new Map(heads.map((head) => [order[head]!, order[model.titlePlace(head)]!])),
      byRank: model.rows.some((row) => row?.['rang_origine'] !== undefined),
    };
  }

  /** Another phone may add a line to the same sheet: neither may take the number of the other. */
  #newRank(): number {
    const last = Math.max(firstAddedRank, ...this.model.rows.map((row, index) => rankOf(row ?? {}, index)));
    return last + 1 + drawBelow(this.random, 1_000_000_000);
  }

  #rankAt = (place: number): number => rankOf(this.model.rowAt(place), this.model.order[place] ?? -1);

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
