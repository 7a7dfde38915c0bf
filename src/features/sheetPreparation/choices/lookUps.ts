import type { JsonObject } from '../../../api/exchange';
import type { RequestClient } from '../../../api/requestClient';
import type { App } from '../../../app';
import { unlessSilent } from '../../../core/failureMessages';
import { removeAccents } from '../../../core/searchText';
import { isKindergartenLevel, isPreparatoryLevel } from '../../../core/levels';
import { listIn, mapsIn, textOf } from '../../../data/json';
import type { SheetChoices } from './sheetChoices';

export interface SubSubject {
  readonly code: string;
  readonly label: string;
}
export interface Editions {
  readonly all: readonly string[];
  /** Those among them that only complete the pupils' book. */
  readonly complementary: readonly string[];
}
export interface LessonChoice {
  readonly id?: string | undefined;
  readonly title: string;
  readonly evaluation: boolean;
  /** In which week the programme has it; not every backend tells. */
  readonly week?: string | undefined;
  /** What the timetable calls it; not every backend tells. */
  readonly slot?: string | undefined;
  /** In how many it is taught; not every backend tells. */
  readonly sessions?: number | undefined;
}
export interface SessionChoice {
  readonly number: string;
  readonly title: string;
  readonly minutes: string;
  readonly sheetNumber: string;
  /** A poem is learnt for weeks; not every backend tells. */
  readonly week?: string | undefined;
}
export type ModelResolution =
  | { readonly model: string; readonly notice?: string | undefined }
  | { readonly options: readonly string[] }
  | undefined;

const kindergartenDisciplines = ['AEC', 'AEM', 'EDHC', 'EPS', 'Francais', 'Mathematiques'];

/** Where only what the bank has exercises for is of use. */
interface Wanted {
  readonly withExercises?: boolean;
}

export async function fetchDisciplines(
  app: App,
  level: string,
  { withExercises }: Wanted = {},
): Promise<readonly string[]> {
  if (isKindergartenLevel(level)) return kindergartenDisciplines;
  const query = { niveau: level, modele: '' };
  const { disciplines } = await (withExercises
    ? getMore(app, '/disciplines', query, { exercices: '1' })
    : get(app, '/disciplines', query));
  return texts(disciplines).filter((discipline) => !isPreparatoryLevel(level) || !isTaughtLater(discipline));
}
/** Not in CP1 and CP2. */
const isTaughtLater = (discipline: string) =>
  /histoire|geographie|sciences/.test(removeAccents(discipline.toLowerCase()));

/** How a discipline is taught at a level: known, to be told by the teacher, or nothing where it is not. */
export async function resolveModel(app: App, { level, discipline }: SheetChoices): Promise<ModelResolution> {
  const body = { niveau: level, discipline };
  const { status, value, avertissement, options } = await app.service(answers)('POST', '/generation/resolve', body);
  if (status === 'DETERMINED' && typeof value === 'string') return { model: value, notice: textOf(avertissement) };
  return status === 'AMBIGUOUS' ? { options: texts(options) } : undefined;
}

export async function fetchSubSubjects(
  app: App,
  choices: SheetChoices,
  { withExercises }: Wanted = {},
): Promise<readonly SubSubject[]> {
  const { sous_matieres } = await (withExercises
    ? getMore(app, '/sous-matieres', subjectOf(choices), { exercices: '1' })
    : get(app, '/sous-matieres', subjectOf(choices)));
  return mapsIn(sous_matieres).flatMap(({ code, libelle }) =>
    typeof code === 'string' ? [{ code, label: textOf(libelle) ?? code }] : [],
  );
}

export async function fetchEditions(app: App, choices: SheetChoices): Promise<Editions> {
  const subject = subjectOf(choices);
  const chosen = { sous_matiere: choices.subSubject };
  const answer = await getMore(app, '/editions', { ...subject, ...chosen }, { complementaires: '1' });
  return { all: texts(answer['editions']), complementary: texts(answer['complementaires']) };
}

export async function fetchPositions(app: App, choices: SheetChoices): Promise<readonly LessonChoice[]> {
  const { positions_detail, positions } = await get(app, '/positions', {
    ...subjectOf(choices),
    sous_matiere: choices.subSubject,
    edition: choices.edition,
  });
  if (!Array.isArray(positions_detail)) return texts(positions).map((title) => ({ title, evaluation: false }));
  return mapsIn(positions_detail).flatMap(
    ({ id, intitule, est_evaluation, evaluation, semaine, creneau, nb_seances }) =>
      typeof intitule === 'string'
        ? [
            {
              id: textOf(id),
              title: intitule,
              evaluation: est_evaluation === true || evaluation === true,
              week: textOf(semaine),
              slot: textOf(creneau),
              sessions: typeof nb_seances === 'number' ? nb_seances : undefined,
            },
          ]
        : [],
  );
}

/** The place of the first lesson of this week of the year, or of the next one that has any; -1 where none is known. */
export const lessonOfWeek = (lessons: readonly LessonChoice[], week: number | undefined): number =>
  week === undefined ? -1 : lessons.findIndex((lesson) => Number(lesson.week) >= week);

export async function fetchSessions(
  app: App,
  choices: SheetChoices,
): Promise<{ sessions: readonly SessionChoice[]; total: number }> {
  const { seances, total } = await get(app, '/seances', {
    ...subjectOf(choices),
    position: choices.lesson,
    sous_matiere: choices.subSubject,
    edition: choices.edition,
    position_id: choices.lessonId,
  });
  const sessions = mapsIn(seances).flatMap((session): SessionChoice[] => {
    const [number, title = '', minutes = '', sheetNumber = '', week] = [
      session['numero'],
      session['sous_titre'],
      session['duree_proposee'],
      session['numero_fiche'],
      session['semaine'],
    ].map(textOf);
    if (!number) return [];
    return [{ number, title: title.trim(), minutes: minutes.trim(), sheetNumber: sheetNumber.trim(), week }];
  });
  return { sessions, total: typeof total === 'number' ? Math.trunc(total) : sessions.length };
}

const subjectOf = ({ level = '', discipline = '', model = '' }: SheetChoices) => ({
  niveau: level,
  discipline,
  modele: model,
});

type Query = Readonly<Record<string, string | undefined>>;

/** Backends that do not know a question refuse it: they are asked without it. One that is silent is not asked twice. */
const getMore = (app: App, path: string, query: Query, more: Query): Promise<JsonObject> =>
  get(app, path, { ...query, ...more }).catch(unlessSilent(() => get(app, path, query)));

const get = (app: App, path: string, query: Query): Promise<JsonObject> => {
  const given = Object.entries(query).filter((entry): entry is [string, string] => entry[1] !== undefined);
  return app.service(answers)('GET', `${path}?${new URLSearchParams(given).toString()}`);
};

/**
 * The programme's lists stay the same while the application runs. Who asks while an answer is on its way shares it, unless
 * it takes so long that it may be lost: whoever opens the form once more would wait for it too.
 */
const answers = ({ requests, platform: { clock } }: App) => {
  const asked = new Map<string, Promise<JsonObject>>();
  return (...question: Parameters<RequestClient['ask']>): Promise<JsonObject> => {
    const key = JSON.stringify(question);
    const known = asked.get(key);
    if (known) return known;
    const answer = requests.ask(...question);
    const forget = () => asked.get(key) === answer && asked.delete(key); // may be asked again
    asked.set(key, answer);
    const stop = clock.after(5000, forget);
    answer.then(() => {
      stop();
      asked.set(key, answer);
    }, forget);
    return answer;
  };
};

const texts = (list: unknown): string[] =>
  listIn(list)
    .map(textOf)
    .filter((text) => text !== undefined);
