/*
 * Holds the content of the welcome carousel as plain data, apart from the screen that draws it.
 * The first page is made by a function because it depends on whether a class exists: without one
 * it adds a sentence and a button for creating it. The others are fixed and follow it in the order
 * of the array.
 */
import { CloudDownload, PanelsTopLeft, School, Search, Sparkles } from 'lucide';
import { routes } from '../../../routes';
import type { Tint } from '../../../ui/tints';
import type { Icon } from '../../../ui/icons/AppIcon';
import type { Destination } from '../../../ui/navigator';

/**
 * One page of the carousel; its fields are handed to the drawing component as they are.
 */
export interface WelcomePage {
  /**
   * The component of the drawing itself, not a name to look up, so each icon used has to be
   * imported here.
   */
  readonly icon: Icon;
  /**
   * Used without its dashes: the screen puts them before it to reach the CSS variable, so a
   * variable of that name has to exist.
   */
  readonly tint: Tint;
  /**
   * Also the React key of the page and of its dot, hence different on each page, the first one
   * included.
   */
  readonly title: string;
  readonly text: string;
  /** What the page speaks of, to be tried at once. */
  readonly action?: { readonly label: string; readonly to: Destination<object, unknown> };
}

/** Also seen by who has made her class meanwhile, where its code was long in coming. */
export const firstPage = (hasClass: boolean): WelcomePage => ({
  icon: Sparkles,
  tint: 'miel',
  title: 'Bienvenue dans Le\u00a0Marelune',
  text: `Listes, notes, bulletins, appel, fiches de leçon : tout part de votre classe.${hasClass ? '' : ' Commencez par la créer, puis ajoutez vos élèves.'} Rien ne se perd sans réseau : tout est d'abord gardé sur ce téléphone.`,
  ...(!hasClass && { action: { label: 'Créer ma classe', to: routes.classes } }),
});

/** What there is, behind the first page. */
export const welcomePages: readonly WelcomePage[] = [
  {
    icon: PanelsTopLeft,
    tint: 'vert',
    title: "Votre journée en un coup d'œil",
    text: `Sur l'accueil, la carte « Aujourd'hui » montre les séances du jour (celle en cours est mise en avant), si l'appel est fait et le journal de classe. Un toucher suffit pour ouvrir chacun.`,
  },
  {
    icon: Search,
    tint: 'bleu',
    title: 'Une recherche pour tout trouver',
    text: "La loupe en haut de l'accueil retrouve un outil, un élève de vos classes, un document gardé, une leçon du programme ou une fiche, en tapant quelques lettres. Elle marche même sans connexion.",
    action: { label: 'Essayer la recherche', to: routes.search },
  },
  {
    icon: CloudDownload,
    tint: 'lavande',
    title: 'Des mises à jour presque automatiques',
    text: "Les nouvelles versions se téléchargent à l'avance. Il suffit ensuite de toucher « Mettre à jour ».",
    action: { label: 'Voir les mises à jour', to: routes.updates },
  },
  {
    icon: School,
    tint: 'peche',
    title: "Nouveau pour l'école",
    text: 'Maternelle (PS, MS, GS) ; remédiation PNAPAS en groupes de niveau avec un plan de session modifiable, comme la feuille imprimée ; Cantine et activités extra-scolaires ; Espace Directeur avec le rapport mensuel, même sans connexion.',
    action: { label: "Ouvrir l'Espace Directeur", to: routes.directorSpace },
  },
];
