import type { App } from '../../app';
import { AppError, FileError, RuleError } from '../../core/errors';
import { inTurn } from '../../core/inTurn';
import { Notifier } from '../../core/notifier';
import { newLocalId } from '../../core/random';
import type { PickedFile } from '../../platform/platform';
import { teacherProfile } from '../../data/teacherProfile';

const largest = { width: 800, height: 800, quality: 85 };

/** The teacher's own photo: `app.service(profilePhoto)`. It never leaves this phone. */
export const profilePhoto = (app: App) => {
  const { files, pickers, pictures, random } = app.platform;
  const profile = app.service(teacherProfile);
  /** For an `img`; nothing where there is no photo, or it can't be read. */
  const address = new Notifier<string | undefined>(undefined);
  const oneAtATime = inTurn();
  let shown: string | undefined;

  const show = async (): Promise<void> => {
    const path = profile.currentTeacherProfile.value.photoPath;
    if (path === shown) return;
    shown = path;
    const bytes = path && (await files.read(path).catch(() => undefined));
    const before = address.value;
    address.value = bytes ? URL.createObjectURL(new Blob([bytes])) : undefined;
    if (before) URL.revokeObjectURL(before);
  };
  const follow = () => void oneAtATime(show);
  profile.currentTeacherProfile.subscribe(follow);
  follow();

  /** The old file goes once the phone knows of the new one: a restart in between finds either. */
  const replace = async (path: string | undefined): Promise<void> => {
    const before = profile.currentTeacherProfile.value.photoPath;
    await profile.setPhoto(path);
    if (before) await files.delete(before).catch(() => {}); // seen by nobody any more
  };
  const keep = async (photo: PickedFile | Promise<PickedFile>): Promise<void> => {
    try {
      const { name, bytes } = await photo;
      // A name of its own: whoever shows the photo notices that it is another one.
      const path = `documents/${newLocalId(random, 'profil_utilisateur-', 4)}.${name.split('.').at(-1)}`;
      await files.write(path, bytes);
      await replace(path);
    } catch (failure) {
      if (failure instanceof AppError || failure instanceof FileError) throw failure;
      throw new AppError("La photo n'a pas pu être enregistrée. Réessayez.");
    }
  };
  return {
    address,
    /** Of a picture that is small and upright already. */
    saveProfilePhoto: (photo: PickedFile): Promise<void> => keep(photo),
    /** Lets the teacher choose a picture of the phone. */
    pickProfilePhoto: async (): Promise<void> => {
      const picked = await pickers.image('gallery');
      if (picked) await keep(pictures.reduce(picked, largest));
    },
    removeProfilePhoto: async (): Promise<void> => {
      const name = profile.currentTeacherProfile.value.photoPath;
      const bytes = name && (await files.read(name).catch(() => undefined));
      await replace(undefined);
      if (!bytes) return;
      const putBack = async () => {
        if (profile.currentTeacherProfile.value.photoPath)
          throw new RuleError('Une autre photo a été choisie depuis : elle reste.');
        await keep({ name, bytes });
      };
      app.navigator.showTimedMessage('Photo retirée.', { label: 'Annuler', run: putBack });
    },
  };
};
