import type { Figure, Slow } from '../figure';

const files = import.meta.glob<Figure>(['./*.ts', '!./*.worker.ts', '!./index.ts'], { import: 'default' });

/** Called by the bench. */
Object.assign(globalThis, {
  listFigures: () =>
    Promise.all(Object.entries(files).map(async ([file, load]) => ({ file, ...(await load()), measure: undefined }))),
  measureFigure: async (file: string) => (await files[file]!()).measure(globalThis as unknown as Slow),
});
