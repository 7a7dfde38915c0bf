/*
 * Answers three exports of a class as XLSX files: one evaluation, one monthly composition and the
 * whole year. Each takes the class name through `ownClass`, has `results` compute the figures, and
 * passes the pupils through `namedApart` before the workbook is built. The first two share
 * `evaluation`, the monthly one putting `monthlyPrefix` before its month to form the evaluation
 * type.
 */
import * as v from 'valibot';
import { dayOf } from '../../src/core/clock';
import { monthlyPrefix } from '../../src/core/evaluations';
import { namedApart } from '../../src/features/pupils/pupilRecord';
import { fileAnswer } from '../http/fileAnswer';
import { account, type Work } from '../http/route';
import { text, year } from '../http/shapes';
import { evaluationWorkbook, yearWorkbook } from '../resultsWorkbook';
import { ownClass } from './classes';
import { results } from './results';

/**
 * Common to the three bodies; a format other than 'XLSX' fails the schema.
 */
const ofYear = { school_id: text, annee_scolaire: year, format: v.literal('XLSX') };
const tri = v.picklist(['rang', 'alphabetique']);

/** Tables for Excel; the phone makes PDF and Word by itself. */
export const resultExportRoutes = [
  account(
    'POST /classes/:class/resultats-evaluation/export',
    { body: { ...ofYear, type_evaluation: text, tri } },
    ({ body, ...call }) => evaluation(call, call.params.class, body, body.type_evaluation),
  ),
  account(
    'POST /classes/:class/composition-mensuelle/export',
    { body: { ...ofYear, mois: text, tri } },
    ({ body, ...call }) => evaluation(call, call.params.class, body, monthlyPrefix + body.mois),
  ),
  account('POST /classes/:class/export-releves', { body: { ...ofYear, tri: v.optional(tri) } }, ({ body, ...call }) => {
    const { record } = ownClass(call, call.params.class, body.school_id);
    const pupils = pupilsOf(call, call.params.class);
    const year = results(call, call.params.class, body, { kind: 'statistiquesClasse' });
    return fileAnswer(
      yearWorkbook(record.nom, body.annee_scolaire, year, namedApart(pupils, pupils, dayOf(call.now())), body.tri),
      'XLSX',
    );
  }),
];

function evaluation(
  work: Work,
  id: string,
  body: { school_id: string; annee_scolaire: string; tri: v.InferOutput<typeof tri> },
  type_evaluation: string,
): Response {
  // Needed for the class name, and it refuses before anything is computed; `results` makes the
  // same check again for itself.
  const { record } = ownClass(work, id, body.school_id);
  const table = results(work, id, body, { kind: 'resultatsEvaluation', type_evaluation });
  const eleves = namedApart(table.eleves, pupilsOf(work, id), dayOf(work.now()));
  // `eleves` stands after the spread so that it replaces the table's own; the other way round, the
  // work of `namedApart` would be lost.
  return fileAnswer(evaluationWorkbook(record.nom, body.annee_scolaire, { ...table, eleves }, body.tri), 'XLSX');
}

/**
 * Leaves out pupils in the trash, as `classSnapshot` does, so names and figures cover the same
 * pupils.
 */
const pupilsOf = ({ data }: Work, id: string) =>
  data.pupils.where(({ record }) => record.classroom_id === id && record.active).map(({ record }) => record);
