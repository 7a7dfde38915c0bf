import * as v from 'valibot';
import { normaliseLabelKey } from '../../src/core/labels';
import type { Level } from '../../src/core/levels';
import { unsolvedFirst, type LessonExercises } from '../exercises/bank';
import { Draw } from '../exercises/draw';
import type { BankExercise } from '../exercises/exercise';
import { inTurn } from '../exercises/likeness';
import { printedExercises } from '../exercises/printedExercises';
import { Refusal } from '../http/refusal';
import { account, type Work } from '../http/route';
import { integer, level, list, text } from '../http/shapes';
import { printedAnswer, printedFormat } from '../printing/answer';

/** Exercises for one lesson, and the sheet that they are printed on. */
export const exerciseRoutes = [
  account(
    'POST /exercices/banque',
    {
      body: {
        niveau: level,
        discipline: text,
        modele: v.optional(text),
        sous_matiere: v.nullable(text),
        edition: v.nullable(text),
        position_pedagogique: text,
        nombre: v.pipe(integer, v.minValue(1), v.maxValue(20)),
        graine: integer,
        deja_vus: list(text),
      },
    },
    ({ body, ...work }) => {
      const { niveau, discipline, sous_matiere, position_pedagogique: title, nombre, graine, deja_vus } = body;
      const subject = work.bank
        .ofLevel(work.content, niveau)
        .filter(
          ({ lesson }) => lesson.discipline === discipline && (!sous_matiere || lesson.subSubject === sous_matiere),
        );
      const place = subject.findIndex(({ lesson }) => normaliseLabelKey(lesson.title) === normaliseLabelKey(title));
      const lesson = subject[place];
      if (!lesson || lesson.inClass.length === 0) return nothing(subject, place);
      const { inClass: exercises, solved } = lesson;
      const fresh = exercises.filter(({ id }) => !deja_vus.includes(id));
      const order = graine === 0 ? fresh : new Draw(`${title} ${graine}`).shuffled(fresh);
      const byTask = new Map<string, BankExercise[]>();
      for (const exercise of order.toSorted(unsolvedFirst(solved)))
        byTask.set(exercise.consigne, [...(byTask.get(exercise.consigne) ?? []), exercise]);
      // one of each, before any comes a second time
      const chosen = inTurn([...byTask.values()]).slice(0, nombre);
      return { exercices: chosen.toSorted(unsolvedFirst(solved)), disponibles: exercises.length };
    },
  ),
  account(
    'POST /exercices/banque/export',
    { body: { niveau: level, discipline: text, lecon: text, ids: list(text), format: printedFormat } },
    ({ body: { niveau, discipline, lecon, ids, format }, ...work }) => {
      const exercises = exercisesOf(work, niveau, ids);
      if (exercises.length === 0)
        throw new Refusal("Ces exercices ne sont plus dans la banque. Choisissez-en d'autres.");
      return printedAnswer(work, printedExercises(`${discipline} ${niveau}`, lecon, exercises), format);
    },
  ),
];

const near = 6;

/** The lessons around it that have exercises, the nearest first. */
function nothing(subject: readonly LessonExercises[], place: number): Response {
  const neighbours = subject
    .map((entry, index) => ({ entry, distance: Math.abs(index - place) }))
    .filter(({ entry }) => place >= 0 && entry.inClass.length > 0)
    .toSorted((one, other) => one.distance - other.distance)
    .slice(0, near)
    .map(({ entry: { lesson, inClass } }) => ({ intitule: lesson.title, nombre: inClass.length }));
  return Response.json({
    status: 'WARNING',
    message: "La banque n'a pas encore d'exercice pour cette leçon.",
    data: { voisines: neighbours },
  });
}

function exercisesOf({ bank, content }: Work, niveau: Level, ids: readonly string[]): readonly BankExercise[] {
  const all = new Map(bank.ofLevel(content, niveau).flatMap(({ inClass }) => inClass.map((one) => [one.id, one])));
  return [...new Set(ids)].flatMap((id) => all.get(id) ?? []);
}
