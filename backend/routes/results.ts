import * as v from 'valibot';
import { dayOf } from '../../src/core/clock';
import { computeClassResults } from '../../src/features/marks/results/calculator';
import type { ClassSnapshot, ResultsDocuments, ResultsKind, ResultsRequest } from '../../src/core/classResults';
import type { Data } from '../data/data';
import type { ClassRecord } from '../data/model';
import { Refusal } from '../http/refusal';
import { account, type Work } from '../http/route';
import { text, year } from '../http/shapes';
import { ownClass } from './classes';
import { marksInYear } from './marks';
import { ownPupil } from './pupils';

const ofYear = { school_id: text, annee_scolaire: year };

/** Averages and ranks, by the same rules as on the phone. */
export const resultsRoutes = [
  account('GET /classes/:class/students/:pupil/releve', { query: ofYear }, (call) => {
    ownPupil(call, call.params);
    return results(call, call.params.class, call.query, { kind: 'releveEleve', student_id: call.params.pupil });
  }),
  account('GET /classes/:class/statistiques', { query: ofYear }, (call) =>
    results(call, call.params.class, call.query, { kind: 'statistiquesClasse' }),
  ),
  account(
    'GET /classes/:class/resultats-evaluation',
    { query: { ...ofYear, type_evaluation: text } },
    ({ query: { type_evaluation, ...year }, ...call }) =>
      results(call, call.params.class, year, { kind: 'resultatsEvaluation', type_evaluation }),
  ),
  account(
    'GET /classes/:class/composition-mensuelle',
    { query: { ...ofYear, mois: v.optional(text) } },
    ({ query: { mois, ...year }, ...call }) =>
      results(call, call.params.class, year, { kind: 'compositionMensuelle', ...(mois && { mois }) }),
  ),
];

/** What the phone computes too, by the same rules. */
export function results<K extends ResultsKind>(
  work: Work,
  id: string,
  { school_id, annee_scolaire }: { school_id: string; annee_scolaire: string },
  request: ResultsRequest<K>,
): ResultsDocuments[K] {
  const { record } = ownClass(work, id, school_id);
  const snapshot = classSnapshot(work.data, record, annee_scolaire);
  if (!snapshot) throw classTooLarge();
  const computed = computeClassResults(snapshot, request, dayOf(work.now()));
  if (!computed) throw new Refusal('Ces résultats ne peuvent pas être calculés pour cette classe.');
  return computed;
}

/** Far above any class: whatever compares more pupils would hold everybody up. */
const mostPupils = 500;
export const isTooLarge = (pupils: readonly unknown[]): boolean => pupils.length > mostPupils;
export const classTooLarge = () =>
  new Refusal(`Cette classe compte plus de ${mostPupils} élèves : répartissez-les dans plusieurs classes.`);

/** A class and its year, as the results are computed from it; nothing where it has more pupils than any. */
export function classSnapshot(data: Data, record: ClassRecord, annee_scolaire: string) {
  const { classroom_id, niveau, baremes_personnalises } = record;
  const { notes, appreciations } = marksInYear(data, classroom_id, annee_scolaire);
  const eleves = data.pupils
    .where((pupil) => pupil.record.classroom_id === classroom_id && pupil.record.active)
    .map((pupil) => pupil.record);
  if (isTooLarge(eleves)) return undefined;
  const inClass = new Set(eleves.map(({ student_id }) => student_id));
  return {
    ...{ classroom_id, annee_scolaire, niveau, eleves },
    // The marks of a pupil in the trash are kept, but take no rank from the others.
    notes: notes.filter((mark) => inClass.has(mark.student_id)),
    appreciations: Object.fromEntries(appreciations.map(({ student_id, texte }) => [student_id, texte])),
    notes_completes: true,
    effacees: [],
    baremes_personnalises: baremes_personnalises ?? null,
  } satisfies ClassSnapshot;
}
