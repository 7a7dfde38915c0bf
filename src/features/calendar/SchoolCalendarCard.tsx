/*
 * Sums up the school year of the given day in a card, with a button to the full calendar.
 * useSchoolYear finds the year and summaryOf words the lines, so no date is worked out here.
 */
import { CalendarRange } from 'lucide';
import { useApp } from '../../app';
import type { Day } from '../../core/clock';
import { routes } from '../../routes';
import { SectionCard } from '../../ui/cards/SectionCard';
import { TextButton } from '../../ui/TextButton';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { summaryOf } from './situation';
import { useSchoolYear } from './useSchoolYear';

/** What a director needs of the school calendar at a glance. */
export function SchoolCalendarCard({ today }: { today: Day }) {
  const { navigator } = useApp();
  const year = useSchoolYear(today);
  // Without a year there is no title to show, so the whole card stays away.
  if (!year) return null;
  return (
    <SectionCard title={`Calendrier scolaire ${year.annee}`}>
      {summaryOf(year, today).map((line) => (
        <p key={line} className="body-text">
          {frenchSpaces(line)}
        </p>
      ))}
      <TextButton
        icon={CalendarRange}
        label="Voir le calendrier"
        onTap={() => navigator.open(routes.schoolCalendar, {})}
        testId="directeur_calendrier"
      />
    </SectionCard>
  );
}
