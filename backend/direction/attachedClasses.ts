import { dayOf } from '../../src/core/clock';
import type { ContactStatus, Headcount } from '../../src/core/directorAnswers';
import { withDe } from '../../src/core/frenchWords';
import { counted } from '../../src/core/numbers';
import { isKindergartenLevel, levels } from '../../src/core/levels';
import { sortPupilsByName } from '../../src/data/pupilOrder';
import { visibleObservations } from '../../src/features/kindergarten/observations/observation';
import { classCalculator } from '../../src/features/marks/results/calculator';
import { sexOf } from '../../src/features/pupils/pupilRecord';
import type { Data } from '../data/data';
import type { Attachment, Establishment } from '../data/direction';
import type { ClassRecord, PupilRecord } from '../data/model';
import type { Work } from '../http/route';
import { sentRecord } from '../operations/applyRecords';
import { attachmentsTo, namesShared, sharedTeacher } from '../routes/directorAccess';
import { classSnapshot } from '../routes/results';

/** A class that a teacher attached, with what its figures are made of. */
export interface AttachedClass {
  readonly attachment: Attachment;
  /** Whether the direction may read names. */
  readonly named: boolean;
  readonly record: ClassRecord | undefined;
  /** Its name, where it stands alone: several teachers may each have a « CP1 ». */
  readonly label: string;
  /** Its teacher still has it. */
  readonly present: boolean;
  /** Why its figures count nowhere. */
  readonly reason: 'ANNEE_DIFFERENTE' | 'INDISPONIBLE' | undefined;
  readonly pupils: readonly PupilRecord[];
  /** Nothing in kindergarten, which has no marks. */
  readonly calculator: ReturnType<typeof classCalculator>;
  readonly lastContact: string | null;
  readonly synchronised: ContactStatus;
}

/**
 * Those of a school, from the youngest pupils to the oldest; last year's stay attached, and stand after them until their
 * teachers put them away.
 */
export function attachedClasses(work: Work, { id, annee_scolaire }: Establishment): AttachedClass[] {
  const isPast = ({ reason }: AttachedClass) => Number(reason === 'ANNEE_DIFFERENTE');
  const classes = attachmentsTo(work.data, id)
    .filter(({ statut }) => statut === 'ACTIF')
    .map((attachment) => attachedClass(work, attachment, annee_scolaire))
    .filter(({ present, reason }) => present || reason === 'INDISPONIBLE')
    .toSorted((one, other) => isPast(one) - isPast(other) || compareClasses(one.record, other.record));
  return classes.map((one) => ({ ...one, label: labelAmong(classes, one) }));
}

export const compareClasses = (one: ClassRecord | undefined, other: ClassRecord | undefined): number =>
  levels.indexOf(one?.niveau as never) - levels.indexOf(other?.niveau as never) ||
  (one?.nom ?? '').localeCompare(other?.nom ?? '', 'fr');

function labelAmong(classes: readonly AttachedClass[], { attachment, label, record, pupils }: AttachedClass): string {
  const namesakes = classes.filter(
    (one) => one.label === label && one.record?.annee_scolaire === record?.annee_scolaire,
  );
  if (!label || namesakes.length === 1) return label;
  const teacher = teacherText(attachment);
  const isKnown = teacher && namesakes.filter((one) => teacherText(one.attachment) === teacher).length === 1;
  return `${label} ${withDe(isKnown ? teacher : counted(pupils.length, 'élève'))}`;
}
/** Nothing where the name is not shared. */
export const teacherText = (attachment: Attachment): string => {
  const { enseignant, civilite_enseignant } = sharedTeacher(attachment);
  return [civilite_enseignant, enseignant].filter(Boolean).join(' ');
};

export function attachedClass(work: Work, attachment: Attachment, year: string): AttachedClass {
  const { data, now } = work;
  const record = data.classes.get(attachment.classroom_id)?.record;
  const present = isPresent(data, attachment);
  const ofYear = !record || record.annee_scolaire === year;
  const known = ofYear && present ? classSnapshot(data, record!, year) : undefined;
  // as on the teacher's papers, also where several have one rank
  const snapshot = known && { ...known, eleves: sortPupilsByName(known.eleves) };
  const reason = !ofYear ? 'ANNEE_DIFFERENTE' : !snapshot ? 'INDISPONIBLE' : undefined;
  const lastContact = data.accounts.get(attachment.account)?.lastContact ?? null;
  return {
    ...{ attachment, named: namesShared(attachment), record, label: record?.nom ?? '', present, reason },
    pupils: (snapshot?.eleves ?? []) as readonly PupilRecord[],
    calculator: snapshot && classCalculator(snapshot, dayOf(now())),
    lastContact,
    synchronised: !lastContact
      ? 'JAMAIS'
      : now().getTime() - Date.parse(lastContact) < twoWeeks
        ? 'A_JOUR'
        : 'ANCIENNE',
  };
}
const twoWeeks = 14 * 86_400_000;

/** Whether its teacher still has the class: one in the trash counts nowhere. */
export function isPresent(data: Data, { account, classroom_id }: Attachment): boolean {
  const record = data.classes.get(classroom_id)?.record;
  const school = record?.active ? data.schools.get(record.school_id) : undefined;
  return school?.record.active === true && school.account === account;
}

export const isKindergarten = ({ record }: AttachedClass): boolean => isKindergartenLevel(record?.niveau);

/** What the teacher noted of a kindergarten class, the latest first; a corrected observation counts once. */
export const observationsOf = ({ data }: Work, { record }: AttachedClass) =>
  visibleObservations(
    data.moduleRecords
      .where((row) => row.module === 'maternelle' && row.record.classroom_id === record?.classroom_id)
      .filter((row) => !row.record.supprime)
      .map(sentRecord),
  ).toSorted((one, other) => String(other.donnees['date']).localeCompare(String(one.donnees['date'])));

export const repeats = ({ scolarite_classe }: PupilRecord): boolean => Number(scolarite_classe) > 1;

/** An official list that lacks classes says so: whoever reads it would take it for the whole school. */
export const coverageText = (listed: number, all: number | null): readonly string[] =>
  listed < (all ?? 0) ? [`${counted(listed, 'classe')} sur ${all}`] : [];

/** What is not known of every pupil has no number, here and on every paper and screen that is made from it. */
export function headcount(pupils: readonly PupilRecord[]): Headcount {
  const count = (meets: (pupil: PupilRecord) => boolean) => pupils.filter(meets).length;
  const sans_genre = count((pupil) => sexOf(pupil) === undefined);
  const sans_scolarite = count(({ scolarite_classe }) => !(Number(scolarite_classe) > 0));
  const ofSex = (sex: 'F' | 'M') => (sans_genre > 0 ? null : count((pupil) => sexOf(pupil) === sex));
  return {
    ...{ effectif: pupils.length, filles: ofSex('F'), garcons: ofSex('M') },
    redoublants: sans_scolarite > 0 ? null : count(repeats),
    ...{ sans_genre, sans_scolarite },
  };
}
