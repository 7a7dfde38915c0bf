import type { ComponentType } from 'react';
import { AttachmentRequestsScreen } from '../attachments/AttachmentRequestsScreen';
import { AttachedClassesTab } from '../classes/AttachedClassesTab';
import { DirectorDashboardTab } from '../dashboard/DirectorDashboardTab';
import { DirectorExportsScreen } from '../documents/DirectorExportsScreen';
import { JournalsToVisaScreen } from '../journals/JournalsToVisaScreen';
import type { Direction } from '../../direction';

export interface DirectorTabProps {
  direction: Direction;
  /** The school's identifier, under which answers are kept. */
  establishment: string;
  /** The state is a copy: nothing may be decided on it. */
  offline: boolean;
  /** Loads the state again after a decision that other tabs show as well: they begin anew. */
  onChanged: () => Promise<void>;
  /** The same where only counts of the state have changed: what is open stays as it is. */
  onCounted: () => Promise<void>;
  /** Opens another tab, by its key. */
  onTab: (key: string) => void;
}

interface DirectorTab {
  readonly key: string;
  readonly label: (direction: Direction) => string;
  readonly Content: ComponentType<DirectorTabProps>;
}

const withCount = (label: string, count = 0) => (count > 0 ? `${label} (${count})` : label);

/** What a director reads, from left to right. */
export const directorTabs: readonly DirectorTab[] = [
  { key: 'tableau', label: () => 'Tableau de bord', Content: DirectorDashboardTab },
  { key: 'classes', label: () => 'Classes', Content: AttachedClassesTab },
  {
    key: 'journaux',
    label: ({ journaux_a_viser: count }) => withCount('Journaux', count),
    Content: JournalsToVisaScreen,
  },
  {
    key: 'enseignants',
    label: ({ demandes_rattachement: count }) => withCount('Enseignants', count),
    Content: AttachmentRequestsScreen,
  },
  { key: 'documents', label: () => 'Documents', Content: DirectorExportsScreen },
];
