import {
  CircleQuestionMark,
  Download,
  FilePlus,
  Files,
  GraduationCap,
  School,
  SlidersHorizontal,
  Sparkles,
  UserRound,
} from 'lucide';
import { routes } from '../../routes';
import type { Icon } from '../../ui/icons/AppIcon';
import type { Destination } from '../../ui/navigator';
import { homeToolTiles } from '../tools';
import type { Findable } from './results';

type Screen = readonly [title: string, keywords: string, icon: Icon, to: Destination<object, unknown>];

const screens: readonly Screen[] = [
  ['Mes classes', 'eleves liste classe effectif', GraduationCap, routes.classes],
  ['Mes fiches', 'fiches preparees historique', Files, routes.mySheets],
  ['Préparer une fiche', 'nouvelle fiche lecon', FilePlus, routes.sheetPreparation],
  ['Espace Directeur', 'directeur rapport mensuel etablissement', School, routes.directorSpace],
  ['Mon profil', 'nom ecole activites', UserRound, routes.profile],
  ['Réglages', 'apparence police taille texte niveau', SlidersHorizontal, routes.settings],
  ['Mises à jour', 'nouvelle version installer', Download, routes.updates],
  ['Nouveautés', 'version 2.0 changements', Sparkles, routes.whatsNew],
  ['Aide', 'aide questions', CircleQuestionMark, routes.help],
];

const leadingTo = (category: string, title: string, icon: Icon, to: Screen[3], keywords = ''): Findable => ({
  category,
  title,
  icon,
  keywords,
  to,
  open: ({ navigator }) => navigator.open(to),
});

/** The application's tools and main screens. */
export const staticEntries: readonly Findable[] = [
  ...homeToolTiles.map(({ label, icon, to }) => leadingTo('Outils', label, icon, to)),
  ...screens.map(([title, keywords, icon, to]) => leadingTo('Écrans', title, icon, to, keywords)),
];
