import type { Establishment } from '../../direction';
import { ExportFormatButtons } from './ExportFormatButtons';
import { useSchoolExport, type ExportFormat } from './useSchoolExport';

export interface StaffExportButtonsProps {
  document: 'liste_nominative' | 'bureaux';
  formats: readonly ExportFormat[];
  school: Establishment;
  /** The school's own where none is given. */
  year?: string | undefined;
}

/** The staff list or the committees' offices as a document. */
export function PersonnelExportButtons({ document, formats, school, year }: StaffExportButtonsProps) {
  const { run, running } = useSchoolExport(school);
  return (
    <ExportFormatButtons
      document={document}
      formats={formats}
      running={running}
      onExport={(format) =>
        run({ document, year, format, fetch: (api) => api.requestStaffExport(document, format, year) })
      }
    />
  );
}
