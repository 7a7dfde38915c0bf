import { useState } from 'react';
import { useApp } from '../../app';
import type { ActiveClass, ForClass } from '../../core/activeClass';
import { useNotifier } from '../../ui/navigator';
import { activeClass } from './activeClass';
import { classLabel, namesakesOf, schoolToTell } from './classLabel';
import { classHub } from './classHub';

/**
 * The class that a screen works for: the one that it was given, else the active one. The screen stays with it, whichever
 * becomes the active one above it or behind it.
 */
export function useSchoolClass({ schoolClass }: ForClass): ActiveClass | undefined {
  const active = useNotifier(useApp().service(activeClass).activeClassNotifier);
  const [first, setFirst] = useState(schoolClass ?? active);
  if (!first && active) setFirst(active);
  return first && active?.classId === first.classId ? active : first; // it may bear another name by now
}

/** How a screen names its class, if any. */
export function useClassLabel(schoolClass: ActiveClass | undefined): string {
  const app = useApp();
  const { classes } = useNotifier(app.service(classHub).state);
  return schoolClass ? classLabel(schoolClass, classes?.entries ?? [], app.platform.clock.today()) : '';
}

/** The school of a class, where another one has a class of that name and year. */
export function useSchoolToTell(schoolClass: ActiveClass): string | undefined {
  const { classes } = useNotifier(useApp().service(classHub).state);
  return schoolToTell(schoolClass, namesakesOf(schoolClass, classes?.entries ?? []));
}
