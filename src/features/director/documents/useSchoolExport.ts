import { useState } from 'react';
import { directorErrorText, type DirectorApi } from '../../../api/directorApi';
import { useApp } from '../../../app';
import { inFileName } from '../../../documents/fileNames';
import { useRoute } from '../../../ui/navigator';
import { shareMadeDocument } from '../../documents';
import { directorStatus, type Establishment } from '../../direction';

export type ExportFormat = 'PDF' | 'XLSX' | 'DOCX';
interface Wanted {
  readonly document: string;
  /** Where it is not the school's present one. */
  readonly year?: string | undefined;
  readonly format: ExportFormat;
  readonly fetch: (api: DirectorApi) => Promise<Uint8Array<ArrayBuffer>>;
}

/** Documents of the school that the backend makes, one at a time: each is kept on the phone and offered to be shared. */
export function useSchoolExport({ nom = '' }: Establishment) {
  const app = useApp();
  const route = useRoute();
  const [running, setRunning] = useState<string>();
  const run = async ({ document, year, format, fetch }: Wanted) => {
    setRunning(document + format);
    try {
      const bytes = await fetch(app.service(directorStatus).api);
      const name = [inFileName(nom), document, year].filter(Boolean).join('_');
      const file = { name: `${name}.${format.toLowerCase()}`, bytes };
      await shareMadeDocument(app, route, file, `Document de l'établissement ${nom}`);
    } catch (failure) {
      route.showFailure(directorErrorText(failure));
    } finally {
      setRunning(undefined);
    }
  };
  return { run, running };
}
