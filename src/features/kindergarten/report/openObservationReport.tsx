/*
 * Asks for a period, gathers the matching observations and exports them as one document with a
 * page for each section. The home object carries everything: its state supplies the records,
 * pupils and section, and its navigator shows the sheet. That sheet merely answers with the chosen
 * period. The steps must keep their order, because the records are read only after the wait that
 * may bring in new ones.
 */
import { CalendarRange } from 'lucide';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';
import { schoolCalendar } from '../../calendar';
import { classDisplayName } from '../../schools';
import { exportKindergartenDocument } from '../documents/exportKindergartenDocument';
import type { KindergartenHome } from '../home/KindergartenHome';
import { reportPeriods, reportSections, type ReportPeriod } from './observationReport';

/** The observations of a term or of the year, a page for each pupil. */
export async function openObservationReport(home: KindergartenHome): Promise<void> {
  const schoolYear = home.state.value.current?.schoolYear ?? '';
  const { app } = home;
  const periods = reportPeriods(schoolYear, app.platform.clock.today(), app.service(schoolCalendar).current());
  const period = await home.app.navigator.show<ReportPeriod>(<PeriodSheet periods={periods} />);
  // A sheet closed without a choice answers nothing. The teacher may also have left the screen
  // meanwhile, hence the same check after the next wait.
  if (!period || !home.isShown()) return;
  await home.runBusy(() => home.receiveFirst());
  if (!home.isShown()) return;

  // Taken afresh after the wait: a snapshot from before it would miss what has just been received.
  const { records, current, pupilId, section } = home.state.value;
  const pupils = home.state.value.pupils.filter(({ id }) => pupilId === undefined || id === pupilId);
  const sections = reportSections(records, pupils, period, pupilId !== undefined);
  if (sections.length === 0) return home.tell('Aucune observation pour cette période.');
  const subject = pupilId === undefined ? (current && classDisplayName(current)) || section : pupils[0]!.name;
  await exportKindergartenDocument(home, 'bilan_maternelle', `Bilan_${subject}`, {
    title: 'Bilan des observations',
    subtitle: `Maternelle · ${section} · ${period.label}`,
    sections,
    sectionPerPage: true,
  });
}

function PeriodSheet({ periods }: { periods: readonly ReportPeriod[] }) {
  const { close } = useRoute();
  return (
    <Sheet title="Période du bilan">
      {periods.map((period) => (
        <SheetAction key={period.label} icon={CalendarRange} label={period.label} onTap={() => close(period)} />
      ))}
    </Sheet>
  );
}
