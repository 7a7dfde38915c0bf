import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { classHub } from '../schools';
import { namesakeTexts } from './pupilRecord';

const none: ReadonlyMap<string, string> = new Map();

/** What tells pupils of one name apart in a list of their class, by their identifier; a moment after the list itself. */
export function useNamesakes(classId: string): ReadonlyMap<string, string> {
  const app = useApp();
  const [texts, setTexts] = useState(none);
  useEffect(() => {
    let isShown = true;
    const read = async () => {
      const { entries } = await app.service(classHub).classes();
      const schoolClass = entries.find(({ record }) => record.classroom_id === classId);
      const found = namesakeTexts(schoolClass?.record.eleves ?? [], app.platform.clock.today());
      if (isShown && found.size > 0) setTexts(found);
    };
    void read().catch(console.warn);
    return () => void (isShown = false);
  }, [app, classId]);
  return texts;
}
