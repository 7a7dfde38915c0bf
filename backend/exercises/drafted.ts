import { Draw } from './draw';
import type { BankExercise, Draft, Rule, Task } from './exercise';
import { NewExercises } from './likeness';

/** So many at most are for the lesson itself. */
export const mostOfLesson = 8;
/** Those that come after them are left to tests. */
const mostDrafts = 12;
/** Later ones must each bring something. */
const fewTrials = 4;

export const numbered = (name: string, drafts: readonly Draft[]): readonly BankExercise[] =>
  drafts.map((draft, index) => ({
    id: `${name}-${index + 1}`,
    avec_figure: draft.sujet.some(([kind]) => kind === 'figure'),
    ...draft,
  }));

/** All rules in turn, after what is written out already. */
export function drafted(
  rules: readonly Rule[],
  about: Omit<Task, 'draw' | 'turn'>,
  written: readonly Draft[] = [],
): readonly Draft[] {
  const drafts = [...written];
  const newOnes = new NewExercises();
  for (const draft of written) newOnes.take(draft);
  // a rule that has nothing new to ask is left out
  let fruitful = rules;
  for (let trial = 0; fruitful.length > 0 && drafts.length < mostDrafts; trial++)
    fruitful = fruitful.filter((rule) => {
      if (drafts.length >= mostDrafts) return false;
      const draft = drawnNew(`${about.lesson.id} ${rules.indexOf(rule)} ${trial}`, newOnes, (draw) =>
        rule.make({ ...about, draw, turn: trial }),
      );
      const isNew = draft !== undefined && newOnes.take(draft);
      if (isNew) drafts.push(draft);
      return isNew || (draft !== undefined && trial < fewTrials);
    });
  return drafts;
}

/** What earlier exercises have asked is drawn anew, as long as there is something else to ask. */
function drawnNew(name: string, newOnes: NewExercises, make: (draw: Draw) => Draft | undefined): Draft | undefined {
  let best: Draft | undefined;
  let least = Infinity;
  for (let trial = 0; trial < mostDraws && least > 0; trial++) {
    const draft = make(new Draw(trial ? `${name} ${trial}` : name));
    // nothing in it is drawn
    if (trial > 0 && JSON.stringify(draft) === JSON.stringify(best)) break;
    const again = draft ? newOnes.askedAgain(draft) : 0;
    if (again >= least) continue;
    best = draft;
    least = again;
  }
  return best && newOnes.shortened(best);
}
const mostDraws = 8;
