/*
 * Lists the versions of a school's monthly reports, and lets the director open one or download it
 * as a document. The list's records can lack their contents, so a download first asks the store
 * for the whole record and goes on only if that has a content. Opening is left to the caller's
 * `onOpen`. Nothing is kept in state here: what is shown follows from the `reports` handed in.
 */
import { monthAndYear, type YearMonth } from '../../../core/days';
import { useApp } from '../../../app';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { ReportStatusChip } from '../../../ui/texts/ReportStatusChip';
import { reportStatusText, type MonthlyReportRecord } from '../content/reportRecord';
import { downloadMonthlyReport, reportFormats, type ReportFormat } from '../document/downloadMonthlyReport';
import { reportDateText } from '../document/reportTexts';
import type { DirectorReportStore } from '../store/directorReportStore';
import { directorErrorText } from '../../../api/directorApi';
import css from './reports.module.css';

interface ReportHistoryProps {
  store: DirectorReportStore;
  reports: readonly MonthlyReportRecord[];
  /**
   * `notChosen` is given for a version with the statut ECARTE, which the month alone would not
   * find; other versions open by their month.
   */
  onOpen: (month: YearMonth, notChosen?: MonthlyReportRecord) => Promise<void>;
}

/** Every version that the school has. */
export const ReportHistory = ({ store, reports, onOpen }: ReportHistoryProps) => (
  <SectionCard title="Rapports précédents et versions">
    {reports.length === 0 ? (
      <p className="body-text">Aucun rapport pour le moment.</p>
    ) : (
      <ul>
        {reports.map((version) => (
          <Version key={version.id ?? version.mois} {...{ store, version, onOpen }} />
        ))}
      </ul>
    )}
  </SectionCard>
);

interface VersionProps extends Pick<ReportHistoryProps, 'store' | 'onOpen'> {
  version: MonthlyReportRecord;
}
function Version({ store, version, onOpen }: VersionProps) {
  const app = useApp();
  const route = useRoute();
  const { id, mois, statut } = version;
  const title = `${monthAndYear(mois)} · version ${version.version ?? 1}`;
  const download = async (format: ReportFormat) => {
    try {
      const record = await keptVersion(store, version);
      // Offline the store can answer nothing for a version that the phone does not hold; the
      // director then gets this message in place of a document.
      if (record?.contenu) await downloadMonthlyReport(app, route, record, format);
      else
        route.showTimedMessage("Cette version n'est pas gardée sur l'appareil : reconnectez-vous pour la télécharger.");
    } catch (failure) {
      route.showFailure(directorErrorText(failure));
    }
  };
  // A replaced version can be downloaded but has no « Ouvrir », since opening goes by month and
  // another version now stands for it.
  return (
    <li className={css.version}>
      <div className={css.head}>
        <h3 className={css.name}>{title}</h3>
        <ReportStatusChip status={reportStatusText(statut)} />
      </div>
      <p className="body-text">{frenchSpaces(versionDetail(version))}</p>
      <div className={css.buttons}>
        {statut !== 'REMPLACE' && (
          <TextButton
            label="Ouvrir"
            about={title}
            onTap={() => onOpen(mois, statut === 'ECARTE' ? version : undefined)}
          />
        )}
        {reportFormats.map(({ value, label }) => (
          <TextButton
            key={value}
            label={label}
            about={title}
            onTap={() => download(value)}
            testId={`rm_hist_${id}_${label}`}
          />
        ))}
      </div>
    </li>
  );
}

/** The version itself, never another one of its month. */
async function keptVersion(
  store: DirectorReportStore,
  { id, mois, statut }: MonthlyReportRecord,
): Promise<MonthlyReportRecord | undefined> {
  // A report that is known to this phone alone is listed with the id null, and is then looked for
  // by its month.
  if (id) {
    const record = await store.fetchVersion(id);
    return record && { ...record, ...(statut && { statut }) }; // it may be replaced since it was kept
  }
  // Loading also sends a text that waits on the phone, so a report listed as LOCAL can have its
  // backend record by now.
  return (await store.loadMonthlyReport(mois)).serverReport;
}

function versionDetail({ statut, finalise_le, modifie_le, motif_correction }: MonthlyReportRecord): string {
  // The date of finalisation goes before that of the last change; with neither, the part is left
  // out.
  const since = finalise_le
    ? `Finalisé le ${reportDateText(finalise_le)}`
    : modifie_le && `Modifié le ${reportDateText(modifie_le)}`;
  const where = statut === 'ECARTE' && 'Gardé sur cet appareil';
  // Absent parts are undefined, false or empty and drop out, so a text set aside reads « Modifié
  // le … · Gardé sur cet appareil » without a stray separator.
  return [since, where, motif_correction && `Correction : ${motif_correction}`].filter(Boolean).join(' · ');
}
