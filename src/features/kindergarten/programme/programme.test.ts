/*
 * Covers the programme from its printed text to its renewal: cleaning titles and cells, reading
 * skills out of tables, the completeness of the built-in programme, and its replacement by a
 * published one. The text tests call the functions directly, while the others go through the
 * service with a test backend. The last test is one sequence in which each step relies on what the
 * phone kept before.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { startServices } from '../../../../testing/startServices';
import { testBackend } from '../../../../testing/testBackend';
import { kindergartenProgramme } from './kindergartenProgramme';
import { lessonSkillsAndContents } from './lessonSkillsAndContents';
import { cellText, normaliseSourceText, sourceTitle } from './sourceText';

test.each([
  ['\uF0B7 Un rond,\n- un carré et\n- un triangle', 'Un rond, un carré et un triangle'],
  ['1. Compter\n2. Comparer', '1. Compter ; 2. Comparer'],
  ['- Écouter le conte\nde la tortue', 'Écouter le conte de la tortue'],
  ['Les premiers jours { l’école', 'Les premiers jours à l’école'],
  [null, ''],
])('the title %j', (source, shown) => expect(sourceTitle(source)).toBe(shown));

test('marks of the printed guide', () => {
  // A brace that is closed stays as it is, while a lone one becomes "à".
  expect(normaliseSourceText('{a} l’{ {… \uF05Bsic\uF05D')).toBe('{a} l’à à… [sic]');
  expect(cellText('● les couleurs ;\n- les formes.')).toBe('les couleurs, les formes');
  expect(cellText('None')).toBe('');
});

test('the skills of a lesson, with the content that a merged cell holds for several', () => {
  // The heading row is skipped and 'Trier' takes over 'les couleurs'. The second 'Nommer' is
  // dropped as a duplicate. 'None' counts as empty, so that row yields no skill, but its content
  // carries on to 'Reconnaître'.
  const lignes_source = [
    ['Habiletés', 'Contenus'],
    ['Nommer', 'les couleurs'],
    ['Trier', null],
    ['Nommer', 'les couleurs'],
    ['None', 'les formes'],
    ['Reconnaître', ''],
  ];
  const swapped = lignes_source.map(([skill, content]) => [content!, 'x', skill!]);
  const skills = ['Nommer les couleurs', 'Trier les couleurs', 'Reconnaître les formes'];
  expect(lessonSkillsAndContents({ id: 'L', titre_source: '', habiletes_contenus: [{ lignes_source }] })).toEqual(
    skills,
  );
  // The table's id is a number here and text below, and the two must still meet. Column 0 has to
  // be taken as given: falling back to 1 would read the 'x'.
  const columns = [{ reference: { tableau_id: 7 }, colonnes_tableau_extrait: { habiletes: '2', contenus: 0 } }];
  expect(
    lessonSkillsAndContents({
      id: 'L',
      titre_source: '',
      attendus_colonnes_logiques: columns,
      habiletes_contenus: [{ tableau_id: '7', lignes_source: swapped }],
    }),
  ).toEqual(skills);
});

test('each discipline of each section has lessons with what to observe in them', async () => {
  const { app } = startServices(testBackend());
  const programme = await app.service(kindergartenProgramme).read();
  for (const section of ['PS', 'MS', 'GS'] as const) {
    const bases = programme.basesOf(section);
    // The order matters: `basesOf` sorts by the list of disciplines, not as the document has them.
    expect(bases.map((base) => base.discipline_code)).toEqual(['FR', 'MATH', 'AEM', 'AEC', 'EDHC', 'EPS']);
    for (const base of bases)
      for (const lesson of programme.lessonSummaries(section, base.discipline_code)) {
        expect(lesson.title).not.toBe('');
        expect(lesson.skills.length).toBeGreaterThan(2);
      }
  }
  expect(programme.proposalForSession('PS-FR-L00-S01')).toMatchObject({ lecon_id: 'PS-FR-L00' });
});

/**
 * Empty lists are enough for a complete catalogue, since `readCatalogue` only asks that both be
 * arrays.
 */
const catalogue = (version: string, fiches: unknown = []) =>
  JSON.stringify({ referentiel: { version, bases: [] }, propositions: { fiches } });

test('a newer programme replaces the built-in one once, a damaged one never', async () => {
  const backend = testBackend();
  const publish = (kindergarten: string) => (backend.content = { ...backend.content, kindergarten });
  const { app, phone, kept } = startServices(backend);
  const programme = app.service(kindergartenProgramme);
  const version = async () => (await programme.read()).version;
  const builtIn = (JSON.parse(readFileSync('assets/data/maternelle/referentiel.json', 'utf8')) as { version: string })
    .version;

  expect(await programme.refresh()).toBe(false);
  // With an object in place of the list of sheets the catalogue is refused before it is kept, so
  // `read` still gives the built-in one.
  publish(catalogue('abîmé', {}));
  expect(await programme.refresh()).toBe(false);
  expect(await version()).toBe(builtIn);
  publish(catalogue('plus récent'));
  expect(await programme.refresh()).toBe(true);
  // The version just kept goes along with the request, and nothing newer comes back.
  expect(await programme.refresh()).toBe(false);
  expect(await version()).toBe('plus récent');
  expect(app.identity.current).toBeUndefined(); // what everyone may read registers no phone

  // A cut file takes the place of the kept programme. Services started anew on the same storage
  // have to read it, whereas the running one would answer from memory. They drop it, fall back to
  // the built-in programme, and the next refresh fetches the published one again.
  await phone.files.write('support/referentiels/maternelle_catalogue.json', new TextEncoder().encode('{"refer'));
  const restarted = startServices(backend, kept).app.service(kindergartenProgramme);
  expect((await restarted.read()).version).toBe(builtIn);
  expect(await restarted.refresh()).toBe(true);
  expect((await restarted.read()).version).toBe('plus récent');
});
