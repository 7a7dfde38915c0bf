import { isValidElement } from 'react';

/**
 * Whether two things would show the same: a double tap makes the same dialog twice, of new elements and new functions.
 */
export function sameContent(a: unknown, b: unknown): boolean {
  if (Object.is(a, b) || (typeof a === 'function' && typeof b === 'function' && a.name === b.name)) return true;
  if (isValidElement(a) && isValidElement(b))
    return a.type === b.type && a.key === b.key && sameContent(a.props, b.props);
  if (!isPlain(a) || !isPlain(b)) return false;
  const names = Object.keys(a);
  return names.length === Object.keys(b).length && names.every((name) => name in b && sameContent(a[name], b[name]));
}

const isPlain = (value: unknown): value is Record<string, unknown> =>
  Array.isArray(value) ||
  (typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype);
