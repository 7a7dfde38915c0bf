import { useEffect, useState } from 'react';
import { useApp } from '../../../app';
import { textOf, type JsonMap } from '../../../data/json';
import { sheetCopies, type SheetEntry } from '../../sheetCopies';
import { fetchSheet } from '../requests/sheetRequests';

export interface StoredSheet {
  /** The sheet's record with its content, or that it could not be loaded; nothing before either is known. */
  readonly detail: JsonMap | 'failed' | undefined;
  readonly reload: () => void;
}

export function useStoredSheet(sheet: SheetEntry): StoredSheet {
  const app = useApp();
  const id = textOf(sheet['fiche_id']) ?? '';
  const [detail, setDetail] = useState<JsonMap | 'failed'>();
  const [attempt, setAttempt] = useState(0);
  useEffect(() => {
    let isLate = false;
    const show = (next: JsonMap | 'failed') => isLate || setDetail(next);
    app.identity
      .getDeviceId()
      .then((device) => fetchSheet(app.requests, device, id))
      .then(show, () => show('failed'));
    return () => void (isLate = true);
  }, [app, id, attempt]);
  useEffect(() => {
    // Copies that belong to another identity stay closed: none is shown
    void app
      .service(sheetCopies)
      .open()
      .catch(() => undefined);
  }, [app]);
  const reload = () => {
    setDetail((current) => (current === 'failed' ? undefined : current));
    setAttempt((count) => count + 1);
  };
  return { detail, reload };
}
