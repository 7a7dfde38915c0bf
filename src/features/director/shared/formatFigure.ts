import { formatDecimalComma } from '../../reportCards';

/** An average or a mark as `12,50`. */
export const formatFigure = (value: unknown): string => formatDecimalComma(value, '–');
