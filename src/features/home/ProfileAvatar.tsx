/*
 * Draws the avatar button from the watched profile, first name and photo address, so it redraws
 * when one of them changes. The stored path decides between picture and initials; the address only
 * decides whether the picture can be drawn yet.
 */
import { UserRound } from 'lucide';
import { useApp } from '../../app';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useNotifier } from '../../ui/navigator';
import { useTap } from '../../ui/useTap';
import { teacherProfile } from '../../data/teacherProfile';
import { displayName, profilePhoto } from '../profile';
import { profileInitials } from './greeting';
import css from './WelcomeHeader.module.css';

/** The teacher's photo or initials; offers to change the photo and leads to the profile. */
export function ProfileAvatar() {
  const app = useApp();
  const { fullName, photoPath } = useNotifier(app.service(teacherProfile).currentTeacherProfile);
  const firstName = useNotifier(app.service(displayName).current);
  // With a path but no address the button stays empty, and the initials do not flash up first. The
  // address is also the image's key: a new one gets a fresh element, without the `hidden` that a
  // failed load set on the old one.
  const photo = useNotifier(app.service(profilePhoto).address);
  const open = useTap(async () => (await import('./profilePhotoSheet')).openProfilePhotoSheet(app));
  return (
    <button
      type="button"
      className={css.avatar}
      aria-label={photoPath ? 'Ma photo de profil' : 'Ajouter ma photo de profil'}
      onClick={open}
      data-testid="avatar_profil"
    >
      {photoPath
        ? photo && <img key={photo} src={photo} alt="" onError={(event) => (event.currentTarget.hidden = true)} />
        : profileInitials(fullName, firstName) || <AppIcon icon={UserRound} size={26} />}
    </button>
  );
}
