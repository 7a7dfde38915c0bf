/*
 * Carries a filled-in form into storage: first the pupil's fields, then the photo. A new pupil is
 * added whole, a known one gets only its changed fields. A failure with the fields goes to the
 * caller, one with the photo ends in a message.
 */
import type { App } from '../../../app';
import { addPupil, updatePupil, type PupilPlace } from '../../../data/client/pupilEdits';
import type { PupilRecord } from '../../../data/records';
import type { PickedFile } from '../../../platform/platform';
import { pupilPhotos } from '../photos/pupilPhotos';
import { fieldText } from '../pupilRecord';
import { tellReplacedNumber } from './replacedNumber';
import { changedFields, enteredFields, type PupilEntry } from './pupilEntry';

/** `'none'` takes the photo away; nothing leaves it as it is. */
export type PhotoChange = PickedFile | 'none' | undefined;

/** Keeps what the form says of a pupil, a new one where there is none yet; answers the pupil as kept. */
export async function savePupil(
  app: App,
  place: PupilPlace,
  before: PupilRecord | undefined,
  entry: PupilEntry,
  photo: PhotoChange,
): Promise<PupilRecord> {
  const today = app.platform.clock.today();
  // Must come before the photo, which is kept under the id that a new pupil gets here.
  const pupil = before ?? (await addPupil(app.api, place, enteredFields(entry, today)));
  const changes = before ? changedFields(before, entry, today) : {};
  // A change of photo alone sends no update.
  if (Object.keys(changes).length > 0) await updatePupil(app.api, place, pupil.student_id, changes);
  // Compared with `undefined` because an emptied contact is an empty text, and that loss must be
  // told too.
  if (before && changes.contacts !== undefined) tellReplacedNumber(app, place, before, fieldText(changes.contacts));
  if (photo) await keepPhoto(app, pupil.student_id, photo);
  return { ...pupil, ...changes };
}

async function keepPhoto(app: App, pupilId: string, photo: NonNullable<PhotoChange>): Promise<void> {
  const photos = app.service(pupilPhotos);
  try {
    await (photo === 'none' ? photos.remove(pupilId) : photos.save(pupilId, photo));
  } catch (failure) {
    // Not thrown on: the fields are already stored, and a form that reported failure would add a
    // new pupil a second time on the next try.
    console.warn(failure);
    app.navigator.showTimedMessage("L'élève est enregistré, mais la photo n'a pas pu être gardée.");
  }
}
