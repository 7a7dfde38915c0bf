/*
 * Lays out the choices as a column of tiles and questions, each shown from what the form's state
 * holds at that moment. A choice goes straight to the form, whose new state comes back through the
 * props; the model and the retry go through the parent, which may have a search to resume. Beside
 * that state, the card reads the sheet list, the calendar and the timetable to mark what is done
 * and to open the long lists at a useful place. Lessons are identified by their index throughout.
 */
import { BookOpen, RefreshCw } from 'lucide';
import { useMemo } from 'react';
import type { ActiveClass } from '../../../core/activeClass';
import { useClassLabel } from '../../schools';
import { useApp } from '../../../app';
import { modelName, modelQuestion } from '../../../core/teachingModels';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import type { Option } from '../../../ui/choices/ChoiceGroup';
import { ChoiceChips } from '../../../ui/choices/ChoiceChips';
import { ChoiceTiles } from '../../../ui/choices/ChoiceTiles';
import { useNotifier } from '../../../ui/navigator';
import { LongWait } from '../../../ui/states/LoadingOrErrorPanel';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { classWeekOf, useClassDays, useSchoolYear, usualClassWeek } from '../../calendar';
import type { LessonChoice, SessionChoice } from '../choices/lookUps';
import { disciplineIcon, readySheetsText } from '../../programme';
import { sheetList } from '../../sheetCopies';
import { allowedSheetTypes, sheetTypeOf, type SheetType } from '../choices/sheetChoices';
import {
  goesOnSince,
  isFinished,
  lessonToOpenAt,
  progressOfLessons,
  taughtBefore,
  type LessonProgress,
} from '../lessonProgress';
import type { KnownSheets } from '../lessonSheets';
import { disciplineName } from '../../../core/disciplineNames';
import { usualManual } from '../form/manuals';
import { currentStep } from '../form/missingItems';
import { openPnapasForLesson } from '../form/openPnapasForLesson';
import { placesOfRemediation, pnapasDiscipline, pnapasLabel } from '../form/pnapasRows';
import { lessonOf, type SheetGeneratorForm, type SheetFormState } from '../form/SheetGeneratorForm';
import { ChooserTile } from './ChooserTile';
import css from './StepsCard.module.css';

interface StepsCardProps {
  readonly schoolClass: ActiveClass;
  /** Nothing before the timetable is known. */
  readonly known: KnownSheets | undefined;
  readonly form: SheetGeneratorForm;
  readonly state: SheetFormState;
  /**
   * Given by the parent rather than called on the form, because choosing a model may also have to
   * resume the search for a lesson.
   */
  readonly onModel: (model: string) => Promise<void>;
  readonly onRetry: () => Promise<void>;
}

/** The choices, from the level to the session. */
export function StepsCard({ schoolClass, known, form, state, onModel, onRetry }: StepsCardProps) {
  const { choices, disciplines, models, subSubjects, editions, lessons, sessions, loading } = state;
  const { level = '', discipline, subSubject, edition, lesson, session } = choices;
  const classLabel = useClassLabel(schoolClass);
  const app = useApp();
  // The calendar is read for the day of the lesson being prepared, and for today when there is
  // none.
  const day = state.taughtIn?.date ?? app.platform.clock.today();
  const year = useSchoolYear(day);
  // Falls back to the usual week both while the school year is not there and when the day belongs
  // to no class week of it.
  const week = (year && classWeekOf(year, day)?.number) ?? usualClassWeek(day);
  const { sheets = [] } = useNotifier(app.service(sheetList).state);
  const days = useClassDays(schoolClass);
  // One entry for each lesson, in the same order: progress[3] belongs to lessons[3]. Sorting or
  // filtering one without the other would put the marks on the wrong lessons.
  const progress = useMemo(
    () => progressOfLessons({ choices, lessons }, sheets, schoolClass, days),
    [choices, lessons, sheets, schoolClass, days],
  );
  const current = lessonOf(state);
  // indexOf compares by identity, so this needs the very object from lessons, not a copy of it.
  // With a copy the index is -1 and chosen is undefined.
  const chosen = current && progress[lessons.indexOf(current)];
  // A chosen lesson that is not finished is where the list opens. With a finished one, or none,
  // lessonToOpenAt picks the place.
  const isOpen = current && chosen && !isFinished(current, chosen);
  const since = goesOnSince(day, days);
  // Counts as 0 until both the timetable and the lesson of the timetable are known.
  const taught = known && state.taughtIn ? taughtBefore(known.timetable, state.taughtIn) : 0;
  // Without a lesson there are no types, and the tile for them is not shown.
  const types = lesson ? allowedSheetTypes(choices) : [];
  const step = currentStep(state);
  // Spread into the numbered steps only. Tiles without it, such as the one for the sub-subject,
  // have no number and are never marked as waiting.
  const place = (number: number) => ({ number, current: number === step });
  return (
    <SurfaceCard padding="8px 12px">
      <div className={css.steps}>
        <ChooserTile {...place(1)} label="Niveau" value={level} options={[{ value: level, label: classLabel }]} fixed />
        <ChooserTile
          {...place(2)}
          label="Discipline"
          value={discipline}
          options={disciplines.map((value) => {
            // May be empty for a discipline; the description is then left out of the option
            // altogether.
            const description = usualManual(level, value);
            return {
              value,
              label: disciplineName(value),
              icon: disciplineIcon(value),
              ...(description && { description }),
            };
          })}
          loading={loading === 'disciplines'}
          onChoose={(value) => form.selectDiscipline(value)}
        />
        {loading === 'model' && <p className={css.loading}>Recherche du modèle pédagogique…</p>}
        {models.length > 0 && (
          <div className={css.question}>
            <p className="emphasis">{frenchSpaces(modelQuestion)}</p>
            <ChoiceChips
              label="Modèle pédagogique"
              options={models.map((model) => ({ value: model, label: modelName(model) }))}
              value={choices.model}
              onChange={(model) => void onModel(model)}
            />
          </div>
        )}
        {state.notice && <p className={css.notice}>{state.notice}</p>}
        {subSubjects.length > 0 && (
          <ChooserTile
            label="Sous-matière"
            value={subSubject}
            options={subSubjects.map(({ code, label }) => ({ value: code, label }))}
            onChoose={(code) => form.selectSubSubject(code)}
          />
        )}
        {editions.all.length > 0 && (
          <div className={css.question}>
            <p className="emphasis">Édition du manuel</p>
            <ChoiceTiles
              label="Édition du manuel"
              value={edition}
              narrowest={120}
              options={editions.all.map((value) => ({
                value,
                label: value,
                icon: BookOpen,
                ...(editions.complementary.includes(value) && { description: 'complémentaire' }),
              }))}
              onChange={(value) => void form.selectEdition(value)}
            />
          </div>
        )}
        <ChooserTile
          {...place(3)}
          label="Leçon"
          value={lesson && chosenLesson(state)}
          options={lessonOptions(state, progress)}
          opensAt={isOpen ? chosenLesson(state) : String(lessonToOpenAt(state, progress, { since, week, taught }))}
          loading={loading === 'subSubjects' || loading === 'editions' || loading === 'lessons'}
          onChoose={(index) => {
            // The list mixes two kinds of value. '3' leads to lessons[3], while 'pnapas:3' becomes
            // NaN, finds no lesson and goes on to the remediation module below.
            const chosen = lessons[Number(index)];
            // The id goes along with the title because a title alone may fit several lessons.
            if (chosen) return form.selectLesson(chosen.title, { id: chosen.id });
            // A row of this kind is offered only where pnapasDiscipline gave a value, hence the
            // assertion.
            return openPnapasForLesson(app, pnapasDiscipline(choices)!, level);
          }}
        />
        {(!lesson || loading === 'sessions' || sessions.length > 0) && (
          <ChooserTile
            {...place(4)}
            label="Séance"
            hint="Choisir une séance"
            value={session}
            options={sessions.map((one) => ({
              value: one.number,
              label: sessionName(one, state.sessionCount),
              ...(chosen?.ready.has(one.number) && { description: 'Fiche prête' }),
            }))}
            opensAt={sessions.find(({ number }) => !chosen?.held.has(number))?.number}
            loading={loading === 'sessions'}
            onChoose={(number) => form.selectSession(number)}
          />
        )}
        {types.length > 0 && (
          <ChooserTile
            label="Type de fiche"
            value={sheetTypeOf(choices) ?? 'lecon'}
            options={['lecon' as const, ...types].map((type) => ({ value: type, label: typeName(type, discipline) }))}
            onChoose={(type) => form.selectSheetType(type === 'lecon' ? undefined : type)}
          />
        )}
        {loading && <LongWait key={loading} />}
        {state.refusal && <NoticeCard tone="alerte" message={state.refusal} />}
        {state.failure && (
          <NoticeCard
            tone="alerte"
            message={state.failure}
            action={<TextButton look="outlined" icon={RefreshCw} label="Réessayer" onTap={onRetry} />}
          />
        )}
      </div>
    </SurfaceCard>
  );
}

/** Lessons are offered by their place: some bear the same title. */
function chosenLesson({ choices, lessons }: SheetFormState): string {
  // The id decides where there is one, and the title serves when the id is absent or not in the
  // list. With the same title at places 2 and 5, the id of the second gives '5' where the title
  // alone would give '2'. If neither matches, the result is '-1', which is the value of no option.
  const byId = choices.lessonId ? lessons.findIndex(({ id }) => id === choices.lessonId) : -1;
  return String(byId < 0 ? lessons.findIndex(({ title }) => title === choices.lesson) : byId);
}

/** With the remediation module behind the evaluations, where it teaches the subject. */
function lessonOptions(
  { choices, lessons }: SheetFormState,
  progress: readonly LessonProgress[],
): readonly Option<string>[] {
  // Where the module does not teach the subject, no places are looked up and the list holds
  // lessons only.
  const places = pnapasDiscipline(choices) ? placesOfRemediation(lessons) : [];
  // An extra row follows its own lesson and takes no index: after the lesson with value '4' comes
  // 'pnapas:4', and the next lesson is still '5'. The values therefore stay valid as places in
  // lessons.
  return lessons.flatMap((lesson, index) => [
    { value: String(index), label: lesson.title, ...lessonDetail(lesson, progress[index]!) },
    ...(places.includes(index)
      ? [{ value: `pnapas:${index}`, label: pnapasLabel(choices.level ?? ''), description: 'PNAPAS' }]
      : []),
  ]);
}

function lessonDetail(lesson: LessonChoice, { held }: LessonProgress): { description?: string } {
  // A lesson that gives no number of sessions counts as one.
  const { evaluation, week, sessions = 1 } = lesson;
  // Nothing is said about sheets while held is empty, rather than announcing zero.
  const ready = held.size > 0 && readySheetsText(held.size, sessions);
  // Missing parts leave no separator behind: an evaluation in week 7 with nothing held reads
  // 'Semaine 7 · Évaluation'.
  const details = [week && `Semaine ${week}`, evaluation && 'Évaluation', ready].filter(Boolean).join(' · ');
  // An empty object, so that spreading it into the option adds no description.
  return details ? { description: details } : {};
}

function sessionName({ number, title }: SessionChoice, total: number): string {
  // Session 2 of 4 reads 'Séance 2/4'. A total of 0 leaves out the second number, giving 'Séance
  // 2', and a title follows after a colon.
  const name = `Séance ${number}${total > 0 ? `/${total}` : ''}`;
  return title ? `${name} : ${title}` : name;
}

function typeName(type: SheetType | 'lecon', discipline: string | undefined): string {
  // 'lecon' exists only for the tile: it stands for no special type, and choosing it hands
  // undefined to the form.
  if (type === 'lecon') return 'Séance de la leçon';
  // Compared with the discipline's value as it stands in the choices, not with the name shown to
  // the teacher. Only the wording of the slots differs here; the types are the same.
  if (discipline === 'Mathematiques')
    return type === 'approfondissement'
      ? 'Approfondissement des notions acquises (créneau Renforcement)'
      : 'Exercices (créneau Récupération du vendredi)';
  return type === 'approfondissement'
    ? 'Approfondissement (créneau de renforcement)'
    : 'Exercices écrits (vendredi, en autonomie)';
}
