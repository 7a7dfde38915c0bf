import { sheetTypeOf } from '../choices/sheetChoices';
import { asksModel, type SheetFormState } from './SheetGeneratorForm';

/** What the teacher must still fill in, once a lesson is chosen. */
export function missingItems({ choices, sessions, header, loading, failure }: SheetFormState): readonly string[] {
  // after a failure nobody knows yet how many there are
  const unknown = loading === 'sessions' || (failure !== undefined && sessions.length === 0);
  const session = unknown || (sessions.length > 1 && !choices.session);
  return [
    ...(session ? ['la séance'] : []),
    ...(header.minutes.text.trim() ? [] : ['la durée']),
    ...(header.week.text.trim() ? [] : ['la semaine']),
    ...(header.date.text.trim() ? [] : ['la date']),
    ...(header.sheetNumber.text.trim() || sheetTypeOf(choices) ? [] : ['le N° de fiche']),
  ];
}

/** `Renseignez la durée, la semaine et la date pour générer la fiche.` */
export function missingText(items: readonly string[]): string {
  const named = items.length > 1 ? `${items.slice(0, -1).join(', ')} et ${items.at(-1)}` : items[0];
  return `Renseignez ${named} pour générer la fiche.`;
}

/** What is chosen between a discipline and its lessons, where there is a choice. */
function choiceBetween(state: SheetFormState): string | undefined {
  const { choices, subSubjects, editions } = state;
  if (asksModel(state)) return 'Précisez le modèle pédagogique.';
  if (subSubjects.length > 0 && !choices.subSubject) return 'Choisissez la sous-matière.';
  return editions.all.length > 0 && !choices.edition ? "Choisissez l'édition du manuel." : undefined;
}

/** The next thing to do; nothing where the sheet can be generated, or where the form is busy with it. */
export function guidance(state: SheetFormState): string | undefined {
  const { choices, loading, lessons, disciplines, failure } = state;
  if (!choices.level) return 'Choisissez un niveau pour commencer.';
  if (failure) return 'Touchez « Réessayer » pour continuer.';
  if (!choices.discipline) return disciplines.length > 0 ? 'Choisissez une discipline.' : undefined;
  if (loading === 'model') return undefined;
  const between = choiceBetween(state);
  if (between) return between;
  if (!choices.lesson) return lessons.length > 0 ? 'Choisissez une leçon.' : undefined;
  const missing = missingItems(state);
  return missing.length > 0 ? missingText(missing) : undefined;
}

/** The number of the step that comes next: level, discipline, lesson, session, head of the sheet. */
export function currentStep(state: SheetFormState): number {
  const { choices, sessions, loading } = state;
  if (!choices.level) return 1;
  if (!choices.discipline || choiceBetween(state)) return 2;
  if (!choices.lesson) return 3;
  return loading === 'sessions' || (sessions.length > 0 && !choices.session) ? 4 : 5;
}
