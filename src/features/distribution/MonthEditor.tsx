/*
 * Holds the distribution of one month while the teacher edits it, and decides when typed texts
 * would be lost. It starts from begun work, if that can be read, or else from a proposal for the
 * current month. The cards send their changes back here, where they replace the immutable
 * distribution. Whether something is unsaved is derived from it, and that one answer steers the
 * keeping of begun work, the question on leaving and the questions before a month or a week is
 * changed.
 */
import { useCallback, useMemo, useState, type ReactNode } from 'react';
import { useApp } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { PrimaryLevel } from '../../core/levels';
import { isYearOver, keyInYear } from '../../core/schoolYears';
import { BegunWork } from '../../data/begunWork';
import { askToDropTexts } from '../../ui/askToLeave';
import { useLeaveGuard, useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageFoot } from '../../ui/pages/PageFoot';
import { PdfWordButtons } from '../../ui/pages/PdfWordButtons';
import { ProgressBar } from '../../ui/states/ProgressBar';
import { ResumedTexts } from '../../ui/states/ResumedTexts';
import { useBegunWork } from '../../ui/useBegunWork';
import { schoolCalendar } from '../calendar';
import { plannedWeeks, type LevelProgramme } from '../programme';
import { ContentCard } from './ContentCard';
import {
  begunDistribution,
  distributionOf,
  hasOwnTexts,
  resumedDistribution,
  schoolMonthOf,
  withProgramme,
  withText,
  withWeek,
  withWeekCount,
  yearOfMonth,
  type Distribution,
  type SchoolMonth,
} from './distribution';
import { produceMonthlyDistributionDocument } from './document/produceMonthlyDistributionDocument';
import { MonthCard, MonthSummary } from './MonthCard';
import { ProfileGaps } from './ProfileGaps';
import { WeeksCard } from './WeeksCard';

interface MonthEditorProps {
  header: ReactNode;
  schoolClass: ActiveClass;
  level: PrimaryLevel;
  /**
   * May be replaced by a newer one while the editor stays mounted; the editor's state then follows
   * it.
   */
  programme: LevelProgramme;
}

export function MonthEditor({ header, schoolClass, level, programme }: MonthEditorProps) {
  const app = useApp();
  const route = useRoute();
  const today = app.platform.clock.today();
  // The weekCount counts only where the calendar gives no weeks for the month; otherwise
  // distributionOf takes the number of class weeks, at most five. Left out, it is 4.
  const propose = (month: SchoolMonth, weekCount?: number): Distribution => {
    // The year of the month may differ from that of the class: for a class of 2026-2027, September
    // seen on 2027-07-01 belongs to 2027-2028.
    const schoolYear = yearOfMonth(month, schoolClass.schoolYear, today);
    // A class of a year that is over plans for one that it doesn't know.
    const year = isYearOver(schoolYear, today) ? undefined : app.service(schoolCalendar).ofYear(schoolYear);
    // Looked up under the year of the month, not that of the class; without an earlier
    // distribution it is 0, so the proposal begins at week 1.
    const lastWeek = app.service(plannedWeeks).last('repartition', { ...schoolClass, schoolYear }) ?? 0;
    return distributionOf(month, { programme, year, lastWeek }, weekCount);
  };
  // Made once per mount, so that reading, keeping and dropping go through the same object. The key
  // holds the level and the school year, which keeps the work of different levels apart.
  const [begun] = useState(
    () => new BegunWork(app.platform, keyInYear(`repartition_commencee_${level}`, schoolClass.schoolYear)),
  );
  // Read once and then kept, so the message about resumed texts stays while the teacher goes on
  // typing. It is undefined where nothing readable was begun.
  const [resumed] = useState(() => resumedDistribution(begun.read(), propose, programme));
  // Characters 5 to 7 of the day are its month: "2026-10-05" gives 10, hence "Octobre".
  const [distribution, setDistribution] = useState(() => resumed ?? propose(schoolMonthOf(Number(today.slice(5, 7)))));
  /** The programme that it was proposed from. */
  const [shown, setShown] = useState(programme);
  // The contents get the room once one of them is open.
  const [summarised, setSummarised] = useState(false);
  const [busy, setBusy] = useState(false);
  const { month, weekCount } = distribution;

  /** As they were last printed. */
  const [kept, setKept] = useState<Distribution['columns']>();
  // A column counts when its texts are not the very object that was last printed and differ from
  // the programme. Comparing references is enough, as a change of text makes a new object while a
  // change of dates keeps the old one. Before the first print kept is undefined, so the programme
  // alone decides.
  const unsaved = useMemo(
    () => distribution.columns.some((column, at) => column.texts !== kept?.[at]?.texts && hasOwnTexts(column, shown)),
    [distribution, kept, shown],
  );
  // State is set during the render, so React renders again before it shows anything. Setting shown
  // makes the condition false the next time; without that this would loop.
  if (programme !== shown) {
    const next = withProgramme(distribution, shown, programme);
    setShown(programme);
    setDistribution(next);
    // The new columns have new texts objects. If kept did not move along, the teacher's texts that
    // are already printed would count as unsaved again.
    if (!unsaved) setKept(next.columns);
  }
  // The proposal is made afresh for the same month, since begunDistribution stores weeks, dates
  // and count only where they differ from it.
  useBegunWork(begun, unsaved && begunDistribution(distribution, propose(month), programme));
  useLeaveGuard(unsaved, () => askToDropTexts(app.navigator, begun));
  // The updater form lets the callback stay the same for the whole life of the editor without
  // working on an old distribution.
  const type = useCallback((index: number, section: string, text: string) => {
    setDistribution((before) => withText(before, index, section, text));
  }, []);
  // Choosing the month already shown does nothing, which spares the texts and the question. Any
  // other month replaces all columns, so unsaved texts are asked about first.
  const choose = async (chosen: SchoolMonth) => {
    if (chosen === month || (unsaved && !(await askToDropTexts(app.navigator)))) return;
    setDistribution(propose(chosen, weekCount));
  };
  const chooseWeek = async (index: number, week: number) => {
    const column = distribution.columns[index]!;
    if (week === column.week) return;
    // The other columns stay as they are, so the question comes only if this column has texts of
    // the teacher's.
    if (unsaved && hasOwnTexts(column, programme) && !(await askToDropTexts(app.navigator))) return;
    setDistribution((before) => withWeek(before, index, week, programme));
  };
  // Returns the handler for one format; it works with the distribution of the render it was made
  // in.
  const make = (format: 'pdf' | 'docx') => () =>
    produceMonthlyDistributionDocument(app, route, {
      ...{ distribution, level, format, onBusy: setBusy },
      schoolYear: yearOfMonth(month, schoolClass.schoolYear, today),
      schoolClass,
      // Marks the columns that went into the document, not the latest ones: a text typed in the
      // meantime has another texts object and stays unsaved.
      onKept: () => setKept(distribution.columns),
    });
  return (
    <Page
      header={header}
      footer={
        <PageFoot>
          {busy && <ProgressBar label="Création du document" />}
          <PdfWordButtons pdfLabel="Générer le PDF" busy={busy} onPdf={make('pdf')} onWord={make('docx')} />
        </PageFoot>
      }
    >
      {resumed && <ResumedTexts />}
      {summarised ? (
        <MonthSummary distribution={distribution} schoolClass={schoolClass} onOpen={() => setSummarised(false)} />
      ) : (
        <>
          <MonthCard
            distribution={distribution}
            schoolClass={schoolClass}
            onMonth={choose}
            onWeekCount={(count) => setDistribution(withWeekCount(distribution, count, programme))}
          />
          <WeeksCard distribution={distribution} programme={programme} onWeek={chooseWeek} onChange={setDistribution} />
        </>
      )}
      <ProfileGaps classId={schoolClass.classId} />
      <ContentCard distribution={distribution} level={level} onType={type} onOpened={() => setSummarised(true)} />
    </Page>
  );
}
