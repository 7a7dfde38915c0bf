import type { App } from '../../../app';
import {
  compositionNames,
  compositionNamesForLevel,
  currentMonthName,
  monthlyPrefix,
  subjectTotalsFor,
} from '../../../core/evaluations';
import { withTimeLimit } from '../../../core/timeLimit';
import { NoLocalCopy, storedResult, type LoadResult } from '../../../data/client/apiClient';
import { hasRecentMarks, refreshClassMarksThrottled } from '../../../data/client/schoolData';
import { cachedAnswer, isCalculationInvalid, storeCachedAnswer } from '../../../data/mainStore/keptAnswers';
import type { MainStore } from '../../../data/mainStore/mainStore';
import { hasPendingCreation, hasPendingOperationFor } from '../../../data/mainStore/queue';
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
  // Thousands of marks: they are only read where they are needed.
  const hasUnsent = (open: MainStore) => hasPendingOperationFor(open.db, { classId: place.classId });

  if (store) {
    const unsent = await hasUnsent(store);
    const here = unsent ? await compute(store, place, request, today) : undefined;
    if (here) return here;
    if (unsent && (await api.around.probe.isBackendReachable()))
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
    const here = store && failure instanceof NoLocalCopy && (await bestOf(store, place, request, today));
    if (here) return here;
    throw failure;
  }

  if (!store) return answer;
  const { classId, schoolYear } = place;
  if (!answer.fromLocalCopy) void keepMarks(app, place);
  // An answer may have reached the phone, and the marks behind it not: it knows better then than what is computed here.
  const marksDate = answer.fromLocalCopy && (await store.lastSyncOf(`notes:${classId}|${schoolYear}`));
  const isNewest = !marksDate || marksDate < answer.localCopyDate!;
  if (isNewest && !(await hasUnsent(store)) && !(await isCalculationInvalid(store, key))) return answer;
  return (await bestOf(store, place, request, today, answer))!;
}

/** For when the network is gone. */
async function keepMarks({ api }: App, { schoolId, classId, schoolYear }: ClassYear): Promise<void> {
  if (await hasRecentMarks(api, classId, schoolYear)) return;
  await refreshClassMarksThrottled(api, schoolId, classId, schoolYear);
}

/**
 * What the phone gives by itself, at once; with `whole`, only where it holds all marks of the class. Where it has none of
 * them there is nothing to show: a class without marks would be a wrong answer, but for whoever says so (`lacking`).
 */
export async function resultsOnPhone<K extends ResultsKind>(
  { api, platform }: App,
  place: ClassYear,
  request: ResultsRequest<K>,
  { whole = false, lacking = false } = {},
): Promise<Result<K> | undefined> {
  const store = await api.getMainStore();
  if (!store) return undefined;
  const today = platform.clock.today();
  if (whole) return compute(store, place, request, today);
  const copy = await cachedAnswer<ResultsDocuments[K]>(store, resultsSource(place, request).key);
  const best = await bestOf(store, place, request, today, copy && storedResult(copy));
  return best?.lacksMarks === 'all' && !lacking ? undefined : best;
}

/** Computed here; else the older answer with the marks of this phone; else these marks alone. */
async function bestOf<K extends ResultsKind>(
  store: MainStore,
  place: ClassYear,
  request: ResultsRequest<K>,
  today: string,
  older?: Result<K>,
): Promise<Result<K> | undefined> {
  const computed = await compute(store, place, request, today);
  if (computed) return computed;
  const marks = await readClassMarks(store, place.classId, place.schoolId, place.schoolYear);
  if (!older) return withoutAverages(marks, request);
  return { ...older, value: olderAnswerWithLocalMarks(older.value, marks, request), resultsToRecompute: true };
}

async function compute<K extends ResultsKind>(
  store: MainStore,
  { classId, schoolId, schoolYear }: ClassYear,
  request: ResultsRequest<K>,
  today: string,
): Promise<Result<K> | undefined> {
  const marks = await readClassMarks(store, classId, schoolId, schoolYear, evaluationsOf(request, today));
  const value = computeClassResults(marks, request, today);
  return value && onPhone(value, marks);
}

/** What a document is made from; nothing where it is the whole year. */
function evaluationsOf({ kind, type_evaluation, mois }: ResultsRequest, today: string): readonly string[] | undefined {
  if (kind === 'resultatsEvaluation') return type_evaluation ? [type_evaluation] : [];
  if (kind === 'compositionMensuelle') return [monthlyPrefix + (mois ?? currentMonthName(today))];
  return kind === 'statistiquesClasse' ? compositionNames : undefined;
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
  const value = olderAnswerWithLocalMarks(empty as unknown as ResultsDocuments[K], marks, request);
  const isShown = (mark: ClassMarks['notes'][number]) =>
    kind === 'releveEleve' ? mark.student_id === student_id : mark.type_evaluation === type_evaluation;
  return { ...onPhone(value, marks), lacksMarks: marks.notes.some(isShown) ? 'some' : 'all' };
}
