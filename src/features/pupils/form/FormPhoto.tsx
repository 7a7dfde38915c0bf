/*
 * Draws the photo button of the pupil form and turns a tap into a pending change. Nothing is
 * stored from here: the choice goes up through `onChange` and comes back as `photo` and `address`,
 * to be kept when the form is saved.
 */
import { Camera, PencilLine, UserRoundPlus } from 'lucide';
import { useApp } from '../../../app';
import type { PupilRecord } from '../../../data/records';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { PupilAvatar } from '../../../ui/icons/PupilAvatar';
import { useTap } from '../../../ui/useTap';
import { pickPupilPhoto } from '../photos/pickPupilPhoto';
import { usePupilPhoto } from '../photos/usePupilPhoto';
import css from './PupilForm.module.css';
import type { PhotoChange } from './savePupil';

interface FormPhotoProps {
  pupil: PupilRecord | undefined;
  photo: PhotoChange;
  /** Of a chosen photo. */
  address: string | undefined;
  onChange: (photo: PhotoChange) => void;
}

/** The photo as it will be once the form is saved; a tap chooses another. */
export function FormPhoto({ pupil, photo, address, onChange }: FormPhotoProps) {
  const app = useApp();
  const stored = usePupilPhoto(pupil?.student_id ?? '');
  // No change shows the stored photo, `'none'` shows the placeholder although a stored one still
  // exists, and a picked file shows its `address`.
  const shown = photo === undefined ? stored : photo === 'none' ? undefined : address;
  const choose = async () => {
    const chosen = await pickPupilPhoto(app, { hasPhoto: shown !== undefined });
    if (!chosen) return;
    // Taking away a photo that was merely chosen, with none stored, is no change at all:
    // `undefined` lets the form count as untouched again.
    onChange(chosen === 'none' && !stored ? undefined : chosen);
  };
  return (
    <button type="button" className={css.photo} aria-label="Photo de l'élève" onClick={useTap(choose)}>
      {shown ? (
        <PupilAvatar photo={shown} size={68} />
      ) : (
        <span className={css.empty}>
          <AppIcon icon={pupil ? PencilLine : UserRoundPlus} size={30} />
        </span>
      )}
      <span className={css.badge}>
        <AppIcon icon={Camera} size={15} />
      </span>
    </button>
  );
}
