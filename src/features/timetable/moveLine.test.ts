/*
 * Checks how a day looks after a line is moved, with days written as short texts that are turned
 * into lines and back.
 */
import { expect, test } from 'vitest';
import { withLineMoved } from './moveLine';
import { isSection, type TimetableLine } from './timetable';

/** `8H00 Lecture` lasts an hour, `Récréation` is a break. */
const day = (text: string): readonly TimetableLine[] =>
  text.split(', ').map((line) => {
    const [, debut, activite] = /^(\d+H\d+) (.*)$/.exec(line) ?? [];
    // The end can stay empty, because withLineMoved judges the order by the starts alone.
    return debut ? { debut, fin: '', activite: activite!, duree_min: 60 } : { section: line };
  });
const textOf = (lines: readonly TimetableLine[]) =>
  lines.map((line) => (isSection(line) ? line.section : `${line.debut} ${line.activite}`)).join(', ');

// In the third case Calcul would only pass the break and still be the second lesson, so it goes
// one lesson further and takes 8H00. In the last, 10H00 before 9H00 breaks the order, so the line
// keeps its own hours.
test.each([
  ['8H00 Lecture, 9H00 Calcul, 10H00 EPS', 1, 0, '8H00 Calcul, 9H00 Lecture, 10H00 EPS'],
  ['8H00 Lecture, 9H00 Calcul, 10H00 EPS', 0, 2, '8H00 Calcul, 9H00 EPS, 10H00 Lecture'],
  ['8H00 Lecture, Récréation, 9H30 Calcul', 2, 1, '8H00 Calcul, Récréation, 9H30 Lecture'],
  ['Matin, 8H00 Lecture, 9H00 Calcul', 1, 0, '8H00 Lecture, Matin, 9H00 Calcul'],
  ['8H00 Lecture, Récréation, 9H30 Calcul', 1, 0, 'Récréation, 8H00 Lecture, 9H30 Calcul'],
  ['8H00 Lecture, 10H00 EPS, 9H00 Chant', 2, 1, '8H00 Lecture, 9H00 Chant, 10H00 EPS'],
])('%s: line %d at %d gives %s', (lines, from, to, moved) =>
  expect(textOf(withLineMoved(day(lines), from, to))).toBe(moved),
);
