import { Camera, Trash2, UserRound } from 'lucide';
import type { App } from '../../app';
import { routes } from '../../routes';
import { useRoute } from '../../ui/navigator';
import { Sheet } from '../../ui/Sheet';
import { SheetAction } from '../../ui/SheetAction';
import { teacherProfile } from '../../data/teacherProfile';
import { profilePhoto } from '../profile';
import { pickPupilPhoto } from '../pupils';

/** What the avatar of the welcome screen offers. */
export async function openProfilePhotoSheet(app: App): Promise<void> {
  const hasPhoto = app.service(teacherProfile).currentTeacherProfile.value.photoPath !== undefined;
  const chosen = await app.navigator.show<'photo' | 'retirer' | 'profil'>(<ProfilePhotoSheet hasPhoto={hasPhoto} />);
  if (chosen === 'profil') void app.navigator.open(routes.profile);
  if (chosen === 'retirer') await app.service(profilePhoto).removeProfilePhoto();
  if (chosen !== 'photo') return;
  const picked = await pickPupilPhoto(app, { title: 'Ma photo de profil' });
  if (picked && picked !== 'none') await app.service(profilePhoto).saveProfilePhoto(picked);
}

function ProfilePhotoSheet({ hasPhoto }: { hasPhoto: boolean }) {
  const { close } = useRoute();
  return (
    <Sheet label="Photo et profil">
      <SheetAction
        icon={Camera}
        label={hasPhoto ? 'Changer ma photo' : 'Ajouter ma photo'}
        detail="Appareil photo ou galerie"
        onTap={() => close('photo')}
        testId="avatar_photo"
      />
      {hasPhoto && <SheetAction danger icon={Trash2} label="Retirer ma photo" onTap={() => close('retirer')} />}
      <SheetAction icon={UserRound} label="Mon profil" onTap={() => close('profil')} />
    </Sheet>
  );
}
