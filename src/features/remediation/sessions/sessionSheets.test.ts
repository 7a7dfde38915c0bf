/*
 * Checks the sheets built for class groups, level groups and CP support, and the keeping of a
 * sheet once it is made. The builder tests pass a hand-made session record straight to the builder
 * and compare headings, header and origin of the result. The CE2 and CP1 contexts are opened once
 * and shared, so groups created in one test remain for the later ones. That is why a sheet
 * expected to show the guide's own groups is built before any group of its discipline is created.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import type { Level } from '../../../core/levels';
import type { JsonMap } from '../../../data/json';
import { createRemediationGroup } from '../groups/groups';
import type { PnapasGuide } from '../guides/guide';
import type { SessionSource } from '../module/contents';
import { editRecords, updateRecord, type ModuleContext } from '../module/moduleContext';
import { openClassModule } from '../module/openModule';
import type { SessionRecord } from '../records/sessions';
import { cpPhaseSection } from './cpSupportSheet';
import { saveSlotSheet } from './openSlotSheet';
import { buildLibrarySessionSheet } from './sessionSheet';

const openedFor = async (level: Level) => {
  const { app, place } = await phoneWithClass({ level });
  return openClassModule(app, place.classId);
};
const context = await openedFor('CE2');
const cp = await openedFor('CP1');

/**
 * Only `donnees` is filled, since the builder reads nothing else of the record; the cast covers
 * the rest. The given `source` spreads last, so a test can replace the type `bibliotheque` by
 * `fiche_cp`.
 */
const session = (discipline: string, source: Partial<SessionSource> & { ordre?: number }, plan?: JsonMap) =>
  ({
    donnees: {
      ...{ discipline, date: '2026-11-03', semaine_scolaire: 7, plan },
      source: { type: 'bibliotheque', id: '', ...source },
    },
  }) as unknown as SessionRecord;
const build = (given: SessionRecord, to: ModuleContext = context) => buildLibrarySessionSheet(to, given);
const phases = ({ deroulement }: Awaited<ReturnType<typeof build>>) => deroulement.map(({ phase }) => phase);
/**
 * Replaces whole members of the guide in a copy, so the shared context keeps its own guide for the
 * other tests.
 */
const withGuide = (guide: Partial<PnapasGuide>): ModuleContext => ({
  ...context,
  guide: { ...context.guide, ...guide },
});

test('mathematics in two groups: the teacher’s words and groups stand in place of the guide’s', async () => {
  const [first] = context.guide.mathematiques.activites;
  // Taking the first word of the activity's own text makes the correction match whatever the guide
  // says there.
  const source = first!.deroulement[0]!.texte.split(' ')[0]!;
  const correction = { id: 'C1', constat_id: 'K1', ressource_id: first!.id, champ: 'texte_integral' };
  const corrected = withGuide({ corrections: [{ ...correction, texte_source: source, texte_corrige: 'Le maître' }] });
  const asGiven = await build(session('mathematiques', { ordre: 1 }), corrected);
  expect(asGiven).toMatchObject({
    ...{ discipline: 'Mathematiques', sous_matiere: null, titre_affiche: 'REMÉDIATION PNAPAS – MATHÉMATIQUES CE2' },
    en_tete: { Duree: '45 min', Semaine: '7', Date: '03/11/26', Seance: "1/108 : Additionner de tête jusqu'à 10." },
    pnapas: { corrections: ['C1'], mentions: expect.arrayContaining([expect.stringContaining('(K1)')]) as unknown },
  });
  // The title stays on the first line and the replaced word opens the text below it, so the
  // correction has reached the text and not just the list of corrections.
  expect(asGiven.deroulement[0]!.consigne).toMatch(/^Ardoises levées : .*\nLe maître /);
  expect(phases(asGiven)).toEqual([
    'I - Présentation : Étape 1 : Activité commune (15 min) - Je fais',
    'II - Développement : Étape 2 : Activités différenciées (30 min)',
    'II - Développement : Groupe 1 : nombres et premiers calculs',
    expect.stringMatching(/^II - Développement : Groupe 2/),
    'III - Évaluation : Bilan de la séance - Tu fais',
  ]);

  await editRecords(context, (editing) =>
    createRemediationGroup(editing, {
      discipline: 'mathematiques',
      name: 'Les lions',
      origin: 'documente',
      code: 'MAT-GT2',
    }),
  );
  const lignes = { commun: { retiree: true }, 'MAT-GT1': { activites: 'Compter les bancs.', materiel: 'Bancs' } };
  const changed = await build(session('mathematiques', { ordre: 1 }, { lignes, ajouts: [{ activites: 'Chanter.' }] }));
  // With the common activity out, step 0 is the heading, step 1 the first group and step 2 `Les
  // lions`, whose code `MAT-GT2` puts it in the place of the guide's second group.
  expect(phases(changed).slice(2, 4)).toEqual([
    'II - Développement : Les lions',
    "II - Développement : Les deux groupes (ajout de l'enseignant)",
  ]);
  expect(changed.deroulement[1]).toMatchObject({
    consigne: 'Compter les bancs.',
    production: expect.stringMatching(/Matériel : Bancs$/) as unknown,
  });
  // Nothing follows the colon in `Seance`, because the objective leaves with the common activity.
  expect(changed.en_tete).toMatchObject({ Seance: '1/108 : ', Materiels: 'Bancs ; Cahiers' });
});

test('reading: only the levels of the class are taught, and a line of the plan serves several of them', async () => {
  // No reading group exists yet, so all six levels appear, under the fallback name `Groupe`.
  const all = await build(session('lecture', { ordre: 2 }));
  expect(phases(all).filter((phase) => phase.includes('Groupe · '))).toHaveLength(6);
  expect(all).toMatchObject({ sous_matiere: 'Lecture', en_tete: { Theme: 'La famille', Support: '' } });
  await editRecords(context, (editing) =>
    createRemediationGroup(editing, {
      ...{ discipline: 'lecture', name: 'Les sons', origin: 'adaptation' },
      levelIds: ['LEC-LETTRE', 'LEC-SYLLABE'],
    }),
  );
  const edit = { objectif: 'Lire en riant.', materiel: 'Journal' };
  // `Livre` belongs to the line taken out and must not appear among the materials, while
  // `Journal`, shared by two levels, must appear once.
  const plan = { lignes: { 'LEC-GT1:LEC-LETTRE+LEC-SYLLABE': edit, commun: { retiree: true, materiel: 'Livre' } } };
  const own = await build(session('lecture', { ordre: 2 }, plan));
  expect(phases(own)).toEqual([
    'II - Développement : Étape 2 : Activités différenciées (30 min)',
    'II - Développement : Les sons · Lettre',
    'II - Développement : Les sons · Syllabe',
    'III - Évaluation : Bilan de la séance - Tu fais',
  ]);
  expect(own.deroulement[1]!.production).toBe('Lire en riant.');
  expect(own.en_tete.Materiels).toBe('Tableau ; ardoises ; Journal');
  expect(own.pnapas).toMatchObject({ groupes: [{ nom: 'Les sons', adaptation: true }] });
});

test('a level group of the school: its own plan, counted in minutes, checked on the last Friday of the month', async () => {
  const ofGroup = (ordre: number, plan?: JsonMap) =>
    build(session('lecture', { ordre, groupe_niveau: 'LEC-N1' }, plan));
  const plan = { lignes: { mise_en_route: { duree: 20, materiel: 'Cahiers' }, principale: { retiree: true } } };
  // The second added row has no duration: its heading shows no minutes and it counts 0, so the
  // total is 20 + 15 + 5 = 40. The main activity, taken out, adds no minutes and leaves `Seance`
  // without an objective.
  const sheet = await ofGroup(13, { ...plan, ajouts: [{ duree: 5 }, {}] });
  expect(phases(sheet)).toEqual([
    'I - Présentation : Étape 1 : Mise en route (20 min) - Je fais',
    'II - Développement : Étape 3 : Entraînement (15 min) - Tu fais',
    "II - Développement : Tout le groupe (5 min) (ajout de l'enseignant)",
    "II - Développement : Tout le groupe (ajout de l'enseignant)",
    'III - Évaluation : Bilan de la séance - Tu fais',
  ]);
  expect(sheet.en_tete).toMatchObject({
    Duree: '40 min',
    Seance: '13/108 : ',
    Materiels: 'Ardoises ; Tableau ; Cahiers',
  });
  // The step shows the teacher's material in place of the guide's, whereas the header above lists
  // both.
  expect(sheet.deroulement[0]!.production).toMatch(/Matériel : Cahiers$/);
  // Session 16 gets the monthly text only because the guide both marks it as a check and sets it
  // on `vendredi`; session 15 does not meet both conditions.
  const closing = async (ordre: number) => (await ofGroup(ordre)).deroulement.at(-1)!.consigne;
  expect(await closing(15)).toMatch(/^Vérifier individuellement/);
  expect(await closing(16)).toMatch(/^Point de contrôle du mois/);
});

test('support in CP: the groups of the class take the places of the model’s', async () => {
  const discipline = 'lecture_ecriture';
  await editRecords(cp, (editing) =>
    createRemediationGroup(editing, { discipline, name: 'Les lents', origin: 'besoin_cp' }),
  );
  const model = { type: 'fiche_cp', fiche_modele_id: 'CP1-LE-01' } as const;
  const sheet = await build(session(discipline, model), cp);
  // The class has one group against three in the model: it takes the first place, and the other
  // two keep the model's names.
  expect(phases(sheet)).toEqual([
    'I - Présentation : Situation de départ',
    'I - Présentation : Démonstration',
    'II - Développement : Étape : Activité différenciée (15 min)',
    'II - Développement : Les lents',
    'II - Développement : Groupe par deux',
    'II - Développement : Groupe autonome',
    'III - Évaluation : Vérification',
  ]);
  expect(sheet).toMatchObject({
    titre_affiche: 'SOUTIEN PNAPAS – LECTURE-ÉCRITURE CP1',
    habiletes_contenus: [
      { habilete: 'Objectif' },
      { habilete: 'Acquisition visée', contenu: 'Entendre un son dans un mot' },
    ],
  });
  // The same model id under another discipline is not found, since the models are looked up by
  // level and discipline.
  await expect(build(session('mathematiques', model), cp)).rejects.toThrow("n'est plus dans le guide");
  expect(['Jeu', 'Situation'].map((name) => cpPhaseSection(name, false))).toEqual([
    'II - Développement',
    'I - Présentation',
  ]);
  expect(cpPhaseSection('Jeu', true)).toBe('I - Présentation');
});

// 0 and 109 lie just outside the sessions 1 to 108, and `undefined` becomes 0 in the builder; the
// `!` only satisfies the type.
test.each([0, 109, undefined])('a session that the guide does not have has no sheet: %s', async (ordre) => {
  await expect(build(session('lecture', { ordre: ordre! }))).rejects.toThrow("Cette séance n'est pas dans le guide.");
});

test('the sheet of a session is made once, and again after it was deleted', async () => {
  const { donnees } = session('lecture', { ordre: 1 });
  // A stored record is needed here, because `saveSlotSheet` finds the session by its id and writes
  // the sheet's id back into it.
  const { id } = await editRecords(context, (editing) =>
    editing.records.createRecord({ ...context.place, type: 'seance', donnees: donnees as JsonMap }),
  );
  const open = () => editRecords(context, (editing) => saveSlotSheet(editing, id));
  // Neither opening waits for the other, and both must still end with the same sheet.
  const [first, second] = await Promise.all([open(), open()]);
  expect(first).toBe(second);
  // a guide that has lost the session takes no sheet away
  await editRecords(
    { ...withGuide({}), guide: { ...context.guide, version: 'x', lecture: { ...context.guide.lecture, seances: [] } } },
    async (editing) => expect(await saveSlotSheet(editing, id)).toBe(first),
  );
  // The guide without reading sessions could not have built a sheet, so the same id above shows
  // that the kept one is returned before any building starts.
  const kept = (await context.records.getRecord(first))!;
  expect(kept.donnees).toMatchObject({ seance_id: id, titre: 'REMÉDIATION PNAPAS – LECTURE CE2', modifications: {} });
  // Deletes the sheet while the session still holds its id; the next opening must not hand back
  // the deleted record.
  await editRecords(context, (editing) => updateRecord<'fiche'>(editing, first, kept.donnees, true));
  expect((await context.records.getRecord(await open()))!.supprime).toBe(false);
});
