import { Camera, PencilLine, UserRoundPlus } from 'lucide';
import { useEffect, useState } from 'react';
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
  onChange: (photo: PhotoChange) => void;
}

/** The photo as it will be once the form is saved; a tap chooses another. */
export function FormPhoto({ pupil, photo, onChange }: FormPhotoProps) {
  const app = useApp();
  const stored = usePupilPhoto(pupil?.student_id ?? '');
  const [picked, setPicked] = useState<string>();
  useEffect(() => {
    if (picked) return () => URL.revokeObjectURL(picked);
  }, [picked]);
  const shown = photo === undefined ? stored : photo === 'none' ? undefined : picked;
  const choose = async () => {
    const chosen = await pickPupilPhoto(app, { hasPhoto: shown !== undefined });
    if (!chosen) return;
    setPicked(chosen === 'none' ? undefined : URL.createObjectURL(new Blob([chosen.bytes])));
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
