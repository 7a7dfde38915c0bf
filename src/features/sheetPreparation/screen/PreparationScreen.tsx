import { useApp } from '../../../app';
import { isLevel, isPrimaryLevel } from '../../../core/levels';
import { useNotifier } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { KindergartenInstead, type LessonReference } from '../../programme';
import { activeClass, NoActiveClass } from '../../schools';
import type { SavedPreparation } from '../form/savedPreparation';
import { PreparationForm } from './PreparationForm';

export interface PreparationGiven {
  /** A lesson of the programme: its choices are made for the teacher. */
  lesson?: LessonReference;
  /** A preparation to go on with, or the first choices of one. */
  begun?: SavedPreparation;
}

/** « Préparer une fiche »: from the level to the session, each choice offered by the backend; then the sheet is generated. */
export default function PreparationScreen(given: PreparationGiven) {
  const active = useNotifier(useApp().service(activeClass).current);
  const level = active?.level;
  if (isLevel(level) && !isPrimaryLevel(level))
    return <KindergartenInstead section={level} tab="preparer" discipline={given.begun?.discipline ?? undefined} />;
  return (
    <Page
      header={<PageHeader title="Préparer une fiche" subtitle="Programmes officiels ivoiriens" showBack />}
      contentKey={active?.classId}
    >
      {!active || !isLevel(level) ? (
        <NoActiveClass />
      ) : (
        <PreparationForm key={`${active.classId} ${level}`} {...given} level={level} schoolClass={active} />
      )}
    </Page>
  );
}
