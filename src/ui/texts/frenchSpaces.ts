import { monthNames } from '../../core/days';

const blanks =
  / (?=[:;!?%»]|[·/] )|(?<=«) |(?<=\d) (?=h \d|F\b|\d{3}(?!\d)|reste \d|…{1,99} \d)|(?<=[\d…]) (?=[+−–×÷=] [\d…])|(?<=\d h|\d reste|\d …{1,99}|[Ss]éance|[Ss]emaine) (?=\d)|(?<= [+−–×÷=]) (?=[\d…])/;
const beforeMonths = new RegExp(`(?<=\\d|1er) (?=(?:${monthNames.join('|')})\\b)`);
const kept = new RegExp(`${blanks.source}|${beforeMonths.source}`, 'g');

/**
 * French sets blanks before `: ; ! ? %`, inside « », in `08 h 30`, `3 janvier`, `9 846`, `500 F` and `séance 1`: no line
 * may begin or end there, nor begin with `·` or `/`. A calculation stays whole.
 */
export const frenchSpaces = (text: string): string =>
  text.replace(kept, '\u00A0').replaceAll('–\u00A0', heldDash).replace(suffix, '-\u2060');

/** `-ger`, which a browser would part from its hyphen. */
const suffix = /(?<=^|[\s\u00A0])-(?=\p{L})/gu;

/** A browser ends a line behind a dash, whatever blank follows: an invisible sign holds it. */
const heldDash = '–\u2060\u00A0';

/** For names as long as « Lecture/Mathématiques »: the second word begins a line rather than being cut in two. */
export const breakAtSlash = (text: string): string => frenchSpaces(text).replace(/(?<=\p{L})\/(?=\p{L})/gu, '/\u200B');
