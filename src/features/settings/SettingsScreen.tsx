/*
 * Draws the settings page: a card for the school in use, then titled sections whose rows mostly
 * open another route. School and class are chosen on the spot instead, in sheets from choosers.
 * Those calls hand nothing back here: the choice reaches the card and the rows through notifiers,
 * which redraw them. The state of the school list decides whether the school can be tapped and
 * whether the retry button stands below the first section. The export also starts here, and it is
 * given this screen's route to report on.
 */
import {
  BookOpen,
  Building,
  Download,
  Gift,
  GraduationCap,
  Info,
  MessageCircle,
  Palette,
  RefreshCw,
  ShieldCheck,
  Smartphone,
  Sparkles,
} from 'lucide';
import { useApp } from '../../app';
import { activeClassLabel } from '../../core/activeClass';
import { publisher } from '../../core/publisher';
import { routes } from '../../routes';
import { HubRow } from '../../ui/cards/HubRow';
import { BigButton } from '../../ui/BigButton';
import { SchoolSpaceCard } from '../../ui/cards/SchoolSpaceCard';
import { useNotifier, useRoute } from '../../ui/navigator';
import { DrawnNext } from '../../ui/pages/DrawnNext';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { ScreenHelpButton } from '../help';
import { BottomTabBar } from '../mainScreens';
import { activeClass } from '../schools';
import { AccountRow } from './AccountRow';
import { chooseClass, chooseSchool } from './choosers';
import { exportMyData } from './exportMyData';
import { NotificationsRow } from './NotificationsRow';
import { Section } from './Section';
import { UpdatesRow } from './UpdatesRow';
import { useSchoolSpace } from './useSchoolSpace';

/** « Réglages »: what a teacher can choose, and where the rest is found. */
export default function SettingsScreen() {
  const app = useApp();
  // The route of this very screen. exportMyData shows its progress on it, and later uses its id to
  // tell whether the teacher is still here.
  const screen = useRoute();
  const { navigator } = app;
  // Called once, so that the card, the row, the retry button and the page's refresh share one
  // status. With a school « EPP Plateau » and the year 2026-2027, the card takes title and year
  // apart, while the row takes `line`, « EPP Plateau · 2026-2027 ».
  const school = useSchoolSpace();
  const classes = app.service(activeClass);
  // Without an active class the card falls back on lastLevel(), while the row says « Aucune classe
  // active ». In the row's subtitle, filter(Boolean) drops an empty school name, so that no
  // separator is left hanging.
  const active = useNotifier(classes.activeClassNotifier);
  // While the status is loading or failed, the phone holds no school, and the sheet would wrongly
  // say that none is registered; so there is nothing to tap. A ready status with no school does
  // open it, and the sheet then offers to add one.
  const openSchools = school.status === 'ready' ? () => chooseSchool(app) : undefined;
  return (
    <Page
      header={<Header />}
      footer={<BottomTabBar current="reglages" />}
      background="var(--page)"
      onRefresh={school.load}
    >
      <SchoolSpaceCard
        title={school.title}
        year={school.year}
        levelText={active?.level ?? classes.lastLevel()}
        onTap={openSchools}
      />
      <Section title="Espace pédagogique">
        <HubRow icon={Building} tint="bleu" title="Établissement actif" subtitle={school.line} onTap={openSchools} />
        <HubRow
          icon={GraduationCap}
          tint="vert"
          title="Classe active"
          subtitle={
            active ? [activeClassLabel(active), active.schoolName].filter(Boolean).join(' · ') : 'Aucune classe active'
          }
          onTap={() => chooseClass(app)}
        />

        <HubRow
          icon={BookOpen}
          tint="miel"
          title="Base pédagogique"
          subtitle="Guides, programmes et manuels"
          onTap={() => navigator.open(routes.pedagogicalSources)}
        />
      </Section>
      {school.status === 'failed' && <BigButton secondary icon={RefreshCw} label="Réessayer" onTap={school.load} />}
      <Section title="Préférences">
        <HubRow
          icon={Palette}
          tint="lavande"
          title="Apparence"
          subtitle="Taille du texte, thème et police"
          onTap={() => navigator.open(routes.appearance)}
        />
        <NotificationsRow />
      </Section>

      <DrawnNext>
        <Section title="Parrainage">
          <HubRow
            icon={Gift}
            tint="peche"
            title="Parrainage & Récompenses"
            subtitle="Invitez vos collègues avec votre code"
            onTap={() => navigator.open(routes.sponsorSpace)}
          />
        </Section>

        <Section title="Données">
          <HubRow
            icon={Download}
            tint="vert"
            title="Exporter mes données"
            subtitle="Liste de vos écoles, classes et élèves"
            onTap={() => exportMyData(app, screen)}
          />
          <HubRow
            icon={ShieldCheck}
            tint="bleu"
            title="Protection des données scolaires"
            subtitle="Relire les conditions acceptées"
            onTap={() => navigator.open(routes.conditions)}
          />
          <HubRow
            icon={Smartphone}
            tint="lavande"
            title="Mes appareils"
            subtitle="Votre compte sur un autre téléphone"
            onTap={() => navigator.open(routes.accountDevices)}
          />
          <AccountRow />
        </Section>
        <Section title="Application">
          <UpdatesRow />
          <HubRow
            icon={Sparkles}
            tint="lavande"
            title="Nouveautés"
            subtitle="Ce que cette version apporte"
            onTap={() => navigator.open(routes.whatsNew)}
          />
        </Section>
        <Section title="Assistance">
          <HubRow
            icon={MessageCircle}
            tint="peche"
            title="Nous contacter"
            subtitle={`Par e-mail : ${publisher.email.replace('@', '@\u200B')}`}
            onTap={() => navigator.open(routes.support, question)}
          />

          <HubRow
            icon={Info}
            tint="lavande"
            title="À propos"
            subtitle={`Informations sur l'application · version ${app.platform.device.version.name}`}
            onTap={() => navigator.open(routes.about)}
          />
        </Section>
      </DrawnNext>
    </Page>
  );
}

/**
 * Declared outside the screen, so that it stays the same component from one render to the next. It
 * reads `help`, declared further down, only when it renders, and by then the whole module has run.
 */
const Header = () => (
  <PageHeader
    title="Réglages"
    subtitle="Personnalisez votre application."
    illustration="illus_reglages.png"
    actions={<ScreenHelpButton title="Réglages" steps={help} />}
  />
);

/**
 * Goes to the support route as its argument when « Nous contacter » is tapped. That row shows the
 * address with a zero-width space after the @, where a narrow line may break; the character is for
 * display only and must not get into an address that is used.
 */
const question = { category: 'AIDE', message: "Bonjour, j'ai une question sur Le Marelune." };
/**
 * These texts quote the titles of the card and the rows, and the last one describes what
 * exportMyData writes. Whoever renames a row or changes the export must change them too.
 */
const help = [
  "« Mon espace scolaire » et « Établissement actif » : l'école dont le nom apparaît dans vos fiches. Touchez pour en changer.",
  '« Classe active » : la classe dont le niveau est affiché dans votre espace pédagogique.',
  '« Apparence » règle la taille du texte, le thème (clair ou sombre) et la police.',
  '« Exporter mes données » crée un fichier avec la liste de vos écoles, classes et élèves, sans les notes. Aucun écran ne le relit.',
];
