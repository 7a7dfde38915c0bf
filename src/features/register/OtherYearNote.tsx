/*
 * Explains why today's call cannot be made in this class and offers the ways out. A wrong phone
 * date or a year that has not begun gives a plain note; otherwise the classes of the following
 * year are offered, or adding one, besides correcting the year.
 */
import { CalendarCog, ClipboardCheck, Plus } from 'lucide';
import { useApp } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { isImpossibleDay } from '../../core/clock';
import { schoolYearOfDay, yearToPrepare } from '../../core/schoolYears';
import { routes } from '../../routes';
import { TextButton } from '../../ui/TextButton';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import {
  activeClass,
  activeClassOf,
  addClass,
  classDisplayName,
  editClass,
  useClassEntry,
  useFollowingYear,
  type ClassEntry,
} from '../schools';
import css from './AttendanceRegisterScreen.module.css';

/**
 * Today is no day of the class's year: that of the new year is meant, or its year was chosen by mistake. After
 * an empty battery it is the phone that is wrong.
 */
export function OtherYearNote({ classId, schoolYear, level }: Pick<ActiveClass, 'classId' | 'schoolYear' | 'level'>) {
  const app = useApp();
  const { entry } = useClassEntry(classId);
  const following = useFollowingYear({ schoolYear });
  const today = app.platform.clock.today();
  const thisYear = schoolYearOfDay(today);
  // On 25 August 2026 a class of 2026-2027 is prepared: its year is not the current one but the
  // one to prepare. The first comparison keeps a class of the current year out.
  const isPrepared = schoolYear !== thisYear && schoolYear === yearToPrepare(thisYear, today);
  // An impossible date comes first, since the years worked out from it would mean nothing.
  const noClass = isImpossibleDay(today)
    ? "La date du téléphone est fausse : corrigez-la dans ses réglages, puis faites l'appel."
    : isPrepared && `L'année ${schoolYear} n'a pas encore commencé.`;
  if (noClass)
    return (
      <div className={css.note} role="note">
        {frenchSpaces(noClass)}
      </div>
    );
  // The class is remembered before the register opens on it, so the two do not disagree.
  const openRegister = async (next: ClassEntry) => {
    await app.service(activeClass).rememberLastClass(next);
    await app.navigator.open(routes.attendanceRegister, { schoolClass: activeClassOf(next) });
  };
  // While the following year's classes are unknown, neither offer appears. An empty list offers to
  // add a class at the same level, and a filled one gives a button for each class.
  const text = `Cette classe est de l'année ${schoolYear} : l'appel d'aujourd'hui ne peut pas y être fait.`;
  return (
    <div className={css.note} role="note">
      {frenchSpaces(text)}
      {following?.classes?.length === 0 && (
        <TextButton
          look="filled"
          icon={Plus}
          label={`Ajouter ma classe ${following.year}`}
          onTap={() => addClass(app, level)}
        />
      )}
      {following?.classes?.map((next) => (
        <TextButton
          key={next.record.classroom_id}
          look="filled"
          icon={ClipboardCheck}
          label={`Appel de ${classDisplayName(next)} · ${next.schoolYear}`}
          onTap={() => openRegister(next)}
        />
      ))}
      {entry && <TextButton icon={CalendarCog} label="Corriger l'année" onTap={() => editClass(app, entry)} />}
    </div>
  );
}
