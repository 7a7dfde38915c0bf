import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { evaluationNamesForLevel, isMonthly, subjectDisplayName } from '../../../core/evaluations';
import { AppError, RuleError } from '../../../core/errors';
import { networkErrorMessage } from '../../../core/failureMessages';
import { Notifier } from '../../../core/notifier';
import { frenchNumber } from '../../../core/numbers';
import type { LoadResult } from '../../../data/client/apiClient';
import { BegunWork } from '../../../data/begunWork';
import { hasRecentMarks, refreshClassMarksThrottled, refreshClassMarks } from '../../../data/client/schoolData';
import type { ResultProvenance } from '../../synchronisation';
import type { EvaluationResults } from '../../../core/classResults';
import { newest } from '../../../core/newest';
import { withTimeLimit } from '../../../core/timeLimit';
import { StoreValidationError } from '../../../data/storeErrors';
import type { MarkPlace } from '../../../data/mainStore/markEdits';
import { routes } from '../../../routes';
import { loadResults, resultsOnPhone } from '../results/loadResults';
import { evaluationToMark, keepTypedEvaluation } from '../evaluationToMark';
import { eraseAndTell, saveAndTell } from './changeMark';
import {
  atPupil,
  atSubject,
  firstCursor,
  markAt,
  markedPupils,
  nextCell,
  sameCell,
  totalAt,
  withMark,
  type Cursor,
  type EntryMode,
  type Grid,
} from './grid';
import { gridOf, monthsOf } from './loadedGrid';
import { Typing } from './typing';

export interface EntryGiven {
  readonly schoolClass: ActiveClass;
  /** Where none is given, the one that was typed last, until the school calendar begins another. */
  readonly evaluation?: string;
  /** The pupil to begin with. */
  readonly pupilId?: string;
}
export interface EntryView {
  readonly evaluation: string;
  readonly mode: EntryMode;
  /** Nothing before the first load. */
  readonly grid?: Grid | undefined;
  /** Nothing where there is no mark to enter. */
  readonly cursor?: Cursor | undefined;
  /** The grid holds the marks of the evaluation: until then nothing can be typed. */
  readonly ready: boolean;
  /** The monthly compositions that can be entered. */
  readonly months: readonly string[];
  /** Where the marks come from. */
  readonly source?: ResultProvenance;
  readonly loading: boolean;
  readonly failure?: string | undefined;
}

const modeKey = 'saisie_notes_classe_mode';
const typedKey = 'note_en_cours';
/** Marks that never came to this phone are waited for that long, in seconds. */
const patience = 4;

/** What the entry screen shows and does while it is open. */
export class MarksEntry {
  readonly view: Notifier<EntryView>;
  readonly typing = new Typing(() => {
    const { grid, cursor } = this.view.value;
    return grid && cursor ? totalAt(grid, cursor) : 0;
  });
  /** Whether a mark was saved or erased. */
  readonly changed = new Notifier(false);
  /** Above the keys, until the first digit: she may mean another one. */
  readonly namesEvaluation = new Notifier(true);
  readonly #beginLoad = newest();
  #edits = 0;
  #placed = false;
  /** A subject or a pupil whose first missing mark is wanted (`isList`), or one mark. */
  #chosen: { readonly cursor: Cursor; readonly isList: boolean } | undefined;
  #hasAllMarks = false;
  readonly #begun: BegunWork;
  /** What was under the thumb as the phone ended the application. */
  #typedBefore: Readonly<Record<string, string>> | undefined;

  constructor(
    private readonly app: App,
    private readonly given: EntryGiven,
  ) {
    this.#begun = new BegunWork(app.platform, typedKey);
    const before = this.#begun.readTexts();
    const { classId, schoolYear } = given.schoolClass;
    const isHere = before?.['classroom_id'] === classId && before['annee_scolaire'] === schoolYear;
    const isWanted = !given.pupilId && (!given.evaluation || given.evaluation === before?.['type_evaluation']);
    if (isHere && isWanted) this.#typedBefore = before;
    this.view = new Notifier<EntryView>({
      evaluation:
        given.evaluation ?? this.#typedBefore?.['type_evaluation'] ?? evaluationToMark(app, given.schoolClass),
      mode: app.platform.preferences.getText(modeKey) === 'eleve' ? 'eleve' : 'matiere',
      months: evaluationNamesForLevel(given.schoolClass.level ?? '').filter(isMonthly),
      ready: false,
      loading: true,
    });
    const keepTyped = () => {
      const { text, isRefused } = this.typing;
      if (text.value) this.namesEvaluation.value = false;
      if (text.value && !isRefused) this.#begun.keepSoon(() => this.#typedNow());
      else this.#begun.forget();
    };
    this.typing.text.subscribe(keepTyped);
    this.typing.notice.subscribe(keepTyped);
  }

  /** What lies on the phone is there at once; what else the backend has follows. */
  async load(): Promise<void> {
    const isNewest = this.#beginLoad();
    const { schoolClass } = this.given;
    const { schoolId, classId, schoolYear } = schoolClass;
    const request = { kind: 'resultatsEvaluation', type_evaluation: this.view.value.evaluation } as const;
    this.#change({ loading: true, failure: undefined });
    try {
      const here = await this.#take(isNewest, () => resultsOnPhone(this.app, schoolClass, request, { whole: true }));
      if (here && (await hasRecentMarks(this.app.api, classId, schoolYear))) return;
      // The marks are asked for, not the results made of them: a change names the version of the mark that it replaces.
      const ask = here ? refreshClassMarksThrottled : refreshClassMarks;
      const asking: Promise<unknown> = ask(this.app.api, schoolId, classId, schoolYear).catch(() => undefined);
      const { clock } = this.app.platform;
      const asked = await (here ? asking : withTimeLimit(clock, patience, () => asking).catch(() => undefined));
      // Marks can be entered without the others, which say that they are not known.
      if (!here && !asked && !this.view.value.ready)
        await this.#take(isNewest, () => resultsOnPhone(this.app, schoolClass, request, { lacking: true }));
      // Until they have come, the backend's answer for this evaluation alone tells which marks there are.
      if (asked || !here)
        await this.#take(
          isNewest,
          async () =>
            (await resultsOnPhone(this.app, schoolClass, request, { whole: true })) ??
            loadResults(this.app, schoolClass, request),
        );
    } catch (failure) {
      const message =
        failure instanceof AppError ? networkErrorMessage(failure) : 'Impossible de charger les notes de la classe.';
      if (isNewest()) this.#change({ failure: message, ...(!this.view.value.ready && { grid: undefined }) });
    } finally {
      if (isNewest()) this.#change({ loading: false });
    }
  }

  /**
   * Marks that the phone does not hold are asked for again until they have come. What another phone has changed is shown
   * once it is here, and so is what the teacher decides about a mark that was refused. The answer ends that.
   */
  awaitMarks(): () => void {
    const { api, platform, sync } = this.app;
    const { clock, network } = platform;
    const ask = () => {
      if (!this.#hasAllMarks && !this.view.value.loading && network.connected) void this.load();
    };
    const ends = [
      clock.every(30_000, ask),
      network.onChange(ask),
      api.marksChanged.add(({ classId }) => {
        if (classId === this.given.schoolClass.classId && !this.view.value.loading) void this.load();
      }),
      sync.decisions.subscribe(() => void this.load()),
    ];
    return () => ends.forEach((end) => end());
  }

  async #take(
    isWanted: () => boolean,
    read: () => Promise<LoadResult<EvaluationResults> | undefined>,
  ): Promise<boolean> {
    const edits = this.#edits;
    const results = await read();
    if (!results || !isWanted()) return false;
    // It would take a mark back that was stored meanwhile.
    if (edits !== this.#edits) return this.#take(isWanted, read);
    const { grid: before, cursor: at, mode, ready } = this.view.value;
    const { value, ...from } = results;
    const grid = { ...gridOf(value), ...(from.lacksMarks && { lacksMarks: true }) };
    const isEmpty = grid.pupils.length === 0 || grid.subjects.length === 0;
    // Also where the marks have only now come: moved under the thumb, the next one would go to another pupil.
    const same = ready && before && at && sameCell(before, at, grid);
    // What is typed for a pupil who has left the class must not become the mark of another one.
    if (!same) this.typing.begin();
    const cursor = isEmpty
      ? undefined
      : same ||
        this.#takeUp(grid) ||
        (before && this.#chosenBefore(before, grid)) ||
        firstCursor(grid, mode, this.#placed ? undefined : this.given.pupilId);
    this.#placed ||= !isEmpty;
    const months = monthsOf(value);
    // That the phone computes the averages needs no word where none is shown; that it lacks marks does.
    const isWhole = from.computedOnPhone && !value.a_recalculer;
    this.#hasAllMarks = isWhole;
    const source = { ...from, fromLocalCopy: from.fromLocalCopy && !isWhole, computedOnPhone: false };
    this.#change({ grid, cursor, ready: true, source, ...(months.length > 0 && { months }) });
    return true;
  }

  /** What was chosen while the marks were still on their way: the next one typed is meant for it. */
  #chosenBefore(before: Grid, grid: Grid): Cursor | undefined {
    const chosen = this.#chosen;
    this.#chosen = undefined;
    const cell = chosen && sameCell(before, chosen.cursor, grid);
    if (!cell || !chosen.isList) return cell;
    return this.view.value.mode === 'matiere' ? atSubject(grid, cell.subject) : atPupil(grid, cell.pupil);
  }

  #typedNow(): string {
    const { grid, cursor } = this.view.value;
    return JSON.stringify(grid && cursor ? { ...this.#placeOf(grid, cursor), typed: this.typing.text.value } : {});
  }

  /** The cell where the phone ended the application, with what was typed there. */
  #takeUp(grid: Grid): Cursor | undefined {
    const before = this.#typedBefore;
    this.#typedBefore = undefined;
    if (!before?.['typed'] || before['type_evaluation'] !== this.view.value.evaluation) return undefined;
    const pupil = grid.pupils.findIndex(({ id }) => id === before['student_id']);
    const subject = grid.subjects.findIndex(({ name }) => name === before['discipline']);
    if (pupil < 0 || subject < 0) return undefined;
    this.typing.takeUp(before['typed']);
    return { pupil, subject };
  }

  chooseEvaluation(evaluation: string): void {
    if (this.typing.busy.value || evaluation === this.view.value.evaluation) return;
    void this.#storeThen(() => {
      const { grid } = this.view.value;
      this.typing.begin();
      this.#chosen = undefined;
      const lacksMarks = !this.#hasAllMarks;
      const empty = grid && { ...grid, marks: {}, formerTotals: {}, lacksMarks };
      this.#change({ evaluation, ready: false, ...(empty && { grid: empty }) });
      void this.load();
    });
  }

  setEntryMode(mode: EntryMode): void {
    if (this.typing.busy.value || mode === this.view.value.mode) return;
    void this.#storeThen(() => {
      const { cursor } = this.view.value;
      this.typing.begin();
      this.#change({ mode, cursor: cursor && { ...cursor } });
      void this.app.platform.preferences.setText(modeKey, mode);
    });
  }

  readonly moveTo = (touched: Cursor): void => {
    const { grid: seen } = this.view.value;
    const move = () => {
      const { grid, ready, mode, cursor: before } = this.view.value;
      // While the mark before was being stored, the pupils may have changed their places.
      const cursor = sameCell(seen!, touched, grid!) ?? before!;
      const list = mode === 'matiere' ? 'subject' : 'pupil';
      if (!ready) this.#chosen = { cursor, isList: before?.[list] !== cursor[list] };
      this.typing.begin();
      this.#change({ cursor });
    };
    this.typing.confirm(() => void this.#storeThen(move));
  };

  /** A line of the list: a pupil or a subject, by the mode. */
  readonly chooseRow = (place: number): void => {
    const { cursor, mode } = this.view.value;
    if (cursor) this.moveTo({ ...cursor, [mode === 'matiere' ? 'pupil' : 'subject']: place });
  };

  /** After the last mark: the results. */
  readonly next = (): void => {
    if (this.typing.notice.value?.isEnd) {
      const { schoolClass } = this.given;
      const { evaluation } = this.view.value;
      void this.app.navigator.open(routes.evaluationResults, { schoolClass, evaluation });
      return;
    }
    this.typing.confirm(() => {
      const { grid, cursor, ready } = this.view.value;
      if (grid && cursor && ready) void this.#storeThen(() => this.#moveOn(), true);
    });
  };

  /** Before the screen is left: whether nothing that was typed is lost. */
  readonly leave = async (): Promise<boolean> => {
    await this.typing.settled();
    await this.#storeThen(() => this.typing.begin());
    return this.typing.text.value === '';
  };

  /** `confirmed`: by « Suivant », not by going elsewhere. */
  async #storeThen(goOn: () => void, confirmed = false): Promise<void> {
    const { grid, cursor } = this.view.value;
    if (!grid || !cursor) return goOn();
    const save = async (mark: number) => {
      const total = totalAt(grid, cursor);
      const place = this.#placeOf(grid, cursor);
      const seen = markAt(grid, cursor);
      const restored = () => this.#keep(place, seen, total);
      try {
        const entered = { ...place, note_obtenue: mark, bareme: total, seen };
        await saveAndTell(this.app, entered, { of: this.#nameOf(grid, cursor), confirmed, restored });
        // The class has gone on since: a pupil who was away writes later.
        const isLate = markedPupils(grid, cursor.subject) > grid.pupils.length / 2;
        if (seen === undefined && !isLate) keepTypedEvaluation(this.app, this.given.schoolClass, place.type_evaluation);
      } catch (failure) {
        if (failure instanceof StoreValidationError) await this.#followTotals(place, total);
        throw failure;
      }
      this.#keep(place, mark, total);
    };
    await this.typing.storeThen(save, goOn, 'Note non enregistrée : ');
  }

  /** The totals of the class were changed elsewhere while its marks are entered here. */
  async #followTotals({ student_id, discipline }: MarkPlace, before: number): Promise<void> {
    const { evaluation } = this.view.value;
    const request = { kind: 'resultatsEvaluation', type_evaluation: evaluation } as const;
    await this.#take(
      () => evaluation === this.view.value.evaluation,
      () => resultsOnPhone(this.app, this.given.schoolClass, request, { lacking: true }),
    );
    const grid = this.view.value.grid!;
    const subject = grid.subjects.findIndex(({ name }) => name === discipline);
    // Short: there is room for two lines.
    if (subject < 0) throw new RuleError(`${subjectDisplayName(discipline)} n'est plus dans les matières.`);
    const now = totalAt(grid, { pupil: grid.pupils.findIndex(({ id }) => id === student_id), subject });
    if (now !== before) throw new RuleError(`elle est maintenant sur ${frenchNumber(now)}. Vérifiez-la.`);
  }

  readonly clearCurrentMark = (): void => {
    const { grid, cursor } = this.view.value;
    const note_obtenue = grid && cursor && markAt(grid, cursor);
    if (note_obtenue === undefined || this.typing.busy.value) return;
    void this.typing.store(async () => {
      const place = this.#placeOf(grid!, cursor!);
      const bareme = totalAt(grid!, cursor!);
      const mark = { ...place, note_obtenue, bareme };
      const of = this.#nameOf(grid!, cursor!);
      await eraseAndTell(this.app, mark, { of, restored: () => this.#keep(place, note_obtenue, bareme) });
      this.#keep(place);
      this.typing.begin();
    }, 'Note non effacée : ');
  };

  /** Tells one line of the list from the others. */
  #nameOf({ pupils, subjects }: Grid, { pupil, subject }: Cursor): string {
    return this.view.value.mode === 'matiere' ? pupils[pupil]!.name : subjectDisplayName(subjects[subject]!.name);
  }

  #placeOf({ pupils, subjects }: Grid, { pupil, subject }: Cursor) {
    const { schoolId: school_id, classId: classroom_id, schoolYear: annee_scolaire } = this.given.schoolClass;
    return {
      school_id,
      classroom_id,
      annee_scolaire,
      niveau: this.given.schoolClass.level ?? '',
      student_id: pupils[pupil]!.id,
      type_evaluation: this.view.value.evaluation,
      discipline: subjects[subject]!.name,
    };
  }

  #keep({ student_id, type_evaluation, discipline }: MarkPlace, mark?: number, total?: number): void {
    this.#edits++;
    this.changed.value = true;
    const { grid, evaluation } = this.view.value;
    if (grid && evaluation === type_evaluation)
      this.#change({ grid: withMark(grid, student_id, discipline, mark, total) });
  }

  #moveOn(): void {
    const { grid, mode, cursor } = this.view.value;
    const next = nextCell(grid!, mode, cursor!);
    this.typing.begin(next.notice, next.isEnd);
    this.#change({ cursor: next.cursor });
  }

  #change(change: Partial<EntryView>): void {
    this.view.value = { ...this.view.value, ...change };
  }
}
