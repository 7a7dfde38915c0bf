import { expect, test } from 'vitest';
import { Touches } from './touches';

/** Where a finger comes down, when, and when it leaves; « ! » before the place: it scrolls. « came »: something comes up. */
type Step = readonly [place: string, down: number, up: number] | readonly ['came' | 'closed', number];

const places: Record<string, { x: number; y: number; quick?: boolean }> = {
  row: { x: 50, y: 100 },
  beside: { x: 62, y: 112 },
  next: { x: 50, y: 148 },
  other: { x: 50, y: 196 },
  1: { x: 50, y: 500, quick: true },
  4: { x: 150, y: 500, quick: true },
};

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
])('%s', (_, steps, taken) => {
  const touches = new Touches();
  const counted: string[] = [];
  for (const [what, down, up] of steps) {
    if (up === undefined) {
      touches.cameUp(down, what === 'came');
      continue;
    }
    const place = what.replace('!', '');
    const isMeant = touches.down({ id: down, down, ...places[place]! });
    if (what !== place) touches.cancel(down);
    else if (isMeant) counted.push(place);
    touches.up(down, up);
  }
  expect(counted.join(' ')).toBe(taken);
});

test.each<[string, (readonly [name: string, down: number, up: number])[], string]>([
  [
    'the digits of two thumbs keep their order',
    [
      ['1', 0, 120],
      ['4', 100, 110],
    ],
    '14',
  ],
  [
    'three fingers',
    [
      ['1', 0, 200],
      ['4', 60, 220],
      ['1', 150, 300],
    ],
    '141',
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
    'two rows are ticked',
    [
      ['row', 0, 80],
      ['next', 60, 140],
    ],
    'row next',
  ],
])('fingers that overlap: %s', (_, fingers, taken) => {
  const touches = new Touches();
  const told: string[] = [];
  const tell = (ids: readonly number[]) => told.push(...ids.map((id) => fingers[id]![0]));
  const events = fingers.flatMap(([name, down, up], id) => [
    {
      at: down,
      run: () => touches.down({ id, down, ...places[name]! }) && places[name]!.quick && tell(touches.before(id, down)),
    },
    { at: up, run: () => tell(touches.up(id, up)) },
  ]);
  for (const { run } of events.toSorted((one, other) => one.at - other.at)) run();
  expect(told.join(taken.includes(' ') ? ' ' : '')).toBe(taken);
});
