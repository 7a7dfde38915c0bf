export { generatedSheet, receiveSheet, type GenerationWish, type SheetHeader } from './generation/generateSheet';
export {
  fetchDisciplines,
  fetchEditions,
  fetchLessons,
  fetchSubSubjects,
  lessonOfWeek,
  resolveModel,
  type LessonChoice,
  type SubSubject,
} from './choices/lookUps';
export { choose, type SheetChoices, type SheetClass } from './choices/sheetChoices';
export { disciplineName } from './form/disciplineNames';
export { forgetPreparation, loadPreparation, type SavedPreparation } from './form/savedPreparation';
