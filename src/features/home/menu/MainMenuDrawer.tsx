/*
 * Draws the main menu from a fixed table of groups. An entry is either a route to open or a
 * function to run, and `leaveTo` turns both into a tap handler that closes the menu first. The
 * first group is drawn directly, the others and the foot inside `DrawnNext`. The entry for
 * directors follows `directorAccess`, whose notifier redraws the menu when it changes.
 */
import { CalendarDays, House, LayoutGrid, Share } from 'lucide';
import { Fragment, useEffect, type ReactNode } from 'react';
import { useApp, type App } from '../../../app';
import { routes } from '../../../routes';
import { TapArea } from '../../../ui/cards/TapArea';
import type { Tint } from '../../../ui/tints';
import { AccentIconTile } from '../../../ui/icons/AccentIconTile';
import type { Icon } from '../../../ui/icons/AppIcon';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { Illustration } from '../../../ui/icons/Illustration';
import { useNotifier, useRoute } from '../../../ui/navigator';
import { DrawnNext } from '../../../ui/pages/DrawnNext';
import { SideMenu } from '../../../ui/SideMenu';
import { SideAccentBar } from '../../../ui/texts/AccentBar';
import { FittedText } from '../../../ui/texts/FittedText';
import { shareApplication } from '../shareApplication';
import { directorAccess, directorStatus } from '../../direction';
import { screens, titleWithLevel, tools, type Place } from '../../mainScreens';
import css from './MainMenuDrawer.module.css';
import { ProfileTile } from './ProfileTile';

interface MenuEntry extends Pick<Place, 'only'> {
  readonly icon: Icon;
  readonly title: string;
  readonly subtitle?: string;
  readonly tint: Tint;
  /**
   * A route is opened by the navigator; a function gets the application and does the work itself,
   * as « Accueil » does to go back and « Partager l'application » to share. Its result is ignored.
   */
  readonly to: Place['to'] | ((app: App) => unknown);
  /**
   * Left out, the entry is shown to everyone; the type does not allow `false`.
   */
  readonly forDirectors?: true;
}
interface MenuGroup {
  readonly title: string;
  readonly entries: readonly MenuEntry[];
}
/**
 * The tuple type promises at least one group, so `first` is never undefined. In an entry, what is
 * written after the spread wins over what the place brings: « Mes sujets déjà lus » and
 * `routes.readTips` replace the subtitle and target of `tools.tips`, if it has them. Put before
 * the spread, they could be lost. Titles serve as React keys and must differ within a group, as
 * must those of the groups.
 */
const [first, ...others]: readonly [MenuGroup, ...MenuGroup[]] = [
  {
    title: 'MES DONNÉES',
    entries: [
      { icon: House, title: 'Accueil', tint: 'vert', to: ({ navigator }) => navigator.backTo('home') },
      { ...screens.sheets, tint: 'bleu' },
      { ...tools.documents, tint: 'miel' },
      { ...screens.classes, tint: 'peche' },
      { ...screens.direction, tint: 'lavande', forDirectors: true },
    ],
  },
  {
    title: 'OUTILS ET PRÉPARATION',
    entries: [
      {
        icon: CalendarDays,
        title: 'Planification',
        subtitle: 'Emploi du temps, répartitions…',
        tint: 'vert',
        to: routes.planning,
      },
      {
        icon: LayoutGrid,
        title: 'Boîte à outils',
        subtitle: 'Dictionnaire, calculatrice, conjugueur…',
        tint: 'bleu',
        to: routes.toolbox,
      },
      { ...tools.exercises, tint: 'peche' },
      { ...tools.study, subtitle: 'Exercices et corrigés du jour', tint: 'peche' },
      { ...tools.tips, subtitle: 'Mes sujets déjà lus', tint: 'lavande', to: routes.readTips },
    ],
  },
  {
    title: 'MON COMPTE ET AVANTAGES',
    entries: [
      { ...screens.help, tint: 'vert' },
      { ...screens.settings, tint: 'bleu' },
      { ...screens.about, tint: 'lavande' },
      { icon: Share, title: "Partager l'application", tint: 'peche', to: shareApplication },
    ],
  },
];

/** Every area of the application. It closes before it opens one. */
export default function MainMenuDrawer() {
  const app = useApp();
  const { close } = useRoute();
  const isDirector = useNotifier(app.service(directorAccess).available);
  // Runs each time the menu is mounted. `void` drops the promise, because React would take a
  // returned value for a cleanup function. The menu does not wait for the answer.
  useEffect(() => void app.service(directorStatus).refresh(), [app]);
  // Only builds the handler: calling it while drawing closes nothing. The profile tile uses it
  // too, so every way out of the menu goes through the same steps.
  const leaveTo = (to: MenuEntry['to']) => () => {
    close();
    // Functions are told apart from routes by their type alone, so a route must never be a
    // function itself.
    if (typeof to === 'function') to(app);
    else void app.navigator.open(to);
  };
  // Called as a plain function, not used as a component: it is created anew at each drawing, and
  // React would take it for a different component each time and rebuild all its rows.
  const section = ({ title, entries }: MenuGroup) => (
    <section>
      <h2 className={css.title}>
        <SideAccentBar height={12} />
        {title}
      </h2>
      {entries
        .filter(({ forDirectors }) => !forDirectors || isDirector)
        .map((entry) => (
          <Entry key={entry.title} {...entry} onTap={leaveTo(entry.to)} />
        ))}
    </section>
  );
  return (
    <SideMenu label="Menu principal">
      <div className={css.menu}>
        <span className={css.leaves}>
          <Illustration name="illus_menu_feuilles.png" height={150} align="right top" />
        </span>
        <header className={css.head}>
          <img
            src="/icons/icon_full.png"
            alt="Icône du Marelune"
            width={48}
            height={48}
            data-testid="menu_icone_application"
          />
          <div className={css.names}>
            <p className={css.name}>
              <FittedText>Le Marelune</FittedText>
            </p>
            <p className={css.motto}>Au service de l'école ivoirienne</p>
          </div>
        </header>
        <ProfileTile onTap={leaveTo(routes.profile)} />
        {section(first)}
        <DrawnNext>
          {others.map((group) => (
            <Fragment key={group.title}>
              <hr className={css.line} />
              {section(group)}
            </Fragment>
          ))}
          <Foot version={app.platform.device.version.name} />
        </DrawnNext>
      </div>
    </SideMenu>
  );
}

/**
 * `place` gathers the remaining properties, among them `title` and `only`, for `titleWithLevel`.
 * `to` is among them as well but is not followed here: `onTap` already carries it.
 */
const Entry = ({ icon, subtitle, tint, onTap, ...place }: MenuEntry & { onTap: () => unknown }) => (
  <div className={css.entry}>
    <TapArea onTap={onTap}>
      <span className={css.row}>
        <AccentIconTile icon={icon} tint={tint} size={44} />
        <span className={css.texts}>
          <span className={css.label}>{titleWithLevel(place)}</span>
          {subtitle && <span className={css.subtitle}>{subtitle}</span>}
        </span>
        <ChevronIcon size={20} />
      </span>
    </TapArea>
  </div>
);

/**
 * With an empty version only the name is shown, without a dangling dash.
 */
const Foot = ({ version }: { version: string }): ReactNode => (
  <footer className={css.foot}>
    <span className={css.product}>Le Marelune</span>
    {version && <span> - v{version}</span>}
  </footer>
);
