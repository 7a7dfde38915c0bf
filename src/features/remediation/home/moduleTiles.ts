/*
 * Holds the table of the module's tiles and turns it into the list for one path. Each row has one
 * icon and one destination but two pairs of title and subtitle, keyed by path, so both paths lead
 * to the same screens under their own words. The order of the rows is the order on the page.
 */
import { BookOpenText, CalendarDays, ChartColumn, ClipboardCheck, TrendingUp, UsersRound } from 'lucide';
import { routes } from '../../../routes';
import type { Destination } from '../../../ui/navigator';
import type { ModuleScreenProps } from '../module/ModulePage';
import type { RemediationPath } from '../module/paths';
import type { Icon } from '../../../ui/icons/AppIcon';

export interface ModuleTile {
  /**
   * `ModuleHome` uses it as the React key, so titles must differ within one path.
   */
  readonly title: string;
  readonly subtitle: string;
  readonly icon: Icon;
  readonly to: Destination<ModuleScreenProps, void>;
  /** What a teacher begins with. */
  readonly main?: boolean;
}

/** What the module offers, in the order of its work. A tile appears once its screen is there. */
const tiles: readonly (Pick<ModuleTile, 'icon' | 'main'> & { readonly to: object } & Readonly<
    Record<RemediationPath, readonly [title: string, subtitle: string]>
  >)[] = [
  {
    soutien_cp: ['Diagnostic des acquisitions', 'Maîtrisé, en cours, à reprendre, non observé'],
    remediation_ce_cm: ['Évaluations ASER', 'Niveau saisi, protocole, historique'],
    icon: ClipboardCheck,
    to: routes.remediationEvaluations,
    main: true,
  },
  {
    soutien_cp: ['Groupes de besoins', "Groupes internes, modifiés par l'enseignant"],
    remediation_ce_cm: ['Groupes', 'Proposition documentée et ajustements'],
    icon: UsersRound,
    to: routes.remediationGroups,
  },
  {
    soutien_cp: ['Programmation et fiches', "Créneaux de l'emploi du temps, unités, fiches"],
    remediation_ce_cm: ['Programmation et fiches', '3 séances + vendredi partagé, fiches'],
    icon: CalendarDays,
    to: routes.remediationProgramming,
  },
  {
    soutien_cp: ['Catalogue des activités', 'Activités et jeux de soutien'],
    remediation_ce_cm: ['Catalogue des activités', 'Démarches de remédiation documentées'],
    icon: BookOpenText,
    to: routes.remediationActivities,
  },
  {
    soutien_cp: ['Suivi individuel', 'Historique et progrès de chaque élève'],
    remediation_ce_cm: ['Suivi individuel', 'Historique et progrès de chaque élève'],
    icon: TrendingUp,
    to: routes.remediationFollowUp,
  },
  {
    soutien_cp: ['Bilans et historiques', 'Répartition, séances réalisées, bilans enregistrés'],
    remediation_ce_cm: ['Bilans et historiques', 'Répartition, séances réalisées, bilans enregistrés'],
    icon: ChartColumn,
    to: routes.remediationReports,
  },
];

/**
 * The computed key picks the pair of texts for the path: the first row gives 'Diagnostic des
 * acquisitions' for `soutien_cp` and 'Évaluations ASER' for `remediation_ce_cm`. The table types
 * `to` as a plain object, so the cast is what gives it its type, and the compiler does not check
 * that a new row's screen takes `ModuleScreenProps`.
 */
export const moduleTiles = (path: RemediationPath): readonly ModuleTile[] =>
  tiles.map(({ [path]: [title, subtitle], icon, to, main }) => ({
    ...{ title, subtitle, icon, main },
    to: to as ModuleTile['to'],
  }));
