import {
  ArrowLeftRight,
  BookA,
  BookMarked,
  BookOpenText,
  Calculator,
  CalendarDays,
  CalendarRange,
  CaseSensitive,
  FileChartColumn,
  FileStack,
  FlaskConical,
  Lightbulb,
  PenLine,
  Settings,
} from 'lucide';
import { routes } from '../../../routes';
import type { Icon } from '../../../ui/icons/AppIcon';
import type { Destination } from '../../../ui/navigator';

export interface MenuSectionEntry {
  readonly icon: Icon;
  readonly title: string;
  readonly subtitle: string;
  readonly to: Destination<object, unknown>;
}

export type MenuSection = 'planification' | 'outils' | 'parametres';

/** Lists of tools that the main menu opens as screens. */
export const menuSections: Record<MenuSection, { title: string; entries: readonly MenuSectionEntry[] }> = {
  planification: {
    title: 'Planification',
    entries: [
      {
        icon: CalendarRange,
        title: 'Calendrier scolaire',
        subtitle: 'Compositions, examens blancs et congés',
        to: routes.schoolCalendar,
      },
      {
        icon: CalendarDays,
        title: 'Emploi du temps',
        subtitle: 'Grille officielle, modifiable',
        to: routes.timetable,
      },
      {
        icon: FileStack,
        title: 'Répartition mensuelle',
        subtitle: 'Programme du mois en PDF ou Word',
        to: routes.monthlyDistribution,
      },
      { icon: FileChartColumn, title: 'Programme', subtitle: 'Programme officiel par niveau', to: routes.programme },
      {
        icon: BookMarked,
        title: 'Journal de classe',
        subtitle: 'Cahier journal de la semaine',
        to: routes.classJournal,
      },
    ],
  },
  outils: {
    title: 'Boîte à outils',
    entries: [
      { icon: BookA, title: 'Dictionnaire', subtitle: 'Définitions hors ligne', to: routes.dictionary },
      {
        icon: CaseSensitive,
        title: 'Conjugueur',
        subtitle: 'Verbes français, tous les temps',
        to: routes.conjugation,
      },
      { icon: Calculator, title: 'Calculatrice', subtitle: 'Calculs rapides', to: routes.calculator },
      {
        icon: ArrowLeftRight,
        title: 'Conversions',
        subtitle: 'Longueurs, masses, capacités…',
        to: routes.unitConverter,
      },
      {
        icon: FlaskConical,
        title: 'Schémas de sciences',
        subtitle: 'Croquis, schémas et cartes',
        to: routes.scienceDiagrams,
      },
      {
        icon: Lightbulb,
        title: 'Proposition de sujet',
        subtitle: 'Évaluations et compositions',
        to: routes.subjectProposals,
      },
      {
        icon: PenLine,
        title: 'Textes de dictée',
        subtitle: 'Textes du CM1 et du CM2, modifiables',
        to: routes.dictations,
      },
      {
        icon: BookOpenText,
        title: 'Banque de poèmes',
        subtitle: 'Poèmes du CM1, trois au choix par créneau',
        to: routes.poems,
      },
    ],
  },
  parametres: {
    title: 'Paramètres',
    entries: [{ icon: Settings, title: 'Réglages', subtitle: 'Niveau actif, apparence, école', to: routes.settings }],
  },
};
