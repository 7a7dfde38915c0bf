/** What the builder of a PDF writes with. */
export * from './boxes';
export * from './drawing';
export type { Face } from './face';
export { headed } from './headed';
export * from './labelledPairs';
export type { Span } from './lines';
export { measure, memo, mm, probe, type Node } from './node';
export * from './pages';
export { readPicture } from './pictures';
export * from './placing';
export { type Colour, type Path, type Stroke, type Surface } from './surface';
export * from './table';
export * from './text';
