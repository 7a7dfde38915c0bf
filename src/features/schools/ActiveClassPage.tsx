import { useState, type ReactNode } from 'react';
import { useApp } from '../../app';
import type { ForClass } from '../../core/activeClass';
import { useNotifier } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { activeClass } from './activeClass';
import { NoActiveClass } from './ActiveClassParts';
import type { ClassEntry } from './classEntries';
import { classHub } from './classHub';
import { useClassEntry } from './useClassEntry';

interface ActiveClassPageProps extends ForClass {
  /** Of the page that stands in while there is no class to show. */
  title: string;
  children: (entry: ClassEntry) => ReactNode;
}
/** A screen about the pupils of a class: the one given, else the active one. It stays with the class that it opened on. */
export function ActiveClassPage({ schoolClass, title, children }: ActiveClassPageProps) {
  const app = useApp();
  const active = useNotifier(app.service(activeClass).activeClassNotifier);
  const [opened, setOpened] = useState<string>();
  const { entry, failure } = useClassEntry(opened ?? schoolClass?.classId ?? active?.classId ?? '');
  if (entry && !opened) setOpened(entry.record.classroom_id);
  if (entry) return children(entry);
  return (
    <Page header={<ScreenHeader title={title} />}>
      {(schoolClass ?? active) ? (
        <LoadingOrErrorPanel message={failure} onRetry={() => void app.service(classHub).load()} />
      ) : (
        <NoActiveClass />
      )}
    </Page>
  );
}
