/*
 * Lays out one school year as a page: the situation of today, the theme, the evaluations of each
 * group, then holidays and trimesters. A single value of today, taken from the platform clock,
 * finds the year and is handed down to the rows, so that what is past or running agrees all over
 * the page. The class is optional and only affects the situation lines and which group is
 * highlighted.
 */
import { CalendarDays, CircleCheck } from 'lucide';
import { useEffect, useState, type ReactNode } from 'react';
import { useApp } from '../../app';
import type { ForClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { formatLongFrenchDate } from '../../core/days';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { AppIcon } from '../../ui/icons/AppIcon';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import type { CalendarEvaluation, CalendarPeriod } from './schoolCalendar';
import css from './SchoolCalendarScreen.module.css';
import { evaluationGroupOf, periodContains, type EvaluationGroup } from './schoolDays';
import { situationOf } from './situation';
import { useSchoolYear } from './useSchoolYear';

/**
 * Each key serves three times: it finds the list in year.evaluations, is compared with the group
 * of the class's level, and is part of the rows' test ids. The order here is the order on the
 * page.
 */
const groups: readonly { key: EvaluationGroup; title: string }[] = [
  { key: 'CP1-CM1', title: 'Compositions · CP1 à CM1' },
  { key: 'CM2', title: 'Compositions et examens blancs · CM2' },
];

/** The school year: where today stands, compositions, holidays and trimesters. Those of `schoolClass` are put forward. */
export default function SchoolCalendarScreen({ schoolClass }: ForClass) {
  const today = useToday();
  const year = useSchoolYear(today);
  // The two years of its name stay on one line, and large texts may take three.
  const header = (
    <div style={{ '--lines': 3 }}>
      <PageHeader title={`Calendrier scolaire ${year?.annee.replace('-', '\u2011') ?? ''}`} showBack />
    </div>
  );
  // The header stays while there is no year, so the teacher can still go back. The hooks stand
  // above this return because React needs them in the same order at each rendering.
  if (!year) return <Page header={header}>{null}</Page>;
  // The first line is the date and gets a style of its own, so situationOf has to return at least
  // one line. The others serve as their own React keys and must differ from each other.
  const [date, ...lines] = situationOf(year, today, schoolClass?.level);
  return (
    <Page header={header}>
      <Section>
        <p className={css.today}>{frenchSpaces(date!)}</p>
        {lines.map((line) => (
          <p key={line} className="emphasis">
            {frenchSpaces(line)}
          </p>
        ))}
      </Section>
      {year.theme && (
        <Section title="Thème de l'année">
          <p className={css.theme}>{frenchSpaces(`« ${year.theme} »`)}</p>
        </Section>
      )}
      {groups.map(({ key, title }) => {
        const evaluations = year.evaluations[key] ?? [];
        // A group that is missing or empty gives false, which React doesn't draw: no title is left
        // above an empty list.
        return (
          evaluations.length > 0 && (
            <Section key={key} title={title} highlighted={evaluationGroupOf(schoolClass?.level ?? '') === key}>
              <ul className={css.rows}>
                {evaluations.map((each) => (
                  <EvaluationRow key={each.type} {...each} today={today} testId={`evaluation_${key}_${each.type}`} />
                ))}
              </ul>
            </Section>
          )
        );
      })}
      <Section title="Congés scolaires">
        <Periods periods={year.conges} today={today} />
      </Section>
      <Section title="Découpage en trimestres">
        <Periods periods={year.trimestres} today={today} />
        <p className="body-text">Au primaire, ce sont surtout les dates des compositions et les congés qui comptent.</p>
      </Section>
    </Page>
  );
}

/** Read again when the teacher comes back to a screen that was left open. */
function useToday(): Day {
  const { clock, lifecycle } = useApp().platform;
  const [today, setToday] = useState(() => clock.today());
  // React calls what onResumed returns when the screen closes or its dependencies change. Setting
  // the same day again redraws nothing, so only a resume on another day changes the page.
  useEffect(() => lifecycle.onResumed(() => setToday(clock.today())), [clock, lifecycle]);
  return today;
}

/**
 * The attribute is left out by undefined: React would write false as data-highlighted="false",
 * which a style for [data-highlighted] would still match.
 */
const Section = (given: { title?: string; highlighted?: boolean; children: ReactNode }) => (
  <section className={css.section} data-highlighted={given.highlighted || undefined}>
    <SurfaceCard>
      <div className={css.content}>
        {given.title && <h2 className={css.title}>{frenchSpaces(given.title)}</h2>}
        {given.children}
      </div>
    </SurfaceCard>
  </section>
);

function EvaluationRow({ libelle, date, today, testId }: CalendarEvaluation & { today: Day; testId: string }) {
  // Days compare as year-month-day texts. An evaluation of 2026-12-10 is not past on that day,
  // only from 2026-12-11 on; one without a date never is.
  const past = date !== undefined && date < today;
  return (
    <li className={css.evaluation} data-past={past || undefined} data-testid={testId}>
      <AppIcon icon={past ? CircleCheck : CalendarDays} size={20} />
      <span className={css.texts}>
        <span className={css.name}>{libelle}</span>
        <span className="body-text">{date ? formatLongFrenchDate(date) : 'date à venir'}</span>
      </span>
    </li>
  );
}

const Periods = ({ periods, today }: { periods: readonly CalendarPeriod[]; today: Day }) => (
  <ul className={css.rows}>
    {periods.map((period) => {
      // Both lists can have a running period at once: 2026-10-26 lies in the Toussaint holidays
      // and in the first trimester.
      const running = periodContains(period, today);
      return (
        <li key={period.debut + period.nom}>
          <p className={css.name} data-running={running || undefined}>
            {period.nom}
            {running && '\u00A0·\u00A0en\u00A0cours'}
          </p>
          <p className="body-text">
            {frenchSpaces(`du ${formatLongFrenchDate(period.debut)} au ${formatLongFrenchDate(period.fin)} inclus`)}
          </p>
        </li>
      );
    })}
  </ul>
);
