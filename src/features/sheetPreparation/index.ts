export { generatedSheet, receiveSheet } from './generation/generateSheet';
export {
  fetchDisciplines,
  fetchEditions,
  fetchPositions,
  fetchSubSubjects,
  lessonOfWeek,
  resolveModel,
  type LessonChoice,
  type SubSubject,
} from './choices/lookUps';
export { choose, type SheetChoices } from './choices/sheetChoices';
export { pnapasDiscipline } from './form/pnapasRows';
export { forgetPreparation, loadPreparation, type SavedPreparation } from './form/savedPreparation';
export { sheetsOfClassLesson, sheetsOfLessons } from './lessonSheets';
