import type { App } from '../../app';
import { possibleDay } from '../../core/clock';
import { preparedSchoolYear } from '../../core/schoolYears';
import { knownSchools } from '../../data/client/schoolData';
import { archiveSchool, createSchool, restoreSchool, updateSchool } from '../../data/client/schoolEdits';
import type { SchoolRecord, SchoolTree } from '../../data/records';
import { confirm } from '../../ui/ConfirmDialog';
import { runWithProgress } from '../../ui/ProgressDialog';
import { activeClass } from './activeClass';
import { activeSchool } from './activeSchool';
import { AddSchoolDialog } from './AddSchoolDialog';
import { schoolContents } from './classEntries';
import { classHub } from './classHub';
import { EditDialog } from './EditDialog';
import { checkSchoolYear, existsAlready, problemOfChange, type NameAndYear } from './entered';
import { ManageDialog, type ManageAnswer } from './ManageDialog';
import { elsewhereToo, ensureSynced, told } from './told';

export async function addSchool(app: App): Promise<boolean> {
  const { api, navigator, platform } = app;
  const given = await navigator.show<NameAndYear | false>(
    <AddSchoolDialog year={preparedSchoolYear(possibleDay(platform.clock.today()))} />,
  );
  if (!given) return false;
  return told(app, "Échec de l'ajout de l'école.", async () => {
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
    const annee_scolaire = checkSchoolYear(given.annee_scolaire, school.annee_scolaire);
    await updateSchool(app.api, school.school_id, { nom: given.nom, annee_scolaire });
    await schoolsChanged(app);
    return true;
  });
}

async function deleteSchool(app: App, school: SchoolTree): Promise<boolean> {
  const name = `« ${school.nom ?? ''} »`;
  const agreed = await confirm(app.navigator, {
    title: 'Supprimer cette école ?',
    text: `${name} (${schoolContents(school)}) n'apparaîtra plus dans l'application${elsewhereToo(app)}. Vous pourrez la restaurer depuis la Corbeille.`,
    yes: 'Supprimer',
    danger: true,
  });
  if (!agreed) return false;
  const active = app.service(activeClass);
  const before = active.activeClassNotifier.value;
  const deleted = await told(app, "Échec de la suppression de l'école.", () =>
    runWithProgress(app.navigator, async () => {
      // the backend puts it away by itself, and would not know what is still here
      if (!(await ensureSynced(app, { records: true }))) return false;
      await archiveSchool(app.api, school.school_id);
      await schoolsChanged(app);
      return true;
    }),
  );
  const chooseAgain = active.chooseAgain(before);
  if (deleted)
    app.navigator.showTimedMessage(`${name} a été supprimée.`, {
      label: 'Annuler',
      undone: `${name} est revenue.`,
      run: async () => {
        await restoreSchool(app.api, school.school_id);
        await chooseAgain();
        await app.service(classHub).load();
        void app.service(activeSchool).refreshActiveSchool();
      },
    });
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
  const rows = schools.map((school) => ({
    id: school.school_id,
    title: school.nom ?? '',
    year: school.annee_scolaire ?? '',
    contents: schoolContents(school),
  }));
  const answer = await app.navigator.show<ManageAnswer>(<ManageDialog title="Mes écoles" rows={rows} />);
  const school = schools.find(({ school_id }) => school_id === answer?.id);
  if (!school) return false;
  return answer?.action === 'edit' ? editSchool(app, school) : deleteSchool(app, school);
}

async function schoolsChanged(app: App): Promise<void> {
  await app.service(classHub).reread();
  void app.service(activeSchool).refreshActiveSchool(); // it may follow the class that is active now
}
