/*
 * Runs the report store of a phone against a sample backend in the same process, and compares what
 * the phone tells with what the backend holds. Other phones are played by writing into the
 * backend's data directly. Faults are laid on single routes, so that an answer is lost, refused or
 * delayed at a chosen step, and the phone itself can be offline or full. Most of the scenarios
 * turn on the revision: a text is saved with the one it was begun from, and the backend refuses it
 * when a newer one is there. Each test opens its own phone and backend through `openReport`.
 */
import { expect, test } from 'vitest';
import { answerLost, refusing, unreachable, type Fault } from '../../../../backend/http/trouble';
import {
  directorWithReports,
  filledReport,
  reportedMonth as month,
  writeElsewhere,
} from '../../../../testing/directorWithReports';
import type { MonthlyReport } from '../../../../backend/data/direction';
import { attachClasses } from '../../../../backend/sample/sampleDirection';
import { keepSchool, sampleSchool } from '../../../../backend/sample/sampleSchool';
import { NoConnectionError } from '../../../core/errors';
import type { DirectorReportStore } from './directorReportStore';
import { isReportFinalised, reportStatusLabel } from './loadResult';

/**
 * Method and path as the fault helpers match them: a fault laid on one of these leaves the other
 * requests of the same step alone.
 */
const saving = 'POST /directeur/rapport-mensuel/enregistrer';
const reading = 'GET /directeur/rapport-mensuel';

async function openReport() {
  const phone = await directorWithReports();
  const { store, backend } = phone;
  // Reads the backend's own data and not the phone's view of it, which shows what has really
  // arrived.
  const held = () => backend.data.monthlyReports.all().map(({ contenu, statut }) => [contenu.conclusion.bilan, statut]);
  /** Writes and sends, as « Enregistrer » does. */
  const write = async (bilan: string, revision = 0) => {
    // Revision 0 stands for a month that the backend has no report of yet; a later text has to
    // name the revision it was begun from.
    await store.saveLocalCopy(month, filledReport(bilan), revision);
    return store.sendLocalCopy(month);
  };
  return { ...phone, held, write };
}
const bilanOf = ({ content }: Awaited<ReturnType<DirectorReportStore['loadMonthlyReport']>>) =>
  content.conclusion.bilan;

test('a report is proposed, written, finalised and corrected; each version stays', async () => {
  const { backend, store, phone, write } = await openReport();
  const proposed = await store.loadMonthlyReport(month);
  expect(reportStatusLabel(proposed)).toBe('Pas commencé');
  expect(proposed.content.identification).toMatchObject({ etablissement: 'EPP Cocody 3', annee_scolaire: '2026-2027' });

  expect(reportStatusLabel(await write('Premier'))).toBe('Brouillon');
  const finalised = await store.finalise(month);
  expect([isReportFinalised(finalised), finalised.serverReport!.version]).toEqual([true, 1]);
  // Refused at once, because nothing is pending and the text claims to stand on the final revision
  // itself. An older revision would be kept and end as a conflict.
  await expect(store.saveLocalCopy(month, filledReport('Trop tard'), finalised.revision)).rejects.toThrow(
    'utilisez « Corriger »',
  );
  // The backend makes version 2 although the phone hears nothing. The second attempt is refused,
  // and the store then loads the month and takes the draft it finds there, so the version is 2 and
  // not 3.
  backend.trouble.once(answerLost, 'POST /directeur/rapport-mensuel/corriger');
  await expect(store.startCorrection(month, 'Effectif du CM2')).rejects.toBeInstanceOf(NoConnectionError);
  const corrected = await store.startCorrection(month, 'Effectif du CM2');
  expect(corrected.serverReport).toMatchObject({ version: 2, motif_correction: 'Effectif du CM2' });
  expect(reportStatusLabel(await write('Corrigé', corrected.revision))).toBe('Brouillon');

  const { reports } = await store.listReports();
  expect(reports.map(({ version, statut }) => [version, statut])).toEqual([
    [2, 'BROUILLON'],
    [1, 'REMPLACE'],
  ]);
  // Both versions must now come from the phone: the replaced one is answered without a request,
  // the draft after its request has failed.
  phone.offline = true;
  const [second, first] = await Promise.all(reports.map(({ id }) => store.fetchVersion(id!)));
  expect([second?.contenu, first?.contenu]).toMatchObject([
    { conclusion: { bilan: 'Corrigé' } },
    { conclusion: { bilan: 'Premier' } },
  ]);
  // An id that the phone does not know gives undefined when offline, not an error.
  expect(await store.fetchVersion('another')).toBeUndefined();
  expect((await store.listReports()).reports).toEqual(
    reports.map(({ ...kept }) => expect.objectContaining({ id: kept.id })),
  );
});

test('what is typed while the report is sent is kept, and goes with the next sending', async () => {
  const { store, backend, held, write } = await openReport();
  // The backend handles the request first, so it holds « Début » before « Suite » is typed; the
  // answer reaches the phone after that.
  const typeMeanwhile: Fault = async (handle) => {
    const answer = await handle();
    // The 0 does no harm here: while a text is pending, its base stays as it is and the revision
    // handed in is not used.
    await store.saveLocalCopy(month, filledReport('Suite'), 0);
    return answer;
  };
  backend.trouble.once(typeMeanwhile, saving);
  const result = await write('Début');
  // The accepted « Début » must not clear « Suite », which stays pending on the new revision and
  // so leaves without a conflict.
  expect([bilanOf(result), result.pendingLocal, held()]).toEqual(['Suite', true, [['Début', 'BROUILLON']]]);
  expect(await store.sendPendingReports()).toBe(1);
  expect(held()).toEqual([['Suite', 'BROUILLON']]);
});

test('a newer text of another phone is not written over, also where a refresh behind the editor has read it', async () => {
  const { store, backend, held } = await openReport();
  writeElsewhere(backend, filledReport('Ouvert'));
  const opened = await store.loadMonthlyReport(month);
  writeElsewhere(backend, filledReport('Autre téléphone'));
  // This refresh brings the newer revision to the phone, but not to the editor, which still writes
  // on the text it opened.
  await store.loadMonthlyReport(month);
  // Saving with the editor's own revision is what lets the backend notice the clash. With the
  // newest one known to the phone, « Ici » would silently replace the other text.
  await store.saveLocalCopy(month, filledReport('Ici'), opened.revision);
  const result = await store.sendLocalCopy(month);
  expect([reportStatusLabel(result), bilanOf(result)]).toEqual(['Conflit à résoudre', 'Ici']);
  expect(held()).toEqual([['Autre téléphone', 'BROUILLON']]);
  // A month in conflict is skipped until the director has chosen, so nothing is sent and nothing
  // counted.
  expect(await store.sendPendingReports()).toBe(0);

  const taken = await store.resolveConflict(month, { mine: false });
  expect([bilanOf(taken), reportStatusLabel(taken)]).toEqual(['Autre téléphone', 'Brouillon']);
});

test('of two texts in conflict, the one that is not chosen can be read again', async () => {
  const { phone, store, backend } = await openReport();
  await store.loadMonthlyReport(month);
  // Brings about one conflict and settles it. The phone is made full only just before the choice,
  // so that the failing step is the setting aside and not the saving.
  const settle = async (here: string, there: string, { mine = false, full = false }) => {
    const { revision } = await store.loadMonthlyReport(month);
    writeElsewhere(backend, filledReport(there));
    await store.saveLocalCopy(month, filledReport(here), revision);
    await store.sendLocalCopy(month);
    phone.full = full;
    return store.resolveConflict(month, { mine });
  };
  // The other text has to be stored before it is replaced. As that fails, nothing is sent, and the
  // conflict stands for the second attempt below.
  await expect(settle('Ici', 'Ailleurs', { mine: true, full: true })).rejects.toThrow('Enregistrement impossible');
  expect(backend.data.monthlyReports.all()[0]!.contenu.conclusion.bilan).toBe('Ailleurs');
  phone.full = false;
  expect(bilanOf(await store.resolveConflict(month, { mine: true }))).toBe('Ici');
  await phone.clock.advance(60_000);
  expect(bilanOf(await settle('Encore ici', 'Encore ailleurs', {}))).toBe('Encore ailleurs');
  const { reports } = await store.listReports();
  // The first record is the month's report on the backend; those set aside follow it. With `mine`
  // that is the other phone's text, without it the director's own.
  const [, ...others] = await Promise.all(reports.map(({ id }) => store.fetchVersion(id!)));
  expect(others).toMatchObject([
    { statut: 'ECARTE', contenu: { conclusion: { bilan: 'Encore ici' } } },
    { statut: 'ECARTE', contenu: { conclusion: { bilan: 'Ailleurs' } } },
  ]);
});

// A merge of three texts: the one both began from, the backend's and the phone's. A field changed
// on one side keeps that change; one changed on both, here the bilan, goes to the director who
// chose.
test('whoever keeps her own text keeps what the other phone has written elsewhere in the report', async () => {
  const { store, backend } = await openReport();
  const begun = filledReport('Ouvert');
  const [kone, aka] = [{ nom: 'KONE Issa' }, { nom: 'AKA Prisca' }];
  // All variants grow from the same `begun`, so they differ in nothing but the fields given here.
  const written = (bilan: string, tables_bancs: number | null, garcons: number, staff: readonly object[]) => ({
    ...begun,
    conclusion: { ...begun.conclusion, bilan },
    ecole: { ...begun.ecole, tables_bancs },
    effectifs: {
      ...begun.effectifs,
      lignes: begun.effectifs.lignes.map((line) => (line.niveau === 'CM2' ? { ...line, garcons } : line)),
    },
    personnel: { ...begun.personnel, lignes: staff as typeof begun.personnel.lignes },
  });
  writeElsewhere(backend, written('Ouvert', null, 20, [kone, aka]));
  // The load is needed for the merge: the store keeps the content of this revision as the starting
  // point, and tells from it what was changed here.
  const { revision } = await store.loadMonthlyReport(month);
  // The other phone changes the bilan, sets the tables from null to 210 and adds a contact to the
  // second person.
  writeElsewhere(backend, written('Ailleurs', 210, 20, [kone, { ...aka, contact: '07' }]));
  // This phone changes the bilan, raises the boys of CM2 from 20 to 21 and gives the first person
  // a class. Its null for the tables is unchanged since the start, so it must not wipe out the
  // 210.
  await store.saveLocalCopy(month, written('Ici', null, 21, [{ ...kone, cours: 'CP2' }, aka]), revision);
  expect((await store.sendLocalCopy(month)).conflict).toBeTruthy();
  await store.resolveConflict(month, { mine: true });
  expect(backend.data.monthlyReports.all()[0]!.contenu).toMatchObject(
    written('Ici', 210, 21, [
      { ...kone, cours: 'CP2' },
      { ...aka, contact: '07' },
    ]),
  );
});

test('what is typed before the choice of the other text is carried out asks for a new choice', async () => {
  const { store, backend } = await openReport();
  const { revision } = await store.loadMonthlyReport(month);
  writeElsewhere(backend, filledReport('Ailleurs'));
  await store.saveLocalCopy(month, filledReport('Ici'), revision);
  await store.sendLocalCopy(month);
  // The store notes the pending text at the moment of the call, and compares it with the one it
  // finds when the turn comes.
  const choice = store.resolveConflict(month, { mine: false }); // it waits behind other requests
  await store.saveLocalCopy(month, filledReport('Ici, et la suite'), revision);
  const result = await choice;
  // The texts differ, so the choice is dropped and the conflict remains; otherwise the added words
  // would be lost without having been given up.
  expect([bilanOf(result), result.conflict?.code]).toEqual(['Ici, et la suite', 'CONFLIT_REVISION']);
  expect(bilanOf(await store.resolveConflict(month, { mine: false }))).toBe('Ailleurs');
});

test('a month begun without network gets what the backend knows of it, and keeps what was typed', async () => {
  const { phone, store, backend, school } = await openReport();
  keepSchool(backend.data, 'teacher', sampleSchool({ classes: { CM1: 6, CM2: 7 } }));
  attachClasses(backend.data, school, 'teacher');
  // The lists of the backend have changed, but the phone cannot ask for them, so the content
  // loaded next is proposed from what it has itself.
  phone.offline = true;
  const { content } = await store.loadMonthlyReport(month);
  const { lignes } = content.effectifs;
  const typed = lignes.map((line) => (line.niveau === 'CM2' ? { ...line, garcons: 40 } : line));
  await store.saveLocalCopy(month, { ...content, effectifs: { ...content.effectifs, lignes: typed } }, 0);
  phone.offline = false;
  // The month has never been refreshed from the backend, so the store loads it before sending and
  // fills the text up with the proposal.
  expect(await store.sendPendingReports()).toBe(1);
  const [{ contenu }] = backend.data.monthlyReports.all() as [MonthlyReport];
  expect(contenu.classes.map(({ nom }) => nom)).toEqual(['CM1 A', 'CM2 A']);
  // CM1 was left alone and gets the backend's numbers. In CM2 the 40 was typed, so that line stays
  // as the director left it and is not mixed with computed figures.
  expect(contenu.effectifs.lignes.slice(-2)).toMatchObject([
    { niveau: 'CM1', garcons: expect.any(Number), calcul: {} },
    { niveau: 'CM2', garcons: 40, filles: null, calcul: null },
  ]);
});

test('a report that was finalised elsewhere is replaced only by a correction with its reason', async () => {
  const { store, backend, held } = await openReport();
  writeElsewhere(backend, filledReport('Ouvert'));
  const opened = await store.loadMonthlyReport(month);
  writeElsewhere(backend, filledReport('Final'), 'FINALISE');
  // The phone now knows the report to be final, at a higher revision than the editor's.
  await store.loadMonthlyReport(month);
  // The editor was open: its text is kept although the phone knows the report to be final.
  await store.saveLocalCopy(month, filledReport('Ici'), opened.revision);
  const { conflict } = await store.sendLocalCopy(month);
  expect(conflict).toMatchObject({ code: 'RAPPORT_FINALISE', rapport: { statut: 'FINALISE' } });
  // Spaces do not count as a reason, and the refusal comes before any request, so the conflict is
  // still there to be settled.
  await expect(store.resolveConflict(month, { mine: true, reason: ' ' })).rejects.toThrow('Motif de la correction');
  backend.trouble.once(answerLost, 'POST /directeur/rapport-mensuel/corriger');
  const keepMine = () => store.resolveConflict(month, { mine: true, reason: 'Bilan complété' });
  await expect(keepMine()).rejects.toBeInstanceOf(NoConnectionError);
  const kept = await keepMine();
  // Version 2 and not 3: the second attempt finds the correction made by the first, whose answer
  // was lost, and sends the text into it.
  expect([reportStatusLabel(kept), kept.serverReport!.version]).toEqual(['Brouillon', 2]);
  expect(held()).toEqual([
    ['Final', 'REMPLACE'],
    ['Ici', 'BROUILLON'],
  ]);
});

// The phone cannot know whether the text arrived. It has to recognise its own earlier sending in
// the backend's report, both where the text is unchanged and where more was typed since.
test.each([
  ['sent again as it was', 'Envoyé'],
  ['gone on with', 'Envoyé, puis complété'],
])('a report whose answer was lost is %s without a conflict', async (_, next) => {
  const { store, backend, school, held, write } = await openReport();
  backend.trouble.once(answerLost, saving);
  expect((await write('Envoyé')).offline).toBe(true);
  keepSchool(backend.data, 'teacher', sampleSchool({ classes: { CM1: 6 } }));
  attachClasses(backend.data, school, 'teacher'); // what the backend answers follows its lists
  // The backend already has a later revision than this 0. What counts is that the store remembers
  // the text it was sending, and reads the backend's report before it sends again.
  await store.saveLocalCopy(month, filledReport(next), 0);
  const result = await store.sendLocalCopy(month);
  expect([reportStatusLabel(result), held()]).toEqual(['Brouillon', [[next, 'BROUILLON']]]);
});

test('a lost answer to the finalisation leaves a finalised report', async () => {
  const { store, backend, write } = await openReport();
  await store.loadMonthlyReport(month);
  await write('Bilan');
  backend.trouble.once(answerLost, 'POST /directeur/rapport-mensuel/finaliser');
  // The backend has finalised the report, while the phone still holds it as a draft; that is why
  // the next line can save a text at all.
  await expect(store.finalise(month)).rejects.toThrow('Pas de connexion');
  await store.saveLocalCopy(month, filledReport('Bilan'), 1);
  // The text is the same as the finalised one, so this ends in the final report without a
  // conflict, and no second finalisation is needed.
  expect(isReportFinalised(await store.finalise(month))).toBe(true);
});

test('an open editor learns on which revision its text stands once it was sent behind it', async () => {
  const { store, held, write } = await openReport();
  let revision = 0;
  // Stands for an open editor, which has to follow these events because its text may be sent by
  // something else than itself.
  const stop = store.onExchange((event) => (revision = event.revision));
  await write('Un');
  // « Un » was begun on 0 and accepted as 1; « Deux » is saved on that 1 and accepted as 2. Saved
  // on 0 again, it would meet its own predecessor as a conflict.
  await write('Deux', revision);
  expect([revision, held()]).toEqual([2, [['Deux', 'BROUILLON']]]);
  stop();
});

test('a conflict whose report could not be read is settled once it can be', async () => {
  const { store, backend, write } = await openReport();
  // Without this load the sending would begin by reading the month, and would use up the fault
  // that is meant for the reading after the refusal.
  await store.loadMonthlyReport(month);
  writeElsewhere(backend, filledReport('Ailleurs'));
  backend.trouble.once(unreachable, reading);
  // The refusal is known but not the report behind it, so the conflict is kept with `rapport`
  // null.
  expect((await write('Ici')).conflict).toMatchObject({ code: 'CONFLIT_REVISION', rapport: null });
  writeElsewhere(backend, filledReport('Final'), 'FINALISE');
  const takeTheirs = () => store.resolveConflict(month, { mine: false });
  backend.trouble.once(unreachable, reading);
  // A choice needs the other report, so it is read first; as that fails too, nothing is decided
  // and the director's text stays.
  await expect(takeTheirs()).rejects.toBeInstanceOf(NoConnectionError);
  // What is taken is the report as it stands now, finalised in the meantime, not the « Ailleurs »
  // that caused the conflict.
  expect(bilanOf(await takeTheirs())).toBe('Final');
});

test('other refusals are told, and the text is sent again', async () => {
  const { store, backend, held, write } = await openReport();
  backend.trouble.once(refusing(500, 'OCCUPE', 'Serveur occupé.'), saving);
  // A refusal that is no conflict leaves the text pending with the backend's message beside it.
  expect(await write('Bilan')).toMatchObject({ error: 'Serveur occupé.', pendingLocal: true });
  // Loading clears the message and sends the pending text by itself, which is why the backend has
  // it afterwards.
  expect((await store.loadMonthlyReport(month)).error).toBeUndefined();
  expect(held()).toEqual([['Bilan', 'BROUILLON']]);
});

test('offline, reports are written, listed and taken over from the month before', async () => {
  const { store, phone, backend, held } = await openReport();
  phone.offline = true;
  await store.saveLocalCopy('2026-09', { ...filledReport('Septembre'), observations_iepp: '' }, 0);
  const { content, offline } = await store.loadMonthlyReport(month);
  // The staff is carried over from September, but the bilan belongs to its month and starts empty.
  expect([offline, content.conclusion.bilan]).toEqual([true, '']);
  expect(content.personnel.lignes).toMatchObject([{ nom: 'KONAN Yao' }]);
  expect(await store.listReports()).toMatchObject({
    offline: true,
    reports: [{ mois: '2026-09', version: 1, statut: 'LOCAL', libelle_mois: 'septembre 2026' }],
  });
  await store.saveLocalCopy(month, filledReport('Octobre'), 0);
  phone.offline = false;
  // Unlike `once`, this fault lasts until `end()`. The first month that cannot be sent stops the
  // round, so the count is 0.
  const end = backend.trouble.begin(unreachable, saving);
  expect(await store.sendPendingReports()).toBe(0);
  end();
  // Both months waited through the failed round; the newest leaves first.
  expect(await store.sendPendingReports()).toBe(2);
  expect(held().map(([bilan]) => bilan)).toEqual(['Octobre', 'Septembre']);
});

test('what the phone cannot store is told; a damaged entry is set aside; nothing comes back after the role ended', async () => {
  const { store, phone, status, direction, backend } = await openReport();
  phone.full = true;
  await expect(store.saveLocalCopy(month, filledReport(), 0)).rejects.toThrow('Enregistrement impossible');
  phone.full = false;
  // The key under which the store keeps this month, needed here to damage the entry directly.
  const key = await status.directorCacheKey(String(direction.etablissement!.id), `rapport_mensuel|${month}`);
  await phone.preferences.setText(key, '{"local":');
  // Saving must work on top of JSON that cannot be parsed; the damaged text is moved to a key of
  // its own and not overwritten.
  await store.saveLocalCopy(month, filledReport(), 0);
  expect(phone.preferences.getText(`${key}_illisible`)).toBe('{"local":');

  // The role ends after the backend has answered and before the phone gets the answer. The store
  // sees that a purge came in between and turns the answer into a refusal.
  const endRole: Fault = async (handle) => {
    const answer = await handle();
    await status.purgeCache();
    return answer;
  };
  backend.trouble.once(endRole, reading);
  await expect(store.loadMonthlyReport(month)).rejects.toMatchObject({ code: 'ROLE_ABSENT' });
  // The month with its unsent text outlives the purge, while the damaged copy is gone.
  expect(phone.preferences.keys(key)).toEqual([key]);
});

test('a report that the backend never had outlives the closing of the school, and leaves once it is open again', async () => {
  const { store, phone, status, backend, held } = await openReport();
  await store.saveLocalCopy(month, filledReport('Octobre'), 0);
  await store.sendPendingReports();
  // October has been on the backend once and was changed since; September has never been sent.
  // Both kinds of pending text must survive.
  await store.saveLocalCopy(month, filledReport('Octobre, complété'), store.keptReport(month).revision);
  await store.saveLocalCopy('2026-09', filledReport('Septembre'), 0);
  const [school] = backend.data.establishments.all();
  const setActive = (active: boolean) =>
    backend.data.transaction(() => backend.data.establishments.set(school!.id, { ...school!, active }));
  setActive(false);
  // A refusal of access ends the whole round with an error and is not noted on the month as a
  // message.
  await expect(store.sendPendingReports()).rejects.toMatchObject({ code: 'ETABLISSEMENT_FERME' });
  await status.purgeCache();
  // The purge takes what came from the backend and leaves what the director typed.
  expect(store.keptReport(month)).toMatchObject({ pendingLocal: true, serverReport: undefined });
  setActive(true);
  expect(await store.sendPendingReports()).toBe(2);
  expect(held().map(([bilan]) => bilan)).toEqual(['Octobre, complété', 'Septembre']);
  await status.purgeCache();
  // With nothing pending any more, the same purge leaves no key of the director's data behind.
  expect(phone.preferences.keys('directeur_v1::')).toEqual([]);
});

test('a report in which nothing is typed any more is none, and can be begun again', async () => {
  const { store, phone, held } = await openReport();
  const { content } = await store.loadMonthlyReport(month);
  const write = async (bilan: string) => {
    // The revision is read anew for each writing, as emptying the report changes what the next
    // text stands on.
    const { revision } = store.keptReport(month);
    await store.saveLocalCopy(month, { ...content, conclusion: { ...content.conclusion, bilan } }, revision);
    return reportStatusLabel(await store.sendLocalCopy(month));
  };
  // Emptied, the text equals the proposal again and counts as not begun; the offline list below
  // leaves the month out as well.
  expect([await write('Par erreur'), await write('')]).toEqual(['À compléter', 'Pas commencé']);
  phone.offline = true;
  expect((await store.listReports()).reports).toEqual([]);
  phone.offline = false;
  expect([await write('Octobre'), held()]).toEqual(['À compléter', [['Octobre', 'A_COMPLETER']]]);
});
