/*
 * Fills a backend's data with a director's school, teachers' classes and the attachments that join
 * them. `keepDirection` stores the establishment and `attachClasses` links classes that are
 * already stored, so a teacher's school must be kept before it is attached. `keepSampleDirection`
 * runs these steps for a fixed list of teachers, each under an account derived from the
 * director's.
 */
import type { Data } from '../backend/data/data';
import type { Attachment, Establishment } from '../backend/data/direction';
import { sharingConditions } from '../backend/routes/directorAccess';
import { systemRandom } from '../src/core/random';
import { keepSchool, sampleSchool } from './sampleSchool';

const noted = '2026-10-01T08:00:00.000Z';

/** Makes an account the director of a school; `attachClasses` fills it. */
export function keepDirection(data: Data, director: string, given: Partial<Establishment> = {}): Establishment {
  // `given` is spread last, so a caller's value replaces any default. The identifier follows from
  // the account, so a second call for the same director replaces the first school unless `given`
  // has another `id`.
  const establishment: Establishment = {
    ...{ id: `ETB-${director}`, account: director, active: true, nom: 'EPP Cocody 3', code_officiel: '001234' },
    ...{ drena: 'ABIDJAN 1', iepp: 'COCODY', groupe_scolaire: '', localite: 'Abidjan', annee_scolaire: '2026-2027' },
    role: { titre: 'Directrice', nom: 'KOUASSI Aya', civilite: 'Mme' },
    ...{ code: null, classes_declarees: null, complements: {} },
    ...given,
  };
  return data.transaction(() => data.establishments.set(establishment.id, establishment));
}

/** Attaches every class of an account to a school; without `accord` the teacher shares no names. */
export function attachClasses(
  data: Data,
  { id: etablissement_id }: Establishment,
  teacher: string,
  given: Partial<Attachment> = {},
): readonly Attachment[] {
  // Classes are found through the account of their school, whatever their year. The key depends on
  // the classroom alone: attaching a class again, even to another establishment, overwrites its
  // earlier attachment.
  return data.transaction(() =>
    data.classes
      .where(({ record }) => data.schools.get(record.school_id)?.account === teacher)
      .map(({ record: { classroom_id, school_id } }) =>
        data.attachments.set(`RAT-${classroom_id}`, {
          ...{ id: `RAT-${classroom_id}`, account: teacher, school_id, classroom_id, etablissement_id },
          ...{ statut: 'ACTIF', nom_enseignant: 'KONAN Yao', civilite: 'M.', accord: sharingConditions.version },
          ...{ demande_le: noted, decide_le: noted, motif: null },
          ...given,
        }),
      ),
  );
}

/**
 * `silentDays` is how long ago the account was last in contact. An `accord` of null replaces the
 * current version of the sharing conditions that `attachClasses` would fill in; rows without the
 * field keep that default.
 */
const teachers = [
  { civilite: 'M.', nom_enseignant: 'KOUADIO Yao', level: 'CP2', pupils: 41, silentDays: 0 },
  { civilite: 'Mme', nom_enseignant: 'TRAORÉ Fatoumata', level: 'CE1', pupils: 38, silentDays: 2 },
  { civilite: 'Mlle', nom_enseignant: "N'GUESSAN Grâce", level: 'CE2', pupils: 44, silentDays: 20 },
  { civilite: 'M.', nom_enseignant: 'ZADI Serge', level: 'CM1', pupils: 36, silentDays: 1, accord: null },
  { civilite: 'M.', nom_enseignant: 'DIOMANDÉ Lacina', level: 'CM2', pupils: 47, silentDays: 0 },
  { civilite: 'Mme', nom_enseignant: 'AKA Prisca', level: 'GS', pupils: 29, silentDays: 5 },
];

/** A director's school with the classes of several teachers; one shares no names, one has not been heard of lately. */
export function keepSampleDirection(
  data: Data,
  director: string,
  { random = systemRandom, now = new Date() } = {},
): Establishment {
  // Eight classes are declared but the six rows attach one class each, so two remain unattached.
  const establishment = keepDirection(data, director, { classes_declarees: 8 });
  teachers.forEach(({ level, pupils, silentDays, ...shown }, index) => {
    const teacher = `${director}-${index}`;
    // A day is 86,400,000 ms, so 20 silent days put the last contact 1,728,000,000 ms before
    // `now`.
    const lastContact = new Date(now.getTime() - silentDays * 86_400_000).toISOString();
    data.transaction(() => data.accounts.set(teacher, { ...noDevice, lastContact }));
    keepSchool(data, teacher, sampleSchool({ classes: { [level]: pupils }, random }));
    attachClasses(data, establishment, teacher, shown);
  });
  return establishment;
}
/**
 * Standing below the function is fine, because it is read only when `keepSampleDirection` runs,
 * after the module has loaded.
 */
const noDevice = { openOn: null, link: null, activeSchool: null, profile: {}, profileVersion: 0, consent: null };
