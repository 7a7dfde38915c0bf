/*
 * Puts the home screen together: header, theme, class of the day, then whatever `homeSections`
 * holds, with the tab bar below. The sections are watched, so those put in later appear without
 * the screen knowing of them beforehand.
 */
import { Fragment, useEffect } from 'react';
import { useApp } from '../../app';
import { isYearOver } from '../../core/schoolYears';
import { useNotifier } from '../../ui/navigator';
import { useSchoolYear } from '../calendar';
import { homeSections, useReturnHome } from './homeSections';
import { BottomTabBar } from '../mainScreens';
import { ThemeOfYearCard } from './ThemeOfYearCard';
import { TodayClassCard } from './today/TodayClassCard';
import { welcomeDay } from './welcomeDay';
import { WelcomeHeader } from './WelcomeHeader';
import css from './WelcomeScreen.module.css';

/** « Accueil »: what a teacher needs at a glance when the day begins. */
export function WelcomeScreen() {
  const app = useApp();
  const day = app.service(welcomeDay);
  // What `follow` returns becomes the effect's cleanup, so the day is followed only while this
  // screen is mounted.
  useEffect(() => day.follow(), [day]);
  useReturnHome(day.refresh);
  const { today } = useNotifier(day.day);
  const year = useSchoolYear(today);
  // No card without a known school year, once that year is over, or when its theme is empty.
  const theme = year && !isYearOver(year.annee, today) && year.theme;
  return (
    <main className={css.screen}>
      <WelcomeHeader />
      <div className={css.scroller}>
        <div className={css.sections}>
          {theme && <ThemeOfYearCard theme={theme} />}
          <TodayClassCard />
          {useNotifier(app.service(homeSections).shown).map(({ place, content }) => (
            <Fragment key={place}>{content}</Fragment>
          ))}
        </div>
      </div>
      <BottomTabBar current="accueil" />
    </main>
  );
}
