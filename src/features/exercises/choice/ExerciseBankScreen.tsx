/*
 * Shows the way to the exercises for a class of a primary level, and a notice in its place for
 * other classes or where no class is found. The header with search and menu is the same in both
 * cases.
 */
import { Menu, Search } from 'lucide';
import { useApp } from '../../../app';
import type { ForClass } from '../../../core/activeClass';
import { isPrimaryLevel } from '../../../core/levels';
import { routes } from '../../../routes';
import { IconButton } from '../../../ui/IconButton';
import { Page } from '../../../ui/pages/Page';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { openMainMenu } from '../../mainScreens';
import { PrimaryClassesOnly, useSchoolClass } from '../../schools';
import { LessonChooser } from './LessonChooser';

/** Corrected exercises for one lesson of a class's programme. */
export default function ExerciseBankScreen(given: ForClass) {
  const app = useApp();
  const schoolClass = useSchoolClass(given);
  // The level comes from the class itself, so a primary level implies that the class is there. The
  // non-null assertion on schoolClass below depends on this.
  const level = schoolClass?.level;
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
        <PrimaryClassesOnly schoolClass={schoolClass} concerned="Les exercices concernent" />
      )}
    </Page>
  );
}
