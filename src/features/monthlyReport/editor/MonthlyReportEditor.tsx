/*
 * Draws the page of one month's report, either to be worked on or only to be read again. The first
 * form waits for the report to be opened from the store; the second makes its editing directly
 * from a record it was given. Both hand that editing to the same sections through ReportForm, and
 * the download menu takes its document from it too.
 */
import { Download } from 'lucide';
import { useEffect, useState, useSyncExternalStore } from 'react';
import { useApp } from '../../../app';
import { monthAndYear, type YearMonth } from '../../../core/days';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { MenuButton } from '../../../ui/MenuButton';
import { useRoute } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../../ui/states/useLoaded';
import { downloadMonthlyReport, reportFormats } from '../document/downloadMonthlyReport';
import type { MonthlyReportRecord } from '../content/reportRecord';
import type { DirectorReportStore } from '../store/directorReportStore';
import { directorErrorText } from '../../../api/directorApi';
import { ClassesSection } from './ClassesSection';
import { EditorButtons } from './EditorButtons';
import { EnrolmentSection } from './EnrolmentSection';
import { NeedsSection } from './NeedsSection';
import { ActivitiesSection, ConclusionSection, IdentificationSection, SchoolSection } from './plainSections';
import { openReport, readReport, type ReportEditing } from './reportEditing';
import { ReportForm } from './ReportForm';
import { ReportState } from './ReportState';
import { StaffSection } from './StaffSection';

interface MonthlyReportEditorProps {
  store: DirectorReportStore;
  month: YearMonth;
  /** One that was not chosen in a conflict: to be read in place of the month's report. */
  notChosen?: MonthlyReportRecord;
}

/** One month's report, to write, finalise and correct. */
export default function MonthlyReportEditor({ store, month, notChosen }: MonthlyReportEditorProps) {
  // Two components rather than one with conditions, as each calls its own hooks: Editor loads,
  // NotChosen has its record at once.
  return notChosen ? <NotChosen {...{ store, notChosen }} /> : <Editor {...{ store, month }} />;
}

function Editor({ store, month }: Omit<MonthlyReportEditorProps, 'notChosen'>) {
  const app = useApp();
  // Until the report is open there is no editing: the download menu and the footer are left out,
  // and the panel shows the loading or the failure with its retry.
  const {
    value: editing,
    failure,
    retry,
  } = useLoaded(() => openReport(app, store, month), { reasonOf: directorErrorText });
  return (
    <Page
      header={
        <ScreenHeader
          title={`Rapport · ${monthAndYear(month)}`}
          actions={editing && <DownloadMenu editing={editing} />}
        />
      }
      footer={editing && <EditorButtons editing={editing} />}
    >
      {editing ? <Report editing={editing} /> : <LoadingOrErrorPanel message={failure} onRetry={retry} />}
    </Page>
  );
}

/**
 * The record is asked for when a format is chosen, not when the menu is drawn, so the document
 * holds what the editing has at that moment.
 */
function DownloadMenu({ editing }: { editing: ReportEditing }) {
  const app = useApp();
  const route = useRoute();
  return (
    <MenuButton
      icon={Download}
      label="Télécharger"
      items={reportFormats}
      onChoose={(format) => downloadMonthlyReport(app, route, editing.documentRecord(), format)}
      testId="rm_exporter"
    />
  );
}

function Report({ editing }: { editing: ReportEditing }) {
  // The snapshot is a boolean, so a change of state draws the sections again only when isHeld
  // itself flips.
  const disabled = useSyncExternalStore(editing.state.subscribe, () => editing.isHeld);
  // Runs after the first drawing. If begin returns a function, React calls it when the editing
  // changes or the page is left.
  useEffect(() => editing.begin(), [editing]);
  return (
    <ReportForm value={{ editing, disabled }}>
      <ReportState editing={editing} />
      <Sections />
    </ReportForm>
  );
}

/**
 * Takes no props: the sections find the editing and the disabled flag in the context, so this must
 * stand inside ReportForm.
 */
const Sections = () => (
  <div>
    <IdentificationSection />
    <EnrolmentSection />
    <StaffSection />
    <ClassesSection />
    <SchoolSection />
    <ActivitiesSection />
    <NeedsSection />
    <ConclusionSection />
  </div>
);

/**
 * Begins nothing and has no footer buttons, and its fields are disabled for good, so the record
 * can be read and downloaded but not written.
 */
function NotChosen({ store, notChosen }: { store: DirectorReportStore; notChosen: MonthlyReportRecord }) {
  const app = useApp();
  // Made once, on the first drawing; another record passed later to the same mounted page would
  // not be picked up.
  const [editing] = useState(() => readReport(app, store, notChosen));
  return (
    <Page
      header={
        <ScreenHeader
          title={`Rapport · ${monthAndYear(notChosen.mois)}`}
          actions={<DownloadMenu editing={editing} />}
        />
      }
    >
      <ReportForm value={{ editing, disabled: true }}>
        <NoticeCard
          tone="neutre"
          message="Cette version n'a pas été retenue. Elle reste sur cet appareil pour être relue ou téléchargée ; le rapport du mois n'en dépend pas."
        />
        <Sections />
      </ReportForm>
    </Page>
  );
}
