import type { App } from '../../../app';
import { networkErrorMessage } from '../../../core/failureMessages';
import { Notifier } from '../../../core/notifier';
import {
  fetchDisciplines,
  fetchEditions,
  fetchPositions,
  fetchSessions,
  fetchSubSubjects,
  resolveModel,
  type Editions,
  type LessonChoice,
  type SessionChoice,
  type SubSubject,
} from '../choices/lookUps';
import type { ClassLesson } from '../../timetable';
import { choose, sheetTypeOf, type SheetChoices, type SheetType } from '../choices/sheetChoices';
import { emptyHeader, forNextSheet, propose, startAnew, type HeaderFields } from './headerFields';
import { savePreparation } from './savedPreparation';

export interface SheetFormState {
  readonly choices: SheetChoices;
  readonly disciplines: readonly string[];
  /** How the discipline may be taught, where only the teacher knows. */
  readonly models: readonly string[];
  /** What the backend says about the model. */
  readonly notice?: string | undefined;
  readonly subSubjects: readonly SubSubject[];
  readonly editions: Editions;
  readonly lessons: readonly LessonChoice[];
  readonly sessions: readonly SessionChoice[];
  readonly sessionCount: number;
  readonly header: HeaderFields;
  /** The lesson of the timetable that the sheet is for. */
  readonly taughtIn?: ClassLesson | undefined;
  readonly loading?: Look | undefined;
  /** A question to the backend failed: it can be asked again. */
  readonly failure?: string | undefined;
  /** It was asked while choices were made for the teacher, who came for more than it. */
  readonly interrupted?: boolean | undefined;
  /** No sheet can be made for what is chosen. */
  readonly refusal?: string | undefined;
}
/** The question stays on the screen with its answer, which may have been a slip. */
export const asksModel = ({ models, choices }: SheetFormState): boolean => models.length > 0 && !choices.model;

/** The chosen lesson; nothing while several bear its title. */
export const lessonOf = ({ choices, lessons }: SheetFormState): LessonChoice | undefined =>
  lessons.find(({ id, title }) => title === choices.lesson && id === choices.lessonId);

/** In which the programme has the chosen session, or another one of its lesson. */
export const weekOf = (state: SheetFormState, session = state.choices.session): string | undefined =>
  state.sessions.find(({ number }) => number === session)?.week ?? lessonOf(state)?.week;

export type Look = 'disciplines' | 'model' | 'subSubjects' | 'editions' | 'lessons' | 'sessions';

const noEditions: Editions = { all: [], complementary: [] };
const nothing = {
  disciplines: { disciplines: [], models: [], notice: undefined, subSubjects: [], editions: noEditions, lessons: [] },
  subSubjects: { subSubjects: [], editions: noEditions, lessons: [] },
  editions: { editions: noEditions, lessons: [] },
  lessons: { lessons: [] },
} as const;
const noSessions = { sessions: [], sessionCount: 0 } as const;

/**
 * The choices of the form, each of which asks the backend for the next ones. An answer that arrives for a choice made
 * since is dropped; a question that failed is asked again by `retry`.
 */
export class SheetGeneratorForm {
  readonly state = new Notifier<SheetFormState>({
    choices: {},
    ...nothing.disciplines,
    ...noSessions,
    header: emptyHeader,
  });
  /** Counts the choices. */
  #current = 0;
  #retry: (() => Promise<void>) | undefined;
  /** While choices are made for the teacher: what was kept of the last preparation stays. */
  #replaying = false;

  /** `classId`: where a discipline may be taught in several ways, the form begins with the last answer of this class. */
  constructor(
    private readonly app: App,
    private readonly classId?: string,
  ) {}

  async selectLevel(level: string): Promise<void> {
    if (await this.#isChosen('level', level)) return;
    this.#choose('level', level, nothing.disciplines);
    await this.#look(
      'disciplines',
      () => fetchDisciplines(this.app, level),
      (disciplines) => this.#set({ disciplines }),
    );
  }

  async selectDiscipline(discipline: string): Promise<void> {
    if (await this.#isChosen('discipline', discipline)) return;
    this.#choose('discipline', discipline, { ...nothing.subSubjects, models: [], notice: undefined });
    const { choices } = this.state.value;
    await this.#look(
      'model',
      () => resolveModel(this.app, choices),
      async (found) => {
        if (!found) this.#set({ refusal: 'Aucun modèle documenté pour cette combinaison niveau/discipline.' });
        else if ('options' in found) {
          this.#set({ models: found.options });
          const last = this.app.platform.preferences.getText(this.#modelKey);
          if (last && found.options.includes(last)) await this.selectModel(last);
        } else {
          this.#set({ notice: found.notice });
          await this.selectModel(found.model);
        }
      },
    );
  }

  async selectModel(model: string): Promise<void> {
    if (await this.#isChosen('model', model)) return;
    if (this.classId && this.state.value.models.length > 0)
      void this.app.platform.preferences.setText(this.#modelKey, model);
    this.#choose('model', model, nothing.subSubjects);
    const { choices } = this.state.value;
    await this.#look(
      'subSubjects',
      () => fetchSubSubjects(this.app, choices),
      async (subSubjects) => {
        this.#set({ subSubjects });
        if (subSubjects.length === 0) await this.#loadEditions();
      },
    );
  }

  get #modelKey(): string {
    return `modele_pedagogique_${this.classId}`;
  }

  async selectSubSubject(code: string): Promise<void> {
    if (await this.#isChosen('subSubject', code)) return;
    this.#choose('subSubject', code, nothing.editions);
    await this.#loadEditions();
  }

  async selectEdition(edition: string): Promise<void> {
    if (await this.#isChosen('edition', edition)) return;
    this.#choose('edition', edition, nothing.lessons);
    await this.#loadLessons();
  }

  /** Without the lesson's identifier, its title counts where it is the only one. */
  async selectLesson(title: string, { id, session }: { id?: string | undefined; session?: string | undefined } = {}) {
    const { lessons, header } = this.state.value;
    const named = lessons.filter((lesson) => lesson.title === title);
    this.#choose('lesson', title, { header: startAnew(header) });
    const lessonId = id ?? (named.length === 1 ? named[0]!.id : undefined);
    const choices = { ...this.state.value.choices, session: undefined, lessonId };
    this.#set({ choices });
    await this.#look(
      'sessions',
      () => fetchSessions(this.app, choices),
      ({ sessions, total }) => {
        const chosen = sessions.length === 1 ? sessions[0] : sessions.find(({ number }) => number === session);
        this.#set({ sessions, sessionCount: total, choices: { ...this.state.value.choices, session: chosen?.number } });
        this.#propose();
        this.#save();
      },
    );
  }

  selectSession(session: string): void {
    this.#set({ choices: { ...this.state.value.choices, session } });
    this.#propose();
    this.#save();
  }

  selectSheetType(type: SheetType | undefined): void {
    this.#set({ choices: { ...this.state.value.choices, type } });
    this.#propose();
  }

  addObservations(observations: boolean): void {
    this.#set({ choices: { ...this.state.value.choices, observations } });
  }

  changeHeader(header: HeaderFields): void {
    this.#set({ header });
    this.#save();
  }

  /** What was typed for this sheet alone is proposed again for the next one. */
  sheetMade(): void {
    this.#set({ header: forNextSheet(this.state.value.header) });
    this.#propose();
  }

  /** Its day and its length are proposed. */
  teachIn(taughtIn: ClassLesson | undefined): void {
    this.#set({ taughtIn });
    this.#propose();
  }

  /** Asks again what failed. */
  retry = async (): Promise<void> => this.#retry?.();

  /** Makes choices that are not the teacher's own: the preparation that was kept is not replaced by half of one. */
  async replay(work: () => Promise<void>): Promise<void> {
    this.#replaying = true;
    try {
      await work();
    } finally {
      this.#replaying = false;
    }
  }

  async #loadEditions(): Promise<void> {
    const { choices } = this.state.value;
    await this.#look(
      'editions',
      () => fetchEditions(this.app, choices),
      async (editions) => {
        this.#set({ editions });
        const main = editions.all.filter((edition) => !editions.complementary.includes(edition));
        if (editions.all.length === 0) await this.#loadLessons();
        else if (editions.complementary.length > 0 && main.length === 1) await this.selectEdition(main[0]!);
      },
    );
  }

  #loadLessons(): Promise<void> {
    const { choices } = this.state.value;
    return this.#look(
      'lessons',
      () => fetchPositions(this.app, choices),
      (lessons) => this.#set({ lessons }),
    );
  }

  /** The same choice again changes nothing, but may ask again what failed. */
  async #isChosen(step: 'level' | 'discipline' | 'model' | 'subSubject' | 'edition', value: string): Promise<boolean> {
    const { choices, failure } = this.state.value;
    if (choices[step] !== value) return false;
    if (failure) await this.retry();
    return true;
  }

  #choose(step: Parameters<typeof choose>[1], value: string, emptied: Partial<SheetFormState>): void {
    this.#current++;
    const choices = choose(this.state.value.choices, step, value);
    this.#set({ choices, ...emptied, ...noSessions, loading: undefined, failure: undefined, refusal: undefined });
    this.#save();
  }

  async #look<T>(loading: Look, ask: () => Promise<T>, show: (answer: T) => unknown): Promise<void> {
    const asked = this.#current;
    this.#set({ loading, failure: undefined });
    try {
      const answer = await ask();
      if (asked !== this.#current) return;
      this.#set({ loading: undefined });
      await show(answer);
    } catch (failure) {
      if (asked !== this.#current) return;
      this.#retry = () => this.#look(loading, ask, show);
      this.#set({ loading: undefined, failure: networkErrorMessage(failure), interrupted: this.#replaying });
    }
  }

  #propose(): void {
    const { choices, sessions, header, taughtIn } = this.state.value;
    const session = sessions.find(({ number }) => number === choices.session);
    this.#set({
      header: propose(header, {
        date: taughtIn?.date,
        minutes: taughtIn?.minutes ? String(taughtIn.minutes) : session?.minutes,
        week: weekOf(this.state.value),
        sheetNumber: sheetTypeOf(choices) ? undefined : session?.sheetNumber,
      }),
    });
  }

  #save(): void {
    if (!this.#replaying) void savePreparation(this.app.platform, this.state.value);
  }

  #set(change: Partial<SheetFormState>): void {
    this.state.value = { ...this.state.value, ...change };
  }
}
