/*
 * Checks the guide's loader and lookups against the real files under assets. The guide is loaded
 * once, before the tests are declared, and shared by them; the tests of loading build their own
 * from the same cached texts with one file changed. Expected ids and labels are therefore those of
 * the shipped documents and must follow them when they change.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { networkErrorMessage } from '../../../core/failureMessages';
import { levelGroupSessions, guideSessions, mathematicsSessions } from './guideSessions';
import { loadPnapasGuide } from './loadPnapasGuide';
import { documentedGroupOfLevel, guideNotice, levelGroupLabel } from './lookups';
import { readingWeekTheme, weeklyGroupObjectives } from './weekObjectives';

const files = new Map<string, Promise<string>>();
/**
 * Keeps the promise and not the text, so that reads begun together share one access to the disk.
 */
const readAsset = (name: string) => {
  if (!files.has(name)) files.set(name, readFile(`assets/${name}`, 'utf8'));
  return files.get(name)!;
};
const guide = await loadPnapasGuide(readAsset);
/** The same files, but for one. */
const withFile = (file: string, change: (text: string) => string | undefined) =>
  loadPnapasGuide(async (name) => {
    const text = await readAsset(name);
    const changed = name === `data/pnapas/${file}` ? change(text) : text;
    // Rejects as a failed read would; a change that answers undefined thus stands for a missing
    // file.
    if (changed === undefined) throw new Error(`${name} cannot be read`);
    return changed;
  });

// Each row breaks another check of the loader: a manifest cut by five characters no longer parses,
// a renamed entry leaves its document without a digest, an unreadable file is absent, and a single
// changed digit gives another digest.
test.each([
  ['manifeste.json', (text: string) => text.slice(5), 'Ressources PNAPAS absentes de cette installation.'],
  [
    'manifeste.json',
    (text: string) => text.replace('soutien_cp.json', 'autre.json'),
    'Ressource PNAPAS inconnue du manifeste : soutien_cp.json',
  ],
  ['corrections.json', () => undefined, 'Ressource PNAPAS absente : corrections.json'],
  ['maths_ce.json', (text: string) => text.replace('2', '3'), 'Ressource PNAPAS altérée : maths_ce.json'],
])('a guide that is not whole is not used: %s', async (file, change, message) => {
  // The rejection becomes a value to compare; if loading succeeded, the guide itself would land
  // here and the message would not match.
  const failure = await withFile(file, change).catch((error: unknown) => error);
  expect(networkErrorMessage(failure)).toBe(message);
});

test('sheets to print are optional', async () => {
  // Renaming the manifest entry is enough: the loader looks for it among the digests and otherwise
  // takes an empty map without reading the file.
  const { printableActivities } = await withFile('manifeste.json', (text) => text.replace('activites_imp', 'x'));
  expect(printableActivities).toEqual({});
});

test('each discipline has 108 sessions in the order of the year, for a class and for each level group', () => {
  // Undefined stands for the whole class, beside the id of each level group.
  for (const discipline of ['lecture', 'mathematiques'] as const)
    for (const group of [undefined, ...guide[discipline].plans_groupes_niveau!.groupes!.map(({ id }) => id)]) {
      const sessions = guideSessions(guide, discipline, group);
      expect(sessions.map(({ ordre }) => ordre)).toEqual(Array.from({ length: 108 }, (_, index) => index + 1));
    }
  // Index 5 is the sixth session; with four a week it is the second day of week 2.
  expect(mathematicsSessions(guide)[5]).toMatchObject({ id: 'MAT-S02-MARDI', plan_id: 'MAT-S02', jour: 'mardi' });
  expect(levelGroupSessions(guide, 'lecture', 'LEC-N2')[4]).toMatchObject({ groupe_niveau: 'LEC-N2', semaine: 2 });
  expect(() => guideSessions(guide, 'lecture', 'LEC-N9')).toThrow('groupe de niveau inconnu : LEC-N9');
  expect(() => guideSessions(guide, 'lecture_ecriture')).toThrow('discipline CE-CM inconnue : lecture_ecriture');
});

test('the days of a week begin each in another way, which does not come again the same day', () => {
  const weeks = guide.mathematiques.plans_groupes_niveau!.liste!;
  const repeated = weeks.filter(({ jours = [] }) => {
    const openings = jours.map(({ lignes }) => lignes.find(({ role }) => role === 'mise_en_route')!.activite_id);
    // The opening activity counts once by itself, so more than one row means that it returns that
    // day.
    const again = jours.some(
      ({ lignes }, day) => lignes.filter(({ activite_id }) => activite_id === openings[day]).length > 1,
    );
    // A set smaller than the list means that two days of the week open alike.
    return again || new Set(openings).size < openings.length;
  });
  // Comparing ids rather than a count makes a failure name the plans at fault.
  expect(repeated.map(({ id }) => id)).toEqual([]);
});

test('the teacher’s own objectives stand in place of the guide’s, one by one', () => {
  // Only the week's objective of the first group is replaced; its month objective and the second
  // group still come from the guide.
  const [first, second] = weeklyGroupObjectives(guide, 'lecture', 1, { 'LEC-GT1': { semaine: 'Lire « ami »' } });
  expect(first).toMatchObject({
    groupLabel: 'Groupe 1 : lettres, syllabes, mots',
    monthObjective: guide.lecture.progression.mois[0]!.objectifs_groupes[0]!.texte,
    weekObjective: 'Lire « ami »',
    edited: true,
  });
  expect(second).toMatchObject({ groupId: 'LEC-GT2', edited: false });
  // Week 27 is the last one accepted, and 28 throws below.
  expect(weeklyGroupObjectives(guide, 'mathematiques', 27)).toHaveLength(2);
  expect(weeklyGroupObjectives(guide, 'mathematiques', 3, {}, 'MAT-N1')).toMatchObject([
    { groupLabel: 'Groupe de niveau N1 · Nombres' },
  ]);
  expect(() => weeklyGroupObjectives(guide, 'lecture', 28)).toThrow('semaine 28');
  expect([readingWeekTheme(guide, 'lecture', 1), readingWeekTheme(guide, 'mathematiques', 1)]).toEqual([
    'La famille',
    undefined,
  ]);
});

test('groups, levels and notices are found by discipline', () => {
  expect(documentedGroupOfLevel(guide, 'lecture', 'LEC-DEBUTANT')?.id).toBe('LEC-GT1');
  expect(documentedGroupOfLevel(guide, 'lecture', undefined)).toBeUndefined();
  // An id that the guide doesn't know is shown as it stands, so a record naming such a group keeps
  // a label.
  expect(levelGroupLabel(guide, 'lecture', 'ancien')).toBe('ancien');
  expect(guideNotice(guide, 'mathematiques')).toBe(guide.mathematiques.plans.avertissement);
  expect(guideNotice(guide, 'mathematiques', 'MAT-N1')).toBe(guide.mathematiques.plans_groupes_niveau!.avertissement);
});
