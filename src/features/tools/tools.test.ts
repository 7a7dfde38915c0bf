/*
 * Checks the choice of home tools, the layout of their tiles and the search over their groups, all
 * as plain functions without a screen. Text widths come from a made-up measure, so the expected
 * columns can be worked out by hand.
 */
import { expect, test } from 'vitest';
import { resolveHomeTools } from './choice';
import { chooseToolColumns, splitLabelInTwoLines } from './columns';
import { findTools } from './groups';
import { homeToolTiles } from './homeToolTiles';

const labels = (choice?: readonly string[]) => resolveHomeTools(choice, homeToolTiles).map(({ key }) => key);

test('the home screen has eight usual tools, or those that were chosen and still exist', () => {
  const usual = labels();
  expect(usual).toHaveLength(8);
  expect(usual.slice(0, 4)).toEqual(['Emploi du temps', 'Programme', 'Dictionnaire', 'Mes documents']);
  expect(labels([])).toEqual(usual);
  // A choice of which nothing exists any more counts as no choice at all.
  expect(labels(['Ancien outil'])).toEqual(usual);
  expect(labels(['Conversions', 'Ancien outil', 'Programme'])).toEqual(['Conversions', 'Programme']);
  expect(labels(homeToolTiles.map(({ key }) => key))).toHaveLength(8);
});

test('no name of a tool is broken inside a word', () => {
  // Half the size for each character: nine letters at 12.5 are 56.25 wide.
  const measure = (text: string, size: number) => text.length * size * 0.5;
  const columns = (width: number, scale: number, ...names: string[]) =>
    chooseToolColumns(names, width, scale, (text, size) => measure(text, size) * scale);
  // Four columns leave (332 - 24) / 4 - 12 = 65 for text, enough for 56.25.
  expect(columns(332, 1, 'Programme', 'Mes documents')).toMatchObject({ columns: 4, textSize: 12.5 });
  expect(columns(332, 1, 'Dictionnaires')).toMatchObject({ columns: 3, textSize: 12.5 });
  // Here 60.5 is left: ten letters need 62.5 at 12.5, but 60 at 12.
  expect(columns(314, 1, 'Programmes')).toMatchObject({ columns: 4, textSize: 12 });
  expect(columns(314, 1.06, 'Programmes')).toMatchObject({ columns: 3, textSize: 12.5 });
  // Nothing fits, as 162.5 exceeds even the 130 of two columns, so this is the fallback.
  expect(columns(292, 2, 'Dictionnaires')).toMatchObject({ columns: 2, textSize: 12.5 });
  expect(
    ['Répartition mensuelle', "Registre d'appel", 'Textes de dictée', 'Exercices'].map(splitLabelInTwoLines),
  ).toEqual(['Répartition\nmensuelle', "Registre\nd'appel", 'Textes\nde dictée', 'Exercices']);
});

test('the page of tools groups all of them and finds them by their names', () => {
  const found = (text: string) => findTools(text, homeToolTiles).flatMap(({ tools }) => tools);
  // Sets, because groups and tiles differ in order. A tile that is missing from every group fails
  // here.
  expect(new Set(found(' '))).toEqual(new Set(homeToolTiles));
  expect([' conj ', 'dictee', 'ETUDES', 'ecole'].map((text) => found(text).map(({ title }) => title))).toEqual([
    ['Conjugueur'],
    ['Textes de dictée'],
    ['Études surveillées'],
    [],
  ]);
});
