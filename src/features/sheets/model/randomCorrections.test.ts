import { expect, test } from 'vitest';
import { drawBelow } from '../../../core/random';
import { seededRandom } from '../../../platform/simulated/seededRandom';
import { applyCorrections } from './applyCorrections';
import { mergeCorrections, type SheetCorrections } from './corrections';
import { SheetDraft } from './draft';
import { resumeCorrections, sheetToResume } from './resumeCorrections';
import { rankOf, rowFields, type LessonSheet } from './sheet';

const row = (phase: string, consigne: string, more: object = {}) => ({ phase, consigne, production: '', ...more });
const step = 'II. Développement : Étape 1';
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

/** A sheet that the backend keeps, and teachers who do anything with it. */
function keptSheet(seed: number) {
  const random = seededRandom(seed);
  const draw = (count: number) => drawBelow(random, count);
  const sheet = sheets[seed % sheets.length]!;
  let kept: SheetCorrections = {};
  const actions: readonly ((draft: SheetDraft, place: number, other: number) => unknown)[] = [
    (draft, place) => draft.edit(draft.cellAt(place, 'consigne')!, `x${draw(999)}`),
    (draft, place, other) => draft.moveRow(place, other),
    (draft, place, other) => draft.moveTitle(place, other),
    (draft, place, other) => draft.swapTitles(place, other),
    (draft, place) => draft.addRowAfter(place, draw(2) === 0),
    (draft, place) => draft.deleteRow(place),
    (draft) => draft.undo(),
  ];
  const answer = () =>
    Object.keys(kept).length > 0
      ? { data: { fiche: applyCorrections(sheet, kept), origine: sheet, modifications: kept } }
      : { data: { fiche: sheet } };
  const open = (typed?: SheetCorrections) => {
    const draft = new SheetDraft(sheetToResume(answer(), typed ?? {}), random);
    if (typed) resumeCorrections(draft, typed);
    if (typed?.remplace) draft.knew(new Map(Object.entries(typed.remplace)));
    return draft;
  };
  const act = (draft: SheetDraft, most = actions.length) => {
    const { length } = draft.model.order;
    for (let count = 0; count < 4; count++) actions[draw(most)]!(draft, draw(length), draw(length));
  };
  const save = (draft: SheetDraft) => {
    const [corrections, news] = [draft.corrections(), draft.news()];
    draft.markSent(corrections);
    kept = mergeCorrections(kept, news);
    if (draw(4) > 0) draft.markKept(corrections); // else the answer is lost
  };
  const change = (draft: SheetDraft, most?: number) => {
    act(draft, most);
    save(draft);
  };
  return { open, act, save, change };
}
/** Those that show the fault; each can be looked at alone. */
const seedsWith = (fault: (seed: number) => boolean) => Array.from({ length: 200 }, (_, seed) => seed).filter(fault);

const shown = (draft: SheetDraft) => {
  const texts = draft.model.order.map((_, place) =>
    rowFields.map((field) => draft.text(draft.cellAt(place, field) ?? '')),
  );
  return JSON.stringify([texts, draft.model.titleLayout().map(({ title }) => title)]);
};

test('whatever is done to a sheet, it opens again as it was left', () => {
  const isOtherwise = (seed: number) => {
    const { open, change } = keptSheet(seed);
    return [1, 2, 3].some(() => {
      const draft = open();
      for (let saving = 0; saving < 3; saving++) change(draft);
      return shown(open()) !== shown(draft);
    });
  };
  expect(seedsWith(isOtherwise)).toEqual([]);
});

test('what could not be saved is taken up again whole, and then saved', () => {
  const isOtherwise = (seed: number) => {
    const { open, act, save, change } = keptSheet(seed);
    const left = open();
    change(left);
    change(left);
    act(left);
    const resumed = open(left.news());
    save(resumed);
    return [resumed, open()].some((draft) => shown(draft) !== shown(left));
  };
  expect(seedsWith(isOtherwise)).toEqual([]);
});

test('of two phones that save one sheet in turn, no added line is lost and no deleted one comes back', () => {
  const ranks = ({ model }: SheetDraft) => model.order.map((index) => rankOf(model.rows[index]!, index));
  const isWrong = (seed: number) => {
    const { open, change } = keptSheet(seed);
    const phones = [open(), open()];
    const opened = ranks(phones[0]!);
    for (const draft of [...phones, ...phones]) change(draft, 6); // the undo brings lines back on purpose
    const [one, other] = phones.map(ranks) as [number[], number[]];
    const left = opened.filter((rank) => one.includes(rank) && other.includes(rank));
    const wanted = new Set([...left, ...[...one, ...other].filter((rank) => !opened.includes(rank))]);
    const kept = ranks(open());
    return wanted.size > 0 && (kept.length !== wanted.size || kept.some((rank) => !wanted.has(rank)));
  };
  expect(seedsWith(isWrong)).toEqual([]);
});
