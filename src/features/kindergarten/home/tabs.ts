/*
 * Describes the tabs of the kindergarten home as data: a key, the texts, an icon and the component
 * that fills the tab. Each component receives the same TabProps, so one can be exchanged or added
 * without a special case for it here.
 */
import { BookOpen, CalendarRange, FilePenLine, FolderOpen, NotebookPen } from 'lucide';
import type { ComponentType } from 'react';
import type { Icon } from '../../../ui/icons/AppIcon';
import { ObservationsTab } from '../observations/ObservationsTab';
import { SessionDistributionScreen } from '../planning/SessionDistributionScreen';
import { SheetPreparationTab } from '../preparing/SheetPreparationTab';
import { ProgrammeTab } from '../reading/ProgrammeTab';
import { SheetsTab } from '../sheets/SheetsTab';
import type { KindergartenReferential } from '../programme/programme';
import type { HomeState, KindergartenHome } from './KindergartenHome';

export interface TabProps {
  readonly home: KindergartenHome;
  /**
   * The programme is required here, so a tab can only be drawn once it is loaded and need not
   * check for it.
   */
  readonly state: HomeState & { readonly programme: KindergartenReferential };
}
interface Tab {
  readonly key: KindergartenTab;
  readonly label: string;
  /** Under the title of the screen. */
  readonly subtitle: string;
  readonly icon: Icon;
  readonly content: ComponentType<TabProps>;
  /** It shows every discipline at once. */
  readonly allDisciplines?: true;
}
/**
 * Routes name a tab by these keys, as in { section: 'GS', tab: 'suivi' }.
 */
export type KindergartenTab = 'programme' | 'preparer' | 'organiser' | 'suivi' | 'mesFiches';

/**
 * The compiler refuses an unknown key in this list, but does not notice a key of KindergartenTab
 * that has no entry.
 */
export const tabs: readonly Tab[] = [
  {
    key: 'programme',
    label: 'Programme',
    subtitle: 'Programme et progressions',
    icon: BookOpen,
    content: ProgrammeTab,
  },
  {
    key: 'preparer',
    label: 'Préparer',
    subtitle: 'Préparer une fiche',
    icon: FilePenLine,
    content: SheetPreparationTab,
  },
  {
    key: 'organiser',
    label: 'Organiser',
    subtitle: 'Ma répartition et mon journal',
    icon: CalendarRange,
    content: SessionDistributionScreen,
  },
  { key: 'suivi', label: 'Suivi', subtitle: 'Observations et bilans', icon: NotebookPen, content: ObservationsTab },
  {
    key: 'mesFiches',
    label: 'Mes fiches',
    subtitle: 'Mes fiches maternelle',
    icon: FolderOpen,
    content: SheetsTab,
    allDisciplines: true,
  },
];
