/*
 * Follows the groups from the stored text to the printed page: opening and saving them on a
 * simulated phone, moving pupils between groups and teams, choosing colours and identifiers, and
 * reading the finished PDF and Word files back. The first helpers write members as a string with
 * one letter for each pupil. `printed` and `sheet` make the input of the documents, with groups of
 * any size.
 */
import { expect, test } from 'vitest';
import { documents } from '../../../testing/documents';
import { readOfficeFile } from '../../../testing/officeFile';
import { readPdf } from '../../../testing/readPdf';
import { simulatedPhone } from '../../platform/simulated/simulatedPhone';
import { splitIntoRows, singlePageLine, slicesOf } from './document/cards';
import { epsGroupsFileName, type EpsGroupsDocumentData, type EpsExportGroup } from './document/epsGroupsDocument';
import { chooseGroupMembers, chooseTeamMembers, removePupilFromEpsGroup } from './membership';
import { openEpsGroups } from './openEpsGroups';
import { epsGroupsKey, freeColour, newEpsGroupId, epsGroupPalette, type EpsGroup, type EpsTeam } from './epsGroup';

const pupils = ['a', 'b', 'c', 'd'].map((student_id) => ({
  student_id,
  nom: student_id.toUpperCase(),
  prenoms: 'AYA',
}));
/**
 * An empty string splits into no letters, so '' stands for a team without members.
 */
const team = (id: string, members: string, captain?: string): EpsTeam => ({
  ...{ id, name: id, colour: epsGroupPalette[0].colour, members: [...members.split('')] },
  captain,
});
const group = (id: string, members: string, captain?: string, teams: EpsTeam[] = []): EpsGroup => ({
  ...team(id, members, captain),
  teams,
});

test('who has left the class is in no group, and back in the same places once restored', async () => {
  // The function given to the phone rejects, so the groups have to come from its preferences.
  const phone = simulatedPhone(() => Promise.reject(new Error('offline')));
  const { preferences } = phone;
  const key = epsGroupsKey('CLS-1');
  // Two members are out of place: x is not among the pupils, and c is in the team but not in its
  // group.
  const equipes = [{ id: 't', nom: 'T', capitaine: 'x', eleves: ['x', 'b', 'c'] }];
  const stored = JSON.stringify({ groupes: [{ id: 7, capitaine: 'x', eleves: ['x', 'b', 'a'], equipes }] });
  await preferences.setText(key, stored);
  const opened = openEpsGroups(phone, 'CLS-1', pupils);
  const [first] = opened.groups.value;
  // The number 7 is read as text, the missing name as empty and the missing colour as blue:
  // 4280184808 is 0xff1e6fe8.
  expect(first).toMatchObject({ id: '7', name: '', colour: 4280184808, captain: undefined, members: ['b', 'a'] });
  expect(first!.teams).toMatchObject([{ captain: undefined, members: ['b'] }]);
  // Opening alone writes nothing, so x is still in the stored text.
  expect(preferences.getText(key)).toBe(stored);
  expect(opened.nameOf('b')).toBe('B Aya');

  // Saving must not lose x either, though the visible groups passed to the change no longer
  // contain it.
  expect(await opened.change((groups) => [...groups, group('new', 'c', 'c')])).toBe(true);
  const again = openEpsGroups(phone, 'CLS-1', pupils);
  expect(again.groups.value).toEqual(opened.groups.value);
  // With x in the class again, x is captain of the group and of the team as before, but comes last
  // in both lists. The team does not get c back, who was never in its group.
  const restored = openEpsGroups(phone, 'CLS-1', [...pupils, { student_id: 'x', nom: 'X' }]).groups.value;
  expect(restored[0]).toMatchObject({ captain: 'x', members: ['b', 'a', 'x'] });
  expect(restored[0]!.teams).toMatchObject([{ captain: 'x', members: ['b', 'x'] }]);
});

test('groups that cannot be read are set aside before new ones are written', async () => {
  const phone = simulatedPhone(() => Promise.reject(new Error('offline')));
  const { preferences } = phone;
  const key = epsGroupsKey('CLS-1');
  // This is valid JSON, but 5 is no list: listOf throws and readEpsGroups gives undefined, which
  // is not the same as having no groups.
  await preferences.setText(key, '{"groupes": 5}');
  const opened = openEpsGroups(phone, 'CLS-1', pupils);
  expect(opened.groups.value).toEqual([]);
  await opened.change(() => [group('new', 'a')]);
  // The unreadable text is kept word for word under a second key, so the new groups don't destroy
  // it.
  expect(preferences.getText(`${key}_illisible`)).toBe('{"groupes": 5}');
  // The exact text matters, as this is the stored format: a missing captain is written as null,
  // and 4293212469 is the red 0xffe53935.
  expect(preferences.getText(key)).toBe(
    '{"groupes":[{"id":"new","nom":"new","couleur":4293212469,"capitaine":null,"eleves":["a"],"equipes":[]}]}',
  );
});

test('a pupil who joins a group leaves the other one, with its teams and captaincies', () => {
  const groups = [group('1', 'ab', 'a', [team('t', 'ab', 'a')]), group('2', 'cd', 'c')];
  // The set is the whole new membership of group 2: c is not in it, so c leaves and the captaincy
  // with c. Pupil a comes over from group 1 and is taken out of its team and both captaincies
  // there.
  const moved = chooseGroupMembers(groups, '2', new Set(['d', 'a']));
  expect(moved).toEqual([group('1', 'b', undefined, [team('t', 'b')]), group('2', 'da')]);
});

test('within a group a pupil changes team and stays a member', () => {
  const before = group('1', 'abc', 'a', [team('t', 'ab', 'a'), team('u', 'c', 'c')]);
  // Choosing a for team u takes a out of t, and c out of u, each with the captaincy of that team.
  // The group keeps all three members and a as its captain.
  const moved = chooseTeamMembers(before, 'u', new Set(['a']));
  expect(moved).toEqual(group('1', 'abc', 'a', [team('t', 'b'), team('u', 'a')]));
  // Leaving the group also empties team u, which stays as a team without members.
  expect(removePupilFromEpsGroup(moved, 'a')).toEqual(group('1', 'bc', undefined, [team('t', 'b'), team('u', '')]));
});

test('new groups differ in colour and identifier', () => {
  // One team for each colour of the palette, so none is free.
  const all = epsGroupPalette.map(({ colour }, index) => ({ ...team(String(index), ''), colour }));
  // The slice takes blue and green, which leaves red as the first free colour.
  expect(freeColour(all.slice(1, 3))).toBe(epsGroupPalette[0].colour);
  // With 12 colours in the palette, 13 comes round to index 1.
  expect(freeColour(all, 13)).toBe(epsGroupPalette[1].colour);
  expect(freeColour(all)).toBe(epsGroupPalette[0].colour);
  // The time gives 1000 * 1000 in base 36, 'lfls'. The second call finds that taken and moves on
  // to 'lflt'.
  const id = newEpsGroupId(new Date(1000), []);
  expect(newEpsGroupId(new Date(1000), [team(id, '')])).not.toBe(id);
});

/**
 * The captain is named even when the count is 0, so an empty group can still show one.
 */
const printed = (name: string, count: number, colour = '#1e6fe8'): EpsExportGroup => ({
  ...{ name, colour, captain: `${name} 1`, teams: [] },
  members: Array.from({ length: count }, (_, index) => ({ name: `${name} ${index + 1}`, isCaptain: index === 0 })),
});
const sheet = (groups: readonly EpsExportGroup[], others: readonly string[] = []): EpsGroupsDocumentData => ({
  ...{ className: "CE1 l'Avenir", subtitle: 'EPP 3', groups, others },
});

test('cards are shared out over rows, and one page is used where it can be read', () => {
  // Just the number of cards matters here, so zeros stand in for the slices.
  const sizes = [0, 1, 3, 5, 10, 13].map((count) => splitIntoRows(Array(count).fill(0)).map(({ length }) => length));
  // The rows differ by one card at most and the fuller ones come first, which the card width of
  // the PDF relies on.
  expect(sizes).toEqual([[], [1], [3], [3, 2], [4, 3, 3], [4, 3, 3, 3]]);
  // A slice holds up to 22 members, so 23 give 22 and 1. A group without members still gets one
  // slice, and so a card.
  expect(slicesOf([printed('A', 23), printed('B', 0)]).map(({ first, members }) => [first, members.length])).toEqual([
    [0, 22],
    [22, 1],
    [0, 0],
  ]);
  expect(singlePageLine(sheet(['A', 'B', 'C', 'D'].map((name) => printed(name, 5))))).toBeCloseTo(34.56, 1);
  expect(singlePageLine(sheet([printed('A', 23)]))).toBeUndefined();
  expect(epsGroupsFileName("CE1 l'Avenir", 'docx')).toBe('Groupes_EPS_CE1_l_Avenir.docx');
});

test('the printed groups', async () => {
  // Two pupils with the same name, the second being captain: the mark has to follow isCaptain and
  // not the name.
  const twin = { ...printed('Ali', 2), members: ['Ali 1', 'Ali 1'].map((name, at) => ({ name, isCaptain: at === 1 })) };
  // The first team has an ampersand, which must survive the XML, and a name that gets "Équipe" put
  // before it. The second already begins with that word, and has neither captain nor members.
  const teams = [
    { ...printed('Lions & Cie', 1), teams: undefined },
    { ...printed('Équipe 2', 0), captain: '' },
  ];
  const few = sheet([{ ...twin, teams }, printed('Vide', 0)], ['Zoé']);
  const one = await readPdf(await documents.build('epsGroupsPdf', few));
  expect(one.pages).toHaveLength(1);
  const { text } = one.pages[0]!;
  expect(text).toContain("Groupes d'EPS — CE1 l'Avenir");
  expect(text.match(/\(capitaine\)/g)).toHaveLength(1);
  for (const part of ['Équipe 2 · 0 élève Aucun membre.', 'Aucun élève dans ce groupe.', '1. Zoé'])
    expect(text).toContain(part);

  // A group of 45 makes slices of 22, 22 and 1, and nine pupils without a group make three lines
  // of names.
  const many = await readPdf(await documents.build('epsGroupsPdf', sheet([printed('Ali', 45)], Array(9).fill('Zoé'))));
  expect(many.pages.length).toBeGreaterThan(1);
  const all = many.pages.map((page) => page.text).join(' ');
  // The continued card still gives the size of the whole group.
  expect(all).toContain('Ali (suite) 45 élèves');
  expect(all).toContain('45 Ali 45');
  expect(all).toContain(`Page 1 / ${many.pages.length}`);

  const word = readOfficeFile(await documents.build('epsGroupsDocx', few)).get('word/document.xml')!;
  // Compared by tag name, because the colon of 'w:p' would have to be escaped in a selector.
  const paragraphs = [...word.querySelectorAll('*')].filter(({ tagName }) => tagName === 'w:p');
  // The whole list is compared, so the order of the paragraphs is checked along with their words.
  expect(paragraphs.map((one) => one.textContent)).toEqual([
    "Groupes d'EPS — CE1 l'Avenir",
    'EPP 3',
    '2 groupes · 2 élèves répartis',
    '■ Ali   2 élèves',
    'Capitaine : Ali 1',
    '1. Ali 1',
    '2. Ali 1  (capitaine)',
    '■ Équipe Lions & Cie · 1 élève · capitaine : Lions & Cie 1',
    'Lions & Cie 1',
    '■ Équipe 2 · 0 élève',
    'Aucun membre.',
    '■ Vide   0 élève',
    'Capitaine : Vide 1',
    'Aucun élève dans ce groupe.',
    'Élèves sans groupe (1)',
    '1. Zoé',
  ]);
});

test('a long group with its teams has one page, and no card without anybody', async () => {
  // With 35 members each group makes two slices, of 22 and 13, and its teams have 18 and 17.
  const groups = ['Awa', 'Ali'].map((name) => {
    const group = printed(name, 35);
    const teams = [group.members.slice(0, 18), group.members.slice(18)].map((members) => ({ ...group, members }));
    return { ...group, teams };
  });
  const { pages } = await readPdf(await documents.build('epsGroupsPdf', sheet(groups)));
  // Each page holds both parts of one group. A card running over the page would repeat its head
  // and add another match.
  expect(pages.map(({ text }) => text.match(/\b(Awa|Ali) (\(suite\) )?35 élèves/g))).toEqual([
    ['Awa 35 élèves', 'Awa (suite) 35 élèves'],
    ['Ali 35 élèves', 'Ali (suite) 35 élèves'],
  ]);
});

test.each([
  [3, 21, 'KOFFI Awa Marie'],
  [4, 33, 'KOUASSI-NGUESSAN Marie-Emmanuelle Antoinette Félicité Désirée'],
])(
  '%i groups of %i pupils with their teams: each page names the groups, in letters that can be read',
  async (count, size, name) => {
    const groups = Array.from({ length: count }, (_, index) => {
      const whole = printed(`Groupe ${index + 1}`, size);
      const members = whole.members.map((member, at) => ({ ...member, name: `${name} ${at}` }));
      // Half of 21 is 10.5, which slice cuts to 10 in both calls: the teams get 10 and 11 pupils
      // and nobody is lost.
      const teams = [members.slice(0, size / 2), members.slice(size / 2)].map((some, at) => ({
        ...{ name: `Équipe ${at + 1}`, colour: '#e53935', captain: some[0]!.name, members: some },
      }));
      return { ...whole, members, captain: name, teams };
    });
    const { pages } = await readPdf(await documents.build('epsGroupsPdf', sheet(groups)));
    expect(pages.length).toBeGreaterThan(1);
    // Long names shrink to fit their two lines, so the smallest letters on each page are measured.
    for (const { texts, text } of pages) {
      expect(text).toMatch(/Groupe \d/);
      expect(Math.min(...texts.map(({ size: high }) => high))).toBeGreaterThan(6);
    }
    // The text of the second page begins with the repeated head of the first card.
    expect(pages[1]!.text).toMatch(/^Groupe 1 \(suite\)/);
    // The dot follows the name in the full heading alone; a repeated one has "(suite)" there. One
    // match for each group means that no team is missing or drawn twice.
    expect(
      pages
        .map(({ text }) => text)
        .join(' ')
        .match(/Équipe 2 ·/g),
    ).toHaveLength(count);
  },
);
