/*
 * Feeds raw programme text to `parseLessonContent` and compares both lists that it returns, so
 * that joining broken lines and setting textbook pages apart are checked on the same input.
 */
import { expect, test } from 'vitest';
import { parseLessonContent } from './lessonContent';

test.each<[string, string[], string[]]>([
  [
    '- Addition des nombres\njusqu’à 20\nLE p. 12 MCQ P. 4\np. 5',
    ['Addition des nombres jusqu’à 20'],
    ['LE p. 12', 'MCQ p. 4 p. 5'],
  ],
  ['- Le tra-\r\nvail\n•  Le port\n- LE p. 5', ['Le tra-vail', 'Le port'], ['LE p. 5']],
  ['LE P. 12\np. 13', [], ['LE p. 12 p. 13']],
  ['- Les sons LE p. 3\nLivret\n- Lire', ['Les sons', 'Lire'], ['LE p. 3']],
  ['\n', [], []],
])('%j', (content, lessons, references) => expect(parseLessonContent(content)).toEqual({ lessons, references }));
