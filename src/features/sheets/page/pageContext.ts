import { createContext, use, useEffect, useState, useSyncExternalStore } from 'react';
import type { CellKey } from '../model/cells';
import type { SheetDraft } from '../model/draft';
import type { ImageSize } from '../model/sheet';
import type { ScreenPictures, SheetPicture } from '../pictures/sheetPictures';

/** What every part of the page needs, and what it does when it is touched; without the latter it is only read. */
export interface SheetPageSetup {
  readonly draft: SheetDraft;
  readonly pictures: ScreenPictures;
  /** Drawn, or described by a sentence. */
  readonly picturesShown: boolean;
  readonly sizeOf: (picture: PictureId) => ImageSize;
  readonly onCell?: ((key: CellKey) => void) | undefined;
  readonly onPicture?: ((picture: PictureId) => Promise<void>) | undefined;
}

/** `3.0`: the first picture of the line with index 3, wherever that is shown. */
export type PictureId = string;

export const SheetPageContext = createContext<SheetPageSetup | null>(null);
export function useSheetPage(): SheetPageSetup {
  const setup = use(SheetPageContext);
  if (!setup) throw new Error('useSheetPage() outside of a SheetPage');
  return setup;
}

export const useCellText = (draft: SheetDraft, key: CellKey): string =>
  useSyncExternalStore(draft.subscribe, () => draft.text(key) ?? '');

/** The lines and titles as they stand now. */
export const useStructure = (draft: SheetDraft): number => useSyncExternalStore(draft.subscribe, draft.structure);

export function usePicture(file: string): SheetPicture | 'loading' | 'failed' {
  const { pictures } = useSheetPage();
  const [picture, setPicture] = useState<SheetPicture | 'loading' | 'failed'>('loading');
  useEffect(() => {
    let gone = false;
    pictures.load(file).then(
      (loaded) => gone || setPicture(loaded),
      () => gone || setPicture('failed'),
    );
    return () => void (gone = true);
  }, [pictures, file]);
  return picture;
}
