/*
 * Leads the teacher from discipline to lesson and then starts the search for exercises. One hook
 * holds the choices and the lists that follow from them, another runs the search and keeps its
 * refusal, and only the number of exercises is state of this component. Each section appears once
 * its list or choice is there, so the page grows downwards as choices are made. A refused search
 * can offer neighbouring lessons, which are chosen and searched in one tap.
 */
import { Files, RefreshCw, Search } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { PrimaryLevel } from '../../../core/levels';
import { counted } from '../../../core/numbers';
import { modelName, modelQuestion } from '../../../core/teachingModels';
import { routes } from '../../../routes';
import { BigButton } from '../../../ui/BigButton';
import { HubRow } from '../../../ui/cards/HubRow';
import { NoteBox } from '../../../ui/cards/NoteBox';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { ChoiceChips } from '../../../ui/choices/ChoiceChips';
import { ChoiceTiles } from '../../../ui/choices/ChoiceTiles';
import { LongWait } from '../../../ui/states/LoadingOrErrorPanel';
import { ProgressBar } from '../../../ui/states/ProgressBar';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { disciplineIcon } from '../../programme';
import { SchoolClassChip } from '../../schools';
import { disciplineName } from '../../../core/disciplineNames';
import type { CascadeStep } from './cascade';
import { LessonFields } from './LessonFields';
import { useCascade } from './useCascade';
import { useExerciseSearch } from './useExerciseSearch';

/** Leads to one lesson, then to its exercises. */
export function LessonChooser({ schoolClass, level }: { schoolClass: ActiveClass; level: PrimaryLevel }) {
  const { navigator } = useApp();
  const { choices, lists, loading, failure, message, choose, retry } = useCascade(level);
  const { searching, refusal, search, forgetRefusal } = useExerciseSearch(choices.lesson);
  const [count, setCount] = useState(5);
  // The models get no default: the list is set only where the teacher has to pick one, and its
  // presence decides whether that card is shown.
  const { disciplines = [], models, subSubjects = [], lessons = [] } = lists;

  // The lesson can be passed in because choices is fixed for this render: right after a call of
  // choose it still holds the former lesson.
  const show = (lesson = choices.lesson) => {
    const subSubject = subSubjects.find(({ code }) => code === choices.subSubject);
    // Without a sub-subject, the discipline gives the label of the search.
    const label = subSubject?.label ?? disciplineLabel(choices.discipline ?? '');
    return search({ choices: { ...choices, lesson }, label, count });
  };
  // Takes the step first and returns the handler for its field. A refusal concerns the search made
  // before, so it goes as soon as any choice changes.
  const pick = (step: CascadeStep) => (value: string) => {
    forgetRefusal();
    choose(step, value);
  };
  // Choosing keeps the lesson field in step with what is searched, and the title goes to show
  // directly, as the new choice is not yet visible here.
  const showNeighbour = (lesson: string) => {
    choose('lesson', lesson);
    return show(lesson);
  };
  // A neighbour is offered only if its title is in the current list of lessons, since that title
  // becomes the chosen lesson. Of three neighbours with one unknown to the list, two are shown.
  const near = refusal?.neighbours.filter(({ lesson }) => lessons.some(({ title }) => title === lesson)) ?? [];
  // The refusal of a search comes before the message of the cascade, such as the one for a level
  // and discipline without a model.
  const told = refusal?.message ?? message;

  return (
    <>
      <NoteBox text="Banque d'exercices corrigés (compositions, examens, études) prêts à imprimer en Word ou PDF." />
      <SectionCard title="Niveau">
        <SchoolClassChip schoolClass={schoolClass} />
      </SectionCard>
      {disciplines.length > 0 && (
        <SectionCard title="Discipline" subtitle={counted(disciplines.length, 'discipline')}>
          <ChoiceTiles
            label="Discipline"
            columns={2}
            narrowest={130}
            options={disciplines.map((value) => ({
              value,
              label: disciplineLabel(value),
              icon: disciplineIcon(value),
              testId: `discipline_${value}`,
            }))}
            value={choices.discipline}
            onChange={pick('discipline')}
          />
        </SectionCard>
      )}
      {models && (
        <SectionCard title="Modèle pédagogique" subtitle={frenchSpaces(modelQuestion)}>
          <ChoiceChips
            label="Modèle pédagogique"
            options={models.map((value) => ({ value, label: modelName(value) }))}
            value={choices.model}
            onChange={pick('model')}
          />
        </SectionCard>
      )}
      {loading && (
        <>
          <ProgressBar />
          <LongWait />
        </>
      )}
      <LessonFields {...{ choices, lists, pick, count }} onCount={setCount} />
      {failure && (
        <NoticeCard
          tone="alerte"
          message={failure}
          action={<TextButton look="outlined" icon={RefreshCw} label="Réessayer" onTap={retry} />}
        />
      )}
      {told && <NoticeCard tone="erreur" message={told} />}
      {near.length > 0 && (
        <SectionCard title="Leçons voisines qui ont des exercices :">
          {near.map((neighbour) => (
            <HubRow
              key={neighbour.lesson}
              icon={Files}
              tint="vert"
              title={neighbour.lesson}
              subtitle={counted(neighbour.count, 'exercice')}
              onTap={() => showNeighbour(neighbour.lesson)}
            />
          ))}
        </SectionCard>
      )}
      {choices.lesson && (
        <BigButton
          icon={Search}
          label={searching ? 'Recherche…' : 'Afficher les exercices'}
          busy={searching}
          onTap={() => show()}
          testId="afficher_exercices"
        />
      )}
      <SectionCard title="Accès rapide">
        <HubRow
          icon={Files}
          tint="bleu"
          title={`Parcourir tous les sujets du ${level}`}
          onTap={() => navigator.open(routes.subjectProposals, { schoolClass })}
        />
      </SectionCard>
    </>
  );
}

/**
 * Matches anywhere and in either case, so "SCIENCES" gets the short label; the rest go through
 * disciplineName. Being a const below the component, it is ready because it is only called on
 * rendering, after the module has loaded.
 */
const disciplineLabel = (discipline: string): string =>
  /scien/i.test(discipline) ? 'Sciences & Tech.' : disciplineName(discipline);
