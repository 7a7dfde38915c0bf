import { Listeners } from '../../../core/listeners';
import { addedRow } from './applyCorrections';
import { initialCells, type CellKey } from './cells';
import { buildSheetCorrections, type AddedRow, type SheetCorrections } from './corrections';
import { SheetEditorModel } from './editorModel';
import { rankOf, rowFields, type LessonSheet, type PartNumeral, type RowField } from './sheet';

const mostAddedRows = 60;

/** A sheet under correction: its texts, its lines and what of it is already saved. */
export class SheetDraft {
  readonly session: string | undefined;
  readonly model: SheetEditorModel;
  readonly #initialTexts: Map<CellKey, string>;
  readonly #texts: Map<CellKey, string>;
  readonly #addedRows = new Map<number, AddedRow>();
  readonly #deletedRows = new Set<number>();
  /** Told again with each saving: what was sent once is not taken back by silence. */
  readonly #sent = new Set<CellKey>();
  /** The added lines among it, by their rank. */
  readonly #sentRows = new Set<number>();
  #orderWasSent = false;
  #startsWereSent = false;
  readonly #listeners = new Listeners();
  #version = 0;
  #structure = 0;

  constructor(readonly sheet: LessonSheet) {
    const cells = initialCells(sheet);
    this.session = cells.session;
    this.#initialTexts = new Map(cells.texts);
    this.#texts = new Map(cells.texts);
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
    const rank = this.#rankAt(place);
    const added = this.#addedRows.get(rank);
    this.model.pushUndo('Ligne supprimée', () => {
      if (added) this.#addedRows.set(rank, added);
      else this.#deletedRows.delete(rank);
    });
    if (added) this.#addedRows.delete(rank);
    else this.#deletedRows.add(rank);
    return this.#reorder(this.model.order.toSpliced(place, 1), this.model.partAt(place));
  }

  canAddAfter(place: number): boolean {
    const { order, isPnapas } = this.model;
    return place in order && this.#addedRows.size < mostAddedRows && (!isPnapas || this.model.isActivity(place));
  }

  /**
   * The new line stands at the place below; a copy keeps every text as it is now, another one only its titles. The
   * situation, which one line holds for the whole lesson, would be told twice.
   */
  addRowAfter(place: number, copy: boolean): boolean {
    if (!this.canAddAfter(place)) return false;
    const { rows, order } = this.model;
    const rank = Math.max(999, ...rows.map((row, index) => rankOf(row ?? {}, index))) + 1;
    this.model.pushUndo(copy ? 'Ligne dupliquée' : 'Ligne ajoutée', () => void this.#addedRows.delete(rank));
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

  /** Back to the texts and the lines with which the sheet was opened. */
  reset(): void {
    this.#addedRows.clear();
    this.#deletedRows.clear();
    for (const [key, text] of this.#initialTexts) this.#texts.set(key, text);
    this.model.reset();
    this.#changed();
  }

  corrections(): SheetCorrections {
    const changed = this.keys().filter((key) => {
      const row = this.#addedRowOf(key);
      if (row !== undefined) return this.#addedRows.has(row);
      return this.#sent.has(key) || this.#texts.get(key) !== this.#initialTexts.get(key);
    });
    return buildSheetCorrections({
      sheet: this.sheet,
      session: this.session,
      model: this.model,
      texts: this.#texts,
      changed: new Set(changed),
      addedRows: this.#addedRows,
      deletedRows: new Set([...this.#deletedRows, ...[...this.#sentRows].filter((rank) => !this.#addedRows.has(rank))]),
      orderWasSent: this.#orderWasSent,
      startsWereSent: this.#startsWereSent,
    });
  }

  /** These corrections may be kept elsewhere now: from here on their cells and their order are always told. */
  markSent(sent: SheetCorrections): void {
    for (const key of this.keys())
      if (this.#texts.get(key) !== this.#initialTexts.get(key) && this.#addedRowOf(key) === undefined)
        this.#sent.add(key);
    for (const rank of Object.keys(sent.lignes_ajoutees ?? {})) this.#sentRows.add(Number(rank));
    if (sent.ordre_deroulement) this.#orderWasSent = true;
    const lines = Object.values(sent.deroulement ?? {});
    if (sent.debuts_sous_etapes || lines.some((line) => 'debut_sous_etape' in line)) this.#startsWereSent = true;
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
