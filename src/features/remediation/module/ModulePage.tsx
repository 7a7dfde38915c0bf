import type { ReactNode } from 'react';
import type { ActiveClass } from '../../../core/activeClass';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader, type ScreenHeaderProps } from '../../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { type Loaded } from '../../../ui/states/useLoaded';
import { useClassLabel } from '../../schools';
import type { ModuleClass, ModuleContext } from './moduleContext';
import type { Discipline } from './paths';

/** What every screen of the module is opened with. */
export interface ModuleScreenProps {
  context: ModuleContext;
  discipline: Discipline;
}

interface ModulePageProps<T> {
  title: string;
  /** The class that the screen works for; nothing where it is about all of them. */
  context?: ModuleContext;
  of: Loaded<T>;
  /** In the header. */
  actions?: ReactNode;
  children: (value: T) => ReactNode;
}

/** Names the class, whichever the screen. */
export const ModuleHeader = ({ context, ...head }: ScreenHeaderProps & { context: ModuleClass }) => (
  <ScreenHeader {...head} subtitle={useClassLabel(schoolClassOf(context))} />
);
const schoolClassOf = ({ place, className, level, schoolName, schoolYear }: ModuleClass): ActiveClass => ({
  ...{ schoolId: place.school_id, classId: place.classroom_id, name: className },
  ...{ level, schoolName, schoolYear },
});

/** A screen that shows records of the class, once they are read. */
export const ModulePage = <T,>({ context, of, children, ...head }: ModulePageProps<T>) => (
  <Page header={context ? <ModuleHeader context={context} {...head} /> : <ScreenHeader {...head} />}>
    {of.value === undefined ? <LoadingOrErrorPanel message={of.failure} onRetry={of.retry} /> : children(of.value)}
  </Page>
);
