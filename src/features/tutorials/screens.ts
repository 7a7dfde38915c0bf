/*
 * Translates route objects into the screen names that tutorials carry in `ecrans`. The tutorial
 * service uses it to note which of those screens the teacher has opened, so a name must match the
 * catalogue letter for letter.
 */
import { routes } from '../../routes';

/** The names by which the catalogue calls the screens that a tutorial presents. */
const screens = new Map<object, string>([
  [routes.classes, 'MesClassesScreen'],
  [routes.pupilForm, 'FormulaireEleveScreen'],
  [routes.attendanceRegister, 'RegistreAppelScreen'],
  [routes.sheetPreparation, 'PreparationScreen'],
  [routes.programme, 'ProgrammeScreen'],
  [routes.marksEntry, 'SaisieNotesClasseScreen'],
  [routes.mySheets, 'MesFichesScreen'],
  [routes.search, 'RechercheScreen'],
  [routes.classJournal, 'JournalClasseScreen'],
  [routes.timetable, 'EmploiDuTempsScreen'],
  [routes.evaluationResults, 'ResultatsScreen'],
  [routes.tools, '_TousLesOutilsScreen'],
  [routes.monthlyDistribution, 'RepartitionScreen'],
  [routes.subjectProposals, 'PropositionSujetScreen'],
  [routes.myDocuments, 'MesDocumentsScreen'],
  [routes.dictations, 'TextesDicteeScreen'],
  [routes.dictionary, 'DictionnaireScreen'],
  [routes.canteen, 'CantineScreen'],
  [routes.training, 'FormationScreen'],
]);

/**
 * Looks up by identity: it takes the very object from `routes`, not an equal one. Routes outside
 * the map give undefined.
 */
export const screenName = (page: object | undefined): string | undefined => page && screens.get(page);
