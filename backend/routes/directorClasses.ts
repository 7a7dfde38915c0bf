import * as v from 'valibot';
import type { ClassesAnswer, ComparisonAnswer } from '../../src/core/directorAnswers';
import { attachedClass, attachedClasses } from '../direction/attachedClasses';
import { classResults, comparedClass, listedClass } from '../direction/classFigures';
import { dashboard } from '../direction/dashboard';
import { annual, averagesOf, enteredEvaluations, newestFirst } from '../direction/periods';
import { Refusal } from '../http/refusal';
import { account, type Work } from '../http/route';
import { schoolYear, text } from '../http/shapes';
import { attachedHere, ownEstablishment, yearOfClass } from './directorAccess';

const pageNumber = v.pipe(text, v.regex(/^[1-9]\d{0,3}$/), v.toNumber());

/** The school as its director reads it. Every figure is made here: the phone only shows them. */
export const directorClassRoutes = [
  account(
    'GET /directeur/tableau-de-bord',
    { query: { type_evaluation: v.optional(text), annee: v.optional(schoolYear) } },
    (call) => dashboard(call, ownEstablishment(call, call.query.annee), call.query.type_evaluation),
  ),
  account('GET /directeur/classes', { query: { page: pageNumber, par_page: pageNumber } }, (call): ClassesAnswer => {
    const { page, par_page } = call.query;
    const classes = attachedClasses(call, ownEstablishment(call));
    return {
      classes: classes.slice((page - 1) * par_page, page * par_page).map((one) => listedClass(call, one)),
      periodes_disponibles: newestFirst(enteredEvaluations(classes.filter(({ reason }) => !reason))),
    };
  }),
  account('GET /directeur/comparaison', { query: { type_evaluation: text } }, (call): ComparisonAnswer => {
    const { type_evaluation } = call.query;
    // Not every level has every evaluation: nobody is to ask teachers for marks that can't exist.
    const classes = attachedClasses(call, ownEstablishment(call)).filter((one) => averagesOf(one, type_evaluation));
    return { classes: classes.map((one) => comparedClass(one, type_evaluation)) };
  }),
  account('GET /directeur/resultats', { query: { rattachement_id: text, type_evaluation: text } }, (call) =>
    classResults(call, availableClass(call, call.query.rattachement_id), call.query.type_evaluation || annual),
  ),
];

/** An attached class whose figures may be shown, also one of an earlier year. */
export function availableClass(work: Work, id: string) {
  const attachment = attachedHere(work, id);
  const one = attachedClass(work, attachment, yearOfClass(work.data, attachment));
  if (one.reason) throw new Refusal('Les données de cette classe ne sont plus disponibles.', 'CLASSE_INDISPONIBLE');
  return one;
}
