/*
 * Holds the one form object behind the whole screen and passes its state down to the cards. When
 * it opens, startForm tries to make the choices the screen was opened for, and its outcome is kept
 * in search, apart from the form's own state. A search can stop to ask for a teaching model or be
 * interrupted; choosing the model or trying again then starts it once more. The lesson of the
 * timetable is worked out from the state and handed back to the form.
 */
import { useCallback, useEffect, useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { Level } from '../../../core/levels';
import { useNotifier } from '../../../ui/navigator';
import { useAskAgain } from '../../../ui/states/useAskAgain';
import { asksModel, SheetGeneratorForm } from '../form/SheetGeneratorForm';
import { startForm, type Search } from '../form/startForm';
import { taughtLesson } from '../taughtLesson';
import { GenerateButton } from './GenerateButton';
import { HeaderCard } from './HeaderCard';
import { KnownSheetNotice } from './KnownSheetNotice';
import type { PreparationGiven } from './PreparationScreen';
import { ProgrammeBanner } from './ProgrammeBanner';
import { StepsCard } from './StepsCard';
import { useKnownSheets } from './useKnownSheets';
import { ValidationReminder } from './ValidationReminder';

interface Given extends PreparationGiven {
  readonly level: Level;
  readonly schoolClass: ActiveClass;
}

export function PreparationForm({ level, schoolClass, lesson, lessonFrom, begun, taughtIn: from }: Given) {
  const app = useApp();
  // The form is created in the state's initialiser so that later renders keep the same object, and
  // with it the choices already made.
  const [form] = useState(() => {
    const created = new SheetGeneratorForm(app, schoolClass.classId);
    // A lesson of exercises takes a sheet of exercises, of whichever subject.
    if (from?.sheet === 'exercices' || from?.sheet === 'approfondissement') created.selectSheetType(from.sheet);
    return created;
  });
  const [opened] = useState(schoolClass); // the same class in another answer begins nothing anew
  const [search, setSearch] = useState<Search>('running');
  const start = useCallback(
    () => startForm(app, form, level, { lesson, begun, schoolClass: opened, taughtIn: from }),
    [app, form, level, lesson, begun, opened, from],
  );
  // Runs at the first render and again whenever start changes, so each value in the dependencies
  // of start can set off a new search.
  useEffect(() => void start().then(setSearch), [start]);
  const chooseModel = async (model: string) => {
    // Usually a model is just another choice. When the search stopped to ask for it, the model has
    // to be set first and the search started again after: 'asksModel' becomes 'running', then
    // whatever start returns, such as 'found'.
    if (search !== 'asksModel') return form.selectModel(model);
    setSearch('running');
    await form.selectModel(model);
    setSearch(await start());
  };
  /** Goes on with what the form was opened for, and not only with the question that failed. */
  const retry = async () => {
    // Without an interruption only the form's own retry is needed; otherwise the whole start is
    // repeated and the banner follows it.
    if (!form.state.value.interrupted) return form.retry();
    setSearch('running');
    setSearch(await start());
  };
  const state = useNotifier(form.state);
  useAskAgain(state.failure !== undefined, retry);
  const known = useKnownSheets(schoolClass);
  // Until the timetable is known, the lesson the screen was opened with stands in.
  const taughtIn = known ? taughtLesson(state, known, from) : from;
  useEffect(() => form.teachIn(taughtIn), [form, taughtIn]);
  // The question is gone: the teacher went on with another discipline.
  const shown = search === 'asksModel' && !asksModel(state) ? 'notFound' : search;
  return (
    <>
      {lesson && <ProgrammeBanner lesson={lesson} from={lessonFrom} search={shown} />}
      <StepsCard
        schoolClass={schoolClass}
        known={known}
        form={form}
        state={state}
        onModel={chooseModel}
        onRetry={retry}
      />
      {known && <KnownSheetNotice state={state} known={known} />}
      {/* Half of it is proposed by the session of the lesson. */}
      {state.choices.lesson && <HeaderCard form={form} state={state} />}
      <GenerateButton form={form} state={state} schoolClass={schoolClass} />
      <ValidationReminder />
    </>
  );
}
