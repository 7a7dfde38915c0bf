/*
 * Compares the teacher's profile for a class with the fields that the document prints, and shows a
 * banner naming the empty ones, or nothing when all are filled in.
 */
import { useApp } from '../../app';
import { routes } from '../../routes';
import { TapArea } from '../../ui/cards/TapArea';
import type { TeacherProfile } from '../../data/teacherProfile';
import { useTeacherOfClass } from '../direction';
import { Banner } from './Banner';

/**
 * The order here is the order in the banner. The satisfies clause makes a key that TeacherProfile
 * lacks a type error.
 */
const names = {
  fullName: 'nom et prénoms',
  school: 'école',
  iepp: 'IEPP',
  schoolYear: 'année scolaire',
  directorName: 'nom du directeur',
} as const satisfies Partial<Record<keyof TeacherProfile, string>>;

/** What the document would leave dotted, and the way to fill it in. */
export function ProfileGaps({ classId }: { classId: string }) {
  const app = useApp();
  const teacher = useTeacherOfClass(classId);
  const fields = Object.keys(names) as (keyof typeof names)[];
  // A field of spaces alone counts as empty.
  const missing = fields.filter((field) => !teacher[field].trim()).map((field) => names[field]);
  if (missing.length === 0) return null;
  return (
    <div style={{ borderRadius: 12 }}>
      <TapArea onTap={() => app.navigator.open(routes.profile, { at: 'school' })} testId="profil_incomplet">
        <Banner
          warning
          text={`À compléter dans « Mon profil » : ${missing.join(', ')}. Ces champs resteront en pointillés sur le document. Touchez ici pour compléter.`}
        />
      </TapArea>
    </div>
  );
}
