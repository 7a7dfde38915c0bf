import { useEffect } from 'react';
import { useApp } from '../../../app';
import { textOf, type JsonMap } from '../../../data/json';
import { useLoaded, type Loaded } from '../../../ui/states/useLoaded';
import { sheetCopies, type SheetEntry } from '../../sheetCopies';
import { saveKeptCorrections } from '../requests/keptCorrections';
import { fetchStoredSheet } from '../requests/storedSheet';

interface StoredSheet {
  /** Its record, with its content. */
  readonly detail: JsonMap;
  /** Why corrections that the phone kept are not in it yet. */
  readonly waiting: string | undefined;
}

export function useStoredSheet(sheet: SheetEntry): Loaded<StoredSheet> {
  const app = useApp();
  const id = textOf(sheet['fiche_id']) ?? '';
  useEffect(() => {
    // Copies that belong to another identity stay closed: none is shown
    void app
      .service(sheetCopies)
      .open()
      .catch(() => undefined);
  }, [app]);
  const load = async () => {
    const waiting = await saveKeptCorrections(app, id);
    return { detail: await fetchStoredSheet(app, id), waiting };
  };
  return useLoaded(load, { subject: id });
}
