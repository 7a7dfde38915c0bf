import {
  ArrowLeftRight,
  BookA,
  BookOpenText,
  CalendarDays,
  CaseSensitive,
  ClipboardCheck,
  FileChartColumn,
  Files,
  FileStack,
  FlaskConical,
  GraduationCap,
  Lightbulb,
  NotebookPen,
  PencilLine,
  PencilRuler,
  ScrollText,
  UsersRound,
} from 'lucide';
import { routes } from '../../routes';
import type { Icon } from '../../ui/icons/AppIcon';
import type { Destination } from '../../ui/navigator';

export interface HomeTool {
  /** Names the tool wherever a choice of tools is kept. */
  readonly label: string;
  readonly icon: Icon;
  readonly to: Destination<object, unknown>;
}

/** All tools that the application will have, in their order. */
export const homeToolTiles: readonly HomeTool[] = [
  { label: 'Emploi du temps', icon: CalendarDays, to: routes.timetable },
  { label: 'Programme', icon: FileChartColumn, to: routes.programme },
  { label: 'Dictionnaire', icon: BookA, to: routes.dictionary },
  { label: 'Conversions', icon: ArrowLeftRight, to: routes.unitConverter },
  { label: 'Conjugueur', icon: CaseSensitive, to: routes.conjugation },
  { label: 'Répartition mensuelle', icon: FileStack, to: routes.monthlyDistribution },
  { label: 'Proposition de sujets', icon: PencilRuler, to: routes.subjectProposals },
  { label: 'Schéma de sciences', icon: FlaskConical, to: routes.scienceDiagrams },
  { label: 'Textes de dictée', icon: PencilLine, to: routes.dictations },
  { label: 'Banque de poèmes', icon: BookOpenText, to: routes.poems },
  { label: 'Bon à savoir', icon: Lightbulb, to: routes.tips },
  { label: 'Exercices', icon: ClipboardCheck, to: routes.exerciseBank },
  { label: 'Études surveillées', icon: NotebookPen, to: routes.supervisedStudy },
  { label: 'Mes documents', icon: Files, to: routes.myDocuments },
  { label: "Registre d'appel", icon: UsersRound, to: routes.attendanceRegister },
  { label: 'Journal de classe', icon: ScrollText, to: routes.classJournal },
  { label: 'Formation continue', icon: GraduationCap, to: routes.training },
];
