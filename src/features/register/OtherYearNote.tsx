import { CalendarCog } from 'lucide';
import { useApp } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { TextButton } from '../../ui/TextButton';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { editClass, useClassEntry } from '../schools';
import css from './AttendanceRegisterScreen.module.css';

/** Today is no day of the class's year: perhaps last year's class, perhaps a year that was chosen by mistake. */
export function OtherYearNote({ classId, schoolYear }: Pick<ActiveClass, 'classId' | 'schoolYear'>) {
  const app = useApp();
  const { entry } = useClassEntry(classId);
  const text = `Cette classe est de l'année ${schoolYear} : l'appel d'aujourd'hui ne peut pas y être fait.`;
  return (
    <div className={css.note} role="note">
      {frenchSpaces(text)}
      {entry && <TextButton icon={CalendarCog} label="Corriger l'année" onTap={() => editClass(app, entry)} />}
    </div>
  );
}
