import type { ForClass } from '../../../core/activeClass';
import { isPrimaryLevel } from '../../../core/levels';
import { Page } from '../../../ui/pages/Page';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { ScreenHelpButton } from '../../help';
import { KindergartenInstead, type LessonReference } from '../../programme';
import { NoActiveClass, useSchoolClass } from '../../schools';
import type { ClassLesson } from '../../timetable';
import type { SavedPreparation } from '../form/savedPreparation';
import { PreparationForm } from './PreparationForm';

export interface PreparationGiven extends ForClass {
  /** A lesson of the programme: its choices are made for the teacher. */
  lesson?: LessonReference;
  /** Where it was chosen, if not in the programme itself. */
  lessonFrom?: string;
  /** A preparation to go on with, or the first choices of one. */
  begun?: SavedPreparation;
  /** The lesson of the timetable that a sheet is prepared for. */
  taughtIn?: ClassLesson;
}

/** « Préparer une fiche »: from the level to the session, each choice offered by the backend; then the sheet is generated. */
export default function PreparationScreen(given: PreparationGiven) {
  const schoolClass = useSchoolClass(given);
  const level = schoolClass?.level;
  if (level && !isPrimaryLevel(level))
    return (
      <KindergartenInstead
        schoolClass={schoolClass}
        tab="preparer"
        discipline={given.begun?.discipline ?? undefined}
        taughtIn={given.taughtIn}
      />
    );
  return (
    <Page
      header={
        <PageHeader
          title={help.title}
          subtitle="Programmes officiels ivoiriens"
          showBack
          actions={<ScreenHelpButton {...help} />}
        />
      }
    >
      {schoolClass && level ? <PreparationForm {...given} {...{ schoolClass, level }} /> : <NoActiveClass />}
    </Page>
  );
}

const help = {
  title: 'Préparer une fiche',
  steps: [
    "Suivez les étapes dans l'ordre : 1 Niveau, 2 Discipline, 3 Leçon, puis 4 Séance si la leçon en compte plusieurs. Une coche verte marque chaque étape faite.",
    "Remplissez l'en-tête de la fiche : durée, semaine, date et N° de fiche. Ces champs sont obligatoires ; la durée et le N° sont proposés d'après votre emploi du temps, vous pouvez les changer.",
    'Le bouton « Générer la fiche » devient vert quand tout est rempli. La phrase au-dessus du bouton indique ce qui manque encore.',
    "Relisez toujours la fiche générée avant de l'utiliser en classe : vous pouvez la modifier, l'imprimer ou l'enregistrer en PDF.",
  ],
  note: 'Après une évaluation, la ligne « Remédiation PNAPAS » de la liste des leçons ouvre directement le module PNAPAS de la classe.',
};
