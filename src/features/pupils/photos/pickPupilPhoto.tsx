/*
 * Asks where a pupil's photo should come from, fetches it and reduces it before handing it back.
 * The sheet gives the first answer, the platform's picker the file, and the last step runs behind
 * a progress dialog. Refused access and unreadable pictures end in a message and `undefined`, so
 * callers treat them like a choice given up.
 */
import { Camera, Images, Trash2 } from 'lucide';
import type { App } from '../../../app';
import { PermissionError, type PickedFile } from '../../../platform/platform';
import { useRoute } from '../../../ui/navigator';
import { runWithProgress } from '../../../ui/ProgressDialog';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';

export interface PhotoQuestion {
  title?: string;
  /** A photo is shown: it can be taken away. */
  hasPhoto?: boolean;
  camera?: 'front' | 'rear';
}

/**
 * Goes with every picked picture, from camera or gallery alike.
 */
const limits = { width: 1024, height: 1024, quality: 80 };
const refusedText =
  "Accès à l'appareil photo refusé. Autorisez-le dans les paramètres du téléphone (Applications > Marelune > Autorisations).";

/** Asks for a photo, small and upright; `'none'` takes the present one away, nothing leaves all as it is. */
export async function pickPupilPhoto(app: App, question: PhotoQuestion = {}): Promise<PickedFile | 'none' | undefined> {
  const { navigator, platform } = app;
  const from = await navigator.show<'camera' | 'gallery' | 'none'>(<PhotoSourceSheet {...question} />);
  // A sheet closed without a choice and « Retirer la photo » need no picker, and are answered as
  // they are.
  if (!from || from === 'none') return from;
  let picked: PickedFile | undefined;
  try {
    picked = await platform.pickers.image(from, question.camera);
  } catch (failure) {
    // Only refused access is explained here; any other failure goes on to the caller.
    if (!(failure instanceof PermissionError)) throw failure;
    const place = from === 'camera' ? "l'appareil photo" : 'la galerie';
    // A code that names the camera leads to the advice about the phone's settings; otherwise the
    // message names the source, as in « Impossible d'ouvrir la galerie. ».
    navigator.showTimedMessage(failure.code.includes('camera') ? refusedText : `Impossible d'ouvrir ${place}.`);
    return undefined;
  }
  if (!picked) return undefined;
  // A constant keeps the type without `undefined` inside the callback below, where TypeScript no
  // longer trusts the check on a `let`.
  const picture = picked;
  try {
    // A picture that cannot be reduced is given up, never handed back at its full size.
    return await runWithProgress(navigator, () => platform.pictures.reduce(picture, limits));
  } catch (failure) {
    console.warn(failure);
    navigator.showTimedMessage("Cette image n'a pas pu être lue. Choisissez une autre photo.");
    return undefined;
  }
}

/**
 * Each action closes the sheet with the value that `navigator.show` is waiting for. Without
 * `hasPhoto` the removal is not offered, so such callers do not get `'none'`.
 */
function PhotoSourceSheet({ title = "Photo de l'élève", hasPhoto }: PhotoQuestion) {
  const { close } = useRoute();
  return (
    <Sheet title={title}>
      <SheetAction
        icon={Camera}
        label="Prendre une photo"
        detail="Ouvre l'appareil photo du téléphone"
        onTap={() => close('camera')}
      />
      <SheetAction icon={Images} label="Choisir dans la galerie" onTap={() => close('gallery')} />
      {hasPhoto && <SheetAction danger icon={Trash2} label="Retirer la photo" onTap={() => close('none')} />}
    </Sheet>
  );
}
