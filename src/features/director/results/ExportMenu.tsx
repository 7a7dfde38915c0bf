/*
 * Lets the director choose PDF or Excel, asks the backend for the class results in that format,
 * and hands the received bytes to sharing as a named file. One flag, `exporting`, swaps the menu
 * for a progress ring for as long as the request and the sharing last, so no second export can be
 * chosen meanwhile.
 */
import { Share2 } from 'lucide';
import { useState } from 'react';
import { directorErrorText } from '../../../api/directorApi';
import { useApp } from '../../../app';
import { inFileName } from '../../../documents/fileNames';
import { MenuButton } from '../../../ui/MenuButton';
import { useRoute } from '../../../ui/navigator';
import { ProgressRing } from '../../../ui/ProgressRing';
import { shareMadeDocument } from '../../documents';
import { directorStatus } from '../../direction';

const formats = [
  { value: 'PDF', label: 'Exporter en PDF' },
  { value: 'XLSX', label: 'Exporter en Excel' },
] as const;

interface ExportMenuProps {
  /** Of the class. */
  name: string;
  attachment: string;
  period: string;
}

/** The results of the class as a document that the backend makes. */
export function ExportMenu({ name, attachment, period }: ExportMenuProps) {
  const app = useApp();
  const route = useRoute();
  const [exporting, setExporting] = useState(false);
  const exportResults = async (format: string) => {
    setExporting(true);
    try {
      const { api } = app.service(directorStatus);
      const bytes = await api.requestExport('resultats_classe', format, period, { attachment });
      // `XLSX` goes to the backend in capitals but ends the file name as `.xlsx`.
      const file = { name: `Resultats_${inFileName(name)}.${format.toLowerCase()}`, bytes };
      await shareMadeDocument(app, route, file, `Résultats de la classe ${name}`);
    } catch (failure) {
      // Sharing stands in the same `try`, so its failure is reported here too.
      route.showFailure(directorErrorText(failure));
    } finally {
      setExporting(false);
    }
  };
  if (exporting) return <ProgressRing size={22} stroke={3} />;
  return <MenuButton icon={Share2} label="Exporter" items={formats} onChoose={exportResults} />;
}
