import type { App } from '../../../app';
import { unlessSilent } from '../../../core/failureMessages';
import {
  choose,
  fetchDisciplines,
  fetchEditions,
  fetchPositions,
  fetchSubSubjects,
  resolveModel,
  type LessonChoice,
  type SheetChoices,
  type SubSubject,
} from '../../sheetPreparation';

/** What there is to choose from, as far as the choices made lead. An empty list: nothing to choose at that step. */
export interface ChoiceLists {
  readonly disciplines?: readonly string[];
  readonly models?: readonly string[];
  readonly subSubjects?: readonly SubSubject[];
  readonly editions?: readonly string[];
  /** Those of one title are one lesson here. */
  readonly lessons?: readonly LessonChoice[];
}
export interface Cascade {
  readonly choices: SheetChoices;
  readonly lists: ChoiceLists;
  readonly message?: string;
}
export type CascadeStep = 'discipline' | 'model' | 'subSubject' | 'edition' | 'lesson';

/** A choice ends what was chosen below it, and the lists that belonged to it. */
export function chooseIn({ choices, lists }: Cascade, step: CascadeStep, value: string): Cascade {
  const { disciplines, models, subSubjects, editions } = lists;
  const kept: Readonly<Record<CascadeStep, ChoiceLists>> = {
    discipline: { disciplines },
    model: { disciplines, models },
    subSubject: { disciplines, models, subSubjects },
    edition: { disciplines, models, subSubjects, editions },
    lesson: lists,
  } as Record<CascadeStep, ChoiceLists>;
  return { choices: choose(choices, step, value), lists: kept[step] };
}

/** Asks the backend for all that follows from the choices, up to the next one that the teacher has to make. */
export async function follow(app: App, { choices, lists }: Cascade): Promise<Cascade> {
  const disciplines = lists.disciplines ?? (await fetchDisciplines(app, choices.level ?? '', { withExercises: true }));
  if (!choices.discipline) return { choices, lists: { disciplines } };
  let chosen = choices;
  if (!choices.model) {
    const resolved = await resolveModel(app, choices);
    if (!resolved)
      return {
        choices,
        lists: { disciplines },
        message: 'Aucun modèle documenté pour cette combinaison niveau/discipline.',
      };
    if ('options' in resolved) return { choices, lists: { disciplines, models: resolved.options } };
    chosen = { ...choices, model: resolved.model };
  }
  const subSubjects = lists.subSubjects ?? (await fetchSubSubjects(app, chosen, { withExercises: true }));
  const known = { ...lists, disciplines, subSubjects };
  if (subSubjects.length > 0 && !chosen.subSubject) return { choices: chosen, lists: known };
  // a backend without editions still has lessons
  const editions = lists.editions ?? (await fetchEditions(app, chosen).catch(unlessSilent(() => ({ all: [] })))).all;
  if (editions.length > 0 && !chosen.edition) return { choices: chosen, lists: { ...known, editions } };
  const lessons = lists.lessons ?? (await fetchPositions(app, chosen)).filter(isFirstOfTitle);
  return { choices: chosen, lists: { ...known, editions, lessons } };
}

const isFirstOfTitle = ({ title }: LessonChoice, place: number, lessons: readonly LessonChoice[]): boolean =>
  lessons.findIndex((lesson) => lesson.title === title) === place;
