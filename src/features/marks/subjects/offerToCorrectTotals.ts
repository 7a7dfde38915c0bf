/*
 * Finds the marks that were typed on a subject's former total and, once the teacher agrees, saves
 * them again on the new one. The marks of the class are read once; compositions are then handled
 * first and monthly compositions second, each with its own question. For each kind, marks pass
 * through narrowing steps: the latest marked evaluation, marks still on the former total, subjects
 * whose marks can be on the new total, and finally the marks that fit it. The new totals must
 * already be saved on the class, since only marks are written here.
 */
import type { App } from '../../../app';
import type { Mark } from '../../../core/classResults';
import {
  evaluationLabel,
  evaluationNamesForLevel,
  isMonthly,
  subjectDisplayName,
  subjectTotalsFor,
  type CustomTotals,
} from '../../../core/evaluations';
import { canBeOn } from '../../../core/evaluationTotals';
import { frenchNumber } from '../../../core/numbers';
import { saveMark } from '../../../data/client/markEdits';
import { readClassMarks } from '../../../data/mainStore/reading';
import { confirm } from '../../../ui/ConfirmDialog';
import { runWithProgress } from '../../../ui/ProgressDialog';

interface MarkedClass {
  readonly schoolId: string;
  readonly classId: string;
  readonly schoolYear: string;
  readonly level: string;
}

/**
 * A total is often found wrong only once marks were typed on it. They keep the one on which they were given, unless the
 * teacher says that it was the new one all along. Only the last evaluation of each kind can be meant.
 */
export async function offerToCorrectTotals(
  app: App,
  { schoolId, classId, schoolYear, level }: MarkedClass,
  totals: { readonly before: CustomTotals; readonly now: CustomTotals },
): Promise<void> {
  const store = await app.api.getMainStore();
  if (!store) return;
  const { notes } = await readClassMarks(store, classId, schoolId, schoolYear);
  // A mark record may exist with no mark in it; such records don't make an evaluation count as
  // marked.
  const marked = new Set(notes.flatMap((mark) => (mark.note_obtenue === null ? [] : mark.type_evaluation)));
  for (const monthly of [false, true]) {
    const evaluation = evaluationNamesForLevel(level).findLast(
      (name) => isMonthly(name) === monthly && marked.has(name),
    );
    if (!evaluation) continue;
    const [before, now] = [totals.before, totals.now].map(
      (custom) => subjectTotalsFor(level, evaluation, custom) ?? {},
    );
    // A mark already on another total than the former one is left out, so running this again does
    // not offer the same mark twice.
    const onFormer = notes.filter(
      ({ type_evaluation, discipline, note_obtenue, bareme }) =>
        type_evaluation === evaluation &&
        note_obtenue !== null &&
        bareme === before![discipline] &&
        bareme !== now![discipline],
    );
    // A subject that was taken out has no new total; -1 takes its place, so that even a mark of 0
    // does not fit.
    const fits = ({ discipline, note_obtenue }: Mark) => note_obtenue! <= (now![discipline] ?? -1);
    const subjects = [...new Set(onFormer.map(({ discipline }) => discipline))].filter((subject) => {
      const given = onFormer.filter(({ discipline }) => discipline === subject);
      return canBeOn(
        now![subject] ?? -1,
        given.map(({ note_obtenue }) => note_obtenue!),
      );
    });
    if (subjects.length === 0) continue;
    // A mark above the new total stays on its former one: going from 20 to 10, an 8 is saved again
    // on 10 and a 12 would be left on 20.
    const wrong = onFormer.filter((mark) => fits(mark) && subjects.includes(mark.discipline));
    const changes = subjects.map(
      (subject) =>
        `${subjectDisplayName(subject)}, de ${frenchNumber(before![subject]!)} à ${frenchNumber(now![subject]!)}`,
    );
    const agreed = await confirm(app.navigator, {
      title: `« ${evaluationLabel(evaluation)} » est déjà notée`,
      text: `Le total change : ${changes.join(' ; ')}. Les copies étaient-elles déjà notées sur le nouveau total ?`,
      yes: 'Oui, corriger',
      no: "Non, garder l'ancien",
      danger: true,
    });
    if (!agreed) continue;
    await runWithProgress(app.navigator, async () => {
      // Marks are saved one after the other: a failure ends the loop, and those saved before it
      // stay corrected.
      for (const { student_id, discipline, note_obtenue } of wrong)
        await saveMark(app.api, {
          ...{ school_id: schoolId, classroom_id: classId, annee_scolaire: schoolYear, niveau: level },
          ...{ student_id, type_evaluation: evaluation, discipline },
          ...{ note_obtenue: note_obtenue!, bareme: now![discipline]!, seen: note_obtenue! },
        });
    });
  }
}
