import type { ReactNode } from 'react';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { type Loaded } from '../../../ui/states/useLoaded';
import type { ModuleContext } from './moduleContext';
import type { Discipline } from './paths';

/** What every screen of the module is opened with. */
export interface ModuleScreenProps {
  context: ModuleContext;
  discipline: Discipline;
}

interface ModulePageProps<T> {
  title: string;
  of: Loaded<T>;
  /** In the header. */
  actions?: ReactNode;
  children: (value: T) => ReactNode;
}

/** A screen that shows records of the class, once they are read. */
export const ModulePage = <T,>({ title, of, actions, children }: ModulePageProps<T>) => (
  <Page header={<ScreenHeader title={title} actions={actions} />}>
    {of.value === undefined ? <LoadingOrErrorPanel message={of.failure} onRetry={of.retry} /> : children(of.value)}
  </Page>
);
