/*
 * Lets the teacher add, rename or put away a school through dialogs, and answers true only where a
 * change was made. Adding and editing run inside told, so a thrown refusal or network failure
 * becomes a message and false. After either, schoolsChanged rereads the classes and then starts a
 * refresh of the active school. Deletion goes through putAway instead, which is given both the
 * archiving and the way back.
 */
import type { App } from '../../app';
import { possibleDay } from '../../core/clock';
import { preparedSchoolYear } from '../../core/schoolYears';
import { knownSchools } from '../../data/client/schoolData';
import { archiveSchool, createSchool, restoreSchool, updateSchool } from '../../data/client/schoolEdits';
import type { SchoolRecord, SchoolTree } from '../../data/records';
import { activeSchool } from './activeSchool';
import { AddSchoolDialog } from './AddSchoolDialog';
import { classDisplayName, listClassEntries, schoolContents } from './classEntries';
import { classHub } from './classHub';
import { EditDialog } from './EditDialog';
import { checkSchoolYear, existsAlready, problemOfChange, type NameAndYear } from './entered';
import { ManageDialog, type ManageAnswer } from './ManageDialog';
import { putAway } from './putAway';
import { told } from './told';
import { describeClass } from './twinContents';

export async function addSchool(app: App): Promise<boolean> {
  const { api, navigator, platform } = app;
  const given = await navigator.show<NameAndYear | false>(
    <AddSchoolDialog year={preparedSchoolYear(possibleDay(platform.clock.today()))} />,
  );
  if (!given) return false;
  return told(app, "Échec de l'ajout de l'école.", async () => {
    // This has to stay inside the callback: checkSchoolYear throws on a year it refuses, and told
    // turns that into a message. The checked form, such as 2026-2027 for "2026 / 2027", is what is
    // compared with the known schools and then stored.
    const school = { nom: given.nom, annee_scolaire: checkSchoolYear(given.annee_scolaire) };
    if (existsAlready(await knownSchools(api), school)) {
      navigator.showTimedMessage(
        `Cette école existe déjà pour l'année ${school.annee_scolaire} : ajoutez-y vos classes.`,
      );
      return false;
    }
    await createSchool(api, school);
    await schoolsChanged(app);
    navigator.showTimedMessage(`« ${school.nom} » a été ajoutée.`);
    return true;
  });
}

async function editSchool(app: App, school: SchoolRecord): Promise<boolean> {
  const { schools } = await app.service(classHub).classes();
  // The school itself is left out of the comparison; otherwise saving it with its name and year
  // unchanged would be refused as already taken.
  const others = schools.filter(({ school_id }) => school_id !== school.school_id);
  const given = await app.navigator.show<NameAndYear>(
    <EditDialog
      title="Modifier l'école"
      nameLabel="Nom de l'école"
      nom={school.nom ?? ''}
      annee_scolaire={school.annee_scolaire ?? ''}
      problem={(typed) => problemOfChange(typed, { stored: school.annee_scolaire ?? '', others })}
    />,
  );
  if (!given) return false;
  return told(app, "Échec de la modification de l'école.", async () => {
    // The stored year goes along because an unchanged one is accepted even if it would be refused
    // as a new entry: 2026 passes where 2026 was stored.
    const annee_scolaire = checkSchoolYear(given.annee_scolaire, school.annee_scolaire);
    await updateSchool(app.api, school.school_id, { nom: given.nom, annee_scolaire });
    await schoolsChanged(app);
    return true;
  });
}

async function deleteSchool(app: App, school: SchoolTree): Promise<boolean> {
  const { entries } = await app.service(classHub).classes();
  const name = `« ${school.nom ?? ''} »`;
  const { refreshActiveSchool } = app.service(activeSchool);
  const deleted = await putAway(app, {
    title: 'Supprimer cette école ?',
    name,
    text: `${name} (${schoolContents(school)}) n'apparaîtra plus dans l'application`,
    classes: entries.filter(({ schoolId }) => schoolId === school.school_id),
    failed: "Échec de la suppression de l'école.",
    archive: (doubles) => archiveSchool(app.api, school.school_id, doubles),
    async restore() {
      await restoreSchool(app.api, school.school_id);
      // Not awaited, so the restore is finished as soon as the backend call is, whatever the
      // refresh still does.
      void refreshActiveSchool();
    },
  });
  if (deleted) void refreshActiveSchool(); // it may follow the class that is active now
  return deleted;
}

/** « Mes écoles »: each may be changed or put away. */
export async function manageSchools(app: App): Promise<boolean> {
  await app.service(activeSchool).linked();
  const { schools } = await app.service(classHub).classes();
  if (schools.length === 0) {
    app.navigator.showTimedMessage('Aucune école enregistrée.');
    return false;
  }
  // The map is keyed by the school objects themselves, so the lookup in the rows works only with
  // the same `schools` array that was passed in here.
  const contents = await contentsOfTwins(app, schools);
  const rows = schools.map((school) => ({
    id: school.school_id,
    title: school.nom ?? '',
    year: school.annee_scolaire ?? '',
    contents: contents.get(school) ?? schoolContents(school),
  }));
  const answer = await app.navigator.show<ManageAnswer>(<ManageDialog title="Mes écoles" rows={rows} />);
  // A dialog closed without an answer has no id, so no school is found and nothing changes.
  const school = schools.find(({ school_id }) => school_id === answer?.id);
  if (!school) return false;
  return answer?.action === 'edit' ? editSchool(app, school) : deleteSchool(app, school);
}

/** Two joined phones may both have made the school: what is in the classes tells which is which. */
async function contentsOfTwins(app: App, schools: readonly SchoolTree[]): Promise<ReadonlyMap<SchoolTree, string>> {
  const contents = new Map<SchoolTree, string>();
  for (const school of schools) {
    const others = schools.filter((other) => other !== school);
    // A school whose name and year no other one shares gets no entry, and its row falls back to
    // schoolContents. This also spares it the work of describing each class.
    if (!existsAlready(others, { nom: school.nom ?? '', annee_scolaire: school.annee_scolaire ?? '' })) continue;
    const classes = await Promise.all(
      listClassEntries([school]).map(
        async (entry) => `${classDisplayName(entry)} : ${(await describeClass(app, entry)).contents}`,
      ),
    );
    // A twin without classes is left out on purpose: an empty string would get past the `??` in
    // manageSchools and leave its row blank.
    if (classes.length > 0) contents.set(school, classes.join(' ; '));
  }
  return contents;
}

/**
 * The reread is awaited so that callers go on with the new list of classes; the refresh of the
 * active school runs on by itself and does not hold up their message.
 */
async function schoolsChanged(app: App): Promise<void> {
  await app.service(classHub).reread();
  void app.service(activeSchool).refreshActiveSchool(); // it may follow the class that is active now
}
