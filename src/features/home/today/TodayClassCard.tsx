import { CalendarDays, CircleCheck, ClipboardCheck, ScrollText, Users } from 'lucide';
import { useApp } from '../../../app';
import { withPastYear, type ActiveClass } from '../../../core/activeClass';
import { frenchDayInYear } from '../../../core/days';
import { routes } from '../../../routes';
import { HomeCard } from '../../../ui/cards/HomeCard';
import { TapArea } from '../../../ui/cards/TapArea';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { useNotifier } from '../../../ui/navigator';
import { programmeWeeks } from '../../calendar';
import { activeClass, homeClassCard, useFollowingYear, useSchoolToTell } from '../../schools';
import { normaliseClockText } from '../../timetable';
import { SectionFoldChevron } from '../SectionFoldChevron';
import { homeChoices } from '../homeChoices';
import { welcomeDay } from '../welcomeDay';
import { OtherClasses } from './OtherClasses';
import { useSchoolDay, type SchoolDay } from './schoolDay';
import { sheetsOfDay } from './sheetsOfDay';
import { dayAtAGlance, minuteOf } from './slots';
import css from './TodayClassCard.module.css';
import { TodaySlots } from './TodaySlots';
import { TodayTile } from './TodayTile';
import { useCallOfDay } from './useCallOfDay';

const section = 'ma_classe_aujourdhui';

/** Where the day of the active class stands, and what is done with it most. */
export function TodayClassCard() {
  const app = useApp();
  const active = useNotifier(app.service(activeClass).activeClassNotifier);
  if (active) return <ClassToday active={active} />;
  return (
    <HomeCard onTap={() => app.navigator.open(routes.classes)} testId="carte_aujourdhui">
      <span className={css.invitation}>
        <AppIcon icon={Users} size={26} />
        <span className={css.title}>Configurer ma classe</span>
        <ChevronIcon />
      </span>
    </HomeCard>
  );
}

function ClassToday({ active }: { active: ActiveClass }) {
  const app = useApp();
  const { today } = useNotifier(app.service(welcomeDay).day);
  const folded = useNotifier(app.service(homeChoices).hiddenSections).has(section);
  const pupils = useNotifier(app.service(homeClassCard))?.effectif;
  const day = useSchoolDay(active);
  const callOfClass = useCallOfDay(active, today);
  const call = pupils === 0 ? 'aucun' : callOfClass; // nobody to call yet
  const called = call === 'fait';
  const waits = call === 'à faire' || call === 'à valider';
  const callText = call && call !== 'aucun' ? ` · appel ${call}` : '';
  const sheets = useSheetsOfDay(day);
  const ready = sheets?.ready;
  const date = frenchDayInYear(today);
  const name = [withPastYear(active.name, active, today), useSchoolToTell(active)].filter(Boolean).join(' · ');
  const following = useFollowingYear(active);
  const others = <OtherClasses active={active} today={today} following={following} />;
  const fold = <SectionFoldChevron section={section} folded={folded} what="la carte Ma classe aujourd'hui" />;
  if (folded)
    return (
      <HomeCard testId="carte_aujourdhui_repliee">
        <div className={css.folded}>
          <TapArea onTap={() => app.service(homeChoices).toggleHiddenHomeSection(section)}>
            <span className={css.line}>
              <strong>{name}</strong>
              {callText}
              {ready && ` · ${ready.value} ${ready.label}`}
            </span>
            <NowLine slots={day.free ? undefined : day.slots} date={date} />
          </TapArea>
          {fold}
        </div>
      </HomeCard>
    );
  const forClass = { schoolClass: active };
  const { navigator } = app;
  const openRegister = () => void navigator.open(routes.attendanceRegister, forClass);
  const openTimetable = () => void navigator.open(routes.timetable, forClass);
  return (
    <HomeCard testId="carte_aujourdhui">
      <div className={css.card}>
        <header className={css.head}>
          <div className={css.names}>
            <h2 className={css.title}>
              Ma classe aujourd'hui{' '}
              <span className={css.pill} data-testid="ma_classe_pastille">
                {name}
              </span>
            </h2>
            <p className={css.info} data-testid="ma_classe_infos">
              {[date, day.week && `Semaine ${day.week}`].filter(Boolean).join('  •  ')}
            </p>
          </div>
          {fold}
        </header>
        <div className={css.tiles}>
          <TodayTile
            tint={waits && !day.free ? 'peche' : 'vert'}
            figure={called ? `✓ ${pupils ?? '—'}` : (pupils ?? '—')}
            label={`${pupils !== undefined && pupils < 2 ? 'élève' : 'élèves'}${called || !day.free ? callText : ''}`}
            onTap={openRegister}
            testId="aujourdhui_chiffre_appel"
          />
          <TodayTile
            tint="vert"
            figure={ready?.value ?? '—'}
            label={ready?.label ?? 'fiches prêtes'}
            onTap={() => navigator.open(routes.mySheets, forClass)}
            testId="aujourdhui_chiffre_fiches"
          />
          <TodayTile
            tint="bleu"
            figure={day.programmeWeek ? `S${day.programmeWeek}` : '—'}
            label={(day.programmeWeek ?? 0) > programmeWeeks ? "de l'année" : 'du programme'}
            onTap={() => navigator.open(routes.programme, { ...forClass, week: day.programmeWeek })}
            testId="aujourdhui_chiffre_semaine"
          />
        </div>
        {following && others}
        <TodaySlots {...day} sheets={sheets} onTimetable={openTimetable} />
        {day.holidaysSoon && (
          <TodayTile
            icon={CalendarDays}
            tint="bleu"
            label={day.holidaysSoon}
            onTap={() => navigator.open(routes.schoolCalendar, forClass)}
            testId="aujourdhui_calendrier"
          />
        )}
        <div className={css.tiles}>
          <TodayTile
            icon={called ? CircleCheck : ClipboardCheck}
            tint={called ? 'vert' : 'peche'}
            label={
              called
                ? 'Appel fait'
                : day.free || call === 'aucun'
                  ? "Registre d'appel"
                  : call === 'à valider'
                    ? "Valider l'appel"
                    : "Faire l'appel"
            }
            onTap={openRegister}
            testId="aujourdhui_appel"
          />
          <TodayTile
            icon={ScrollText}
            tint="bleu"
            label="Journal"
            onTap={() => navigator.open(routes.classJournal, forClass)}
            testId="aujourdhui_journal"
          />
          <TodayTile
            icon={CalendarDays}
            tint="vert"
            label="Emploi du temps"
            onTap={openTimetable}
            testId="aujourdhui_edt"
          />
        </div>
        {/* They come late, and would push the lessons down under the finger. */}
        {!following && others}
      </div>
    </HomeCard>
  );
}

/** Of the lessons that the card shows; nothing where none takes a sheet, or before the sheets are read. */
function useSheetsOfDay({ free, slots, nextDay }: SchoolDay) {
  const sheets = useNotifier(useApp().service(sheetsOfDay));
  const ofToday = free || !Array.isArray(slots) ? [] : slots.filter(({ sheet }) => sheet);
  const lessons = nextDay.length > 0 ? nextDay : ofToday;
  return lessons.length > 0 ? sheets?.(lessons) : undefined;
}

/** What the class does now or next, in one line. */
function NowLine({ slots, date }: { slots: SchoolDay['slots']; date: string }) {
  const now = useNotifier(useApp().service(welcomeDay).now);
  if (!Array.isArray(slots) || slots.length === 0) return <span className={css.now}>{date}</span>;
  const { next, isRunning } = dayAtAGlance(slots, minuteOf(now));
  return (
    <span className={css.now}>
      {next
        ? `${normaliseClockText(next.start)} · ${isRunning ? 'En cours' : 'À suivre'} : ${next.name}`
        : 'Journée terminée'}
    </span>
  );
}
