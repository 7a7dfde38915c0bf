/*
 * Reads a pupil's photo and shows it enlarged, through an object URL made from its bytes. A
 * missing photo, a failed read and an image the browser cannot draw all end in the same « Photo
 * illisible ».
 */
import { useEffect, useState } from 'react';
import { useApp } from '../../../app';
import { AnswerButton } from '../../../ui/AnswerButton';
import { Dialog } from '../../../ui/Dialog';
import css from './PupilPhoto.module.css';
import { pupilPhotos } from './pupilPhotos';

/** The whole photo, shown by `navigator.show`. */
export function PhotoDialog({ pupilId, name }: { pupilId: string; name: string }) {
  const photos = useApp().service(pupilPhotos);
  const [address, setAddress] = useState<string>();
  const [unreadable, setUnreadable] = useState(false);
  useEffect(() => {
    let made = '';
    let closed = false;
    const fail = () => setUnreadable(true);
    photos.read(pupilId).then((photo) => {
      // Closed before the read ended: a URL made now would come after the cleanup and never be
      // released.
      if (closed) return;
      if (!photo) return fail();
      made = URL.createObjectURL(new Blob([photo.bytes]));
      setAddress(made);
    }, fail);
    return () => {
      closed = true;
      // The URL holds the photo's bytes in memory until it is revoked.
      URL.revokeObjectURL(made);
    };
  }, [photos, pupilId]);
  return (
    <Dialog title={name} actions={<AnswerButton label="Fermer" />}>
      <div className={css.enlarged}>
        {unreadable ? (
          <p className="emphasis">Photo illisible</p>
        ) : (
          address && <img src={address} alt={name} onError={() => setUnreadable(true)} />
        )}
      </div>
    </Dialog>
  );
}
