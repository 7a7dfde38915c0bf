import { FileSpreadsheet, FileText, FileType } from 'lucide';
import { TextButton } from '../../../ui/TextButton';
import css from './documents.module.css';
import type { ExportFormat } from './useSchoolExport';

const formatButtons = {
  PDF: { label: 'PDF', icon: FileText },
  XLSX: { label: 'Excel', icon: FileSpreadsheet },
  DOCX: { label: 'Word', icon: FileType },
} as const;

interface ExportButtonsProps {
  /** Begins what `running` names, and the test ids of the buttons. */
  document: string;
  formats: readonly ExportFormat[];
  /** The document and format that are being made: no other one may begin. */
  running: string | undefined;
  onExport: (format: ExportFormat) => Promise<void>;
}

export const ExportFormatButtons = ({ document, formats, running, onExport }: ExportButtonsProps) => (
  <div className={css.buttons}>
    {formats.map((format) => (
      <TextButton
        key={format}
        look="outlined"
        {...formatButtons[format]}
        busy={running === document + format}
        onTap={running === undefined ? () => onExport(format) : undefined}
        testId={`${document}_${format}`}
      />
    ))}
  </div>
);
