import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { useNotifier } from '../../ui/navigator';
import type { ClassEntry } from './classEntries';
import { classHub, type TeacherClasses } from './classHub';

export interface KnownClass {
  readonly entry: ClassEntry | undefined;
  /** The teacher has it no more. */
  readonly gone: boolean;
  /** Why there is nothing to show, or nothing new. */
  readonly failure: string | undefined;
  readonly offline: TeacherClasses['offline'];
}

/** A class with its pupils as the phone knows them now; once it is gone, as it was last. */
export function useClassEntry(classId: string): KnownClass {
  const hub = useApp().service(classHub);
  const { classes, failure } = useNotifier(hub.state);
  const [last, setLast] = useState<ClassEntry>();
  const found = classes?.entries.find(({ record }) => record.classroom_id === classId);
  const entry = found ?? last;
  if (entry !== last) setLast(entry);
  useEffect(() => {
    if (!hub.state.value.classes) void hub.load();
  }, [hub]);
  return { entry, gone: !!classes && !found && !!last, failure, offline: classes?.offline };
}
