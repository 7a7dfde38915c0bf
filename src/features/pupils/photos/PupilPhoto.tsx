/*
 * Shows a pupil's round photo and, where there is one, makes it a button that opens the whole
 * picture. The small avatar uses the address from `usePupilPhoto`, while the dialog gets the
 * pupil's id and reads the photo itself.
 */
import { withDe } from '../../../core/frenchWords';
import type { PupilRecord } from '../../../data/records';
import { PupilAvatar } from '../../../ui/icons/PupilAvatar';
import { useRoute } from '../../../ui/navigator';
import { pupilFullName } from '../pupilRecord';
import css from './PupilPhoto.module.css';
import { usePupilPhoto } from './usePupilPhoto';

interface PupilPhotoProps {
  pupil: PupilRecord;
  size: number;
  /** In place of a missing photo; without them, a person. */
  initials?: string;
}

/** The round photo of a pupil; a tap shows it whole. */
export function PupilPhoto({ pupil, size, initials }: PupilPhotoProps) {
  const { navigator } = useRoute();
  const photo = usePupilPhoto(pupil.student_id);
  const avatar = <PupilAvatar photo={photo} size={size} initials={initials} />;
  // Nothing to enlarge, so no button. This return has to stay below the hooks, which must run on
  // every render.
  if (!photo) return avatar;
  const name = pupilFullName(pupil);
  const enlarge = async () => {
    // The dialog's code is loaded on a tap, not with the lists that show avatars.
    const { PhotoDialog } = await import('./PhotoDialog');
    await navigator.show(<PhotoDialog pupilId={pupil.student_id} name={name} />);
  };
  return (
    <button
      type="button"
      className={css.photo}
      aria-label={`Agrandir la photo ${withDe(name)}`}
      onClick={() => void enlarge()}
    >
      {avatar}
    </button>
  );
}
