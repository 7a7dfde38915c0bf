import {
  BookOpenCheck,
  CalendarDays,
  CircleQuestionMark,
  ClipboardCheck,
  Files,
  FolderOpen,
  House,
  Info,
  LayoutGrid,
  PencilRuler,
  School,
  Settings,
  Share,
  Users,
} from 'lucide';
import { Fragment, useEffect, type ReactNode } from 'react';
import { useApp, type App } from '../../../app';
import { routes } from '../../../routes';
import { TapArea } from '../../../ui/cards/TapArea';
import type { Tint } from '../../../ui/tints';
import { AccentIconTile } from '../../../ui/icons/AccentIconTile';
import type { Icon } from '../../../ui/icons/AppIcon';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { Illustration } from '../../../ui/icons/Illustration';
import { useNotifier, useRoute, type Destination } from '../../../ui/navigator';
import { DrawnNext } from '../../../ui/pages/DrawnNext';
import { SideMenu } from '../../../ui/SideMenu';
import { SideAccentBar } from '../../../ui/texts/AccentBar';
import { FittedText } from '../../../ui/texts/FittedText';
import { shareApplication } from '../shareApplication';
import { directorAccess, directorStatus } from '../../direction';
import css from './MainMenuDrawer.module.css';
import { ProfileTile } from './ProfileTile';

interface MenuEntry {
  readonly icon: Icon;
  readonly label: string;
  readonly subtitle?: string;
  readonly tint: Tint;
  readonly to: Destination<object, unknown> | ((app: App) => unknown);
  readonly forDirectors?: true;
}
interface MenuGroup {
  readonly title: string;
  readonly entries: readonly MenuEntry[];
}
const [first, ...others]: readonly [MenuGroup, ...MenuGroup[]] = [
  {
    title: 'MES DONNÉES',
    entries: [
      { icon: House, label: 'Accueil', tint: 'vert', to: ({ navigator }) => navigator.backTo('home') },
      { icon: FolderOpen, label: 'Mes fiches', tint: 'bleu', to: routes.mySheets },
      { icon: Files, label: 'Mes documents', tint: 'miel', to: routes.myDocuments },
      { icon: Users, label: 'Mes classes', tint: 'peche', to: routes.classes },
      { icon: School, label: 'Espace Directeur', tint: 'lavande', to: routes.directorSpace, forDirectors: true },
    ],
  },
  {
    title: 'OUTILS ET PRÉPARATION',
    entries: [
      {
        icon: CalendarDays,
        label: 'Planification',
        subtitle: 'Emploi du temps, répartitions…',
        tint: 'vert',
        to: routes.planning,
      },
      {
        icon: LayoutGrid,
        label: 'Boîte à outils',
        subtitle: 'Dictionnaire, calculatrice, conjugueur…',
        tint: 'bleu',
        to: routes.toolbox,
      },
      { icon: ClipboardCheck, label: "Banque d'exercices", tint: 'peche', to: routes.exerciseBank },
      {
        icon: PencilRuler,
        label: 'Études surveillées CM2',
        subtitle: 'Exercices et corrigés du jour',
        tint: 'peche',
        to: routes.supervisedStudy,
      },
      {
        icon: BookOpenCheck,
        label: 'Bon à savoir',
        subtitle: 'Mes sujets déjà lus',
        tint: 'lavande',
        to: routes.readTips,
      },
    ],
  },
  {
    title: 'MON COMPTE ET AVANTAGES',
    entries: [
      { icon: CircleQuestionMark, label: 'Aide & Assistance', tint: 'vert', to: routes.help },
      { icon: Settings, label: 'Paramètres', tint: 'bleu', to: routes.parameters },
      { icon: Info, label: 'À propos', tint: 'lavande', to: routes.about },
      { icon: Share, label: "Partager l'application", tint: 'peche', to: shareApplication },
    ],
  },
];

/** Every area of the application. It closes before it opens one. */
export default function MainMenuDrawer() {
  const app = useApp();
  const { close } = useRoute();
  const isDirector = useNotifier(app.service(directorAccess).available);
  useEffect(() => void app.service(directorStatus).refresh(), [app]);
  const leaveTo = (to: MenuEntry['to']) => () => {
    close();
    if (typeof to === 'function') to(app);
    else void app.navigator.open(to);
  };
  const section = ({ title, entries }: MenuGroup) => (
    <section>
      <h2 className={css.title}>
        <SideAccentBar height={12} />
        {title}
      </h2>
      {entries
        .filter(({ forDirectors }) => !forDirectors || isDirector)
        .map((entry) => (
          <Entry key={entry.label} {...entry} onTap={leaveTo(entry.to)} />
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

const Entry = ({ icon, label, subtitle, tint, onTap }: MenuEntry & { onTap: () => unknown }) => (
  <div className={css.entry}>
    <TapArea onTap={onTap}>
      <span className={css.row}>
        <AccentIconTile icon={icon} tint={tint} size={44} />
        <span className={css.texts}>
          <span className={css.label}>{label}</span>
          {subtitle && <span className={css.subtitle}>{subtitle}</span>}
        </span>
        <ChevronIcon size={20} />
      </span>
    </TapArea>
  </div>
);

const Foot = ({ version }: { version: string }): ReactNode => (
  <footer className={css.foot}>
    <span className={css.product}>Le Marelune</span>
    {version && <span> - v{version}</span>}
  </footer>
);
