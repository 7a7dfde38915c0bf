import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import type { Level } from '../../core/levels';
import { isReady, routes } from '../../routes';
import { HomeCard } from '../../ui/cards/HomeCard';
import { ProgressRing } from '../../ui/ProgressRing';
import { findNextCourse, type NextCourse } from '../timetable';
import css from './NextCourseBanner.module.css';

/** What the class does now, or next. */
export function NextCourseBanner({ level }: { level: Level | undefined }) {
  const { navigator } = useApp();
  const course = useNextCourse(level);
  const timetable = isReady(routes.timetable);
  if (course && !('activity' in course) && !timetable) return null; // nothing but the way there
  const [first, second, third] = course ? textsOf(course, level) : [];
  return (
    <HomeCard
      background="var(--surface)"
      onTap={timetable && course ? () => void navigator.open(routes.timetable, level ? { level } : {}) : undefined}
      testId="bandeau_prochain_cours"
    >
      <span className={css.band}>
        {course ? (
          <>
            <span className={css.moment}>{first}</span>
            <span className={css.activity}>{second}</span>
            {third && <span className={css.note}>{third}</span>}
          </>
        ) : (
          <ProgressRing size={24} />
        )}
      </span>
    </HomeCard>
  );
}

function textsOf(course: NextCourse, level: Level | undefined): string[] {
  if ('activity' in course) {
    const { status, today, dayLabel, start, end, activity } = course;
    const when = status === 'enCours' ? 'En cours' : `Prochain cours${today ? '' : ` · ${dayLabel}`}`;
    return [`${when}   ${start} – ${end}`, activity];
  }
  return course.status === 'plusieursGrilles'
    ? [
        'Emploi du temps',
        `Deux grilles pour le ${level}`,
        'Semaines 1-8 et 9-32 : ouvrez celle de la période en cours.',
      ]
    : [
        'Emploi du temps',
        level ? 'Aucun cours trouvé' : 'Niveau de la classe inconnu',
        "Consultez ou complétez l'emploi du temps.",
      ];
}

/** Looked up again each minute; nothing before the first answer. */
function useNextCourse(level: Level | undefined): NextCourse | undefined {
  const app = useApp();
  const [course, setCourse] = useState<NextCourse>();
  useEffect(() => {
    let shown = true;
    const look = () => void findNextCourse(app, level).then((found) => shown && setCourse(found));
    const { clock, lifecycle } = app.platform;
    look();
    const ends = [clock.every(60_000, look), lifecycle.onResumed(look)];
    return () => {
      shown = false;
      for (const end of ends) end();
    };
  }, [app, level]);
  return course;
}
