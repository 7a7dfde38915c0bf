/*
 * Holds the table of screens that can be reached from everywhere, each with its title, icon, route
 * and search words. The entries are split into teaching tools and the app's other screens, and
 * both groups are built by the same small function, so they have the same shape. Whoever shows an
 * entry can pass it to titleWithLevel, which adds the level where there is one: the poems become
 * "Banque de poèmes (CM1)". The table only describes destinations and opens none itself.
 */
import {
  ArrowLeftRight,
  Bell,
  BookA,
  BookOpen,
  BookOpenText,
  Calculator,
  CalendarDays,
  CalendarRange,
  CaseSensitive,
  CircleQuestionMark,
  ClipboardCheck,
  Download,
  FileChartColumn,
  FilePlus,
  Files,
  FileStack,
  FlaskConical,
  FolderOpen,
  Gift,
  GraduationCap,
  IdCard,
  Info,
  Lightbulb,
  Link,
  ListTodo,
  MessageCircle,
  NotebookPen,
  PencilLine,
  PencilRuler,
  RefreshCw,
  School,
  ScrollText,
  Settings,
  ShieldCheck,
  Smartphone,
  Sparkles,
  Trash2,
  Type,
  UserRound,
  Users,
  Utensils,
} from 'lucide';
import type { Level } from '../../core/levels';
import { routes } from '../../routes';
import type { Icon } from '../../ui/icons/AppIcon';
import type { Destination } from '../../ui/navigator';

/** A screen that can be opened from everywhere. */
export interface Place {
  /** As it stands on the screen itself. */
  readonly title: string;
  /**
   * The icon component itself, not an element made from it, so whoever shows the place chooses the
   * size.
   */
  readonly icon: Icon;
  /**
   * The wide type arguments let routes of different kinds stand in one table.
   */
  readonly to: Destination<object, unknown>;
  /** What it is also searched by. */
  readonly keywords?: string;
  /** The one level that it is made for. */
  readonly only?: Level;
}

/**
 * Sets the keywords to an empty text where none are given, although the type lets them be absent.
 * It takes no level: an entry made for one level spreads the result and adds "only", as the poems
 * and the supervised study do. Keywords are written in lower case, without accents and with a
 * space for an apostrophe, as in "code de l ecole"; new ones should keep that form.
 */
const place = (title: string, icon: Icon, to: Place['to'], keywords = ''): Place => ({ title, icon, to, keywords });

/** Who teaches another level sees it before the touch. The title itself stays short: the home screen lays its columns out by it. */
export const titleWithLevel = ({ title, only }: Pick<Place, 'title' | 'only'>): string =>
  only ? `${title} (${only})` : title;

/** Tiles, menus and the search take their names from here: one tool has one name, and each of them is found. */
export const tools = {
  timetable: place('Emploi du temps', CalendarDays, routes.timetable),
  programme: place('Programme de cours', FileChartColumn, routes.programme),
  dictionary: place('Dictionnaire', BookA, routes.dictionary),
  converter: place('Conversions', ArrowLeftRight, routes.unitConverter, 'convertisseur mesures'),
  conjugation: place('Conjugueur', CaseSensitive, routes.conjugation, 'verbes conjugaison'),
  distribution: place('Répartition mensuelle', FileStack, routes.monthlyDistribution),
  subjects: place('Proposition de sujet', PencilRuler, routes.subjectProposals, 'sujets composition evaluation'),
  diagrams: place('Schémas et cartes', FlaskConical, routes.scienceDiagrams, 'sciences croquis'),
  dictations: place('Textes de dictée', PencilLine, routes.dictations, 'banque dictees'),
  poems: { ...place('Banque de poèmes', BookOpenText, routes.poems, 'recitation'), only: 'CM1' },
  tips: place('Bon à savoir', Lightbulb, routes.tips, 'tutoriels astuces'),
  exercises: place('Exercices', ListTodo, routes.exerciseBank, 'banque'),
  study: { ...place('Études surveillées', NotebookPen, routes.supervisedStudy), only: 'CM2' },
  documents: place('Mes documents', Files, routes.myDocuments, 'pdf word'),
  register: place(
    "Registre d'appel",
    ClipboardCheck,
    routes.attendanceRegister,
    'cahier appel du jour absents absences presences',
  ),
  journal: place('Journal de classe', ScrollText, routes.classJournal, 'cahier'),
  training: place('Formation continue', GraduationCap, routes.training, 'cours medailles premiers secours'),
  calendar: place('Calendrier scolaire', CalendarRange, routes.schoolCalendar, 'conges vacances trimestres'),
  calculator: place('Calculatrice', Calculator, routes.calculator),
  canteen: place('Cantine', Utensils, routes.canteen, 'repas rationnaires'),
} satisfies Readonly<Record<string, Place>>;

/**
 * The satisfies clause checks every entry as a Place yet keeps the exact keys, so a misspelt name
 * such as screens.setings fails to compile; a plain Record annotation would accept it. The
 * classes, the sheets and the settings are also tabs of the bottom bar, which writes its own
 * labels: a title changed here must be changed there as well. Titles hold accents and capitals as
 * they are displayed, while the search words beside them do not.
 */
export const screens = {
  classes: place('Mes classes', Users, routes.classes, 'eleves liste classe effectif'),
  sheets: place('Mes fiches', FolderOpen, routes.mySheets, 'fiches preparees historique'),
  preparation: place(
    'Préparer une fiche',
    FilePlus,
    routes.sheetPreparation,
    'nouvelle fiche lecon cahier preparation',
  ),
  direction: place('Espace Directeur', School, routes.directorSpace, 'directeur rapport mensuel etablissement'),
  attachments: place('Rattacher ma classe', Link, routes.attachments, 'direction directeur code de l ecole ma fiche'),
  personnel: place('Ma fiche du personnel', IdCard, routes.personnelSheet),
  profile: place('Mon profil', UserRound, routes.profile, 'nom ecole activites'),
  settings: place(
    'Réglages',
    Settings,
    routes.settings,
    'parametres apparence police taille du texte niveau sauvegarde exporter',
  ),
  updates: place('Mises à jour', Download, routes.updates, 'nouvelle version installer'),
  whatsNew: place('Nouveautés', Sparkles, routes.whatsNew, 'version 2.0 changements'),
  help: place('Aide', CircleQuestionMark, routes.help, 'assistance questions'),
  appearance: place('Apparence', Type, routes.appearance, 'police taille du texte theme sombre'),
  notifications: place('Notifications', Bell, routes.notifications, 'messages alertes'),
  synchronisation: place('Synchronisation', RefreshCw, routes.synchronisation, 'envoi reseau attente'),
  trash: place('Corbeille', Trash2, routes.trash, 'supprime restaurer'),
  devices: place(
    'Mes appareils',
    Smartphone,
    routes.accountDevices,
    'compte telephone code rejoindre changer sauvegarde',
  ),
  conditions: place('Protection des données scolaires', ShieldCheck, routes.conditions, 'conditions confidentialite'),
  sponsor: place('Parrainage & Récompenses', Gift, routes.sponsorSpace, 'inviter collegues'),
  sources: place('Base pédagogique', BookOpen, routes.pedagogicalSources, 'guides manuels'),
  support: place('Écrire au service client', MessageCircle, routes.support, 'nous contacter assistance'),
  about: place('À propos', Info, routes.about, 'version'),
} satisfies Readonly<Record<string, Place>>;
