export { generatedSheet, type GenerationWish, type SheetHeader } from './generation/generateSheet';
export type { SheetChoices, SheetClass } from './choices/sheetChoices';
export { disciplineName } from './form/disciplineNames';
