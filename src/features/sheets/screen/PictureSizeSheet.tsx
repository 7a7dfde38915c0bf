/*
 * Asks for the size of one picture and closes with the answer. The chosen value is handed directly
 * to `close`, so it becomes the result for whoever opened the panel.
 */
import { RadioRows } from '../../../ui/choices/RadioRows';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import type { ImageSize } from '../model/sheet';
import { sizeLabels, sizeOptions } from './ImagePanel';

/**
 * "sheet" is an answer of its own: it removes the picture's own size, whereas closing without an
 * answer changes nothing.
 */
export type PictureSizeAnswer = ImageSize | 'sheet';

/** The size of one picture; `own` is nothing where it follows the sheet. */
export function PictureSizeSheet({ own, ofSheet }: { own: ImageSize | undefined; ofSheet: ImageSize }) {
  const { close } = useRoute();
  return (
    <Sheet title="Taille de cette image">
      <RadioRows<PictureSizeAnswer>
        label="Taille de cette image"
        options={[...sizeOptions, { value: 'sheet', label: `Comme la fiche (${sizeLabels[ofSheet]})` }]}
        value={own ?? 'sheet'}
        onChange={close}
      />
    </Sheet>
  );
}
