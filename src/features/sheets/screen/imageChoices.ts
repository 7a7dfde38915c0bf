import { listIn, mapIn } from '../../../data/json';
import type { Preferences } from '../../../platform/platform';
import type { ImageSettings } from '../model/generation';
import type { SheetEditorModel } from '../model/editorModel';
import { isImageSize, type ImageSize } from '../model/sheet';
import type { PictureId } from '../page/pageContext';

/** How the pictures of a sheet are shown; a size of its own stays with its picture wherever its line moves. */
export interface ImageChoices {
  readonly shown: boolean;
  readonly size: ImageSize;
  readonly own: ReadonlyMap<PictureId, ImageSize>;
}

/** Those kept with the sheet, else the teacher's last ones. */
export function openedImageChoices(kept: unknown, model: SheetEditorModel, preferences: Preferences): ImageChoices {
  const settings = mapIn(kept);
  const { afficher_images, taille_images, tailles_images } = settings;
  const preferred = preferences.getText('fiche_taille_images');
  const pictures = numberedPictures(model);
  const own = Object.entries(mapIn(tailles_images)).flatMap(([number, size]) => {
    const picture = pictures[Number(number)];
    return picture !== undefined && isImageSize(size) ? [[picture, size] as const] : [];
  });
  return {
    shown:
      typeof afficher_images === 'boolean' ? afficher_images : (preferences.getFlag('fiche_afficher_images') ?? false),
    size: isImageSize(taille_images) ? taille_images : isImageSize(preferred) ? preferred : 'petite',
    own: new Map(own),
  };
}

/** As they are sent: a picture is known by its number among those that are shown. */
export function imageSettings({ shown, size, own }: ImageChoices, model: SheetEditorModel): ImageSettings {
  const sizes = numberedPictures(model).flatMap((picture, number) => {
    const chosen = own.get(picture);
    return chosen ? [[String(number), chosen] as const] : [];
  });
  return { shown, size, sizes: Object.fromEntries(sizes) };
}

/** Every picture of the lines, in the order in which they are shown. */
const numberedPictures = (model: SheetEditorModel): PictureId[] =>
  model.order.flatMap((row) => {
    const images = model.rows[row]?.['images'];
    return listIn(images).map((_, index) => `${row}.${index}`);
  });

export const hasPictures = (model: SheetEditorModel): boolean =>
  numberedPictures(model).length > 0 ||
  model.rows.some((row) => Array.isArray(row?.['images_situation']) && row['images_situation'].length > 0);
