import { createElement, type ComponentType, type ReactElement, type ReactNode } from 'react';
import { Listeners } from '../../core/listeners';
import { Notifier } from '../../core/notifier';
import type { HistoryPort, Lifecycle, Platform } from '../../platform/platform';
import type { Destination } from './destination';
import { sameContent } from './sameContent';
import { TimedMessages, type TimedMessage } from './TimedMessages';

/** Something that is open: a page, or an overlay above one (dialog, sheet, menu). */
export interface OpenRoute {
  readonly id: number;
  readonly page: boolean;
  /** The destination of a page. */
  readonly to?: object | undefined;
  readonly content: ReactNode;
  /** Until a page's code has come, what lies below is seen; where it did not come, the page offers to try again. */
  readonly state: 'loading' | 'failed' | 'shown';
  readonly retry?: () => void;
  /** An overlay that plays its closing: it has answered and no longer counts as open. */
  readonly closing: boolean;
}
/** Asked before a route is left without an answer; false keeps it open. */
export type LeaveGuard = () => boolean | Promise<boolean>;
/** That of the texts typed in an overlay. `deliberate`: « Annuler » was tapped, not something beside or behind it. */
export type TypedGuard = (deliberate: boolean) => boolean | Promise<boolean>;

interface Details {
  /** Nothing for an overlay, which is given its content. */
  readonly to?: object | undefined;
  readonly given: unknown;
  readonly finish: (answer: unknown) => void;
  guard?: LeaveGuard | undefined;
  typed?: TypedGuard | undefined;
  asking?: boolean;
  backAnswer?: unknown;
  /** It has answered while something was typed above it: it closes once that is done with. */
  answered?: { answer: unknown };
}

/**
 * The routes in memory are the truth; the phone's history mirrors their number, so that its back button closes the top
 * one. The history moves late: it is brought in line after each tap and nobody waits for it, so one tap may close two
 * routes, or close one and open another.
 */
export class Navigator {
  /** From the first above the home screen to the top. */
  readonly routes = new Notifier<readonly OpenRoute[]>([]);
  /** What stands above every screen, each in a line of its own; one may draw nothing. */
  readonly banners = new Notifier<readonly ReactElement[]>([]);
  /** Stands over everything: nothing below it can be reached, nor left by the back button. */
  readonly cover = new Notifier<ReactNode>(null);
  /** Tells when `holdsUnsavedWork` has changed. */
  readonly unsavedWork = new Notifier(false);
  /** The last answer of the backend that a screen copies was long in coming: `useLoaded` waits for no other one. */
  answersLate = false;
  /** Tells that the account is open here again: what was refused meanwhile may be asked once more. */
  readonly accountIsBack = new Listeners();
  readonly messages: TimedMessages;
  readonly #details = new Map<number, Details>();
  readonly #history: HistoryPort;
  #lastId = 0;
  #height: number;
  /** Where the history is on its way to. */
  #target: number | undefined;
  #mirrorDue = false;

  /** `phone`: what the parts of `src/ui` need of it. */
  constructor(
    readonly phone: Pick<Platform, 'history' | 'clock' | 'network'> & {
      readonly lifecycle: Pick<Lifecycle, 'visible'>;
    },
  ) {
    const { history, clock } = phone;
    this.messages = new TimedMessages(clock);
    this.#history = history;
    // After a reload the phone still holds the entries of the routes that are gone.
    this.#height = history.height();
    history.onMove(() => void this.#moved(history.height()));
    history.onBack((height) => this.#holds(height));
    this.#mirrorLater();
  }

  /** Whether anything has been opened since the start. */
  get used(): boolean {
    return this.#lastId > 0;
  }

  /** The id of the route that is seen; 0 for the home screen. */
  get top(): number {
    return this.#open().at(-1)?.id ?? 0;
  }

  /** Whether something typed would be lost if the application ended now. */
  get holdsUnsavedWork(): boolean {
    return this.#open().some(this.#isGuarded);
  }

  /** Opens a page; ends with its answer, or with nothing when it was left without one. */
  open<P extends object, R>(to: Destination<P, R>, ...[given]: object extends P ? [P?] : [P]): Promise<R | undefined> {
    const contentOf = (Screen: ComponentType<P>) => createElement(Screen, given ?? ({} as P));
    const load = async (id: number) => {
      this.#change(id, { state: 'loading' });
      try {
        this.#change(id, { state: 'shown', content: contentOf(await to.load()) });
      } catch (error) {
        console.error(error);
        this.#change(id, { state: 'failed', retry: () => void load(id) });
      }
    };
    return to.loaded
      ? this.#push<R>({ to, given }, { page: true, state: 'shown', content: contentOf(to.loaded) })
      : this.#push<R>({ to, given }, { page: true, state: 'loading', content: null }, load);
  }

  /** Shows an overlay above what is open: a dialog, a sheet or a menu of `src/ui`, which closes itself by its route. */
  show<R>(content: ReactNode): Promise<R | undefined> {
    this.messages.makeRoom();
    return this.#push<R>({ given: content }, { page: false, state: 'shown', content });
  }

  /** Closes a route without asking, and all above it; only what is being typed there is waited for. */
  close(id: number, answer?: unknown): void {
    const open = this.#open();
    const above = open.slice(open.findIndex((route) => route.id === id) + 1);
    const details = this.#details.get(id);
    if (details && above.some((route) => this.#isGuarded(route))) details.answered = { answer };
    else this.#cut(id, answer);
  }

  /** « Annuler »: asks only where much was typed. */
  async cancel(id: number, answer?: unknown): Promise<void> {
    const details = this.#details.get(id);
    if (!details?.typed) return this.close(id, answer);
    if (await this.#agrees(details, () => details.typed!(true))) this.close(id, answer);
  }

  /** What the back button does: asks where there is unsaved work. Tells whether the route was closed. */
  back(id = this.#open().at(-1)?.id): Promise<boolean> {
    return this.#leave(this.#open().findIndex((route) => route.id === id));
  }

  /** Back to the home screen, or to the page opened last from `to`; false where it is not open, or work was unsaved. */
  async backTo<P, R>(to: 'home' | Destination<P, R>): Promise<boolean> {
    const index = to === 'home' ? -1 : this.#open().findLastIndex((route) => this.#details.get(route.id)?.to === to);
    if (to !== 'home' && index < 0) return false;
    return index + 1 === this.#open().length || this.#leave(index + 1);
  }

  /** For services; a screen tells by its own route, and so no more once it is closed. */
  showTimedMessage(text: string, action?: TimedMessage['action']): void {
    this.messages.show({ text, action });
  }

  /** Whether a page of this destination lies open below. */
  holds = <P, R>(to: Destination<P, R>): boolean => this.#open().some(({ id }) => this.#details.get(id)?.to === to);

  isOpen = (id: number): boolean => id === 0 || this.#open().some((route) => route.id === id);

  /** For `useLeaveGuard`, `useTypedTexts` and `useBackAnswer`. */
  prepareLeave(id: number, change: Partial<Pick<Details, 'guard' | 'typed' | 'backAnswer'>>): void {
    const details = this.#details.get(id);
    if (details) Object.assign(details, change);
    this.#noteUnsaved();
  }

  /** An overlay has played its closing. */
  forget(id: number): void {
    this.#details.delete(id);
    this.routes.value = this.routes.value.filter((route) => route.id !== id);
  }

  #open = () => this.routes.value.filter((route) => !route.closing);
  #isGuarded = ({ id }: OpenRoute) => Boolean(this.#details.get(id)?.guard ?? this.#details.get(id)?.typed);
  /** Later: a screen that is drawn again takes its guard away and puts it back. */
  #noteUnsaved = () => queueMicrotask(() => (this.unsavedWork.value = this.holdsUnsavedWork));

  #push<R>(
    what: Pick<Details, 'to' | 'given'>,
    route: Pick<OpenRoute, 'page' | 'state' | 'content'>,
    start?: (id: number) => Promise<void>,
  ): Promise<R | undefined> {
    const top = this.#details.get(this.#open().at(-1)?.id ?? 0);
    // The second half of a double tap.
    if (top && top.to === what.to && sameContent(top.given, what.given)) return Promise.resolve(undefined);
    const id = ++this.#lastId;
    return new Promise((resolve) => {
      this.#details.set(id, { ...what, finish: (answer) => resolve(answer as R | undefined) });
      this.routes.value = [...this.routes.value, { ...route, to: what.to, id, closing: false }];
      this.#mirror();
      void start?.(id);
    });
  }

  #change(id: number, change: Partial<OpenRoute>): void {
    this.routes.value = this.routes.value.map((route) => (route.id === id ? { ...route, ...change } : route));
  }

  async #leave(index: number): Promise<boolean> {
    const target = this.#open()[index];
    if (!target || this.cover.value) return false;
    for (const { id } of this.#open().slice(index).reverse()) {
      const details = this.#details.get(id);
      const ask = details?.guard ?? details?.typed;
      if (ask && !(await this.#agrees(details!, () => ask(false)))) return false;
    }
    this.#cut(target.id, this.#details.get(target.id)?.backAnswer);
    return true;
  }

  /** The same question is never asked twice at once. */
  async #agrees(details: Details, ask: LeaveGuard): Promise<boolean> {
    if (details.asking) return false;
    details.asking = true;
    try {
      return await ask();
    } finally {
      details.asking = false;
    }
  }

  #cut(id: number, answer: unknown): void {
    const open = this.#open();
    const index = open.findIndex((route) => route.id === id);
    if (index < 0) return;
    const closed = open.slice(index);
    const ids = new Set(closed.map((route) => route.id));
    this.routes.value = this.routes.value
      .filter((route) => !ids.has(route.id) || !route.page)
      .map((route) => (ids.has(route.id) ? { ...route, closing: true } : route));
    this.#mirrorLater();
    for (const route of closed) {
      const details = this.#details.get(route.id);
      details?.finish(route.id === id ? answer : details.answered?.answer);
      this.#details.delete(route.id);
    }
    this.#noteUnsaved();
    const waiting = this.#open().find((route) => this.#details.get(route.id)?.answered);
    if (waiting) this.close(waiting.id, this.#details.get(waiting.id)!.answered!.answer);
  }

  #mirrorLater(): void {
    if (this.#mirrorDue) return;
    this.#mirrorDue = true;
    queueMicrotask(() => {
      this.#mirrorDue = false;
      this.#mirror();
    });
  }

  #mirror(): void {
    if (this.#isMoving()) return; // its end calls again
    const wanted = this.#open().length;
    if (wanted < this.#height) {
      this.#target = wanted;
      this.#history.go(wanted - this.#height);
    }
    while (this.#height < wanted) this.#history.push(++this.#height);
  }

  /** Chrome does not tell the end of a move during which a new tab was opened: the next back press is the teacher's. */
  #isMoving(): boolean {
    if (this.#target === this.#history.height()) {
      this.#height = this.#target;
      this.#target = undefined;
    }
    return this.#target !== undefined;
  }

  async #moved(height: number): Promise<void> {
    const isOwn = height === this.#target;
    this.#target = undefined;
    this.#height = height;
    if (!isOwn) await this.#leave(height);
    this.#mirror(); // undoes "forward", and puts back what may not be left
  }

  /** Whether the phone's back waits for a guard. Refusing it beforehand spares the history a step back and forth. */
  #holds(height: number): boolean {
    const guarded = this.cover.value || this.#open().slice(height).some(this.#isGuarded);
    if (!guarded || this.#isMoving()) return false;
    void this.#leave(height);
    return true;
  }
}
