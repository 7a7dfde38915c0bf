import type { App } from '../../../app';
import { compositionNamesForLevel, subjectTotalsFor } from '../../../core/evaluations';
import { withTimeLimit } from '../../../core/timeLimit';
import { NoLocalCopy, storedResult, type LoadResult } from '../../../data/client/apiClient';
import { keepClassMarksFresh } from '../../../data/client/schoolData';
import { cachedAnswer, isCalculationInvalid, storeCachedAnswer } from '../../../data/mainStore/keptAnswers';
import type { MainStore } from '../../../data/mainStore/mainStore';
import { hasPendingCreation } from '../../../data/mainStore/queue';
import { readClassMarks, type ClassMarks } from '../../../data/mainStore/reading';
import { computeClassResults } from './calculator';
import type { ResultsDocuments, ResultsKind, ResultsRequest } from '../../../core/classResults';
import { olderAnswerWithLocalMarks } from './recalculation';
import { resultsSource, type ClassYear } from './requests';

type Result<K extends ResultsKind> = LoadResult<ResultsDocuments[K]>;

/**
 * Results of a class from the best source: the phone while it knows marks that the backend doesn't, else the backend,
 * else the copy of its last answer brought up to date, else whatever the phone holds.
 */
export async function loadResults<K extends ResultsKind>(
  app: App,
  place: ClassYear,
  request: ResultsRequest<K>,
): Promise<Result<K>> {
  const { api, platform, sync } = app;
  const store = await api.getMainStore();
  const { key, path, refused } = resultsSource(place, request);
  const today = platform.clock.today();

  if (store) {
    const marks = await read(store, place);
    const here =
      marks.en_attente || (await isCalculationInvalid(store, key)) ? compute(marks, request, today) : undefined;
    if (here) return here;
    if (marks.en_attente && (await api.around.probe.isReachable()))
      await withTimeLimit(platform.clock, 10, () => sync.requestSync()).catch(() => {});
  }

  let answer: Result<K>;
  try {
    answer = await api.readThrough<ResultsDocuments[K]>({
      offlineOnly: store !== undefined && (await hasPendingCreation(store, place)),
      fetch: async () => (await api.get(path, refused)) as unknown as ResultsDocuments[K],
      save: (open, value, begun) => storeCachedAnswer(open, key, value, begun),
      readLocal: (open) => cachedAnswer<ResultsDocuments[K]>(open, key),
    });
  } catch (failure) {
    const here = store && failure instanceof NoLocalCopy && bestOf(await read(store, place), request, today);
    if (here) return here;
    throw failure;
  }

  if (!store) return answer;
  if (!answer.fromLocalCopy) void keepClassMarksFresh(api, place.schoolId, place.classId, place.schoolYear);
  const marks = await read(store, place);
  if (!answer.fromLocalCopy && !marks.en_attente && !(await isCalculationInvalid(store, key))) return answer;
  return bestOf(marks, request, today, answer)!;
}

interface PhoneOptions {
  /** Only where the phone holds all marks of the class. */
  readonly whole?: boolean;
  /** Reads the marks of the evaluation asked for and no other: `evaluations_saisies` doesn't know the others then. */
  readonly alone?: boolean;
}
/** What the phone gives by itself, at once. */
export async function resultsOnPhone<K extends ResultsKind>(
  { api, platform }: App,
  place: ClassYear,
  request: ResultsRequest<K>,
  { whole = false, alone = false }: PhoneOptions = {},
): Promise<Result<K> | undefined> {
  const store = await api.getMainStore();
  if (!store) return undefined;
  const marks = await read(store, place, alone ? request.type_evaluation : undefined);
  const today = platform.clock.today();
  if (whole) return compute(marks, request, today);
  const copy = await cachedAnswer<ResultsDocuments[K]>(store, resultsSource(place, request).key);
  return bestOf(marks, request, today, copy && storedResult(copy));
}

const read = (store: MainStore, { classId, schoolId, schoolYear }: ClassYear, evaluation?: string) =>
  readClassMarks(store, classId, schoolId, schoolYear, evaluation);

/** Computed here; else the older answer with the marks of this phone; else these marks alone. */
function bestOf<K extends ResultsKind>(
  marks: ClassMarks,
  request: ResultsRequest<K>,
  today: string,
  older?: Result<K>,
): Result<K> | undefined {
  const computed = compute(marks, request, today);
  if (computed || !older) return computed ?? withoutAverages(marks, request);
  return { ...older, value: olderAnswerWithLocalMarks(older.value, marks, request), resultsToRecompute: true };
}

function compute<K extends ResultsKind>(
  marks: ClassMarks,
  request: ResultsRequest<K>,
  today: string,
): Result<K> | undefined {
  const value = computeClassResults(marks, request, today);
  return value && onPhone(value, marks);
}

const onPhone = <T>(value: T, { en_attente }: ClassMarks): LoadResult<T> => ({
  value,
  fromLocalCopy: true,
  localCopyDate: undefined,
  resultsToRecompute: false,
  computedOnPhone: true,
  computedWithPendingChanges: en_attente,
});

/** Marks can be entered and read before the others of the class have ever come; averages wait for them. */
function withoutAverages<K extends ResultsKind>(marks: ClassMarks, request: ResultsRequest<K>): Result<K> | undefined {
  const { kind, student_id, type_evaluation = 'Composition 1' } = request;
  const totals = subjectTotalsFor(marks.niveau, type_evaluation, marks.baremes_personnalises);
  if (!totals || (kind !== 'releveEleve' && kind !== 'resultatsEvaluation')) return undefined;
  const empty = {
    type_evaluation,
    matieres: Object.entries(totals).map(([discipline, bareme]) => ({ discipline, bareme })),
    evaluations_disponibles: compositionNamesForLevel(marks.niveau).map((name) => ({
      type_evaluation: name,
      mensuelle: false,
    })),
    eleves: [],
    eleve: marks.eleves.find((pupil) => pupil.student_id === student_id),
    notes: [],
    resultats: { evaluations: {}, mga: null },
    rangs_evaluations: {},
    rang: null,
    appreciation: '',
    compositions_mensuelles: [],
  };
  return onPhone(olderAnswerWithLocalMarks(empty as unknown as ResultsDocuments[K], marks, request), marks);
}
