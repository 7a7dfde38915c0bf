import { squares } from '../../src/core/squares';
import type { Block } from './exercise';

export type Rows = readonly string[];
export const figure = (rows: Rows, name = 'figure sur quadrillage'): Block => ['figure', squares(name, rows)];
/** Of a figure or a column. */
export const letter = (place: number) => String.fromCodePoint(65 + place);
