/*
 * Heads the transcript with the pupil's photo, name and a line of details, and lets the photo be
 * replaced or removed. The avatar and the camera button both run `change`, which asks for a
 * picture and then saves it or calls `remove`.
 */
import { Camera } from 'lucide';
import { useApp } from '../../../app';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { IconButton } from '../../../ui/IconButton';
import { PupilAvatar } from '../../../ui/icons/PupilAvatar';
import { useTap } from '../../../ui/useTap';
import {
  fieldText,
  pickPupilPhoto,
  pupilDisplayName,
  pupilInitials,
  pupilPhotos,
  sexOf,
  sexWords,
  useNamesakes,
  usePupilPhoto,
} from '../../pupils';
import css from './PupilHead.module.css';
import type { TranscriptOf } from './transcriptOf';

export function PupilHead({ schoolClass, pupil }: TranscriptOf) {
  const app = useApp();
  const photo = usePupilPhoto(pupil.student_id);
  const sex = sexOf(pupil);
  const apart = useNamesakes(schoolClass.classId).get(pupil.student_id);
  const remove = async () => {
    const photos = app.service(pupilPhotos);
    // Read before the removal, since the undo needs the picture once it is gone from the store.
    const before = await photos.read(pupil.student_id);
    await photos.remove(pupil.student_id);
    // With no earlier photo there is nothing to undo, so no message is shown.
    if (!before) return;
    // Holds the old picture in memory for as long as the message's action can be run.
    const putBack = () => photos.putBack(pupil.student_id, before);
    app.navigator.showTimedMessage('Photo retirée.', { label: 'Annuler', run: putBack });
  };
  const change = async () => {
    const picked = await pickPupilPhoto(app, { hasPhoto: photo !== undefined });
    // Nothing picked leaves the photo as it was, unlike 'none', which asks for its removal.
    if (!picked) return;
    try {
      // Awaited inside the try, so that a failed removal is caught as well as a failed save.
      await (picked === 'none' ? remove() : app.service(pupilPhotos).save(pupil.student_id, picked));
    } catch (failure) {
      console.warn(failure);
      app.navigator.showTimedMessage("La photo n'a pas pu être enregistrée.");
    }
  };
  // The details line passes through a Set, so two equal texts appear once, and blank ones are
  // dropped before joining.
  return (
    <SurfaceCard padding="10px 8px 10px 14px">
      <div className={css.head}>
        <button
          type="button"
          className={css.photo}
          aria-label="Photo de l'élève"
          data-testid="photo_eleve"
          onClick={useTap(change)}
        >
          <PupilAvatar photo={photo} size={44} initials={pupilInitials(pupil)} />
        </button>
        <div className={css.texts}>
          <h2 className={css.name}>{pupilDisplayName(pupil)}</h2>
          <p className="body-text">
            {[...new Set([schoolClass.level, sex && sexWords[sex], fieldText(pupil.matricule), apart])]
              .filter(Boolean)
              .join(' · ')}
          </p>
        </div>
        <IconButton icon={Camera} label="Changer la photo" onTap={change} testId="modifier_photo" />
      </div>
    </SurfaceCard>
  );
}
