/** What a sheet is generated from, as the teacher chose it. What was not chosen yet is missing. */
export interface SheetChoices {
  readonly level?: string | undefined;
  /** How the discipline is taught at this level. */
  readonly model?: string | undefined;
  readonly discipline?: string | undefined;
  readonly subSubject?: string | undefined;
  readonly edition?: string | undefined;
  readonly lesson?: string | undefined;
  /** Nothing where several lessons bear the same title. */
  readonly lessonId?: string | undefined;
  readonly session?: string | undefined;
  /** Nothing for a session of the lesson itself. */
  readonly type?: SheetType | undefined;
  readonly observations?: boolean;
}
export type SheetType = 'approfondissement' | 'exercices';

type Step = 'level' | 'discipline' | 'model' | 'subSubject' | 'edition' | 'lesson';
const after: Readonly<Record<Step, readonly (keyof SheetChoices)[]>> = {
  level: ['model', 'discipline', 'subSubject', 'edition', 'lesson', 'lessonId', 'session'],
  discipline: ['model', 'subSubject', 'edition', 'lesson', 'lessonId', 'session'],
  model: ['subSubject', 'edition', 'lesson', 'lessonId', 'session'],
  subSubject: ['edition', 'lesson', 'lessonId', 'session'],
  edition: ['lesson', 'lessonId', 'session'],
  lesson: ['lessonId', 'session'],
};

/** A new choice ends those that depended on the old one; the same one again changes nothing. */
export function choose(choices: SheetChoices, step: Step, value: string): SheetChoices {
  if (choices[step] === value) return choices;
  return { ...choices, ...Object.fromEntries(after[step].map((later) => [later, undefined])), [step]: value };
}

const apc = 'A_CM1_CM2';
/** The programme joins two and two of them in one part. */
const languageTools = ['Vocabulaire', 'Orthographe', 'Grammaire', 'Conjugaison', 'Exploitation_de_texte_1', 'Exploitation_de_texte_2']; // prettier-ignore

/** What sheets there are beside that of the lesson itself. */
export function allowedSheetTypes({ model, discipline = '', subSubject = '' }: SheetChoices): readonly SheetType[] {
  if (model !== apc) return [];
  if (['Mathematiques', 'Sciences_Technologie'].includes(discipline)) return ['approfondissement', 'exercices'];
  if (discipline === 'Francais') return languageTools.includes(subSubject) ? ['approfondissement', 'exercices'] : [];
  return ['Histoire', 'Geographie', 'EDHC'].includes(discipline) ? ['exercices'] : [];
}

/** The chosen type, where the discipline still has it. */
export const sheetTypeOf = (choices: SheetChoices): SheetType | undefined =>
  choices.type && allowedSheetTypes(choices).includes(choices.type) ? choices.type : undefined;

/** The class for which the sheet is made. */
export interface SheetClass {
  readonly schoolId?: string | undefined;
  readonly classId?: string | undefined;
  readonly schoolYear?: string | undefined;
}

/** The body of the request that decides what is generated. */
export const buildGenerationRequestBody = (
  choices: SheetChoices,
  { schoolId, classId, schoolYear }: SheetClass = {},
) => ({
  niveau: choices.level ?? null,
  discipline: choices.discipline ?? null,
  modele: choices.model ?? null,
  edition: choices.edition ?? null,
  sous_matiere: choices.subSubject ?? null,
  position_id: choices.lessonId ?? null,
  position_pedagogique: choices.lesson ?? null,
  seance: choices.session ?? null,
  profil_apprenants: null,
  type_fiche: sheetTypeOf(choices) ?? null,
  school_id: schoolId ?? null,
  classe_id: classId ?? null,
  annee_scolaire: schoolYear ?? null,
});
