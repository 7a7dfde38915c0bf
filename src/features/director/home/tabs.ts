import type { ComponentType } from 'react';
import { AttachmentRequestsTab } from '../attachments/AttachmentRequestsTab';
import { AttachedClassesTab } from '../classes/AttachedClassesTab';
import { DirectorDashboardTab } from '../dashboard/DirectorDashboardTab';
import { DirectorDocumentsTab } from '../documents/DirectorDocumentsTab';
import { JournalsToVisaTab } from '../journals/JournalsToVisaTab';
import type { Direction } from '../kept/directorState';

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
}

interface DirectorTab {
  readonly key: string;
  readonly label: (direction: Direction) => string;
  readonly Content: ComponentType<DirectorTabProps>;
}

/** What a director reads, from left to right. */
export const directorTabs: readonly DirectorTab[] = [
  { key: 'tableau', label: () => 'Tableau de bord', Content: DirectorDashboardTab },
  { key: 'classes', label: () => 'Classes', Content: AttachedClassesTab },
  {
    key: 'journaux',
    label: ({ journaux_a_viser: count }) => (Number(count) > 0 ? `Journaux (${count})` : 'Journaux'),
    Content: JournalsToVisaTab,
  },
  { key: 'enseignants', label: () => 'Enseignants', Content: AttachmentRequestsTab },
  { key: 'documents', label: () => 'Documents', Content: DirectorDocumentsTab },
];
