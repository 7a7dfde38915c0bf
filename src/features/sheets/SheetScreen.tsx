import type { SheetSource } from './model/generation';

export interface SheetScreenGiven {
  source: SheetSource;
}

/** A lesson sheet as the printed page, to read, correct, validate and hand on. */
export default function SheetScreen({ source }: SheetScreenGiven) {
  return <p>{source.loadingText}</p>;
}
