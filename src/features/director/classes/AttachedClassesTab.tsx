/*
 * Lists the attached classes as cards and, from two classes on, compares them in an evaluation
 * period that the director picks. The classes and the periods on offer come from one answer, while
 * the comparison fetches its own figures for each period. Classes without available figures stay
 * listed, but open only if they are of another school year.
 */
import type { Received } from '../../../api/answerForm';
import type { ClassesAnswer } from '../../../core/directorAnswers';
import { School } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { evaluationPeriods } from '../../../core/evaluations';
import { routes } from '../../../routes';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { Select } from '../../../ui/fields/Select';
import type { DirectorTabProps } from '../home/tabs';
import { DirectorCachedView, DirectorNotice, FreshnessLine } from '../../direction';
import { AttachedClassCard } from './AttachedClassCard';
import { ClassComparisonList } from './ClassComparisonList';
import { fromOtherYear } from './classTexts';

/** The attached classes one by one, then beside each other. */
export const AttachedClassesTab = ({ establishment }: DirectorTabProps) => (
  <DirectorCachedView establishment={establishment} entry="classes" fetch={(api) => api.fetchClasses()}>
    {(answer) => (
      <>
        <FreshnessLine answer={answer} />
        <Classes data={answer.data} establishment={establishment} />
      </>
    )}
  </DirectorCachedView>
);

function Classes({ data, establishment }: { data: Received<ClassesAnswer>; establishment: string }) {
  const { navigator } = useApp();
  const [period, setPeriod] = useState<string>();
  const { classes = [], periodes_disponibles = [] } = data;
  const periods = evaluationPeriods(periodes_disponibles).map(([value, label]) => ({ value, label }));
  // The pick is looked up in the present list at each render, so before any choice, or once the
  // chosen period is no longer offered, the first one is compared. `evaluationPeriods` has to give
  // at least one even for a school without classes, as this runs before that case returns.
  const { value: compared } = periods.find(({ value }) => value === period) ?? periods[0]!;
  if (classes.length === 0)
    return (
      <DirectorNotice
        icon={School}
        text="Aucune classe rattachée pour l'instant. Donnez le code de l'établissement à vos enseignants, puis confirmez leurs demandes (onglet Enseignants)."
      />
    );
  return (
    <>
      {classes.map((entry) => (
        <AttachedClassCard
          key={entry.rattachement_id}
          entry={entry}
          onTap={
            entry.disponible === true || fromOtherYear(entry)
              ? () => void navigator.open(routes.attachedClass, { establishment, entry })
              : undefined
          }
        />
      ))}
      {classes.length >= 2 && (
        <SectionCard title="Comparer les classes">
          <Select name="Période" options={periods} value={compared} onChange={setPeriod} />
          <ClassComparisonList key={compared} establishment={establishment} period={compared} />
        </SectionCard>
      )}
    </>
  );
}
