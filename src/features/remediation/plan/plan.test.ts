/*
 * Follows the weekly plan from stored sessions to printed text. The tests with records open a
 * class of their own, plan two sessions with `program`, give a pupil a level with `place` where
 * needed, and read the result from a newly loaded plan, a sheet or the PDF. The tables in between
 * try changeRow and restoreRow on plain edits, without an app. Within a test the order of the
 * steps counts, as later checks build on what earlier ones saved.
 */
import { expect, test } from 'vitest';
import { documents } from '../../../../testing/documents';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { readPdf } from '../../../../testing/readPdf';
import { recordAserEvaluation } from '../evaluations/evaluations';
import { createRemediationGroup } from '../groups/groups';
import { createRecord, editRecords, updateRecord, type ModuleContext } from '../module/moduleContext';
import { openClassModule } from '../module/openModule';
import type { CeCmDiscipline } from '../module/paths';
import { saveClassConfig } from '../records/classConfiguration';
import { saveSlotSheet } from '../sessions/openSlotSheet';
import { readPlanEdits, type PlanEdits } from '../sessions/planEdits';
import { weekPlanDocument } from './document/printSessionPlan';
import { addLine, changeRow, restoreRow, type PlanChange, type RowAction, type TypedLine } from './planChanges';
import { materialItems } from './planRow';
import { redoSheetFromPlan, saveSessionPlan, saveWeekObjectives } from './saveSessionPlan';
import { loadWeekPlan, type WeeklySessionPlan } from './weekPlan';

/**
 * `program` writes its dates by hand as 2026-11-02 and 2026-11-03, so they have to move along if
 * this day changes.
 */
const monday = '2026-11-02';
const openedClass = async () => {
  const { app, place } = await phoneWithClass({ level: 'CE2' });
  return { app, context: await openClassModule(app, place.classId) };
};
/** On Monday and Tuesday, from a place in the guide on. */
const program = (context: ModuleContext, discipline: CeCmDiscipline, ordre: number, levelGroup?: string) =>
  editRecords(context, async (editing) => {
    const ids: string[] = [];
    for (const day of [0, 1]) {
      // Monday takes the place `ordre` and Tuesday the next one. Without `levelGroup` these are
      // sessions of a class in two groups.
      const source = { type: 'bibliotheque', ordre: ordre + day, id: '', groupe_niveau: levelGroup };
      const donnees = { discipline, date: `2026-11-0${2 + day}`, statut: 'prevue', source };
      ids.push((await createRecord(editing, { type: 'seance', donnees: donnees as never })).id);
    }
    // The cast holds because the loop runs exactly twice; callers take the first id for Monday's
    // session.
    return ids as [string, string];
  });
/** The first pupil of the class, on a level. */
async function place(context: ModuleContext, discipline: CeCmDiscipline, levelId: string) {
  const pupil = context.pupils[0]!;
  const protocolId = context.guide[discipline].protocoles[0]!.id;
  // The first protocol will do, as no check here looks at it.
  const entry = { discipline, levelId, protocolId, phase: 'initiale', disputed: false, observation: null };
  await editRecords(context, (editing) =>
    recordAserEvaluation(editing, { pupilId: pupil.id, today: monday, replaces: undefined }, entry),
  );
  return pupil;
}
/**
 * For weeks that have sessions: otherwise loadWeekPlan gives undefined, and the test fails only
 * later, when a property is read.
 */
const plannedWeek = async (context: ModuleContext, discipline: CeCmDiscipline): Promise<WeeklySessionPlan> =>
  (await loadWeekPlan(context, discipline, monday))!;

test('the week of a class in two groups: its lines, and what the teacher makes of them', async () => {
  const { app, context } = await openedClass();
  // Without a session there is no plan at all, rather than a plan with empty days.
  expect(await loadWeekPlan(context, 'lecture', monday)).toBeUndefined();
  const [first] = await program(context, 'lecture', 1);
  // Loads the plan again at each call, so `guided` keeps the lines as they were before any edit.
  const rows = async () => (await plannedWeek(context, 'lecture')).days[0]!.rows;
  const guided = await rows();
  // Edits are stored under such keys, so a key of another form would no longer find the changes
  // saved for its line.
  expect(guided.map(({ key }) => key)).toEqual([
    'commun',
    'LEC-GT1:LEC-DEBUTANT+LEC-LETTRE+LEC-SYLLABE',
    'LEC-GT2:LEC-MOT+LEC-PARAGRAPHE+LEC-HISTOIRE',
  ]);
  expect(guided[1]).toMatchObject({
    label: 'Groupe 1 : lettres, syllabes, mots',
    activites: 'Le tableau à pointer, puis Assembler les étiquettes',
    materiel: 'Tableau ; Baguette ; Étiquettes de carton',
    duree: 30,
  });

  // The line taken out stays among the rows, marked as removed, so that it can be put back; only
  // the paper leaves it out.
  await saveSessionPlan(context, first, changeRow(guided[1]!, 'retirer'));
  await saveSessionPlan(
    context,
    first,
    addLine({ groupe_id: 'LEC-GT2', activites: 'Chanter', materiel: 'tambour', duree: 5 }),
  );
  // Past the common line come the one taken out, the untouched one and the added one, whose key
  // 'ajout:0' holds its place among the additions.
  expect((await rows()).slice(1)).toMatchObject([
    { removed: true },
    {},
    { key: 'ajout:0', label: 'Groupe 2 : phrases et textes', added: 0 },
  ]);
  const plan = await plannedWeek(context, 'lecture');
  expect(plan).toMatchObject({ week: 1, theme: 'La famille', hasEvaluation: false, levelGroup: undefined });
  expect(plan.materials).toContain('tambour');

  // A group without pupils, which must still appear on paper as « Les lions (0) ».
  await editRecords(context, (editing) =>
    createRemediationGroup(editing, { discipline: 'lecture', name: 'Les lions', origin: 'adaptation' }),
  );
  const pupil = await place(context, 'lecture', 'LEC-MOT');
  // `plan` was loaded before the group and the level were recorded; that is enough, as
  // weekPlanDocument reads groups and levels itself.
  const given = await weekPlanDocument(app, context, plan);
  // The pupil has a level but no group yet, hence « à placer » and not « passe de ».
  const change = `${pupil.name} : à placer au groupe « Groupe 2 : phrases et textes » (niveau Mot)`;
  expect(given.changes).toEqual([change]);
  const { pages } = await readPdf(await documents.build('sessionPlanPdf', given));
  // The pages are joined because this layout forces no page break, so the test does not depend on
  // where a text falls.
  const text = pages.map((page) => page.text).join('\n');
  for (const part of [
    'PLAN DE SESSION EN LECTURE',
    'Novembre 2026',
    'LUNDI',
    'Chanter',
    'Les lions (0)',
    pupil.name,
    '1/',
  ])
    expect(text).toContain(part);
  expect(text).not.toContain('Le tableau à pointer');
});

test('a level group of the school: stages instead of groups, and a second page to prepare the week', async () => {
  const { app, context } = await openedClass();
  await program(context, 'mathematiques', 53, 'MAT-N1');
  const plan = await plannedWeek(context, 'mathematiques');
  expect(plan).toMatchObject({ week: 14, hasEvaluation: true, hasControl: false, levelGroup: 'MAT-N1' });
  expect(plan.days[0]!.rows[0]).toMatchObject({ key: 'mise_en_route', label: 'Mise en route', common: true });
  const { name } = await place(context, 'mathematiques', 'MAT-ADDITION');
  const given = await weekPlanDocument(app, context, plan);
  // Only the pupil with a recorded level gets a sentence: Addition points to N2, while the plan is
  // for N1.
  expect(given.changes).toEqual([`${name} : niveau Addition, à orienter vers le Groupe de niveau N2 · Opérations`]);
  const { pages } = await readPdf(await documents.build('sessionPlanPdf', given));
  // Preparation begins after a forced page break, so exactly two pages mean that a letter size was
  // found at which the days fit on the first.
  expect(pages).toHaveLength(2);
  // The period ends on Tuesday, the last planned day, and not at the end of the school week.
  expect(pages[0]!.text).toContain("Semaine 14 du 02/11/26 au 03/11/26 · SEMAINE D'ÉVALUATION");
  // The 3 counts the whole class, with the pupil who should go elsewhere.
  expect(pages[1]!.text).toContain('Groupe de niveau N1 · Nombres (3)');
});

test('a week that straddles two of the guide is named after the one that has most of its sessions', async () => {
  const { app, context } = await openedClass();
  // Places 4 and 5 lie in two different weeks of the guide. With one session each the plan is
  // named after week 1; place 6, added below, makes it two against one for week 2.
  await program(context, 'lecture', 4);
  expect((await plannedWeek(context, 'lecture')).week).toBe(1);
  const donnees = { discipline: 'lecture', date: '2026-11-05', source: { type: 'bibliotheque', ordre: 6, id: '' } };
  await editRecords(context, (editing) => createRecord(editing, { type: 'seance', donnees: donnees as never }));
  expect((await plannedWeek(context, 'lecture')).week).toBe(2);

  // the class had followed a level group when this session was planned
  const former = { ...donnees, date: '2026-11-06', source: { ...donnees.source, ordre: 7, groupe_niveau: 'LEC-N1' } };
  // A single session of a level group among the others does not make the week one of that group:
  // levelGroup stays undefined and the objectives are those of the two groups.
  await editRecords(context, (editing) => createRecord(editing, { type: 'seance', donnees: former as never }));
  const { levelGroup, objectives } = await plannedWeek(context, 'lecture');
  expect([levelGroup, objectives.map(({ groupId }) => groupId)]).toEqual([undefined, ['LEC-GT1', 'LEC-GT2']]);

  // and now it follows another one
  await place(context, 'lecture', 'LEC-MOT');
  // Now the class follows LEC-N1 while its sessions stay as planned. `followed` alone decides how
  // pupils are printed, so the sentence says « à orienter vers ».
  const extra = { organisation_pnapas: { lecture: 'LEC-N1' } };
  await editRecords(context, (editing) => saveClassConfig(editing, { start: monday, schoolReturn: undefined, extra }));
  const mixed = await plannedWeek(context, 'lecture');
  expect(mixed).toMatchObject({ levelGroup: undefined, followed: 'LEC-N1' });
  expect((await weekPlanDocument(app, context, mixed)).changes).toEqual([
    expect.stringContaining('à orienter vers le Groupe de niveau'),
  ]);
});

/**
 * The line before any change. Typed values are compared with these, so typing the same ones again
 * stores nothing.
 */
const shown = { objectif: 'Lire', activites: 'Loto', organisation: 'Par deux', materiel: 'Cartes', duree: 20 };
/**
 * `known` comes last and may add fields: { added: 0 } turns the line into the first of the
 * additions.
 */
const row = (known: object) => ({ ...shown, key: 'commun', label: '', ...known });
const typed = (changed: Partial<TypedLine>): TypedLine => ({ ...shown, ...changed });
// Each case holds the stored edits, extra fields of the line, the change and the edits expected
// after it; a string is an action, an object is typed text. A line of the guide keeps only what
// differs from it, an added line keeps all its fields. « retablir » drops typed values along with
// the removal.
test.each<[string, Partial<PlanEdits>, object, TypedLine | RowAction, Partial<PlanEdits>]>([
  ['only what was typed is kept', {}, {}, typed({ duree: 25 }), { lignes: { commun: { duree: 25 } } }],
  ['nothing typed, nothing kept', {}, {}, typed({}), { lignes: {} }],
  [
    'an earlier text stays',
    { lignes: { commun: { objectif: 'Lire' } } },
    {},
    typed({}),
    { lignes: { commun: { objectif: 'Lire' } } },
  ],
  [
    'taken out',
    { lignes: { autre: { duree: 1 } } },
    {},
    'retirer',
    { lignes: { autre: { duree: 1 }, commun: { retiree: true } } },
  ],
  ['put back', { lignes: { commun: { retiree: true } } }, {}, 'remettre', { lignes: {} }],
  [
    'as the guide has it',
    { lignes: { commun: { retiree: true, duree: 9, objectif: 'x' } } },
    {},
    'retablir',
    { lignes: {} },
  ],
  [
    'an added line changed',
    { ajouts: [{ groupe_id: 'commun' }] },
    { added: 0 },
    typed({}),
    { ajouts: [{ groupe_id: 'commun', ...shown }] },
  ],
  [
    'an added line deleted',
    { ajouts: [{ duree: 1 }, { duree: 2 }, { duree: 3 }] },
    { added: 1 },
    'supprimer',
    { ajouts: [{ duree: 1 }, { duree: 3 }] },
  ],
])('%s', (_name, plan, known, change, expected) => {
  const before = readPlanEdits(plan);
  const after = changeRow(row(known), change)(before);
  expect(after).toEqual({ lignes: {}, ajouts: [], ...expected });
  // Only actions are taken back through restoreRow; for typed text `before` is compared with
  // itself. Taking back the deletion of the second of three additions must put it between the
  // other two again.
  const takenBack = typeof change === 'string' ? restoreRow(row(known), before)(after) : before;
  expect(takenBack).toEqual(before);
});

test.each([
  ['retirer', { duree: 9 }, { duree: 9, objectif: 'Lire' }],
  ['retablir', { duree: 9, retiree: true }, { duree: 9, retiree: true, objectif: 'Lire' }],
] as const)('what was written since « %s » stays when that is taken back', (action, edit, expected) => {
  const before = readPlanEdits({ lignes: { commun: edit } });
  const after = changeRow(row({}), action)(before);
  // An objective typed after the action. Taking the action back has to return what it took, such
  // as the duration 9, without losing this later text.
  const since = { ...after, lignes: { commun: { ...after.lignes['commun'], objectif: 'Lire' } } };
  expect(restoreRow(row({}), before)(since).lignes).toEqual({ commun: expected });
});

test('a sheet follows the plan until it is corrected by hand, and again when it is made anew', async () => {
  const { context } = await openedClass();
  const [first] = await program(context, 'lecture', 1);
  // Each call adds a line with another verb, so that the sheet can be searched for exactly that
  // change.
  const sing = (activites: string): PlanChange => addLine({ activites });
  // No sheet exists yet, so the answer is that it remains to be created; the line itself is saved,
  // as the last list shows.
  expect(await saveSessionPlan(context, first, sing('Chanter'))).toBe('aCreer');
  const id = await editRecords(context, (editing) => saveSlotSheet(editing, first));
  // The whole content as one string: the verb is found wherever the sheet holds it.
  const sheet = async () => JSON.stringify((await context.records.getRecord(id))!.donnees);
  expect(await saveSessionPlan(context, first, sing('Danser'))).toBe('aJour');
  expect(await sheet()).toContain('Danser');
  // the session takes the content of another phone, where its sheet was never opened
  const session = (await context.records.getRecord(first))!;
  // The session no longer names its sheet, yet the next save must still reach the one with this
  // `id`.
  await editRecords(context, (editing) =>
    updateRecord<'seance'>(editing, first, { ...session.donnees, fiche_id: null }),
  );
  expect(await saveSessionPlan(context, first, sing('Nager'))).toBe('aJour');
  expect(await sheet()).toContain('Nager');

  const { donnees } = (await context.records.getRecord(id))!;
  // A correction by hand: from now on saving the plan leaves the sheet alone and answers
  // 'retouchee'.
  await editRecords(context, (editing) =>
    updateRecord<'fiche'>(editing, id, { ...donnees, modifications: { cellules: { a: 'Corrigé' } } }),
  );
  expect(await saveSessionPlan(context, first, sing('Courir'))).toBe('retouchee');
  expect(await sheet()).not.toContain('Courir');
  // Rebuilding drops the corrections, so it returns a function that brings them back. That works
  // once: the second call meets a sheet that is no longer the rebuilt one and is refused.
  const takeBack = await redoSheetFromPlan(context, first);
  await takeBack();
  expect(await sheet()).toContain('Corrigé');
  await expect(takeBack()).rejects.toThrow('Cette fiche a été retouchée depuis');
  await redoSheetFromPlan(context, first);
  expect(await sheet()).toContain('Courir');
  expect(await sheet()).not.toContain('Corrigé');

  // a guide that has lost the session takes no change away
  const lost = { ...context, guide: { ...context.guide, lecture: { ...context.guide.lecture, seances: [] } } };
  // Without its session in the guide the sheet cannot follow, but the plan is stored before that
  // fails. The message says so, and « Sauter » is among the five additions read back.
  await expect(saveSessionPlan(lost, first, sing('Sauter'))).rejects.toThrow(/^Plan enregistré, mais la fiche/);
  const { plan } = (await context.records.getRecord(first))!.donnees;
  expect(readPlanEdits(plan).ajouts.map(({ activites }) => activites)).toEqual([
    'Chanter',
    'Danser',
    'Nager',
    'Courir',
    'Sauter',
  ]);
});

test('the objectives of a week are the teacher’s own until the guide’s are taken back', async () => {
  const { context } = await openedClass();
  await program(context, 'lecture', 1);
  // `own` holds the teacher's texts; undefined goes back to those of the guide.
  const save = (own: Parameters<typeof saveWeekObjectives>[3]) =>
    editRecords(context, (editing) =>
      saveWeekObjectives(editing, { discipline: 'lecture', week: 1, monday }, 'LEC-GT1', own),
    );
  const objectives = async () => (await plannedWeek(context, 'lecture')).objectives[0]!;
  const { weekObjective } = await objectives();
  // Objectives cannot be saved before the class has a start date, not even to go back to the
  // guide.
  await expect(save(undefined)).rejects.toThrow("choisissez d'abord la date de début de la programmation");
  await editRecords(context, (editing) => saveClassConfig(editing, { start: monday, schoolReturn: undefined }));
  // An empty month is a text of its own: it stays empty and does not fall back to the guide.
  await save({ mois: '', semaine: 'Lire en riant.' });
  expect(await objectives()).toMatchObject({ monthObjective: '', weekObjective: 'Lire en riant.', edited: true });
  await save(undefined);
  expect(await objectives()).toMatchObject({ weekObjective, edited: false });
});

test('materials leave out what only refers to a document', () => {
  // The blank part and the two references, « texte LEC-SUP-3 » and « GL4 p. 2 », drop out; what is
  // left gets a capital.
  expect(materialItems(' ; texte LEC-SUP-3 ; GL4 p. 2 ; ardoises', undefined)).toEqual(['Ardoises']);
});
