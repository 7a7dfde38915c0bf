/*
 * Shows the programming of one discipline a week at a time: a navigator between weeks, a link to
 * the week's plan and a card for each slot. The records are loaded once for the whole screen, and
 * the week shown is derived from them on each render, unless the teacher has moved to another week
 * or chosen a first day. The single `monday` worked out here goes to the navigator, the plan link
 * and the slots, so that they agree. Until a first day is set, the only thing offered is to choose
 * one.
 */
import { CalendarCog, CalendarDays, CalendarRange } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { counted } from '../../../core/numbers';
import type { Day } from '../../../core/clock';
import { addDays, formatShortDate, mondayOf } from '../../../core/days';
import { routes } from '../../../routes';
import { BigButton } from '../../../ui/BigButton';
import { NavigationTile } from '../../../ui/cards/NavigationTile';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { PeriodNavigator } from '../../../ui/dates/PeriodNavigator';
import { IconButton } from '../../../ui/IconButton';
import { useRoute } from '../../../ui/navigator';
import { EmptyState } from '../../../ui/states/EmptyState';
import { classWeekToPlan } from '../../calendar';
import { weekOfMost } from '../guides/guideSessions';
import { guideNotice } from '../guides/lookups';
import { HeaderActions } from '../module/HeaderActions';
import { isCpSupport } from '../module/moduleContext';
import { ModulePage, type ModuleScreenProps } from '../module/ModulePage';
import { disciplineLabel, type CeCmDiscipline } from '../module/paths';
import { useRecords } from '../module/useRecords';
import { chooseProgrammingDates } from './chooseProgrammingDates';
import { moduleWeekNumber, slotKey } from '../weeks/slots';
import { loadWeeklyProgramming, type ProgrammingContext } from './loadWeeklyProgramming';
import { shownSlots } from './shownSlots';
import { SlotCard } from './SlotCard';

/** Week by week, the slots of the timetable for a discipline and the sessions in them. */
export default function WeeklyProgrammingScreen(given: ModuleScreenProps) {
  const app = useApp();
  const { context, discipline } = given;
  const { id } = useRoute();
  // Kept as a function so that the answer is worked out when a load begins and not when the screen
  // was drawn. It holds while another screen lies on top and there is unsaved work, and the load
  // then leaves the sessions where they are.
  const isWriting = () => app.navigator.top !== id && app.navigator.holdsUnsavedWork;
  const read = useRecords(context, () => loadWeeklyProgramming(app, context, discipline, isWriting()));
  // Empty until the teacher moves to another week or chooses dates; from then on it wins over the
  // week that is proposed.
  const [chosen, setChosen] = useState<Day>();
  const { clock } = app.platform;
  const start = read.value?.start;
  const year = read.value?.slots.calendar;
  // Today serves as a fallback while nothing is loaded yet, when the year has no calendar, and
  // when no class week is found to plan.
  const next = (year && classWeekToPlan(year, clock.now())?.firstClassDay) ?? clock.today();
  // The later of the two days, compared as text in year-month-day order: a start on 2026-10-26
  // wins over a next class day on 2026-10-05.
  const toCome = start && start > next ? start : next;
  const lastDay = read.value?.slots.days.last;
  // Two days are added below before the Monday is sought. Friday 9 October 2026 becomes Sunday 11
  // and stays in the week of the 5th, while Saturday 10 becomes Monday 12. A day beyond the last
  // one of the programming is replaced by that last day, so the screen does not open on a week
  // after it.
  const shown = chosen ?? toCome;
  // What begins at a weekend begins on the Monday after it.
  const monday = mondayOf(lastDay && lastDay < shown ? lastDay : addDays(shown, 2));
  const chooseDates = async () => {
    // Without an answer the week on screen stays; otherwise the screen goes to the week of the new
    // first day.
    const first = await chooseProgrammingDates(app, context);
    if (first) setChosen(first);
  };
  // The Monday goes along so that the plan opens on the week that is on screen.
  const openPlan = () => app.navigator.open(routes.remediationWeekPlan, { ...given, monday });
  const hasPlan = !isCpSupport(context);
  return (
    <ModulePage
      context={context}
      title={read.value ? `Programmation · ${disciplineLabel(discipline)}` : 'Programmation'}
      of={read}
      actions={
        read.value && (
          <HeaderActions>
            {hasPlan && start && (
              <IconButton icon={CalendarRange} label="Plan de session de la semaine" onTap={openPlan} />
            )}
            <IconButton icon={CalendarCog} label="Dates" onTap={chooseDates} />
          </HeaderActions>
        )
      }
    >
      {(programming) =>
        programming.start ? (
          <>
            {!isCpSupport(context) && (
              <NoticeCard
                tone="attente"
                icon={CalendarDays}
                message={guideNotice(context.guide, discipline as CeCmDiscipline, programming.levelGroup)}
              />
            )}
            <WeekNavigator programming={programming} monday={monday} onChange={setChosen} />
            {hasPlan && <WeekPlanCard {...given} programming={programming} monday={monday} onTap={openPlan} />}
            <WeekSlots {...given} programming={programming} monday={monday} />
          </>
        ) : (
          <>
            <NoticeCard
              tone="neutre"
              message="Choisissez la date de début de votre programmation. Les dates des séances sont calculées à partir de l'emploi du temps de la classe."
            />
            <BigButton icon={CalendarCog} label="Choisir la date de début" onTap={chooseDates} />
          </>
        )
      }
    </ModulePage>
  );
}

interface WeekProps {
  programming: ProgrammingContext;
  monday: Day;
}

/**
 * Names the week and moves by seven days in either direction. It passes a Monday to `onChange`,
 * and the screen derives the same Monday from it again.
 */
function WeekNavigator({ programming, monday, onChange }: WeekProps & { onChange: (day: Day) => void }) {
  // The default only satisfies the type, as the screen draws this once a start is set.
  const { start = '', slots } = programming;
  // The weeks may be counted from a day in the middle of the first one
  const week = moduleWeekNumber(slots, mondayOf(start) === monday ? start : monday);
  // Going back has no limit here, but the next week is offered only if its Monday is not after the
  // last day. If that is 2027-07-29, the week of 26 July has no next one. The school week is left
  // out of the title when it has no number.
  return (
    <PeriodNavigator
      title={`Semaine du ${formatShortDate(monday)}${week === undefined ? '' : `\u00A0· semaine scolaire ${week}`}`}
      labels={['Semaine précédente', 'Semaine suivante']}
      onPrevious={() => onChange(addDays(monday, -7))}
      onNext={addDays(monday, 7) <= slots.days.last && (() => onChange(addDays(monday, 7)))}
    />
  );
}

/** Leads to the plan of a week that has sessions of the guide. */
function WeekPlanCard({
  programming,
  discipline,
  monday,
  onTap,
}: ModuleScreenProps & WeekProps & { onTap: () => unknown }) {
  // Collects the places in the guide of this discipline's library sessions, from the Monday up to
  // but not including the next one. Status plays no part, so sessions that were held count as
  // well. A missing date becomes an empty text, which sorts before any Monday and drops out.
  const places = programming.sessions.flatMap(({ donnees: { source, date = '', ...own } }) =>
    own.discipline === discipline && source?.type === 'bibliotheque' && date >= monday && date < addDays(monday, 7)
      ? [source.ordre]
      : [],
  );
  if (places.length === 0) return null;
  return (
    <NavigationTile
      icon={CalendarRange}
      title="Plan de session de la semaine"
      subtitle={`Prêt : ${counted(places.length, 'séance')}, semaine ${weekOfMost(places)} de la progression. Touchez pour le voir, le modifier ou l'imprimer.`}
      onTap={onTap}
    />
  );
}

function WeekSlots({ programming, monday, ...given }: ModuleScreenProps & WeekProps) {
  const today = useApp().platform.clock.today();
  // Shared slots are kept whatever discipline has them, since the teacher may give them to this
  // one or needs to see that they are taken.
  const shown = shownSlots(programming, monday).filter(
    ({ slot: { discipline } }) => discipline === given.discipline || discipline === 'partage',
  );
  if (shown.length === 0) return <EmptyState icon={CalendarDays} message="Aucun créneau PNAPAS cette semaine." />;
  return shown.map(({ slot, session, isInTimetable }) => {
    const dayOff = programming.slots.timetable.closedBy(slot.date);
    // Only from today on is a missing lesson worth a notice; a past one may well have been held
    // before the timetable changed. If the day is also closed, the notice names the closure
    // instead.
    const isGone = !isInTimetable && slot.date >= today;
    return (
      <SlotCard
        key={slotKey(slot)}
        {...given}
        slot={slot}
        notice={
          dayOff ? `Pas de classe : ${dayOff.name}` : isGone ? "Ce cours n'est plus dans l'emploi du temps." : undefined
        }
        session={session}
      />
    );
  });
}
