import { Menu, Search } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { isPrimaryLevel } from '../../../core/levels';
import { routes } from '../../../routes';
import { IconButton } from '../../../ui/IconButton';
import { Page } from '../../../ui/pages/Page';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { openMainMenu } from '../../mainScreens';
import { activeClass, NoActiveClass } from '../../schools';
import { LessonChooser } from './LessonChooser';

/** Corrected exercises for one lesson of the active class's programme. */
export default function ExerciseBankScreen() {
  const app = useApp();
  const [level] = useState(() => app.service(activeClass).activeClassNotifier.value?.level);
  const refusal =
    level &&
    `Les exercices concernent le CP1 au CM2. Votre classe active (${level}) n'en a pas. Pour une autre classe, changez votre classe active.`;
  return (
    <Page
      header={
        <PageHeader
          showBack
          title="Exercices"
          actions={
            <>
              <IconButton icon={Search} label="Rechercher" onTap={() => void app.navigator.open(routes.search)} />
              <IconButton icon={Menu} label="Menu" onTap={() => openMainMenu(app)} />
            </>
          }
        />
      }
    >
      {isPrimaryLevel(level) ? <LessonChooser level={level} /> : <NoActiveClass message={refusal} />}
    </Page>
  );
}
