import { CalendarCog, Plus } from 'lucide';
import { useApp } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { isImpossibleDay } from '../../core/clock';
import { TextButton } from '../../ui/TextButton';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { addClass, editClass, useClassEntry, useMissingYear } from '../schools';
import css from './AttendanceRegisterScreen.module.css';

/**
 * Today is no day of the class's year: the new year's class is still to be added, or its year was chosen by mistake. After
 * an empty battery it is the phone that is wrong.
 */
export function OtherYearNote({ classId, schoolYear, level }: Pick<ActiveClass, 'classId' | 'schoolYear' | 'level'>) {
  const app = useApp();
  const { entry } = useClassEntry(classId);
  const missing = useMissingYear({ schoolYear });
  if (isImpossibleDay(app.platform.clock.today()))
    return (
      <div className={css.note} role="note">
        {frenchSpaces("La date du téléphone est fausse : corrigez-la dans ses réglages, puis faites l'appel.")}
      </div>
    );
  const text = `Cette classe est de l'année ${schoolYear} : l'appel d'aujourd'hui ne peut pas y être fait.`;
  return (
    <div className={css.note} role="note">
      {frenchSpaces(text)}
      {missing && (
        <TextButton
          look="filled"
          icon={Plus}
          label={`Ajouter ma classe ${missing}`}
          onTap={() => addClass(app, level)}
        />
      )}
      {entry && <TextButton icon={CalendarCog} label="Corriger l'année" onTap={() => editClass(app, entry)} />}
    </div>
  );
}
