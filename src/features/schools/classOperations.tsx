/*
 * Carries the adding, changing and deleting of a class from the dialog to the stored record. The
 * entries come from the class hub; a new or changed name and year are compared with the other
 * classes of the same school before anything is written. After a write the hub rereads the phone,
 * so its state shows the change without waiting for the backend. The boolean answers tell the
 * caller whether something was really added, changed or deleted.
 */
import type { App } from '../../app';
import { classLevelOf, parseLevelFromClassName, type Level } from '../../core/levels';
import { preparedSchoolYear } from '../../core/schoolYears';
import { archiveClass, createClass, restoreClass, updateClass } from '../../data/client/schoolEdits';
import type { ClassRecord } from '../../data/records';
import { confirm } from '../../ui/ConfirmDialog';
import { teacherProfile } from '../../data/teacherProfile';
import { activeClass } from './activeClass';
import { activeSchool } from './activeSchool';
import { AddClassDialog, type EnteredClass } from './AddClassDialog';
import { activeClassOf, classDisplayName, placeOfClass, pupilCountOf, type ClassEntry } from './classEntries';
import { classHub } from './classHub';
import { classLabel } from './classLabel';
import { EditDialog } from './EditDialog';
import { checkSchoolYear, existsAlready, problemOfChange, type NameAndYear } from './entered';
import { ManageDialog, type ManageAnswer } from './ManageDialog';
import { putAway } from './putAway';
import { told } from './told';
import { withContents } from './twinContents';

/**
 * False where the dialog is left without an answer or the name is taken. The level proposed is
 * `level`, else that of the active class, else the one read from the class named in the teacher's
 * profile.
 */
export async function addClass(app: App, level?: Level): Promise<boolean> {
  await app.service(activeSchool).linked();
  const { schools, entries } = await app.service(classHub).classes();
  const { classHeld } = app.service(teacherProfile).currentTeacherProfile.value;
  const ownLevel = app.service(activeClass).activeClassNotifier.value?.level ?? parseLevelFromClassName(classHeld);
  const given = await app.navigator.show<EnteredClass | false>(
    <AddClassDialog
      schools={schools}
      level={level ?? ownLevel}
      problem={({ schoolId, ...entered }) =>
        existsAlready(storedIn(entries, schoolId), entered) ? takenText(entered) : undefined
      }
    />,
  );
  if (!given) return false;
  return told(app, "Échec de l'ajout de la classe.", async () => {
    const made = await makeClass(app, given);
    if (made) await openAdded(app, made.classroom_id);
    return made !== undefined;
  });
}

/** What comes next, its list above all, is meant for the new class; one of the next year waits until that begins. */
async function openAdded(app: App, id: string): Promise<void> {
  // The new class is found here because `makeClass` has awaited the hub's reread before returning.
  const { entries } = await app.service(classHub).classes();
  const added = entries.find(({ record }) => record.classroom_id === id);
  // Years compare as text, which puts them in order: while 2026-2027 is the prepared year, a class
  // of 2027-2028 is stored but the active class stays as it was.
  if (added && added.schoolYear <= preparedSchoolYear(app.platform.clock.today()))
    await app.service(activeClass).rememberLastClass(added);
}

/** The class as stored; nothing where the school has one of that name in that year already, which is told. */
export async function makeClass(app: App, { schoolId, ...entered }: EnteredClass): Promise<ClassRecord | undefined> {
  // Compared again with what the hub holds now: the dialog only knew the entries read before it
  // opened, and a direct caller of this function may have had no such check.
  if (existsAlready(await classesOfSchool(app, schoolId), entered)) {
    app.navigator.showTimedMessage(takenText(entered));
    return undefined;
  }
  const made = await createClass(app.api, schoolId, entered);
  await app.service(classHub).reread();
  return made;
}

const takenText = ({ annee_scolaire }: NameAndYear): string =>
  `Cette classe existe déjà pour l'année ${annee_scolaire} : donnez un autre nom à la nouvelle.`;

/** Their names and years, without that of `except`. */
const classesOfSchool = async (app: App, schoolId: string, except?: string) =>
  storedIn((await app.service(classHub).classes()).entries, schoolId, except);
/**
 * `except` is the class being changed, which would otherwise clash with its own name. Other
 * schools are left out, so the same name and year may exist in two schools.
 */
const storedIn = (entries: readonly ClassEntry[], schoolId: string, except?: string) =>
  entries
    .filter((entry) => entry.schoolId === schoolId && entry.record.classroom_id !== except)
    .map(({ record, schoolYear }) => ({ nom: record.nom, annee_scolaire: schoolYear }));

export async function editClass(app: App, entry: ClassEntry): Promise<boolean> {
  // Read before the dialog opens, as its `problem` check runs on each call without waiting.
  const others = await classesOfSchool(app, entry.schoolId, entry.record.classroom_id);
  const given = await app.navigator.show<NameAndYear>(
    <EditDialog
      title="Modifier la classe"
      nameLabel="Nom (ex. CM2 A)"
      nom={classDisplayName(entry)}
      annee_scolaire={entry.schoolYear}
      problem={(typed) => problemOfChange(typed, { stored: entry.schoolYear, others })}
    />,
  );
  // The question about the level comes before `told` begins: a refusal there ends the change with
  // nothing written.
  if (!given || !(await keepsLevel(app, entry, given.nom))) return false;
  return told(app, 'Échec de la modification de la classe.', async () => {
    // An emptied year passes `problemOfChange` only where one is stored; it goes to the update as
    // null and raises no question. Typed as 2026/2027 it becomes 2026-2027, so it counts as
    // unchanged where that is the stored year.
    const annee_scolaire = given.annee_scolaire ? checkSchoolYear(given.annee_scolaire, entry.schoolYear) : null;
    if (annee_scolaire && annee_scolaire !== entry.schoolYear && !(await correctsYear(app, entry, annee_scolaire)))
      return false;
    await updateClass(app.api, placeOfClass(entry), { nom: given.nom, annee_scolaire });
    await app.service(classHub).reread();
    app.navigator.showTimedMessage('Classe modifiée.');
    return true;
  });
}

/** A class keeps its level for good: a name that tells another one would bring its marks into the wrong subjects. */
async function keepsLevel(app: App, { record }: ClassEntry, nom: string): Promise<boolean> {
  const level = classLevelOf(record);
  const named = parseLevelFromClassName(nom);
  // No question where either level is unknown, where both agree, or where the name stays: a CM1
  // class already called CM2 A can have its year corrected without being asked about its level.
  if (!level || !named || named === level || nom === record.nom) return true;
  return confirm(app.navigator, {
    title: `Cette classe reste une classe de ${level}`,
    text: `Son nom change, mais pas son niveau : matières, totaux et programme restent ceux du niveau ${level}. Pour une classe de ${named}, touchez plutôt « Ajouter » dans « Mes classes ».`,
    yes: 'Renommer quand même',
    danger: true,
  });
}

/** Whoever only wants to begin the next year would type its marks over the last ones. */
async function correctsYear(app: App, entry: ClassEntry, year: string): Promise<boolean> {
  // Without pupils nothing would move to the other year, so no question is needed.
  if (pupilCountOf(entry) === 0) return true;
  return confirm(app.navigator, {
    title: "Corriger l'année de cette classe ?",
    text: `Ses élèves et ses notes passeront de ${entry.schoolYear} à ${year}. Pour commencer une nouvelle année scolaire, ajoutez plutôt une classe : celle-ci restera avec ses notes.`,
    yes: 'Corriger',
    danger: true,
  });
}

/**
 * Supplies the words and the two calls; `putAway` asks the question, runs the deletion and offers
 * to undo it.
 */
export async function deleteClass(app: App, entry: ClassEntry): Promise<boolean> {
  const { entries } = await app.service(classHub).classes();
  const name = `« ${classLabel(activeClassOf(entry), entries, app.platform.clock.today())} »`;
  const pupils = pupilCountOf(entry);
  // The verb agrees with its subject: singular for the class alone, plural as soon as one pupil is
  // named with it. `text` below completes the sentence with « plus dans l'application ».
  const withPupils =
    pupils > 1
      ? `et ses ${pupils} élèves n'apparaîtront`
      : pupils === 1
        ? "et son élève n'apparaîtront"
        : "n'apparaîtra";
  const deleted = await putAway(app, {
    title: 'Supprimer cette classe ?',
    name,
    text: `${name} ${withPupils} plus dans l'application`,
    classes: [entry],
    failed: 'Échec de la suppression de la classe.',
    // `doubles` maps the id of the class put away, and those of its pupils, to their counterparts
    // in a twin class that stays; it is empty where there is no such twin.
    archive: (doubles) => archiveClass(app.api, placeOfClass(entry), doubles),
    restore: () => restoreClass(app.api, placeOfClass(entry)),
  });
  // `entries` was read before the deletion, so a count of 1 means that the deleted class was the
  // last one of its school. The load is not awaited: the caller gets its answer at once.
  if (deleted && entries.filter(({ schoolId }) => schoolId === entry.schoolId).length === 1)
    void app.service(classHub).load(); // its school may have gone with it
  return deleted;
}

/** « Mes classes »: each may be changed or put away. */
export async function manageClasses(app: App): Promise<boolean> {
  const { schools, entries: listed } = await app.service(classHub).classes();
  const entries = await withContents(app, listed); // not known yet right after two phones were joined
  if (entries.length === 0) {
    app.navigator.showTimedMessage('Aucune classe enregistrée.');
    return false;
  }
  const rows = entries.map((entry) => ({
    id: entry.record.classroom_id,
    title: classDisplayName(entry),
    ...(schools.length > 1 && { school: entry.schoolName }),
    year: entry.schoolYear,
    ...(entry.contents && { contents: entry.contents }),
    ...(entry.isMain && { isMain: true }),
  }));
  const answer = await app.navigator.show<ManageAnswer>(<ManageDialog title="Mes classes" rows={rows} />);
  // Rows carry only what is displayed, so the entry is found again by its id. Without an answer no
  // id matches and nothing happens.
  const entry = entries.find(({ record }) => record.classroom_id === answer?.id);
  if (!entry) return false;
  // Any action but `edit` leads to `deleteClass`, which still asks before it puts anything away.
  return answer?.action === 'edit' ? editClass(app, entry) : deleteClass(app, entry);
}
