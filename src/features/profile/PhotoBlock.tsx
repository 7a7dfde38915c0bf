/*
 * Shows the teacher's photo with the means to change or remove it. The picture and the text button
 * start the same choice of photo, while removal is offered only when there is one. Each tap goes
 * straight to the photo service, and the two notifiers redraw the block.
 */
import { Camera, Trash2 } from 'lucide';
import { useApp } from '../../app';
import { AppIcon } from '../../ui/icons/AppIcon';
import { PupilAvatar } from '../../ui/icons/PupilAvatar';
import { useNotifier } from '../../ui/navigator';
import { TextButton } from '../../ui/TextButton';
import { useTap } from '../../ui/useTap';
import css from './PhotoBlock.module.css';
import { profilePhoto } from './profilePhoto';
import { teacherProfile } from '../../data/teacherProfile';

/** The photo is kept at once, not with the rest of the profile. */
export function PhotoBlock() {
  const app = useApp();
  const photo = app.service(profilePhoto);
  // The path in the profile decides the labels and the removal button; the picture itself is drawn
  // from the service's `address`.
  const hasPhoto = useNotifier(app.service(teacherProfile).currentTeacherProfile).photoPath !== undefined;
  const label = hasPhoto ? 'Modifier la photo' : 'Ajouter une photo';
  return (
    <div className={css.block}>
      <button type="button" className={css.picture} aria-label={label} onClick={useTap(photo.pickProfilePhoto)}>
        <PupilAvatar photo={useNotifier(photo.address)} size={112} />
        <span className={css.badge}>
          <AppIcon icon={Camera} size={18} />
        </span>
      </button>
      <div className={css.actions}>
        <TextButton icon={Camera} label={label} onTap={photo.pickProfilePhoto} />
        {hasPhoto && (
          <>
            <span className={css.line} />
            <span className={css.remove}>
              <TextButton icon={Trash2} label="Retirer" onTap={photo.removeProfilePhoto} />
            </span>
          </>
        )}
      </div>
    </div>
  );
}
