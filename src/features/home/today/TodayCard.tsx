import {
  CalendarClock,
  CalendarDays,
  CircleCheck,
  ClipboardCheck,
  FolderOpen,
  GraduationCap,
  NotebookPen,
  PencilLine,
  UsersRound,
} from 'lucide-react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { frenchWeekdayDate } from '../../../core/days';
import { isPrimaryLevel } from '../../../core/levels';
import { routes } from '../../../routes';
import { HomeCard } from '../../../ui/cards/HomeCard';
import { TapArea } from '../../../ui/cards/TapArea';
import type { Tint } from '../../../ui/colors';
import { AppIcon, type Icon } from '../../../ui/icons/AppIcon';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { useNotifier } from '../../../ui/navigator';
import { activeClass, homeClassCard, pupilCountText } from '../../schools';
import { FoldButton } from '../FoldButton';
import { homeChoices } from '../homeChoices';
import { welcomeDay } from '../welcomeDay';
import { openTimetable } from './openTimetable';
import { useSchoolDay, type SchoolDay } from './schoolDay';
import { dayAtAGlance } from './slots';
import css from './TodayCard.module.css';
import { useCallTaken } from './useCallTaken';
import { TodaySlots } from './TodaySlots';

const section = 'ma_classe_aujourdhui';

/** Where the day of the active class stands, and what is done with it most. */
export function TodayCard() {
  const app = useApp();
  const active = useNotifier(app.service(activeClass).current);
  if (active) return <ClassToday active={active} />;
  return (
    <HomeCard onTap={() => void app.navigator.open(routes.classes)} testId="carte_aujourdhui">
      <span className={css.invitation}>
        <AppIcon icon={GraduationCap} size={26} />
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
  const day = useSchoolDay(active.level);
  const called = useCallTaken(active.classId, today);
  const date = frenchWeekdayDate(today).toLowerCase();
  const fold = <FoldButton section={section} folded={folded} what="la carte Ma classe aujourd'hui" />;
  if (folded)
    return (
      <HomeCard testId="carte_aujourdhui_repliee">
        <div className={css.folded}>
          <TapArea onTap={() => void app.service(homeChoices).toggleHiddenHomeSection(section)}>
            <span className={css.line}>
              <strong>{active.name}</strong>
              {called === undefined ? '' : ` · ${called ? 'appel fait' : 'appel à faire'}`}
            </span>
            <NowLine slots={day.free ? undefined : day.slots} date={date} />
          </TapArea>
          {fold}
        </div>
      </HomeCard>
    );
  const open = (documents: boolean) => () =>
    void app.navigator.open(routes.classDetail, { classId: active.classId, documents });
  return (
    <HomeCard testId="carte_aujourdhui">
      <div className={css.card}>
        <header className={css.head}>
          <div className={css.names}>
            <h2 className={css.title}>
              Ma classe aujourd’hui{' '}
              <span className={css.pill} data-testid="ma_classe_pastille">
                {active.name}
              </span>
            </h2>
            <p className={css.info} data-testid="ma_classe_infos">
              {[date, day.week && `Semaine ${day.week}`].filter(Boolean).join('  •  ')}
            </p>
          </div>
          {fold}
        </header>
        <TodaySlots {...day} level={active.level} />
        {day.holidaysSoon && (
          <button
            type="button"
            className={`ink ${css.soon}`}
            onClick={() => void app.navigator.open(routes.schoolCalendar, active.level ? { level: active.level } : {})}
            data-testid="aujourdhui_calendrier"
          >
            <AppIcon icon={CalendarClock} size={18} />
            {day.holidaysSoon}
          </button>
        )}
        <div className={css.actions}>
          <Action
            icon={called ? CircleCheck : ClipboardCheck}
            tint={called ? 'vert' : 'peche'}
            label={called ? 'Appel fait' : day.free ? 'Registre d’appel' : "Faire l'appel"}
            onTap={() => void app.navigator.open(routes.attendanceRegister, active)}
            testId="aujourdhui_appel"
          />
          <Action
            icon={UsersRound}
            tint="rose"
            label={pupils === undefined ? 'Élèves' : pupilCountText(pupils)}
            onTap={open(false)}
          />
          {isPrimaryLevel(active.level) && (
            <Action
              icon={PencilLine}
              tint="bleu"
              label="Notes"
              onTap={() => void app.navigator.open(routes.marksEntry, { schoolClass: active })}
            />
          )}
          <Action icon={FolderOpen} tint="miel" label="Documents" onTap={open(true)} />
          <Action
            icon={NotebookPen}
            tint="vert"
            label="Journal"
            onTap={() => void app.navigator.open(routes.classJournal, {})}
            testId="aujourdhui_journal"
          />
          <Action
            icon={CalendarDays}
            tint="lavande"
            label="Emploi du temps"
            onTap={() => openTimetable(app, active.level)}
            testId="aujourdhui_edt"
          />
        </div>
      </div>
    </HomeCard>
  );
}

/** What the class does now or next, in one line. */
function NowLine({ slots, date }: { slots: SchoolDay['slots']; date: string }) {
  const now = useNotifier(useApp().service(welcomeDay).now);
  if (!Array.isArray(slots) || slots.length === 0) return <span className={css.now}>{date}</span>;
  const { next, isRunning } = dayAtAGlance(slots, now.getHours() * 60 + now.getMinutes());
  return (
    <span className={css.now}>
      {next
        ? `${next.debut.replace('H', 'h')} · ${isRunning ? 'En cours' : 'À suivre'} : ${next.activite}`
        : 'Journée terminée'}
    </span>
  );
}

interface ActionProps {
  icon: Icon;
  tint: Tint;
  label: string;
  onTap: () => void;
  testId?: string;
}
const Action = ({ icon, tint, label, onTap, testId }: ActionProps) => (
  <button
    type="button"
    className={`ink ${css.action}`}
    style={{ background: `var(--${tint}-pale)`, color: `var(--${tint})` }}
    onClick={onTap}
    data-testid={testId}
  >
    <AppIcon icon={icon} size={20} />
    <span>{label}</span>
  </button>
);
