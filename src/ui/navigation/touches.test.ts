/*
 * Plays written timelines of touches against `Touches`, without a browser or a clock, and checks
 * which touches end in a click. Each step becomes one or two events with a time in ms; these run
 * in order of time on a single `Touches`, and the name of each step that gets its click is
 * gathered in `told`. Clicks come from two sides, as on a phone: `before` and `up` give those of
 * overlapping fingers, and the test itself plays the browser for a finger that was alone. Both
 * pass through `answers`, which has the last word.
 */
import { expect, test } from 'vitest';
import { Touches, type Touch } from './touches';

/**
 * Where a finger comes down, when, and when it leaves; « ! » before the place: it scrolls, « ~ »: it rolls and stays. Or what
 * lay there closes, or something « came » up, which a slow phone draws until `up`.
 */
type Step = readonly [what: string, down: number, up?: number];

/**
 * Distances matter here, not the places themselves: `beside` is about 17 px from `row` (12 across,
 * 12 down) and so within the 20 px of one place, while `next` is 48 px away and another row.
 * Between two `quick` places 70 ms tell trembling from a second touch, otherwise 250 ms.
 */
const places: Record<string, { x: number; y: number; quick?: boolean }> = {
  row: { x: 50, y: 100 },
  beside: { x: 62, y: 112 },
  next: { x: 50, y: 148 },
  other: { x: 50, y: 196 },
  last: { x: 50, y: 244 },
  1: { x: 50, y: 500, quick: true },
  4: { x: 150, y: 500, quick: true },
  go: { x: 250, y: 600, quick: true },
};
/**
 * Drops the mark before the name. `came` and `closed` have no place, and by the missing result the
 * test knows that they are no finger.
 */
const placeOf = (what: string) => places[what.replace(/[!~]/, '')];

// Worked through for « a touch too early is given again »: `row` is answered at 60 and the layer
// comes at 90, so it is the work of that touch and can be touched from 60 + 250 = 310. `next` at
// 250 is refused; at 450 it counts, being the same place given again. Had the second one fallen on
// `other`, it would be refused as going on from a lost first tick, as in « both ticks come too
// early ».
test.each<[string, Step[], string]>([
  // [what, touches, those that are taken]
  [
    'a light finger trembles',
    [
      ['row', 0, 60],
      ['beside', 100, 160],
    ],
    'row',
  ],
  [
    'a firm finger trembles',
    [
      ['row', 0, 400],
      ['row', 440, 500],
    ],
    'row',
  ],
  [
    'a second touch is meant',
    [
      ['row', 0, 60],
      ['row', 320, 380],
    ],
    'row row',
  ],
  [
    'the row below is meant',
    [
      ['row', 0, 60],
      ['next', 100, 160],
    ],
    'row next',
  ],
  [
    'a touch that scrolled was none',
    [
      ['!row', 0, 60],
      ['row', 100, 160],
    ],
    'row',
  ],
  [
    'what trembled is not the first of two',
    [
      ['row', 0, 60],
      ['row', 200, 260],
      ['row', 400, 460],
    ],
    'row row',
  ],
  [
    'a digit trembles',
    [
      ['4', 0, 60],
      ['4', 80, 140],
    ],
    '4',
  ],
  [
    'a firm digit trembles',
    [
      ['4', 0, 200],
      ['4', 240, 300],
    ],
    '4',
  ],
  [
    '44 is typed',
    [
      ['4', 0, 60],
      ['4', 160, 220],
    ],
    '4 4',
  ],
  [
    'a sheet is known by heart',
    [
      ['row', 0, 60],
      ['came', 90],
      ['next', 333, 400],
      ['other', 600, 660],
    ],
    'row next other',
  ],
  [
    'a touch was meant for what the sheet covers',
    [
      ['row', 0, 60],
      ['came', 90],
      ['next', 150, 200],
      ['next', 800, 860],
    ],
    'row next',
  ],
  [
    'both ticks come too early',
    [
      ['row', 0, 60],
      ['came', 90],
      ['next', 250, 300],
      ['other', 500, 560],
    ],
    'row',
  ],
  [
    'both digits come too early',
    [
      ['row', 0, 60],
      ['came', 90],
      ['1', 250, 300],
      ['1', 450, 500],
    ],
    'row',
  ],
  [
    'a touch too early is given again',
    [
      ['row', 0, 60],
      ['came', 90],
      ['next', 250, 300],
      ['next', 450, 500],
    ],
    'row next',
  ],
  [
    'the place that called waits longer',
    [
      ['row', 0, 60],
      ['came', 90],
      ['beside', 450, 500],
      ['row', 620, 660],
    ],
    'row row',
  ],
  [
    'a tick after a doubled touch',
    [
      ['row', 0, 60],
      ['row', 120, 180],
      ['came', 130],
      ['next', 400, 460],
    ],
    'row next',
  ],
  [
    'a question after a wait',
    [
      ['row', 0, 60],
      ['came', 900],
      ['next', 1300, 1350],
      ['next', 1450, 1500],
    ],
    'row next',
  ],
  [
    'what closes was known before',
    [
      ['row', 0, 60],
      ['closed', 900],
      ['next', 920, 980],
    ],
    'row next',
  ],
  [
    'a sheet closes under the second of two',
    [
      ['row', 0, 60],
      ['closed', 90],
      ['next', 200, 260],
      ['next', 500, 560],
    ],
    'row next',
  ],
  [
    'the second tick comes late, the first came too early',
    [
      ['row', 0, 60],
      ['came', 90],
      ['next', 250, 300],
      ['other', 770, 840],
    ],
    'row',
  ],
  [
    'the third tick counts, the first came too early',
    [
      ['row', 0, 60],
      ['came', 90],
      ['next', 250, 300],
      ['other', 650, 710],
      ['last', 1050, 1110],
    ],
    'row last',
  ],
  [
    'digits that came too early wait for a pause',
    [
      ['row', 0, 60],
      ['came', 90],
      ['1', 250, 300],
      ['4', 650, 710],
      ['1', 1050, 1110],
      ['4', 1700, 1760],
    ],
    'row 4',
  ],
  [
    'a slow phone draws for long what is known by heart',
    [
      ['row', 0, 60],
      ['came', 80, 700],
      ['next', 333, 800],
      ['other', 810, 880],
    ],
    'row next other',
  ],
  [
    'a question comes up as the finger is about to leave',
    [
      ['row', 0, 60],
      ['came', 900],
      ['next', 880, 940],
    ],
    'row',
  ],
  [
    'the digits of two thumbs keep their order',
    [
      ['1', 0, 120],
      ['4', 100, 110],
    ],
    '1 4',
  ],
  [
    'three fingers',
    [
      ['1', 0, 200],
      ['4', 60, 220],
      ['1', 150, 300],
    ],
    '1 4 1',
  ],
  [
    'who holds the phone touches nothing',
    [
      ['row', 0, 3000],
      ['4', 1000, 1060],
    ],
    '4',
  ],
  [
    'a thumb comes to rest before the second digit',
    [
      ['1', 0, 60],
      ['row', 250, 3000],
      ['4', 400, 460],
      ['go', 600, 660],
    ],
    '1 4 go',
  ],
  [
    'a thumb that typed, or rolled, stays where it is',
    [
      ['1', 0, 3000],
      ['~row', 100, 3000],
      ['4', 200, 260],
      ['next', 1000, 1060],
      ['other', 1400, 1460],
    ],
    '1 4 next other',
  ],
  [
    'the thumb that held the phone ticks',
    [
      ['row', 0, 3000],
      ['next', 1000, 1060],
      ['row', 3150, 3210],
    ],
    'next row',
  ],
  [
    'two thumbs in a hurry, and one of them is felt again',
    [
      ['4', 0, 170],
      ['go', 120, 270],
      ['1', 240, 380],
      ['go', 360, 500],
      ['go', 565, 600],
      ['go', 680, 740],
    ],
    '4 go 1 go go',
  ],
  [
    'a firm thumb is felt again as the other one has just left',
    [
      ['go', 0, 350],
      ['4', 300, 365],
      ['go', 390, 440],
    ],
    'go 4',
  ],
  [
    'who has been elsewhere meanwhile means it',
    [
      ['row', 0, 60],
      ['4', 130, 190],
      ['row', 260, 320],
    ],
    'row 4 row',
  ],
  [
    'two rows are ticked',
    [
      ['row', 0, 80],
      ['next', 60, 140],
    ],
    'row next',
  ],
  [
    'ticks while a thumb holds the phone',
    [
      ['4', 0, 3000],
      ['row', 1000, 1060],
      ['came', 1090],
      ['next', 1400, 1460],
      ['other', 1700, 1760],
    ],
    'row next other',
  ],
  [
    'two fingers enlarge, and one of them hardly moves',
    [
      ['row', 0, 300],
      ['!other', 20, 250],
    ],
    '',
  ],
])('%s', (_, steps, taken) => {
  // A new one for each row of the table, since it remembers the last touches and what came up.
  const touches = new Touches();
  const told: string[] = [];
  const click = (at: number, ended: readonly Touch[]) => {
    // A touch that counted as it came down can still be refused here: in « a question comes up as
    // the finger is about to leave » it comes down at 880, the layer comes at 900, and the click
    // at 940 finds it too early. The index of a step serves as the `id` of its touch, which leads
    // back to its name.
    for (const touch of ended) if (touches.answers(touch, at)) told.push(steps[touch.id]![0]);
  };
  const events = steps.flatMap(([what, down, up = down], id) => {
    const place = placeOf(what);
    // The layer is there at `up` but began to be drawn at `down`. With `came` from 80 to 700 it is
    // the start, 20 ms after the answer at 60, that makes it the work of that touch.
    if (!place) return [{ at: up, run: () => touches.cameUp(up, what === 'came', down) }];
    // Beside another finger a browser tells of no click.
    const isAlone = steps.every(
      ([other, from, to = from], each) => each === id || !placeOf(other) || to < down || from > up,
    );
    // Set by `begin` and read by `end`. The sort keeps the written order of equal times, so
    // `begin` runs first even for a touch that takes no time.
    let touch: Touch;
    const begin = () => {
      touch = touches.down({ id, down, ...place });
      // Tells the digits still held before this one. With `1` from 0 to 120 and `4` from 100 to
      // 110, `1` is told at 100; otherwise the order would be 4 1.
      if (touch.counts && touch.quick) click(down, touches.before(touch, down));
      // Cancelled at once, though the finger stays down until its `up`: it gets no click, and
      // other fingers that are not `quick` lose theirs with it.
      if (what.startsWith('~')) touches.cancel(touch);
    };
    const end = () => {
      const isScroll = what.startsWith('!');
      // Must come before `up`, because `cancel` ignores a touch that is no longer down. It also
      // takes the click from a finger resting beside it, as when two fingers enlarge.
      if (isScroll) touches.cancel(touch);
      click(up, touches.up(touch, up));
      // `up` gives nothing for a finger that was alone, so its click is added here, after the
      // finger has left, as a browser does it.
      if (touch.counts && isAlone && !isScroll) click(up, [touch]); // by the browser
    };
    return [
      { at: down, run: begin },
      { at: up, run: end },
    ];
  });
  // Steps are written finger by finger, but their events interleave: a second finger may come down
  // before the first one leaves.
  for (const { run } of events.toSorted((one, other) => one.at - other.at)) run();
  // Compares order and number too, so a doubled or swapped click fails as well as a lost one.
  expect(told.join(' ')).toBe(taken);
});
