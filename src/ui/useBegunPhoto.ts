import { useCallback, useEffect, useMemo, useState } from 'react';
import type { PickedFile, PrivateFiles } from '../platform/platform';

/**
 * The photo that a form holds until it is saved, and the address under which it is seen. The camera needs the phone's
 * memory, and the application may have to begin anew after it: the photo is there again. `forget` it once the form is
 * saved or given up.
 */
export function useBegunPhoto(files: PrivateFiles, name: string) {
  const path = `support/photos_commencees/${encodeURIComponent(name)}`;
  const [photo, setPhoto] = useState<PickedFile>();
  const [isResumed, setIsResumed] = useState(false);
  useEffect(() => {
    const resume = (bytes: PickedFile['bytes'] | undefined) => {
      if (!bytes) return;
      setPhoto((chosen) => chosen ?? { name: 'photo.jpg', bytes });
      setIsResumed(true);
    };
    files.read(path).then(resume, console.warn);
  }, [files, path]);
  const address = useMemo(() => photo && URL.createObjectURL(new Blob([photo.bytes])), [photo]);
  useEffect(() => () => URL.revokeObjectURL(address ?? ''), [address]);
  const forget = useCallback(() => void files.delete(path).catch(console.warn), [files, path]);
  const choose = (chosen: PickedFile | undefined) => {
    setPhoto(chosen);
    if (chosen) files.write(path, chosen.bytes).catch(console.warn); // a full phone: it is still on the screen
    else forget();
  };
  return { photo, address, isResumed, choose, forget };
}
