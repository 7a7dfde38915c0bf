import { useEffect } from 'react';
import { useApp } from '../../../app';
import { textOf, type JsonMap } from '../../../data/json';
import { useLoaded, type Loaded } from '../../../ui/states/useLoaded';
import { sheetCopies, type SheetEntry } from '../../sheetCopies';
import { saveKeptCorrections } from '../requests/keptCorrections';
import { fetchStoredSheet } from '../requests/storedSheet';

/** The sheet's record with its content, and with the corrections that the phone kept. */
export function useStoredSheet(sheet: SheetEntry): Loaded<JsonMap> {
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
    await saveKeptCorrections(app, id);
    return fetchStoredSheet(app, id);
  };
  return useLoaded(load, { subject: id });
}
