import type { App } from '../../../app';

export interface SheetCapabilities {
  /** The backend takes another order of the lines. */
  readonly reorder: boolean;
  /** It takes lines that were added, duplicated and deleted. */
  readonly restructure: boolean;
}

/** What this backend can do with corrected sheets: asked once, and again only where it has not said. */
export const sheetCapabilities = ({ requests }: App) => {
  let known: SheetCapabilities | undefined;
  return async (): Promise<SheetCapabilities> => {
    if (known) return known;
    const answer = await requests.getJson('/capacites/fiches').catch(() => ({}) as Record<string, unknown>);
    const capabilities = { reorder: answer['ordre_deroulement'] === 1, restructure: answer['lignes_structure'] === 1 };
    if ('ordre_deroulement' in answer) known = capabilities;
    return capabilities;
  };
};
