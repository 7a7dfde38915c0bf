/*
 * Holds `readLesson` to two sets of names: those of the published timetable file, and spellings
 * that a teacher might type. `read` flattens a result into one string, so that subjects, sheet and
 * pause are compared at once. For the published names `isExpected` picks the rule by level and by
 * name, while the teacher's names carry their expected string beside them.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { Timetable } from './timetable';
import { readLesson } from './timetableLessons';

/** `Francais Exploitation_de_texte_2 Grammaire : lecon` */
function read(name: string, level: string): string {
  const { subjects, sheet, isPause } = readLesson(name, level);
  // Parts that a subject lacks are dropped, so that `Mathematiques` alone leaves no stray spaces.
  const named = subjects.map(({ discipline, subSubject, kind }) =>
    [discipline, subSubject, kind].filter(Boolean).join(' '),
  );
  // Without a subject the text begins with the separator: `Exercices écrits` gives ` : exercices`.
  // A lesson held without a sheet ends in `aucune`.
  return isPause ? 'pause' : `${named.join(' + ')} : ${sheet ?? 'aucune'}`;
}

const french = (subject: string) => `Francais ${subject} : lecon`;
/**
 * Keys are the exact spellings of the timetable file. A name that is missing here yields
 * undefined, which equals no string, so a new activity in the file fails the test until it gets
 * its line.
 */
const published: Readonly<Record<string, string>> = {
  'Expression orale': french('Expression_orale'),
  'Expression écrite': french('Expression_ecrite'),
  'Discrimination auditive': french('Lecture'),
  'Discrimination visuelle': french('Lecture'),
  Lecture: french('Lecture'),
  Écriture: french('Ecriture'),
  'Écriture (Graphisme)': french('Graphisme'),
  Vocabulaire: french('Exploitation_de_texte_1 Vocabulaire'),
  Orthographe: french('Exploitation_de_texte_1 Orthographe'),
  Grammaire: french('Exploitation_de_texte_2 Grammaire'),
  Conjugaison: french('Exploitation_de_texte_2 Conjugaison'),
  Poésie: french('Poesie'),
  Dictée: french('Dictee'),
  Mathématiques: 'Mathematiques : lecon',
  Histoire: 'Histoire : lecon',
  Géographie: 'Geographie : lecon',
  'Sciences et technologie': 'Sciences_Technologie : lecon',
  ...{ EDHC: 'EDHC : lecon', EPS: 'EPS : lecon', AEC: 'AEC : lecon' },
  'Exercices écrits': ' : exercices',
  'Pré-lecture (Activités de soutien)': 'Francais Lecture : remediation',
  'Lecture (Activités de soutien)': 'Francais Lecture : remediation',
  'Lecture (Remédiation)': 'Francais Lecture : remediation',
  'Mathématiques (Remédiation)': 'Mathematiques : remediation',
  'Remédiation (Lecture/Mathématiques)': 'Francais Lecture + Mathematiques : remediation',
  ...{ 'Études surveillées': ' : aucune', 'Coopérative scolaire': ' : aucune', 'Salut aux couleurs': 'pause' },
};
/**
 * Kept out of the table because their sheet depends on the level: in CP1 they are remediation,
 * while for CP2 `readLesson` takes the sheet away, which reads as `aucune`.
 */
const support = ['Renforcement', 'Récupération séance 1', 'Récupération séance 2'].map(
  (name) => `Mathématiques (${name})`,
);

/** In the kindergarten a lesson begins with its discipline, all else is a pause. */
const isExpected = (name: string, level: string, found: string): boolean => {
  // Only the ending is compared here, so a wrong subject in these levels would pass.
  if (level.endsWith('S')) return name.includes(' : ') ? found.endsWith(' : lecon') : found === 'pause';
  if (support.includes(name)) return found === `Mathematiques : ${level === 'CP1' ? 'remediation' : 'aucune'}`;
  return found === published[name];
};

test('every lesson of the published timetables has its subject and its kind of sheet', () => {
  const grids = JSON.parse(readFileSync('assets/data/emploi_du_temps_officiel.json', 'utf8')) as Timetable[];
  // Lines without an `activite` are skipped. Each mismatch keeps its level and what was read, so
  // one failing run shows them all.
  const wrong = grids.flatMap(({ niveau, jours }) =>
    Object.values(jours)
      .flat()
      .flatMap((line) => ('activite' in line ? [line.activite] : []))
      .filter((name) => !isExpected(name, niveau, read(name, niveau)))
      .map((name) => `${niveau} ${name} is ${read(name, niveau)}`),
  );
  expect(wrong).toEqual([]);
});

// The level matters as much as the name: `(Récupération)` in CM1 gives exercises, but
// `(Exercices)` in CE1 stays a plain lesson. `Anglais` matches no subject and is still a lesson.
test.each([
  ['Lecture 2', 'CM1', french('Lecture')],
  ['Maths', 'CE1', 'Mathematiques : lecon'],
  ['Histoire-Géographie', 'CM2', 'Histoire + Geographie : lecon'],
  ['Français', 'CM1', 'Francais : lecon'],
  ['Mathématiques (Renforcement)', 'CM1', 'Mathematiques : approfondissement'],
  ['Mathématiques (Récupération)', 'CM1', 'Mathematiques : exercices'],
  ['Mathématiques (Exercices)', 'CE1', 'Mathematiques : lecon'],
  ['Récréation', 'CM1', 'pause'],
  ['Récitation', 'CM1', french('Poesie')],
  ['Problèmes', 'CM1', 'Mathematiques : lecon'],
  ['Éducation physique et sportive', 'CE1', 'EPS : lecon'],
  ['Dessin', 'CE2', 'AEC : lecon'],
  ['Anglais', 'CM1', ' : lecon'],
])('a teacher’s own « %s » in %s is %s', (name, level, found) => expect(read(name, level)).toBe(found));
