/*
 * Builds the rows of tools for one class from its record. Each row is decided by the level and is
 * either a shortcut or `false`, which `present` later removes, so the order written here is the
 * order shown. Screens that work for the active class open through `leadingTo`; the others are
 * handed the class in the form their route takes.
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
import { classLevelOf, isKindergartenLevel, isPreparatoryLevel, isPrimaryLevel } from '../../../core/levels';
import { routes } from '../../../routes';
import { activeClassOf, classHub, type ClassEntry } from '../../schools';
import { leadingTo, type ClassShortcut } from './classShortcuts';

/**
 * Each of these is also the destination of a row in `classTools`, but the list takes no account of
 * the level: four of the six have a row only in a primary class.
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
  // Worked out once for the conditions and the texts; the last row also provides for a class
  // without a level.
  const level = classLevelOf(entry.record);
  const primary = isPrimaryLevel(level);
  return [
    isKindergartenLevel(level) && {
      title: 'Maternelle : activités et suivi',
      line: 'Programmes, fiches, organisation et observations qualitatives',
      icon: Baby,
      main: true,
      ...leadingTo(routes.kindergarten),
    },
    primary && {
      ...(isPreparatoryLevel(level)
        ? { title: 'Soutien PNAPAS', line: 'Diagnostic, groupes de besoins, activités et fiches' }
        : { title: 'Remédiation PNAPAS', line: 'Évaluations ASER, groupes, programmation et fiches' }),
      icon: Puzzle,
      main: true,
      ...leadingTo(routes.remediation),
    },
    primary && {
      title: 'Saisie des notes',
      line: 'Toute la classe, par matière ou par élève',
      icon: SquarePen,
      main: true,
      // Opened with the class itself, so this row has no `to`, unlike those made by `leadingTo`.
      open: (app) => app.navigator.open(routes.marksEntry, { schoolClass: activeClassOf(entry) }),
    },
    primary && {
      title: 'Notes et relevés',
      line: 'Saisie des notes, moyennes et relevés',
      icon: NotebookPen,
      // This route takes the identifier alone, not the class.
      open: (app) => app.navigator.open(routes.myPupils, { classId: entry.record.classroom_id }),
    },
    primary && evaluationResults(entry),
    primary && {
      title: 'Composition mensuelle',
      line: 'Notes du mois, moyennes, rangs et observations',
      icon: CalendarCheck,
      open: (app) => app.navigator.open(routes.monthlyResults, { schoolClass: activeClassOf(entry) }),
    },
    primary && {
      title: 'Matières et barèmes',
      line: hasOwnTotals(entry.record.baremes_personnalises)
        ? 'Réglage propre à cette classe'
        : `Matières du ${level} · ajouter, retirer, changer un total`,
      icon: BookOpenCheck,
      // The only row that goes on after its screen closes. A falsy answer ends it without
      // rereading or message. Otherwise the hub is reread first, since the line of this row
      // depends on `baremes_personnalises`: with totals of its own a class reads `Réglage propre à
      // cette classe`, without them a CM1 reads `Matières du CM1 · …`.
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
      ...leadingTo(routes.attendanceRegister),
    },
    {
      title: 'Statistiques de la classe',
      line: 'Moyenne générale, évolution',
      icon: ChartColumn,
      // Here the class is the argument itself, not a field of an object as for the marks.
      open: (app) => app.navigator.open(routes.classStatistics, activeClassOf(entry)),
    },
    epsGroups,
    {
      title: 'Voir les fiches de cette classe',
      line: level ? `Fiches du niveau ${level}` : 'Toutes vos fiches',
      icon: FolderOpen,
      ...leadingTo(routes.mySheets),
    },
  ];
}

/** Stands among the documents too, as the next one. */
export const evaluationResults = (entry: ClassEntry): ClassShortcut => ({
  title: 'Résultats des compositions',
  line: 'Moyennes et rangs, export, envoi aux parents',
  icon: Trophy,
  main: true,
  // The class is worked out at the tap, from the entry the row was built with.
  open: (app) => app.navigator.open(routes.evaluationResults, { schoolClass: activeClassOf(entry) }),
});
/**
 * A constant, because neither its texts nor its destination depend on the entry.
 */
export const epsGroups: ClassShortcut = {
  title: "Groupes d'EPS",
  line: 'Groupes, capitaines, équipes · export PDF / Word',
  icon: Dumbbell,
  main: true,
  ...leadingTo(routes.epsGroups),
};
