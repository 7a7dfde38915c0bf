import { Menu, Search } from 'lucide';
import { useApp } from '../../../app';
import type { ForClass } from '../../../core/activeClass';
import { isPrimaryLevel } from '../../../core/levels';
import { routes } from '../../../routes';
import { IconButton } from '../../../ui/IconButton';
import { Page } from '../../../ui/pages/Page';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { openMainMenu } from '../../mainScreens';
import { NoActiveClass, useSchoolClass } from '../../schools';
import { LessonChooser } from './LessonChooser';

/** Corrected exercises for one lesson of a class's programme. */
export default function ExerciseBankScreen(given: ForClass) {
  const app = useApp();
  const schoolClass = useSchoolClass(given);
  const level = schoolClass?.level;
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
              <IconButton icon={Search} label="Rechercher" onTap={() => app.navigator.open(routes.search)} />
              <IconButton icon={Menu} label="Menu" onTap={() => openMainMenu(app)} />
            </>
          }
        />
      }
    >
      {isPrimaryLevel(level) ? (
        <LessonChooser schoolClass={schoolClass!} level={level} />
      ) : (
        <NoActiveClass message={refusal} />
      )}
    </Page>
  );
}
