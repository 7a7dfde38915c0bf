/*
 * Runs the entry functions and the summaries against real class modules opened on test phones, one
 * in CE1 and one in CP1. Those two contexts are shared and keep their records from test to test,
 * so order matters: the refusals come first and must leave nothing behind, since the next test
 * expects a pupil not yet evaluated. Tests that move the clock by days or need an empty history
 * open a phone of their own.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { editRecords } from '../module/moduleContext';
import { openClassModule } from '../module/openModule';
import { byPupil } from '../records/history';
import {
  currentAserLevels,
  lastAcquisition,
  lastChoices,
  pupilHistory,
  recordAserEvaluation,
  recordCpObservation,
  type AserEntry,
  type CpEntry,
} from './evaluations';
import { classSummary, evaluationLines, followUpSummaries } from './summaries';

const openedFor = async (level: 'CE1' | 'CP1') => {
  const { app, phone, place } = await phoneWithClass({ level });
  return { phone, context: await openClassModule(app, place.classId), today: phone.clock.today() };
};
const ce = await openedFor('CE1');
const cp = await openedFor('CP1');
const [first, second] = ce.context.pupils.map(({ id }) => id) as [string, string];
const [small] = cp.context.pupils.map(({ id }) => id) as [string];

/**
 * Enters a valid reading evaluation for the first pupil unless `given` says otherwise. `entry` is
 * spread last, so a single wrong field can be tried while the rest stays valid.
 */
const aser = async (
  levelId: string | undefined,
  given: Partial<AserEntry> & { today?: string; replaces?: string } = {},
  on = ce,
) => {
  const { today = on.today, replaces, ...entry } = given;
  // One second passes before each entry, so that no two records are made at the same moment.
  await on.phone.clock.advance(1000);
  const whole = { discipline: 'lecture', levelId, protocolId: 'LEC-P1', phase: 'initiale', disputed: false };
  return editRecords(on.context, (editing) =>
    recordAserEvaluation(editing, { pupilId: first, today, replaces }, { ...whole, observation: null, ...entry }),
  );
};
/**
 * As `aser`, but for the CP pupil. The counts default to undefined, meaning not counted, which is
 * different from zero.
 */
const observe = async (
  acquisitionId: string,
  state: string,
  given: Partial<CpEntry> = {},
  on = cp,
  replaces?: string,
) => {
  await on.phone.clock.advance(1000);
  return editRecords(on.context, (editing) =>
    recordCpObservation(
      editing,
      { pupilId: small, today: on.today, replaces },
      { acquisitionId, state, proposed: undefined, succeeded: undefined, help: null, ...given },
    ),
  );
};

test('what the guide does not know is refused with its reason', async () => {
  const noCp = 'Les niveaux ASER concernent le CE1 au CM2 : pas de niveau ASER au CP.';
  // The kind of class is checked before the level, so even a level that exists is refused here.
  await expect(aser('LEC-MOT', {}, cp)).rejects.toThrow(noCp);
  await expect(aser('MAT-ADDITION')).rejects.toThrow('niveau ASER inconnu pour cette discipline');
  await expect(aser('LEC-MOT', { protocolId: 'MAT-P1' })).rejects.toThrow('protocole inconnu pour cette discipline');
  // `toString` is inherited by every plain object; it is refused because the phase is looked up
  // with `Object.hasOwn`, where a plain `in` would let it pass.
  await expect(aser('LEC-MOT', { phase: 'toString' })).rejects.toThrow('phase inconnue');
  await expect(observe('CP-LE-01', 'maitrise', {}, ce)).rejects.toThrow('diagnostic CP reserve au CP1 et au CP2');
  // This acquisition is in the guide but not for CP1, so the refusal comes from the check of the
  // level, not from an unknown id.
  const onlyCp2 = cp.context.guide.soutien.acquisitions.find(({ niveaux }) => !niveaux.includes('CP1'))!;
  await expect(observe(onlyCp2.id, 'maitrise')).rejects.toThrow('acquisition inconnue pour ce niveau');
  await expect(observe('CP-LE-01', 'autre')).rejects.toThrow('etat inconnu');
  const counts = "Indiquez combien d'éléments ont été proposés : au moins autant que d'éléments réussis.";
  // Five successes without a number proposed, then five out of three: both break the rule that at
  // least as many were proposed as succeeded.
  await expect(observe('CP-LE-01', 'maitrise', { succeeded: 5 })).rejects.toThrow(counts);
  await expect(observe('CP-LE-01', 'maitrise', { proposed: 3, succeeded: 5 })).rejects.toThrow(counts);
  await expect(observe('CP-LE-01', 'maitrise', { proposed: -1 })).rejects.toThrow('nombres negatifs impossibles');
});

test('a pupil of CE to CM stands where the last evaluation says that no other corrects', async () => {
  const line = async () => (await followUpSummaries(ce.context, 'lecture')).get(first);
  expect(await line()).toBe('Non évalué');
  const entered = await aser('LEC-MOT', { today: '2026-09-14' });
  // The correction replaces the first entry, so two records are counted but one result holds. A
  // single result gives no gap.
  await aser('LEC-DEBUTANT', { today: '2026-09-14', replaces: entered.id });
  expect(await line()).toBe('Début : Débutant · actuel : Débutant · 2 évaluations');
  const slip = await aser('LEC-PARAGRAPHE', { today: '2026-10-05' });
  await aser('LEC-MOT', { today: '2026-12-14', phase: 'mi_parcours' });
  // Three results hold now, Débutant, Paragraphe and Mot, out of four records. The gap runs from
  // the first to the last: Mot lies three levels above Débutant.
  expect(await line()).toBe('Début : Débutant · actuel : Mot · 4 évaluations · écart +3');
  // Entered on 15 December, this correction takes the date of the slip, 5 October. It therefore
  // stays before Mot, and the current level does not change although the count rises to five.
  await aser('LEC-LETTRE', { today: '2026-12-15', replaces: slip.id });
  expect(await line()).toBe('Début : Débutant · actuel : Mot · 5 évaluations · écart +3');
  await aser('LEC-DEBUTANT', { today: '2026-12-15' });
  // Back at the starting level the gap is zero and still shown, with a plus sign.
  expect(await line()).toMatch(/écart \+0$/);
  expect(await currentAserLevels(ce.context, 'lecture')).toEqual(new Map([[first, 'LEC-DEBUTANT']]));
  expect(await currentAserLevels(ce.context, 'mathematiques')).toEqual(new Map());
  const ofAnother = await aser('LEC-HISTOIRE', { today: '2026-12-16' });
  // An evaluation without a level is accepted as a correction but refused as a new entry.
  await expect(aser(undefined)).rejects.toThrow('niveau ASER inconnu');
  // Neither the Histoire result nor its correction holds afterwards, so the level before them,
  // Débutant, is current again.
  await aser(undefined, { replaces: ofAnother.id }); // that pupil was not tested
  expect(await currentAserLevels(ce.context, 'lecture')).toEqual(new Map([[first, 'LEC-DEBUTANT']]));
  const lineOf = await evaluationLines(ce.context, 'lecture');
  expect([lineOf(first), lineOf(second)]).toEqual(['Débutant · Évaluation initiale', 'Non évalué']);
  // With the order reversed, the two pupils without a level are counted before the evaluated one.
  // `non_evalue` must still come last, which shows that the order follows the guide and not the
  // counting.
  const pupils = ce.context.pupils.toReversed();
  const { repartition, seances_prevues } = await classSummary({ ...ce.context, pupils }, 'lecture');
  expect([...Object.entries(repartition), seances_prevues]).toEqual([['LEC-DEBUTANT', 1], ['non_evalue', 2], 0]);
  const history = await pupilHistory(ce.context, first, 'lecture');
  // All eight records appear, corrected ones included. Each of the three corrections shares the
  // date of the record it replaces, whatever day it was entered.
  expect(history.map(({ donnees }) => donnees.date)).toEqual([
    '2026-09-14',
    '2026-09-14',
    '2026-10-05',
    '2026-10-05',
    '2026-12-14',
    '2026-12-15',
    '2026-12-16',
    '2026-12-16',
  ]);
});

test('the newest result holds, whatever date the phone has', async () => {
  const on = await openedFor('CE1');
  const [pupil] = on.context.pupils.map(({ id }) => id) as [string];
  const { clock } = on.phone;
  // Moves the clock by `days` for this one entry and then back, so each call starts from the usual
  // date plus the seconds gone by.
  const enter = async (levelId: string, days = 0) => {
    await clock.advance(1000 + days * 86_400_000);
    const entry = { discipline: 'lecture', levelId, protocolId: 'LEC-P1', phase: 'suivi', disputed: false };
    const about = { pupilId: pupil, today: clock.today(), replaces: undefined };
    await editRecords(on.context, (editing) => recordAserEvaluation(editing, about, { ...entry, observation: null }));
    await clock.advance(-days * 86_400_000);
    return (await currentAserLevels(on.context, 'lecture')).get(pupil);
  };
  expect(await enter('LEC-LETTRE')).toBe('LEC-LETTRE');
  // The phone's date lies 2000 days back, but the new result takes the latest date already
  // recorded for the pupil, and so it is not sorted before Lettre.
  expect(await enter('LEC-MOT', -2000)).toBe('LEC-MOT'); // its battery was empty
  expect(await enter('LEC-SYLLABE')).toBe('LEC-SYLLABE');
  expect(await enter('LEC-HISTOIRE', 300)).toBe('LEC-HISTOIRE');
  // The phone is back at its usual date, 300 days before the Histoire entry. Paragraphe takes that
  // later date too and becomes current.
  expect(await enter('LEC-PARAGRAPHE')).toBe('LEC-PARAGRAPHE');
});

test('a correction stands where the result stood that it corrects, also among those of one day', async () => {
  const on = await openedFor('CE1');
  const [pupil] = on.context.pupils.map(({ id }) => id) as [string];
  const enter = async (levelId: string, replaces?: string) => {
    await on.phone.clock.advance(1000);
    const entry = { discipline: 'lecture', levelId, protocolId: 'LEC-P1', phase: 'suivi', disputed: false };
    return editRecords(on.context, (editing) =>
      recordAserEvaluation(editing, { pupilId: pupil, today: on.today, replaces }, { ...entry, observation: null }),
    );
  };
  const first = await enter('LEC-SYLLABE');
  await enter('LEC-HISTOIRE');
  // The inner call runs first: Lettre corrects Syllabe, then Mot corrects Lettre. Through both
  // steps Mot keeps the first place, so the pupil starts at Mot and stands at Histoire, two levels
  // higher, though Mot was entered last.
  await enter('LEC-MOT', (await enter('LEC-LETTRE', first.id)).id);
  expect((await followUpSummaries(on.context, 'lecture')).get(pupil)).toBe(
    'Début : Mot · actuel : Histoire · 4 évaluations · écart +2',
  );
  expect(await lastChoices(on.context, 'lecture')).toEqual({ phase: 'suivi', protocole_id: 'LEC-P1' });
  // The phase is taken from the class's last evaluation in any discipline, the protocol from this
  // discipline alone; with nothing entered in mathematics, just the phase is proposed.
  expect(await lastChoices(on.context, 'mathematiques')).toEqual({ phase: 'suivi' });
});

test('a pupil of CP has the last state of each acquisition of the discipline', async () => {
  const followUp = async () => (await followUpSummaries(cp.context, 'lecture_ecriture')).get(small);
  expect(await followUp()).toBe('Aucune observation');
  const inMathematics = cp.context.guide.soutien.acquisitions.find(({ discipline }) => discipline === 'mathematiques')!;
  // Made in the other discipline, this observation must not show in the counts below.
  await observe(inMathematics.id, 'maitrise');
  const [, ongoing] = cp.context.guide.soutien.etats_diagnostic!;
  await observe('CP-LE-01', ongoing!.code, { proposed: 5, succeeded: 0 });
  await observe('CP-LE-02', ongoing!.code);
  await observe('CP-LE-01', 'maitrise', { proposed: 5, succeeded: 5 });
  // Three observations concern two acquisitions. The later state of CP-LE-01 replaces the earlier
  // one, which leaves one mastered and one ongoing.
  expect(await followUp()).toBe('1 acquisition maîtrisée sur 2 observées');
  const lineOf = await evaluationLines(cp.context, 'lecture_ecriture');
  expect(lineOf(small)).toBe(`Maîtrisé : 1 · ${ongoing!.libelle} : 1`);
  const ofAnother = await observe('CP-LE-03', 'maitrise');
  await observe('CP-LE-02', ongoing!.code);
  // The correction stands where the CP-LE-03 observation stood, before the second one of CP-LE-02,
  // so CP-LE-02 remains the last observed.
  await observe('CP-LE-03', 'non_observe', {}, cp, ofAnother.id);
  expect(await lastAcquisition(cp.context, 'lecture_ecriture')).toBe('CP-LE-02');
  // Here « Non observé » corrects no record. It is passed over, and the mastery seen earlier still
  // counts.
  await observe('CP-LE-01', 'non_observe');
  expect(await followUp()).toBe('1 acquisition maîtrisée sur 2 observées');
  const history = byPupil(
    (await pupilHistory(cp.context, small, 'lecture_ecriture')).filter(({ type }) => type === 'observation_cp'),
  );
  // Seven records belong to this discipline. Zero successes are stored as 0, whereas counts that
  // were not given become null.
  expect(history(small).map(({ donnees }) => donnees)).toMatchObject([
    { elements_proposes: 5, elements_reussis: 0 },
    { elements_proposes: null, elements_reussis: null },
    {},
    {},
    {},
    {},
    {},
  ]);
});
