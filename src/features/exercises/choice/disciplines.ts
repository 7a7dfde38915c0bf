/*
 * Derives the label and the icon of a discipline from its name by pattern, so spelling variants
 * share one entry and an unknown name still gets a book.
 */
import {
  BookOpen,
  Calculator,
  Dumbbell,
  FlaskConical,
  Globe,
  HeartHandshake,
  Landmark,
  Languages,
  Palette,
  PenLine,
  type LucideIcon,
} from 'lucide-react';
import { removeAccents } from '../../../core/searchText';
import { disciplineName } from '../../sheetPreparation';

export const disciplineLabel = (discipline: string): string =>
  /scien/i.test(discipline) ? 'Sciences & Tech.' : disciplineName(discipline);

/**
 * The first match wins: a name with both histoire and geo gets Landmark. Patterns are in lower
 * case without accents, as disciplineIcon prepares the name that way.
 */
const icons: readonly (readonly [RegExp, LucideIcon])[] = [
  [/math/, Calculator],
  [/franc/, Languages],
  [/histoire/, Landmark],
  [/geo/, Globe],
  [/scien/, FlaskConical],
  [/edhc|droits/, HeartHandshake],
  [/eps|physique|sportive/, Dumbbell],
  [/aec|a\.e\.c|artist/, Palette],
  [/ecriture/, PenLine],
];
export const disciplineIcon = (discipline: string): LucideIcon =>
  icons.find(([pattern]) => pattern.test(removeAccents(discipline.toLowerCase())))?.[1] ?? BookOpen;
