import type { ComponentType } from 'react';
import { AttachedClassesTab } from '../classes/AttachedClassesTab';
import { DirectorDashboardTab } from '../dashboard/DirectorDashboardTab';
import type { Direction } from '../kept/directorState';

export interface DirectorTabProps {
  direction: Direction;
  /** The school's identifier, under which answers are kept. */
  establishment: string;
  /** The state is a copy: nothing may be decided on it. */
  offline: boolean;
  /** Loads the state again after a change; all tabs begin anew. */
  onChanged: () => Promise<void>;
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
];
