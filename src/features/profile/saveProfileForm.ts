import type { App } from '../../app';
import { withTimeLimit } from '../../core/timeLimit';
import { activeSchool, schoolsMatchingName } from '../schools';
import { displayName } from './displayName';
import { teacherProfile, type ProfileTexts } from '../../data/teacherProfile';
import type { ProfileFormTexts } from './useProfileForm';

/** Fetched behind the first screen: a new phone waits for it. */
export const profileDialogs = () => import('./profileDialogs');

/** False where the teacher changed their mind about the school: nothing is saved then. */
export async function saveProfileForm(
  app: App,
  values: ProfileFormTexts,
  edits: Partial<ProfileFormTexts>,
): Promise<boolean> {
  const school = values.school.trim();
  const schools = app.service(activeSchool);
  const active = schools.current.value;
  const isOther = school !== active?.nom && school !== schools.awaitedName;
  const meanings = schools.meaningsOf(school);
  const isClear = !isOther || !active || meanings[0] === 'renommer';
  const answer = isClear
    ? meanings[0]
    : await (await profileDialogs()).confirmProfileSchool(app, active.nom, school, meanings.includes('renommer'));
  if (!answer) return false;

  const { displayName: typed, ...texts } = edits;
  const greeted = app.service(displayName);
  const firstName = typed ?? (greeted.proposed(values.fullName) && values.displayName);
  if (firstName || typed !== undefined) await greeted.save(firstName);
  const trimmed = Object.entries(texts).map(([field, text]) => [field, text.trim()]);
  const profile = app.service(teacherProfile);
  await profile.saveTeacherProfileFields({
    // a new phone's form proposes one
    ...(!profile.currentTeacherProfile.value.schoolYear && { schoolYear: values.schoolYear }),
    ...(Object.fromEntries(trimmed) as Partial<ProfileTexts>),
    school,
  });
  // Whether there is a school of that name may be a question to the backend: nobody waits for it.
  if (isOther) void linkSchool(app, school, answer === 'renommer');
  else if (school === active?.nom) await schools.applyProfileSchoolName(school); // no other name waits any more
  return true;
}

/** The school named in the profile becomes the one of the classes. What can't be done now is done at the next occasion. */
export async function linkSchool(app: App, name: string, rename: boolean): Promise<void> {
  const schools = app.service(activeSchool);
  const tell = (text: string) => app.navigator.showTimedMessage(text);
  try {
    const outcome = await withTimeLimit(app.platform.clock, 8, () => schools.applyProfileSchoolName(name, rename));
    if (outcome === 'inchangee' && schoolsMatchingName(schools.schools.value, name).length > 1)
      tell('Plusieurs écoles portent ce nom : choisissez-la dans Réglages > Établissement actif.');
  } catch {
    tell('École notée dans le profil : elle sera reliée à vos écoles dès que possible.');
  }
}
