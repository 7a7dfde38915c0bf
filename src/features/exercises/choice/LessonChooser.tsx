import { Files, RefreshCw, Search } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { useApp } from '../../../app';
import type { PrimaryLevel } from '../../../core/levels';
import { counted } from '../../../core/numbers';
import { routes } from '../../../routes';
import { BigButton } from '../../../ui/BigButton';
import { HubRow } from '../../../ui/cards/HubRow';
import { NoteBox } from '../../../ui/cards/NoteBox';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { ChoiceChips } from '../../../ui/choices/ChoiceChips';
import { ChoiceTiles } from '../../../ui/choices/ChoiceTiles';
import { Stepper } from '../../../ui/choices/Stepper';
import { Select } from '../../../ui/fields/Select';
import { useRoute } from '../../../ui/navigator';
import { ProgressBar } from '../../../ui/states/ProgressBar';
import { TextButton } from '../../../ui/TextButton';
import { disciplineIcon } from '../../programme';
import { ActiveClassButton } from '../../schools';
import { disciplineName } from '../../sheetPreparation';
import { fetchBankExercises, type Neighbour } from '../exerciseRequests';
import css from './ExerciseBank.module.css';
import { LessonField } from './LessonField';
import { useCascade } from './useCascade';

/** Leads to one lesson, then to its exercises. */
export function LessonChooser({ level }: { level: PrimaryLevel }) {
  const { navigator, requests } = useApp();
  const { id } = useRoute();
  const { choices, lists, loading, failure, message, choose, retry } = useCascade(level);
  const [count, setCount] = useState(5);
  const [searching, setSearching] = useState(false);
  const [answer, setAnswer] = useState<{ message: string; neighbours: readonly Neighbour[] }>();
  const { disciplines = [], models, subSubjects = [], editions = [], lessons = [] } = lists;

  // what an answer says belongs to the lesson that it was given for
  const lesson = useRef(choices.lesson);
  useEffect(() => void (lesson.current = choices.lesson), [choices.lesson]);

  const show = async (wanted = choices.lesson) => {
    const { discipline = '', subSubject } = choices;
    const label = subSubjects.find(({ code }) => code === subSubject)?.label ?? disciplineLabel(discipline);
    const query = { choices: { ...choices, lesson: wanted }, label, count };
    setSearching(true);
    setAnswer(undefined);
    const told = await fetchBankExercises(requests, query)
      .catch(() => ({ message: 'Connexion au serveur impossible. Vérifiez Internet puis réessayez.' }))
      .finally(() => setSearching(false));
    if (!navigator.isOpen(id) || lesson.current !== wanted) return;
    if ('found' in told) return void navigator.open(routes.exerciseResults, { query, first: told.found });
    const { neighbours } = told as { neighbours?: readonly Neighbour[] };
    const usual = neighbours
      ? 'Aucun exercice dans la banque pour cette leçon.'
      : "Les exercices n'ont pas pu être affichés pour cette leçon.";
    setAnswer({ message: told.message ?? usual, neighbours: neighbours ?? [] });
  };
  const pick = (step: Parameters<typeof choose>[0]) => (value: string) => {
    setAnswer(undefined);
    choose(step, value);
  };
  const showNeighbour = (title: string) => {
    lesson.current = title;
    choose('lesson', title);
    return show(title);
  };
  const near = answer?.neighbours.filter((neighbour) => lessons.some(({ title }) => title === neighbour.lesson)) ?? [];

  return (
    <>
      <NoteBox text="Banque d'exercices corrigés (compositions, examens, études) prêts à imprimer en Word ou PDF." />
      <SectionCard title="Niveau">
        <ActiveClassButton />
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
      {models && !choices.model && (
        <SectionCard
          title="Modèle pédagogique"
          subtitle="Ce niveau peut relever de plusieurs modèles pédagogiques. Veuillez préciser lequel :"
        >
          <ChoiceChips
            label="Modèle pédagogique"
            options={models.map((value) => ({
              value,
              label: value === 'A_CM1_CM2' ? 'Curriculum standard' : 'Dispositif PNAPAS',
            }))}
            value={choices.model}
            onChange={pick('model')}
          />
        </SectionCard>
      )}
      {loading && <ProgressBar />}
      {(subSubjects.length > 0 || editions.length > 0 || lessons.length > 0) && (
        <SurfaceCard>
          <div className={css.fields}>
            {subSubjects.length > 0 && (
              <Select
                label="Sous-matière"
                options={subSubjects.map(({ code, label }) => ({ value: code, label }))}
                value={choices.subSubject}
                onChange={pick('subSubject')}
                testId="sous_matiere_exercices"
              />
            )}
            {editions.length > 0 && (
              <Select
                label="Édition du manuel"
                options={editions.map((value) => ({ value, label: value }))}
                value={choices.edition}
                onChange={pick('edition')}
              />
            )}
            {lessons.length > 0 && <LessonField lessons={lessons} value={choices.lesson} onChange={pick('lesson')} />}
            {choices.lesson && (
              <div className={css.count}>
                <span className="emphasis">Nombre d'exercices</span>
                <Stepper label="Nombre d'exercices" least={1} most={20} value={count} onChange={setCount} />
              </div>
            )}
          </div>
        </SurfaceCard>
      )}
      {failure && (
        <NoticeCard
          tone="alerte"
          message={failure}
          action={<TextButton look="outlined" icon={RefreshCw} label="Réessayer" onTap={retry} />}
        />
      )}
      {(answer ?? message) && <NoticeCard tone="erreur" message={answer?.message ?? message ?? ''} />}
      {near.length > 0 && (
        <SectionCard title="Leçons voisines qui ont des exercices :">
          {near.map((neighbour) => (
            <HubRow
              key={neighbour.lesson}
              icon={Files}
              tint="vert"
              title={neighbour.lesson}
              subtitle={counted(neighbour.count, 'exercice')}
              onTap={() => void showNeighbour(neighbour.lesson)}
            />
          ))}
        </SectionCard>
      )}
      {choices.lesson && (
        <BigButton
          icon={Search}
          label={searching ? 'Recherche...' : 'Afficher les exercices'}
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
          onTap={() => void navigator.open(routes.subjectProposals, { level })}
        />
      </SectionCard>
    </>
  );
}

const disciplineLabel = (discipline: string): string =>
  /scien/i.test(discipline) ? 'Sciences & Tech.' : disciplineName(discipline);
