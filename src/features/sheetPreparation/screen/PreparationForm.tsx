import { useEffect, useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { Level } from '../../../core/levels';
import { useNotifier } from '../../../ui/navigator';
import { SheetForm } from '../form/SheetForm';
import { startForm, type Search } from '../form/startForm';
import { GenerateButton } from './GenerateButton';
import { HeaderCard } from './HeaderCard';
import type { PreparationGiven } from './PreparationScreen';
import { ProgrammeBanner } from './ProgrammeBanner';
import { StepsCard } from './StepsCard';
import { ValidationReminder } from './ValidationReminder';

interface Given extends PreparationGiven {
  readonly level: Level;
  readonly schoolClass: ActiveClass;
}

export function PreparationForm({ level, schoolClass, lesson, begun }: Given) {
  const app = useApp();
  const [form] = useState(() => new SheetForm(app));
  const [search, setSearch] = useState<Search>('running');
  useEffect(
    () => void startForm(app, form, level, { lesson, begun }).then(setSearch),
    [app, form, level, lesson, begun],
  );
  const state = useNotifier(form.state);
  return (
    <>
      {lesson && <ProgrammeBanner lesson={lesson} search={search} />}
      <StepsCard form={form} state={state} />
      {/* Half of it is proposed by the session of the lesson. */}
      {state.choices.lesson && <HeaderCard form={form} state={state} />}
      <GenerateButton form={form} state={state} schoolClass={schoolClass} lesson={lesson} />
      <ValidationReminder />
    </>
  );
}
