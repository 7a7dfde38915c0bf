import { useEffect, useSyncExternalStore } from 'react';
import { useApp } from '../../../app';
import { pupilPhotos } from './pupilPhotos';

/** The address of a pupil's small photo, which follows every change; nothing where there is none. */
export function usePupilPhoto(pupilId: string): string | undefined {
  const photos = useApp().service(pupilPhotos);
  useEffect(() => photos.ask(pupilId), [photos, pupilId]);
  return useSyncExternalStore(photos.onChange, () => photos.addressOf(pupilId));
}
