/*
 * Shows where the report of one month stands and offers the way into it. The load result decides
 * on everything: a month not begun gets an explanation, a draft gets its progress, and a finalised
 * report neither. Opening is left to `onOpen`, which gets either this month or another one picked
 * in the month dialog.
 */
import { CalendarDays, FileText } from 'lucide';
import { monthAndYear, type YearMonth } from '../../../core/days';
import { withDe } from '../../../core/frenchWords';
import { counted } from '../../../core/numbers';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { useRoute } from '../../../ui/navigator';
import { ProgressBar } from '../../../ui/states/ProgressBar';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { ReportStatusChip } from '../../../ui/texts/ReportStatusChip';
import { missingRequiredItems, reportCompleteness } from '../content/completeness';
import type { MonthlyReportContent } from '../content/reportContent';
import {
  isReportFinalised,
  isReportStarted,
  reportStatusLabel,
  type MonthlyReportLoadResult,
} from '../store/loadResult';
import { chooseReportMonth } from './MonthChooser';
import css from './reports.module.css';

/**
 * `onOpen` returns a promise, which both buttons pass on to `TextButton` as the result of their
 * tap.
 */
interface CurrentReportCardProps {
  report: MonthlyReportLoadResult;
  onOpen: (month: YearMonth) => Promise<void>;
}

export function CurrentReportCard({ report, onOpen }: CurrentReportCardProps) {
  const { navigator } = useRoute();
  const { month, content } = report;
  const started = isReportStarted(report);
  // Checked before `started` in the label of the main button: a finalised report says 'Voir',
  // another begun one 'Reprendre', and the rest 'Commencer le rapport du mois'.
  const finalised = isReportFinalised(report);
  const openAnother = async () => {
    const chosen = await chooseReportMonth(navigator, month);
    // No month comes back when the dialog is left without a choice; nothing is opened then.
    if (chosen) await onOpen(chosen);
  };
  return (
    <SurfaceCard>
      <div className={css.card}>
        <div className={css.head}>
          <AppIcon icon={FileText} colour="var(--accent)" />
          <h2 className="title">Rapport {withDe(monthAndYear(month))}</h2>
          <ReportStatusChip status={reportStatusLabel(report)} />
        </div>
        {!started && (
          <p className="body-text">
            {frenchSpaces(
              "Le rapport n'est pas commencé. Les informations déjà connues de l'Espace Directeur seront proposées (effectifs, personnel, établissement) ; vous les vérifiez et complétez.",
            )}
          </p>
        )}
        {started && !finalised && <Completeness content={content} />}
        <div className={css.buttons}>
          <TextButton
            look="filled"
            label={finalised ? 'Voir' : started ? 'Reprendre' : 'Commencer le rapport du mois'}
            onTap={() => onOpen(month)}
            testId="rm_ouvrir_courant"
          />
          <TextButton
            look="outlined"
            icon={CalendarDays}
            label="Autre mois"
            onTap={openAnother}
            testId="rm_autre_mois"
          />
        </div>
      </div>
    </SurfaceCard>
  );
}

function Completeness({ content }: { content: MonthlyReportContent }) {
  // A share from 0 to 1: the bar takes it as it is, the text multiplies and rounds it, so 0.456
  // reads 46 %. The number of missing required items is worked out separately and does not follow
  // from it.
  const filled = reportCompleteness(content);
  const missing = missingRequiredItems(content).length;
  return (
    <>
      <ProgressBar value={filled} height={6} label="Rubriques renseignées" />
      <p className="body-text">
        {Math.round(filled * 100)} % des rubriques renseignées · {counted(missing, 'rubrique obligatoire')} à compléter
      </p>
    </>
  );
}
