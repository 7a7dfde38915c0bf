import { AppError } from '../core/errors';
import { Listeners } from '../core/listeners';
import { Notifier } from '../core/notifier';
import { normaliseStyledLetters } from '../core/plainLetters';
import type { Platform } from '../platform/platform';
import { isYearOver, schoolYearOfDay } from '../core/schoolYears';

export interface ProfileTexts {
  /** Surname and first names. */
  readonly fullName: string;
  /** The level held. */
  readonly classHeld: string;
  readonly school: string;
  readonly contact: string;
  readonly directorName: string;
  readonly iepp: string;
  readonly drena: string;
  /** Once it is over, the one that has begun: nobody thinks of changing it. */
  readonly schoolYear: string;
  readonly pedagogicalSector: string;
  readonly adviserName: string;
  readonly inspectorName: string;
  readonly civility: string;
  readonly directorCivility: string;
  readonly adviserCivility: string;
  readonly inspectorCivility: string;
}
/** Who the teacher is and where: the head of every document. Texts that were not entered are empty. */
export interface TeacherProfile extends ProfileTexts {
  readonly photoPath?: string;
}

type Field = keyof ProfileTexts;
interface Stored {
  readonly key: string;
  /** Names lose their decorated letters; the other texts stay as typed. */
  readonly plain?: boolean;
  /** Its name in the exchange with the account; without one it never leaves the phone. */
  readonly shared?: string;
}
const fields: { readonly [field in Field]: Stored } = {
  fullName: { key: 'profil_nom', plain: true, shared: 'nom_prenoms' },
  classHeld: { key: 'profil_classe', plain: true, shared: 'classe_tenue' },
  school: { key: 'profil_ecole', plain: true, shared: 'ecole' },
  contact: { key: 'profil_contact', shared: 'contact' },
  directorName: { key: 'profil_directeur', plain: true, shared: 'directeur' },
  iepp: { key: 'profil_iepp', plain: true, shared: 'iepp' },
  drena: { key: 'profil_drena', plain: true, shared: 'drena' },
  schoolYear: { key: 'profil_annee_scolaire', shared: 'annee_scolaire' },
  pedagogicalSector: { key: 'profil_secteur_pedagogique', plain: true, shared: 'secteur_pedagogique' },
  adviserName: { key: 'profil_conseiller_pedagogique', plain: true, shared: 'conseiller_pedagogique' },
  inspectorName: { key: 'profil_inspecteur', plain: true, shared: 'inspecteur' },
  civility: { key: 'profil_civilite' },
  directorCivility: { key: 'profil_civilite_directeur' },
  adviserCivility: { key: 'profil_civilite_conseiller' },
  inspectorCivility: { key: 'profil_civilite_inspecteur' },
};
const names = Object.keys(fields) as Field[];
const photoKey = 'profil_photo_path';

const each = (value: (field: Field) => string) =>
  Object.fromEntries(names.map((field) => [field, value(field)])) as unknown as ProfileTexts;
const cleaned = (field: Field, text: string) => (fields[field].plain ? normaliseStyledLetters(text) : text);

/** Every walk over the shared fields goes in this order. */
export const sharedProfileKeys = [
  'nom_prenoms',
  'ecole',
  'classe_tenue',
  'annee_scolaire',
  'contact',
  'iepp',
  'drena',
  'secteur_pedagogique',
  'directeur',
  'conseiller_pedagogique',
  'inspecteur',
] as const;
export type SharedKey = (typeof sharedProfileKeys)[number];

export const fieldOfSharedKey = (key: SharedKey): Field => names.find((field) => fields[field].shared === key)!;

/** What the teacher may share with the account: without civilities and photo. */
const sharedFields = (profile: TeacherProfile): Record<SharedKey, string> =>
  Object.fromEntries(sharedProfileKeys.map((key) => [key, profile[fieldOfSharedKey(key)].trim()])) as Record<
    SharedKey,
    string
  >;

/** Without these the application cannot head a document: it asks for them first. */
const requiredFields: readonly Field[] = ['fullName', 'school', 'schoolYear', 'classHeld'];
export const hasRequiredIdentityFields = (profile: TeacherProfile): boolean =>
  requiredFields.every((field) => profile[field].trim() !== '');
export const isRequired = (key: SharedKey): boolean => requiredFields.includes(fieldOfSharedKey(key));

export const profileNotKept = () =>
  new AppError("Le profil n'a pas pu être enregistré sur le téléphone. Libérez de l'espace, puis réessayez.");

/** The teacher's profile on this phone: `app.service(teacherProfile)`. It is there from the first moment. */
export function teacherProfile({ platform }: { readonly platform: Platform }) {
  const { preferences, files, clock, lifecycle } = platform;
  const savedListeners = new Listeners();
  const read = (): TeacherProfile => {
    const photoPath = preferences.getText(photoKey);
    const texts = each((field) => cleaned(field, preferences.getText(fields[field].key) ?? ''));
    return photoPath ? { ...texts, photoPath } : texts;
  };
  const written = async (...writes: Promise<boolean>[]) => {
    if (!(await Promise.all(writes)).every(Boolean)) throw profileNotKept();
  };
  const first = read();
  let enteredYear = first.schoolYear;
  /** Never written: a cheap phone may only believe that the year is over. */
  const inForce = (profile: TeacherProfile): TeacherProfile => {
    const today = clock.today();
    const schoolYear = isYearOver(enteredYear, today) ? schoolYearOfDay(today) : enteredYear;
    return schoolYear === profile.schoolYear ? profile : { ...profile, schoolYear };
  };
  const currentTeacherProfile = new Notifier(inForce(first));
  const showPhoto = (photoPath: string | undefined) => {
    const { photoPath: _, ...texts } = currentTeacherProfile.value;
    currentTeacherProfile.value = photoPath === undefined ? texts : { ...texts, photoPath };
  };
  const stored = currentTeacherProfile.value.photoPath;
  if (stored)
    files.size(stored).then(
      (size) => size === undefined && currentTeacherProfile.value.photoPath === stored && showPhoto(undefined),
      () => {}, // can't be looked at now, which does not make it missing
    );
  lifecycle.onResumed(() => {
    currentTeacherProfile.value = inForce(currentTeacherProfile.value);
  });
  const write = async (changes: Partial<ProfileTexts>): Promise<void> => {
    const given = names.filter((field) => changes[field] !== undefined);
    const texts = Object.fromEntries(given.map((field) => [field, cleaned(field, changes[field]!)]));
    enteredYear = texts['schoolYear'] ?? enteredYear;
    currentTeacherProfile.value = inForce({ ...currentTeacherProfile.value, ...texts });
    await written(...given.map((field) => preferences.setText(fields[field].key, texts[field]!)));
  };
  return {
    currentTeacherProfile,
    /** What the account is told. */
    sharedTexts: () => sharedFields({ ...currentTeacherProfile.value, schoolYear: enteredYear }),
    /** Publishes, then writes. What is not given stays. */
    async saveTeacherProfileFields(changes: Partial<ProfileTexts>): Promise<void> {
      await write(changes);
      savedListeners.tell();
    },
    /** The same for what comes from the account: nobody has to send it there. */
    takeFromAccount: write,
    async setPhoto(photoPath: string | undefined): Promise<void> {
      showPhoto(photoPath);
      await written(photoPath === undefined ? preferences.remove(photoKey) : preferences.setText(photoKey, photoPath));
    },
    /** Called after each saving of texts. */
    onSaved: savedListeners.add,
  };
}
