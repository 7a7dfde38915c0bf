import { RuleError } from '../../../core/errors';
import { Notifier } from '../../../core/notifier';
import { Typing } from './typing';

export interface MarkToEnter {
  /** Names the mark towards whoever opened the sheet. */
  readonly key: string;
  readonly subject: string;
  /** For a mark that is not there yet: one that is there is corrected on its own total. */
  readonly total: number;
}
export interface KnownMark {
  readonly value: number;
  readonly total?: number;
}
export interface SheetGiven {
  /** What is marked, such as the evaluation. */
  readonly label: string;
  readonly marks: readonly MarkToEnter[];
  readonly markOf: (key: string) => KnownMark | undefined;
  /** Both end with the reason where the change is not kept. */
  readonly save: (key: string, mark: number, change: MarkChange) => Promise<string | undefined>;
  readonly erase: (key: string, mark: number, change: MarkChange) => Promise<string | undefined>;
}
export interface MarkChange {
  readonly total: number;
  /** The mark that stood there. */
  readonly seen: number | undefined;
  /** Called where the teacher takes the change back. */
  readonly restored: () => void;
}

/** One opening of the sheet that walks through the marks of a pupil. */
export class SheetEntry {
  readonly index = new Notifier(0);
  readonly typing = new Typing(() => this.total);
  /** What was saved or erased here: it counts before what the opener still knows. */
  readonly own = new Notifier<ReadonlyMap<string, KnownMark | undefined>>(new Map());

  constructor(
    private readonly given: SheetGiven,
    private readonly close: () => void,
  ) {}

  get current(): MarkToEnter {
    return this.given.marks[this.index.value]!;
  }
  get isLast(): boolean {
    return this.index.value === this.given.marks.length - 1;
  }
  get mark(): KnownMark | undefined {
    const { key } = this.current;
    return this.own.value.has(key) ? this.own.value.get(key) : this.given.markOf(key);
  }
  get total(): number {
    return this.mark?.total ?? this.current.total;
  }
  #change(): MarkChange {
    const { total, mark, current } = this;
    return { total, seen: mark?.value, restored: () => this.#keep(current.key, mark) };
  }
  #keep(key: string, mark: KnownMark | undefined): void {
    this.own.value = new Map(this.own.value).set(key, mark);
  }

  /** Never closes: a second touch that waited would close the sheet one subject early. */
  readonly next = (): void =>
    this.#saveThen(() => {
      if (!this.isLast) this.index.value++;
      this.typing.begin();
    });

  readonly finish = (): void => this.#saveThen(this.close);

  readonly erase = (): void => {
    const { mark } = this;
    if (this.typing.busy.value || !mark) return;
    const { key } = this.current;
    void this.typing.store(async () => {
      keptOrRefused(await this.given.erase(key, mark.value, this.#change()));
      this.#keep(key, undefined);
      this.typing.begin();
    });
  };

  #saveThen(goOn: () => void): void {
    this.typing.confirm(() => {
      const { key } = this.current;
      const change = this.#change();
      void this.typing.storeThen(async (mark) => {
        keptOrRefused(await this.given.save(key, mark, change));
        this.#keep(key, { value: mark, total: change.total });
      }, goOn);
    });
  }
}

function keptOrRefused(reason: string | undefined): void {
  if (reason !== undefined) throw new RuleError(reason);
}
