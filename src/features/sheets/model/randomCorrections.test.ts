/*
 * Plays random teachers against a small imitation of the backend and checks that no work is lost.
 * keptSheet holds the merged corrections; drafts are opened from its answer, changed by random
 * actions and saved by requests that may fail halfway. The tests run this over many seeds and
 * expect an empty list of seeds at fault, so a failure names the runs to repeat. Since one
 * generator drives a whole run, a draw added or removed anywhere changes what the later steps do.
 */
import { expect, test } from 'vitest';
import { drawBelow } from '../../../core/random';
import { seededRandom } from '../../../platform/simulated/seededRandom';
import { applyCorrections } from './applyCorrections';
import { mergeCorrections, type SheetCorrections } from './corrections';
import { disputedCells } from './disputes';
import { SheetDraft } from './draft';
import { resumeCorrections, sheetToResume } from './resumeCorrections';
import { rankOf, rowFields, type LessonSheet } from './sheet';

const row = (phase: string, consigne: string, more: object = {}) => ({ phase, consigne, production: '', ...more });
const step = 'II. Développement : Étape 1';
/**
 * The first sheet brings its own start of a step and a written trace; the second is of model B,
 * where banners and roles limit what may move.
 */
const sheets: readonly LessonSheet[] = [
  {
    deroulement: [
      ...[row('I. Présentation : Rappel', 'a'), row('I. Présentation : Rappel', 'b')],
      ...[
        row('II. Développement : Recherche', 'c', { debut_sous_etape: 3 }),
        row('II. Développement : Recherche', 'd'),
      ],
      ...[row('II. Développement : Synthèse', 'e'), row('III. Évaluation : Exercice', 'f', { trace_ecrite: 'g' })],
    ],
  },
  {
    modele: 'B_PNAPAS',
    deroulement: [row(step, 'a'), row(`${step} - je fais`, 'b'), row(`${step} - tu fais`, 'c'), row('III. Bilan', 'd')],
  },
];

/**
 * Written twice so that half of the savings arrive and are answered. The draw below counts on four
 * entries.
 */
const fates = ['lost', 'unanswered', 'kept', 'kept'] as const;
/** A sheet that the backend keeps, and teachers who do anything with it. */
function keptSheet(seed: number) {
  const random = seededRandom(seed);
  const draw = (count: number) => drawBelow(random, count);
  // Even seeds take the first sheet, odd ones the second.
  const sheet = sheets[seed % sheets.length]!;
  let kept: SheetCorrections = {};
  // True as soon as a request has left, even if it was lost, because the teacher's side can't tell
  // whether it arrived.
  let wasSent = false;
  // The order matters, since `act` can be limited to the first ones: 7 leaves out the undo, 4
  // leaves only writing, resetting a text, adding and deleting.
  const actions: readonly ((draft: SheetDraft, place: number, other: number) => unknown)[] = [
    (draft, place) => draft.edit(draft.cellAt(place, 'consigne')!, `x${draw(999)}`),
    (draft, place) => draft.edit(draft.cellAt(place, 'consigne')!, draft.initialText(draft.cellAt(place, 'consigne')!)),
    (draft, place) => draft.addRowAfter(place, draw(2) === 0),
    (draft, place) => draft.deleteRow(place),
    (draft, place, other) => draft.moveTitle(place, other),
    (draft, place, other) => draft.swapTitles(place, other),
    (draft, place, other) => draft.moveRow(place, other),
    (draft) => draft.undo(),
  ];
  // The original and the corrections come along only where there are any.
  const answer = () =>
    Object.keys(kept).length > 0
      ? { data: { fiche: applyCorrections(sheet, kept), origine: sheet, modifications: kept } }
      : { data: { fiche: sheet } };
  /** Back to the sheet as it was generated. */
  const origin = () => new SheetDraft(sheet, random, wasSent);
  const open = (typed?: SheetCorrections) => {
    // Work that began from the generated sheet must be resumed on it; on the corrected one, the
    // old corrections would come back.
    const draft = typed?.depuis_origine ? origin() : new SheetDraft(sheetToResume(answer(), typed ?? {}), random);
    if (typed) resumeCorrections(draft, typed, answer());
    return draft;
  };
  const restore = (draft: SheetDraft) => {
    const anew = origin();
    anew.follow(draft);
    return anew;
  };
  const act = (draft: SheetDraft, most = actions.length) => {
    for (let count = 0; count < 4; count++) {
      // Read anew for each action, because the one before may have added or deleted a line.
      const { length } = draft.model.order;
      actions[draw(most)]!(draft, draw(length), draw(length));
    }
  };
  /** What she was asked about, though nobody else has written in the sheet. */
  const asked: string[] = [];
  /** The request or its answer may be lost. */
  const save = (draft: SheetDraft, fate: 'lost' | 'unanswered' | 'kept' = fates[draw(4)]!): void => {
    // Taken before the draft is marked as sent, and merged below exactly as it was sent.
    const news = draft.news();
    draft.markSent();
    wasSent = true;
    // The draft believes it has sent the news, but nothing was kept.
    if (fate === 'lost') return;
    const disputed = disputedCells(sheet, kept, news);
    for (const { name, there } of disputed) {
      const cell = draft.cellNamed(name)!;
      // Only one user writes where this list is checked, so a question is a fault: the differing
      // text can only be an earlier one of her own.
      if (draft.isOwn(cell) && !draft.hasSent(cell, there)) asked.push(name);
      draft.settle(cell, there, !draft.isOwn(cell));
    }
    // Settling changes what the draft has to tell, so the news is taken again. The same fate is
    // passed on, so a retry can't turn into a loss.
    if (disputed.length > 0) return save(draft, fate);
    kept = mergeCorrections(kept, news);
    // When unanswered, the corrections are kept but the draft doesn't learn of it and must cope
    // with telling them twice.
    if (fate === 'kept') draft.markKept();
  };
  const change = (draft: SheetDraft, most?: number) => {
    act(draft, most);
    save(draft);
  };
  return { asked, open, restore, act, save, change, draw };
}
const seeds = Array.from({ length: 150 }, (_, seed) => seed);
/** What goes wrong in one of a thousand. */
const rareSeeds = [665, 765, 1746, 3186, 3527, 7304];
/** Those that show the fault; each can be looked at alone. */
const seedsWith = (fault: (seed: number) => boolean) => [...seeds, ...rareSeeds].filter(fault);

/**
 * Compares what a reader sees, the texts in order and the places of the titles, and not the
 * numbers of added lines.
 */
const shown = (draft: SheetDraft) => {
  const texts = draft.model.order.map((_, place) =>
    rowFields.map((field) => draft.text(draft.cellAt(place, field) ?? '')),
  );
  return JSON.stringify([texts, draft.model.titleLayout().map(({ title }) => title)]);
};

test('whatever is done to a sheet, it opens again as it was left', () => {
  const isOtherwise = (seed: number) => {
    const { asked, open, restore, change, save, draw } = keptSheet(seed);
    // The kept corrections grow over three openings, and the first one that goes wrong ends the
    // run.
    return [1, 2, 3].some(() => {
      let draft = open();
      for (let saving = 0; saving < 3; saving++) {
        if (draw(6) === 0) draft = restore(draft);
        change(draft);
      }
      // The last saving must arrive, or the comparison would fail for work that was merely lost on
      // the way.
      save(draft, 'kept');
      // Three faults count: another picture on reopening, news left over after an answered saving,
      // and a needless question.
      return shown(open()) !== shown(draft) || Object.keys(draft.news()).length > 0 || asked.length > 0;
    });
  };
  expect(seedsWith(isOtherwise)).toEqual([]);
});

test('what could not be saved is taken up again whole, and then saved', () => {
  const isOtherwise = (seed: number) => {
    const { open, restore, act, save, change, draw } = keptSheet(seed);
    let left = open();
    change(left);
    if (draw(4) === 0) left = restore(left);
    change(left);
    act(left);
    // Opened from the backend's present state plus the news that may never have arrived.
    const resumed = open(left.news());
    // Judged before the saving, so that a loss while resuming isn't confused with one while
    // merging.
    const isWhole = shown(resumed) === shown(left);
    save(resumed, 'kept');
    return !isWhole || shown(open()) !== shown(left);
  };
  expect(seedsWith(isOtherwise)).toEqual([]);
});

/**
 * Ranks stay with a line wherever it moves, so they can be compared between drafts, unlike places.
 */
const ranks = ({ model }: SheetDraft) => model.order.map((index) => rankOf(model.rows[index]!, index));

test('of two phones that save one sheet in turn, no added line is lost and no deleted one comes back', () => {
  const isWrong = (seed: number) => {
    const { open, act, save, change } = keptSheet(seed);
    const phones = [open(), open()];
    const opened = ranks(phones[0]!);
    for (const draft of phones) change(draft, 7); // the undo brings lines back on purpose
    for (const draft of phones) {
      act(draft, 7);
      save(draft, 'kept');
    }
    const [one, other] = phones.map(ranks) as [number[], number[]];
    // A line of the start stays only if neither phone has deleted it.
    const left = opened.filter((rank) => one.includes(rank) && other.includes(rank));
    // To these come the lines that either phone has added and still has.
    const wanted = new Set([...left, ...[...one, ...other].filter((rank) => !opened.includes(rank))]);
    const kept = ranks(open());
    // The order is left open. If the two phones together have deleted every line, there is no rule
    // to check, because a draft keeps its last one.
    return wanted.size > 0 && (kept.length !== wanted.size || kept.some((rank) => !wanted.has(rank)));
  };
  expect(seedsWith(isWrong)).toEqual([]);
});

test('who has moved lines, and then only writes, adds and deletes, leaves them where another phone has put them', () => {
  const isWrong = (seed: number) => {
    const { open, act, save } = keptSheet(seed);
    const [one, other] = [open(), open()];
    // Both phones may move lines here, and the second to save leaves its order behind.
    for (const draft of [one, other]) {
      act(draft);
      save(draft, 'kept');
    }
    const before = ranks(open());
    // Only the first four actions, so this phone moves nothing more and has no order of its own to
    // tell.
    act(one, 4);
    save(one, 'kept');
    const after = ranks(open());
    // Only the lines that exist both before and after are compared, so additions and deletions
    // don't count as moves.
    const stay = (order: readonly number[], of: readonly number[]) => String(order.filter((rank) => of.includes(rank)));
    return stay(before, after) !== stay(after, before);
  };
  expect(seedsWith(isWrong)).toEqual([]);
});
