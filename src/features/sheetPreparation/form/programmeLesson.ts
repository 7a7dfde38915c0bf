/*
 * Walks the form from level to lesson for a reference from the programme, reading the state again
 * after each awaited selection. Where an offer is missing or ambiguous the walk ends with false,
 * and the choices made up to there stay in the form.
 */
import { plainWords } from '../../../core/labels';
import { subjectNamed } from '../../../data/timetableLessons';
import type { LessonReference } from '../../programme';
import type { SheetGeneratorForm } from './SheetGeneratorForm';

/** Makes the choices that lead to a lesson of the programme, as far as each is certain. Tells whether it was found. */
export async function applyProgrammeLesson(
  form: SheetGeneratorForm,
  { level, discipline, lesson, week }: LessonReference,
) {
  const now = () => form.state.value;
  // Set without `own`, so a later proposal can replace it and it is not saved as the teacher's
  // text. Week 0 and weeks above 36 are passed over.
  if (week && week <= 36) form.changeHeader({ ...now().header, week: { text: String(week) } });
  const { discipline: wanted, subSubject } = subjectNamed(discipline) ?? {};
  await form.selectLevel(level);
  const offered = onlyOne(now().disciplines, (name) => plainWords(name) === plainWords(wanted ?? ''));
  // A different discipline that is already chosen is not overwritten.
  if (!offered || (now().choices.discipline ?? offered) !== offered) return false;
  await form.selectDiscipline(offered);
  if (!now().choices.model) return false;
  if (now().subSubjects.length > 0) {
    const part = onlyOne(now().subSubjects, ({ code }) => plainWords(code) === plainWords(subSubject ?? ''));
    if (!part) return false;
    await form.selectSubSubject(part.code);
  }
  const { all, complementary } = now().editions;
  if (all.length === 1 && !now().choices.edition) await form.selectEdition(all[0]!);
  const { edition } = now().choices;
  // A lone edition was selected just above; among several, one must already be chosen, and not a
  // complementary one.
  if (all.length > 0 && (!edition || complementary.includes(edition))) return false;
  const title = matchLessonTitle(
    now().lessons.map(({ title: known }) => known),
    lesson,
  );
  if (title === undefined) return false;
  await form.selectLesson(title);
  return true;
}

/** The title that means the wanted lesson: the same words, or the only one that contains them or is contained. */
export function matchLessonTitle(titles: readonly string[], wanted: string): string | undefined {
  const key = plainWords(wanted);
  if (!key) return undefined;
  const same = titles.filter((title) => plainWords(title) === key);
  // Equal titles go before partial ones. Two equal ones give undefined at once, without trying
  // containment.
  if (same.length > 0) return same.length === 1 ? same[0] : undefined;
  // Short texts would turn up inside unrelated titles, so containment needs at least 6 characters
  // on both sides; a wanted text of 5 must match exactly.
  if (key.length <= 5) return undefined;
  return onlyOne(titles, (title) => {
    const known = plainWords(title);
    return known.length >= 6 && (known.includes(key) || key.includes(known));
  });
}

function onlyOne<T>(list: readonly T[], test: (item: T) => boolean): T | undefined {
  const found = list.filter(test);
  return found.length === 1 ? found[0] : undefined;
}
