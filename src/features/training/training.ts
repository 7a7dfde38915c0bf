/*
 * Talks to the backend about courses and tests, and keeps the catalogue and the opened courses on
 * the phone. Loading asks the network and stores the raw answer; the copy reads that stored answer
 * without network. Starting and finishing a test need the backend, but a finished test is also
 * worked into the kept catalogue, so that the copy shows the new score and medal.
 */
import { apiPath } from '../../api/apiPath';
import type { RequestClient } from '../../api/requestClient';
import type { App } from '../../app';
import { AppError } from '../../core/errors';
import { isJsonMap, mapsIn, numberIn, readJsonMap, textOf, type JsonMap } from '../../data/json';
import type { Texts } from '../../platform/platform';
import { readCatalogue, type Catalogue } from './catalogue';
import { readCourse, type Course } from './course/course';
import { readDraw, readResult, type Answers, type TestDraw, type TestResult } from './test/testContent';

/** What comes from the backend, and is kept to be read without network. */
export interface KeptContent<T> {
  /**
   * Rejects when the request fails, even if a copy exists; callers that want the copy ask for it.
   */
  readonly load: () => Promise<T>;
  /** What the last answer was; nothing where there was none, or it can't be read. */
  readonly copy: () => Promise<T | undefined>;
}

/** Courses and tests. The backend draws the questions, corrects the answers and keeps the medals. */
export class TrainingService {
  readonly catalogue: KeptContent<Catalogue>;

  constructor(
    private readonly requests: RequestClient,
    private readonly texts: Texts,
  ) {
    this.catalogue = this.#kept(catalogueKey, () => '/formation/catalogue', readCatalogue);
  }

  /**
   * Each course has its own key, so opening one doesn't displace another.
   */
  course = (id: string): KeptContent<Course> =>
    this.#kept(`formation_continue_module_v1_${id}`, () => apiPath`/formation/module/${id}`, readCourse);

  async startTest(course: string): Promise<TestDraw> {
    const draw = readDraw(await this.requests.ask('POST', '/formation/test/debut', { module: course }, { refused }));
    // An answer without an id or without questions can't be played, so it counts as a refusal.
    if (!draw) throw new AppError(refused);
    return draw;
  }

  async finishTest(draw: string, answers: Answers): Promise<TestResult> {
    // Ticks are held in the order of tapping and sent in numeric order: 2 then 0 goes out as `[0,
    // 2]`. The comparison is needed because the default sort goes by text and would put 10 before
    // 2.
    const reponses = Object.fromEntries(
      Array.from(answers, ([number, ticked]) => [number, [...ticked].toSorted((one, other) => one - other)]),
    );
    const result = await this.requests.ask('POST', '/formation/test/fin', { tirage: draw, reponses }, { refused });
    const catalogue = readJsonMap(await this.texts.read(catalogueKey));
    // Only an existing catalogue is updated. The write isn't awaited, so the result doesn't wait
    // for storage.
    if (catalogue) void this.texts.write(catalogueKey, JSON.stringify(withResult(catalogue, result)));
    return readResult(result);
  }

  #kept<T>(key: string, path: () => string, read: (data: JsonMap) => T): KeptContent<T> {
    const copy = async () => {
      const data = readJsonMap(await this.texts.read(key));
      return data && read(data);
    };
    const load = async () => {
      // A failed request throws here, before the write, so the earlier copy stays as it was.
      const data = await this.requests.ask('GET', path(), undefined, { refused });
      // a full phone goes without its copy
      void this.texts.write(key, JSON.stringify(data));
      // Storage gets the raw data, not this reading of it, so `copy` puts it through the same
      // reader.
      return read(data);
    };
    return { load, copy };
  }
}

export const training = ({ requests, platform }: App): TrainingService => new TrainingService(requests, platform.texts);

const catalogueKey = 'formation_continue_catalogue_v1';
const refused = 'Le serveur a refusé la demande.';

/** The catalogue as the backend would give it after this test. */
function withResult(catalogue: JsonMap, result: JsonMap): JsonMap {
  const { module: course, pourcentage, reussi, medailles } = result;
  const reached = numberIn(pourcentage) ?? 0;
  const modules = mapsIn(catalogue['modules']).map((summary) => {
    // Other courses pass through unchanged.
    if (textOf(summary['id']) !== textOf(course)) return summary;
    const { essais, meilleur_pourcentage, medaille_gagnee } = summary;
    // The attempts go up by one, the best score never falls and a medal once won stays. A best of
    // 75 followed by 60 remains 75.
    return {
      ...summary,
      essais: (numberIn(essais) ?? 0) + 1,
      meilleur_pourcentage: Math.max(numberIn(meilleur_pourcentage) ?? 0, reached),
      medaille_gagnee: medaille_gagnee === true || reussi === true,
    };
  });
  // The overall medals are replaced only if the answer brings them; spreading `false` adds
  // nothing, so the old ones remain.
  return { ...catalogue, modules, ...(isJsonMap(medailles) && { medailles }) };
}
