/*
 * Lists the day-by-day tools of a class according to its level. A row that does not fit the level
 * comes out as `false`, and `present` has to drop it before the list is used. All but one row get
 * their `open` from `leadingTo`; the row of subjects and totals has its own, because it must wait
 * for its screen and then read the classes again. The builders `evaluationResults` and `epsGroups`
 * are shared with the documents, so a change to one shows in both places.
 */
import {
  Baby,
  BookOpenCheck,
  CalendarCheck,
  ChartColumn,
  ClipboardCheck,
  Dumbbell,
  FolderOpen,
  NotebookPen,
  Puzzle,
  SquarePen,
  Trophy,
} from 'lucide';
import { hasOwnTotals } from '../../../core/evaluations';
import { classLevelOf, isKindergartenLevel, isPreparatoryLevel, isPrimaryLevel, ofLevel } from '../../../core/levels';
import { routes } from '../../../routes';
import { classHub, type ClassEntry } from '../../schools';
import { leadingTo, type ClassShortcut } from './classShortcuts';

/**
 * Bare routes, with neither title nor class. `classTools` offers some of them, such as
 * `marksEntry`, only at a primary level, so being in this list does not mean that a route fits a
 * given class.
 */
export const mostUsedTools = [
  routes.marksEntry,
  routes.evaluationResults,
  routes.attendanceRegister,
  routes.monthlyResults,
  routes.myPupils,
  routes.classStatistics,
];

/** What is done with a class, day by day: the tab « Outils », in its order. */
export function classTools(entry: ClassEntry): readonly (ClassShortcut | false)[] {
  const level = classLevelOf(entry.record);
  // Must be a real boolean, since `present` drops `false` and nothing else.
  const primary = isPrimaryLevel(level);
  return [
    isKindergartenLevel(level) && {
      title: 'Maternelle : activités et suivi',
      line: 'Programmes, fiches, organisation et observations qualitatives',
      icon: Baby,
      main: true,
      ...leadingTo(routes.kindergarten, entry),
    },
    primary && {
      ...(isPreparatoryLevel(level)
        ? { title: 'Soutien PNAPAS', line: 'Diagnostic, groupes de besoins, activités et fiches' }
        : { title: 'Remédiation PNAPAS', line: 'Évaluations ASER, groupes, programmation et fiches' }),
      keywords: 'soutien remediation',
      icon: Puzzle,
      main: true,
      ...leadingTo(routes.remediation, entry),
    },
    primary && {
      title: 'Saisie des notes',
      line: 'Toute la classe, par matière ou par élève',
      keywords: 'saisir entrer cahier',
      icon: SquarePen,
      main: true,
      ...leadingTo(routes.marksEntry, entry),
    },
    primary && {
      title: 'Notes et relevés',
      line: 'Saisie des notes, moyennes et relevés',
      icon: NotebookPen,
      ...leadingTo(routes.myPupils, entry),
    },
    primary && evaluationResults(entry),
    primary && {
      title: 'Composition mensuelle',
      line: 'Notes du mois, moyennes, rangs et observations',
      icon: CalendarCheck,
      ...leadingTo(routes.monthlyResults, entry),
    },
    primary && {
      title: 'Matières et barèmes',
      line: hasOwnTotals(entry.record.baremes_personnalises)
        ? 'Réglage propre à cette classe'
        : `Matières ${ofLevel(level)} · ajouter, retirer, changer un total`,
      icon: BookOpenCheck,
      // Leaving the screen without a truthy result ends here, with no reread and no message. After
      // a save the classes are read again first, because the line of this row depends on the
      // record's own totals; if that fails, the message is not shown.
      async open(app) {
        const { schoolId, record } = entry;
        if (!(await app.navigator.open(routes.subjectTotals, { schoolId, schoolClass: record }))) return;
        await app.service(classHub).reread();
        app.navigator.showTimedMessage('Matières et barèmes enregistrés.');
      },
    },
    {
      title: "Registre d'appel",
      line: 'Absences du mois, assiduité, élèves à surveiller',
      icon: ClipboardCheck,
      main: true,
      ...leadingTo(routes.attendanceRegister, entry),
    },
    {
      title: 'Statistiques de la classe',
      line: 'Moyenne générale, évolution',
      icon: ChartColumn,
      ...leadingTo(routes.classStatistics, entry),
    },
    epsGroups(entry),
    {
      title: 'Voir les fiches de cette classe',
      line: level ? `Fiches du niveau ${level}` : 'Toutes vos fiches',
      icon: FolderOpen,
      ...leadingTo(routes.mySheets, entry),
    },
  ];
}

/** Stands among the documents too, as the next one. */
export const evaluationResults = (entry: ClassEntry): ClassShortcut => ({
  title: 'Résultats des compositions',
  line: 'Moyennes et rangs, export, envoi aux parents',
  icon: Trophy,
  main: true,
  ...leadingTo(routes.evaluationResults, entry),
});
/**
 * Offered at every level, among the tools and the documents alike. The shared title lets
 * `classOffers` count it once.
 */
export const epsGroups = (entry: ClassEntry): ClassShortcut => ({
  title: "Groupes d'EPS",
  line: 'Groupes, capitaines, équipes · export PDF / Word',
  icon: Dumbbell,
  main: true,
  ...leadingTo(routes.epsGroups, entry),
});
