/*
 * Offers the month's report as a file, on paper or as a short text. The files and the print go
 * through `prepare`, which lets one run at a time and shows a line of status meanwhile; the two
 * ways of sharing the summary are quick and stay open during that time. All of them use the same
 * report, completed with the teacher's profile, and leave the making and the messages to the
 * report actions.
 */
import { Copy, FileSpreadsheet, FileText, MessageCircle, Printer } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { teacherProfile } from '../../../data/teacherProfile';
import { BigButton } from '../../../ui/BigButton';
import { useNotifier, useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { headerWith, type CanteenMonthlyReport } from '../report/canteenReport';
import {
  copyCanteenSummary,
  exportCanteenReport,
  printCanteenReport,
  sendCanteenSummaryWhatsApp,
  type ReportFormat,
} from './reportActions';
import { CanteenSection } from './CanteenSection';
import css from './SharingSection.module.css';
import type { Icon } from '../../../ui/icons/AppIcon';

/**
 * The buttons stand in this order, and `format` also goes into each one's key and test id.
 */
const formats: readonly { format: ReportFormat; label: string; icon: Icon }[] = [
  { format: 'docx', label: 'Word', icon: FileText },
  { format: 'xlsx', label: 'Excel', icon: FileSpreadsheet },
  { format: 'pdf', label: 'PDF', icon: FileText },
];

export function SharingSection(given: { report: CanteenMonthlyReport }) {
  const app = useApp();
  const profile = useNotifier(app.service(teacherProfile).currentTeacherProfile);
  // The header is completed on a copy, so the report that was given stays as it is. A change in
  // the profile draws the section again with the new header.
  const report = { ...given.report, header: headerWith(given.report.header, profile) };
  const { id } = useRoute();
  const [preparing, setPreparing] = useState(false);
  // Asked again after the slow work, not before it: the teacher may have left this screen while
  // the file was being made.
  const isShown = () => app.navigator.isOpen(id);
  /** One document at a time. */
  const prepare = (work: () => Promise<void>) =>
    preparing
      ? undefined
      : async () => {
          // While this is set, `prepare` gives the buttons no action at all, so a second tap
          // cannot start another document.
          setPreparing(true);
          // `finally` frees the buttons after a failure too; otherwise they would stay without an
          // action until the screen was opened again.
          await work().finally(() => setPreparing(false));
        };
  return (
    <CanteenSection
      title="Exporter et partager"
      subtitle="Le rapport complet du mois, au format du modèle. Les fichiers sont créés sur l'appareil, sans connexion. WhatsApp et Copier envoient le résumé du mois."
    >
      <div className={css.row}>
        {formats.map(({ format, label, icon }) => (
          <TextButton
            key={format}
            look="outlined"
            icon={icon}
            label={label}
            onTap={prepare(() => exportCanteenReport(app, report, format, isShown))}
            testId={`cantine_export_${format}`}
          />
        ))}
      </div>
      <BigButton
        icon={Printer}
        label="Imprimer le PDF"
        onTap={prepare(() => printCanteenReport(app, report, isShown))}
        testId="cantine_imprimer"
      />
      <div className={css.row}>
        <TextButton
          look="outlined"
          icon={MessageCircle}
          label="WhatsApp"
          onTap={() => sendCanteenSummaryWhatsApp(app, report)}
          testId="cantine_whatsapp"
        />
        <TextButton
          look="outlined"
          icon={Copy}
          label="Copier"
          onTap={() => copyCanteenSummary(app, report, isShown)}
          testId="cantine_copier"
        />
      </div>
      {preparing && (
        <p className="body-text" role="status">
          Préparation du fichier…
        </p>
      )}
    </CanteenSection>
  );
}
