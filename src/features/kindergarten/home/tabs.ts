import { FolderOpen, NotebookPen } from 'lucide-react';
import type { ComponentType } from 'react';
import type { Icon } from '../../../ui/icons/AppIcon';
import { ObservationsTab } from '../observations/ObservationsTab';
import { SheetsTab } from '../sheets/SheetsTab';
import type { KindergartenProgramme } from '../programme/programme';
import type { HomeState, KindergartenHome } from './KindergartenHome';

export interface TabProps {
  readonly home: KindergartenHome;
  readonly state: HomeState & { readonly programme: KindergartenProgramme };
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
export type KindergartenTab = 'programme' | 'preparer' | 'organiser' | 'suivi' | 'mesFiches';

export const tabs: readonly Tab[] = [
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
