import type { BankExercise, Block } from '../exercises/exercise';
import { answersIn } from '../exercises/onPaper';

/** Whole points where they suffice, else halves or quarters; together they are the total. */
export function sharePoints(total: number, count: number): readonly number[] {
  const steps = [1, 2].find((each) => count <= total * each && Number.isInteger(total * each)) ?? 4;
  const all = total * steps;
  return Array.from({ length: count }, (_, index) => (Math.floor(all / count) + (index < all % count ? 1 : 0)) / steps);
}

interface Marked {
  readonly exercise?: BankExercise | undefined;
  readonly points: number;
}

/**
 * The points of a part among its exercises: about the same for each, and such that a teacher can tell what one answer is
 * worth. An exercise gives up an answer or two where its points cannot be shared among all.
 */
export function withPoints(total: number, exercises: readonly (BankExercise | undefined)[]): readonly Marked[] {
  const quarters = Math.round(total * 4);
  const fair = quarters / exercises.length;
  /** For each sum reached so far, the least awkward way to it. */
  let ways = new Map<number, { readonly cost: number; readonly made: readonly Marked[] }>([[0, { cost: 0, made: [] }]]);
  for (const exercise of exercises) {
    const forms = shorter(exercise);
    const next: typeof ways = new Map();
    for (let each = Math.ceil(fair / 2); each <= fair * 2; each++) {
      const costs = forms.map((form, dropped) => (5 * dropped) / answersOf(exercise) + awkward(each / answersOf(form)));
      const least = Math.min(...costs);
      const marked = { exercise: forms[costs.indexOf(least)], points: each / 4 };
      const own = least + 3 * awkward(each) + 30 * (each / fair - 1) ** 2;
      for (const [sum, { cost, made }] of ways) {
        const known = next.get(sum + each);
        if (sum + each <= quarters && (!known || cost + own < known.cost))
          next.set(sum + each, { cost: cost + own, made: [...made, marked] });
      }
    }
    ways = next;
  }
  const shared = sharePoints(total, exercises.length);
  return ways.get(quarters)?.made ?? exercises.map((exercise, place) => ({ exercise, points: shared[place]! }));
}
/** How hard it is to give so many quarters of a point. */
const awkward = (quarters: number): number => {
  const step = [4, 2, 1].findIndex((each) => quarters % each === 0);
  return step < 0 ? 10 : step;
};

/** Each of which may be right or wrong. */
function answersOf(exercise: BankExercise | undefined): number {
  const table = exercise?.sujet.find((block) => block[0] === 'table');
  if (table && exercise?.corrige[0]?.[0] === 'table')
    return (table[1] as readonly string[][]).flat().filter((cell) => !cell).length || 1;
  // « 3 ; 6 ; 9 ; …… ; …… » : what is given is no answer
  const [text] = exercise?.sujet ?? [];
  const gaps = text?.[0] === 'p' ? text[1].match(/…{2,}/g) : undefined;
  return gaps?.length ?? (answersIn(exercise?.corrige ?? []).length || 1);
}

/** The exercise as it is, then with fewer and fewer questions: only where each stands for itself. */
function shorter(exercise: BankExercise | undefined): readonly (BankExercise | undefined)[] {
  const [asked, lines] = exercise?.sujet ?? [];
  const [right, ...notes] = exercise?.corrige ?? [];
  const isList = asked?.[0] === 'items' || asked?.[0] === 'operations' || asked?.[0] === 'questions';
  const answers = right?.[0] === 'p' ? right[1].split(' ; ') : right?.[0] === 'items' ? right[1] : [];
  if (!exercise || !isList || answers.length !== asked[1].length) return [exercise];
  const isOne = /^(Écoute|Range|Classe)|une fois|dans l'ordre|(?<!ou )\b(deux|trois|quatre|cinq|six)\b/.test(
    exercise.consigne,
  );
  if (isOne || asked[1].length < 3 || (lines && lines[0] !== 'lignes')) return [exercise];
  // « vrai » and « faux » both stay; where all differ, the last one goes
  const place = answers.findLastIndex((answer, at) => answers.indexOf(answer) < at);
  const sujet: Block[] = [[asked[0], asked[1].toSpliced(place, 1)]];
  if (lines) sujet.push(lines[1] === asked[1].length ? ['lignes', lines[1] - 1] : lines);
  const left = answers.toSpliced(place, 1);
  const corrige: Block[] = [right![0] === 'p' ? ['p', left.join(' ; ')] : ['items', left], ...notes];
  return [exercise, ...shorter({ ...exercise, sujet, corrige })];
}
