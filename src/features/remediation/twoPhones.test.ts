/*
 * Runs two phones of one account against a shared backend and checks that work done apart ends as
 * the same plan on both. Each test prepares a class, lets the phones change it without exchanging,
 * then synchronises them in turn and compares what they show. The order of exchanges matters: a
 * phone must exchange again after the other has sent its work in order to receive it. Sessions,
 * groups, assignments, sheets and the class configuration are all covered.
 */
import { expect, test, vi } from 'vitest';
import { phoneWithClass } from '../../../testing/phoneWithClass';
import { secondPhone, takeAccount } from '../../../testing/secondPhone';
import type { App } from '../../app';
import { mapIn } from '../../data/json';
import { remediationRecords } from '../../data/moduleRecords/moduleRecords';
import { recordAserEvaluation } from './evaluations/evaluations';
import { currentAssignments, listClassGroupRecords, proposeDocumentedAssignments } from './groups/groups';
import { editRecords, listRecords, updateRecord, type ModuleContext, type ModuleEditing } from './module/moduleContext';
import { openClassModule } from './module/openModule';
import { saveWeekObjectives } from './plan/saveSessionPlan';
import { placeSessions } from './programming/placeSessions';
import { joinClassConfigs, loadClassConfig, saveClassConfig } from './records/classConfiguration';
import { findSession, findSheetOf, listSessions } from './records/sessions';
import { saveSlotSheet } from './sessions/openSlotSheet';

const discipline = 'lecture';
/**
 * A Monday, and the start given to the programme, so the first session falls on this day.
 */
const today = '2026-10-05';

/** What a teacher does on one phone while the other one is out of reach. */
async function work(app: App, context: ModuleContext, held: number): Promise<void> {
  await editRecords(context, (editing) => saveClassConfig(editing, { start: today, schoolReturn: undefined }));
  await placeSessions(app, context, { fills: discipline });
  // `held` picks both the session and the pupil, so calls with 0 and 1 mark different days and
  // evaluate different pupils.
  const session = (await listSessions(context, discipline))[held]!;
  await editRecords(context, async (editing) => {
    // Read again inside the edit, so that the new status is laid over the session as it is stored
    // now and not over the list read before.
    const { donnees } = await findSession(editing, session.id);
    await updateRecord<'seance'>(editing, session.id, { ...donnees, statut: 'effectuee' });
    await recordAserEvaluation(
      editing,
      { pupilId: context.pupils[held]!.id, today, replaces: undefined },
      {
        ...{ discipline, levelId: 'LEC-LETTRE', protocolId: 'LEC-P1', phase: 'initiale' },
        ...{ disputed: false, observation: null },
      },
    );
    // Comes after the evaluation, so that the proposal can take the level just recorded into
    // account.
    await proposeDocumentedAssignments(editing, discipline, today);
  });
}

/**
 * The record ids are part of what is compared: two phones that had each made their own copy of a
 * session or group would differ here, even with the same dates and codes.
 */
const shownOn = async (context: ModuleContext) => ({
  sessions: (await listSessions(context, discipline)).map(({ id, donnees: { date, statut } }) => [date, statut, id]),
  groups: (await listClassGroupRecords(context, discipline)).map(({ id, donnees }) => `${id} ${donnees.code}`),
  pupils: [...(await currentAssignments(context, discipline))].map(([id, { donnees }]) => `${id} ${donnees.groupe_id}`),
});

test('sessions that two phones have moved, and objectives of two weeks, need no decision; what was marked holds', async () => {
  const { app: first, backend, place } = await phoneWithClass({ level: 'CE1' });
  const second = await secondPhone(backend, first);
  const phones = await Promise.all(
    [first, second].map(async (app) => ({ app, context: await openClassModule(app, place.classId) })),
  );
  // `Promise.all` over a mapped list is typed as an array of unknown length; the cast states that
  // there are two.
  const [here, there] = phones as [(typeof phones)[0], (typeof phones)[0]];
  // Synchronises first and places the sessions afterwards, so that the plan is worked out again
  // from what the other phone sent. Nothing of this phone's own may be left waiting.
  const exchange = async ({ app, context }: typeof here) => {
    await takeAccount(app);
    expect(await app.service(remediationRecords).synchronise([context.place])).toMatchObject({ pending: 0 });
    await placeSessions(app, context, { fills: discipline });
  };
  // The session is looked up by day at the time of the call, because earlier marks may have
  // changed which one stands there. The change is handed to `placeSessions`, so marking and
  // replanning go together.
  const mark = async ({ app, context }: typeof here, day: string, statut: 'effectuee' | 'non_realisee') => {
    const { id, donnees } = (await listSessions(context, discipline)).find((each) => each.donnees.date === day)!;
    const change = (editing: ModuleEditing) => updateRecord<'seance'>(editing, id, { ...donnees, statut });
    await placeSessions(app, context, { fills: discipline }, change);
  };
  await editRecords(here.context, (editing) => saveClassConfig(editing, { start: today, schoolReturn: undefined }));
  await placeSessions(first, here.context, { fills: discipline });
  // Both phones start from the same plan before they are parted.
  for (const phone of phones) await exchange(phone);

  // The phones now diverge. Here, losing the 5th pushes session 1 to the 6th and session 2 to the
  // 8th, which is lost too. There, losing the 6th pushes session 2 to the 8th and session 3 to the
  // 12th, which is held.
  await mark(here, '2026-10-05', 'non_realisee');
  await mark(here, '2026-10-08', 'non_realisee');
  await mark(there, '2026-10-06', 'non_realisee');
  await mark(there, '2026-10-12', 'effectuee');
  const objectives = { mois: 'Lire', semaine: '' };
  // Each phone writes another week into the same class configuration, so keeping only the later
  // version would lose one of them.
  for (const [{ context }, week] of [
    [here, 1],
    [there, 2],
  ] as const)
    await editRecords(context, (editing) =>
      saveWeekObjectives(editing, { discipline, week, monday: today }, 'LEC-GT1', objectives),
    );
  const held: number[] = [];
  const { moduleRecords } = backend.data;
  // Taken before the spy is installed, and bound to its owner: the mock has to reach the real
  // method and not call itself.
  const set = moduleRecords.set.bind(moduleRecords);
  // Notes how many weeks each configuration holds when it reaches the backend, then stores it as
  // usual. The spy comes after the first exchange, so only later writes are counted.
  vi.spyOn(moduleRecords, 'set').mockImplementation((key, row) => {
    const { type, donnees } = row.record;
    if (type === 'config_classe') held.push(Object.keys(mapIn(donnees['plans_session'])).length);
    return set(key, row);
  });
  // The second turn lets the first phone receive what the other one added. It writes no further
  // configuration, as the two counts below show.
  for (const phone of [here, there, here, there]) await exchange(phone);
  expect(held).toEqual([1, 2]); // the other phone's are never away
  const sessions = (await listSessions(here.context, discipline)).map(({ donnees: { date, source, statut } }) =>
    [date!.slice(8), source?.type === 'bibliotheque' && source.ordre, statut].join(' '),
  );
  // Marked days keep the number they had on the phone that marked them, hence session 2 twice.
  // Session 3 was held, while 1 and 2 were not, so these two are planned again on the 13th and
  // 15th.
  expect(sessions).toEqual([
    ...['05 1 non_realisee', '06 2 non_realisee', '08 2 non_realisee', '12 3 effectuee'],
    ...['13 1 prevue', '15 2 prevue'],
  ]);
  expect(await shownOn(there.context)).toEqual(await shownOn(here.context));
  for (const { context } of phones)
    expect((await loadClassConfig(context))?.donnees.plans_session).toEqual({
      'lecture|S1': { 'LEC-GT1': objectives },
      'lecture|S2': { 'LEC-GT1': objectives },
    });
});

test('what two phones did for a class apart from each other is one plan on both', async () => {
  const { app: first, backend, place } = await phoneWithClass({ level: 'CE1' });
  const second = await secondPhone(backend, first);
  const contexts = [await openClassModule(first, place.classId), await openClassModule(second, place.classId)] as const;
  const exchange = async () => {
    // The first phone sends, the second receives and sends its own, and the first comes back for
    // that. With a single turn each, the first would lack the second's work.
    for (const app of [first, second, first]) {
      await takeAccount(app);
      const result = await app.service(remediationRecords).synchronise([contexts[0].place]);
      expect(result).toEqual({ available: true, pending: 0, problems: 0 });
    }
    const [here, there] = await Promise.all(contexts.map(shownOn));
    expect(here).toEqual(there);
    return here!;
  };
  await work(first, contexts[0], 0);
  await work(second, contexts[1], 1);
  // Each phone writes the plan of another discipline, so both keys must survive the joining below.
  for (const [context, organised] of [
    [contexts[0], 'lecture'],
    [contexts[1], 'mathematiques'],
  ] as const)
    await editRecords(context, (editing) =>
      saveClassConfig(editing, {
        ...{ start: today, schoolReturn: undefined },
        extra: { plans_session: { [`${organised}|${today}`]: { G: { mois: 'Lire', semaine: '' } } } },
      }),
    );
  const { sessions, groups, pupils } = await exchange();
  expect(sessions.map(([date, status]) => `${date} ${status}`)).toEqual([
    '2026-10-05 effectuee',
    '2026-10-06 effectuee',
    ...['2026-10-08', '2026-10-12', '2026-10-13', '2026-10-15'].map((day) => `${day} prevue`),
  ]);
  // Both phones proposed groups on their own, yet one group remains; the two pupils are those
  // evaluated on each side.
  expect([groups.length, pupils.length]).toEqual([1, 2]);

  // Both phones join the configurations before either has seen the other do so, and the exchange
  // must still end with a single record.
  for (const context of contexts) await joinClassConfigs(context);
  await exchange();
  for (const context of contexts) {
    expect(await listRecords(context, 'config_classe')).toHaveLength(1);
    const plans = (await loadClassConfig(context))?.donnees.plans_session;
    expect(Object.keys(plans!).toSorted()).toEqual([`lecture|${today}`, `mathematiques|${today}`]);
  }

  // the same sheet opened on both, and the same session marked on both
  const session = (await listSessions(contexts[0], discipline))[2]!;
  for (const context of contexts)
    await editRecords(context, async (editing) => {
      await saveSlotSheet(editing, session.id);
      // Read after the sheet is saved: spreading the `session` fetched earlier would undo anything
      // that saving wrote to the record.
      const { donnees } = await findSession(editing, session.id);
      await updateRecord<'seance'>(editing, session.id, { ...donnees, statut: 'effectuee' });
    });
  await exchange();
});

// Run in both orders, because the outcome must not depend on which phone reaches the backend
// first.
test.each(['corrected first', 'moved first'])(
  'a sheet that one phone has corrected keeps its day, though the plan has moved on the other: %s',
  async (order) => {
    const { app: first, backend, place } = await phoneWithClass({ level: 'CE1' });
    const second = await secondPhone(backend, first);
    const [his, hers] = [await openClassModule(first, place.classId), await openClassModule(second, place.classId)];
    const exchange = async (app: App, context: ModuleContext) => {
      await takeAccount(app);
      expect(await app.service(remediationRecords).synchronise([context.place])).toMatchObject({ problems: 0 });
      await placeSessions(app, context, { fills: discipline });
    };
    const on = async (context: ModuleContext, day: string) =>
      (await listSessions(context, discipline)).find(({ donnees }) => donnees.date === `2026-10-${day}`)!;
    await editRecords(his, (editing) => saveClassConfig(editing, { start: today, schoolReturn: undefined }));
    await placeSessions(first, his, { fills: discipline });
    const thursday = await on(his, '08');
    // The sheet is saved before the first exchange, so both phones know it when they part.
    const sheetId = await editRecords(his, (editing) => saveSlotSheet(editing, thursday.id));
    await exchange(first, his);
    await exchange(second, hers);

    const modifications = { en_tete: { Theme: 'Les sons de mon village' } };
    await editRecords(his, async (editing) => {
      const { donnees } = (await findSheetOf(editing, await on(editing, '08')))!;
      await updateRecord<'fiche'>(editing, sheetId, { ...donnees, modifications });
    });
    const { id, donnees } = await on(hers, '05');
    // On the other phone the 5th is lost, which moves the following sessions, while the corrected
    // sheet belongs to the 8th.
    await placeSessions(second, hers, { fills: discipline }, (editing) =>
      updateRecord<'seance'>(editing, id, { ...donnees, statut: 'non_realisee' }),
    );
    const phones = [[first, his] as const, [second, hers] as const];
    if (order === 'moved first') phones.reverse();
    // Three rounds give each phone time to receive the other's change, place the sessions again
    // and pass on the result.
    for (const [app, context] of [...phones, ...phones, ...phones]) await exchange(app, context);
    for (const context of [his, hers]) {
      const sessions = (await listSessions(context, discipline)).map(({ donnees: { date, source } }) =>
        [date!.slice(8), source?.type === 'bibliotheque' && source.ordre].join(':'),
      );
      // Session 1 is repeated on the 6th. Session 2 would come next, on the 8th, but session 3
      // stays there with its sheet, so 2 goes to the 12th and 4 to the 13th.
      expect(sessions.slice(0, 5)).toEqual(['05:1', '06:1', '08:3', '12:2', '13:4']);
      expect((await findSheetOf(context, await on(context, '08')))!.donnees).toMatchObject({
        modifications,
        contenu: { pnapas: { ressource_id: (thursday.donnees.source as { id: string }).id } },
      });
    }
  },
);
