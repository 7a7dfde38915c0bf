/*
 * Leads from a lesson's level and discipline to the remediation screen of one class. The classes
 * of the level are read first; where there are none, the teacher is asked whether to add one, and
 * the list is read again. A single class is taken without asking, while several are put to her in
 * a dialog.
 */
import { School } from 'lucide';
import type { App } from '../../../app';
import { classLevelOf, isLevel } from '../../../core/levels';
import { preparedSchoolYear } from '../../../core/schoolYears';
import { routes } from '../../../routes';
import { confirm } from '../../../ui/ConfirmDialog';
import { ChoiceSheet } from '../../../ui/dialogs/ChoiceSheet';
import { activeClassOf, addClass, classChoices, classHub, thisYearFirst, type ClassEntry } from '../../schools';
import { pnapasLabel, type PnapasDiscipline } from './pnapasRows';

/** Opens the remediation module for a class of the level; one is added first where the teacher has none. */
export async function openPnapasForLesson(app: App, discipline: PnapasDiscipline, level: string): Promise<void> {
  const label = pnapasLabel(level);
  let classes = await classesOf(app, level);
  if (classes.length === 0) {
    // No class of the level may also mean that loading failed. If there is a failure and no entry
    // of any level is known, the failure is shown instead of the question; if some entries are
    // known, the question is asked all the same.
    const { classes: known, failure } = app.service(classHub).state.value;
    if (failure && !known?.entries.length) return app.navigator.showTimedMessage(failure); // there may be some
    const question = {
      title: label,
      text: `Le module PNAPAS se rattache à une classe et vous n'avez pas encore de classe de ${level}.`,
      ...{ yes: 'Ajouter une classe', no: 'Plus tard', testId: 'ajouter_classe_pnapas' },
    };
    if (!(await confirm(app.navigator, question))) return;
    await addClass(app, isLevel(level) ? level : undefined);
    // The result of `addClass` is not used: a fresh read tells whether a class of this level
    // exists now.
    classes = await classesOf(app, level);
  }
  if (classes.length === 0) return app.navigator.showTimedMessage(`Aucune classe de ${level} n'a été ajoutée.`);
  const chosen = classes.length === 1 ? classes[0] : await chooseClass(app, classes, label);
  if (chosen) await app.navigator.open(routes.remediation, { schoolClass: activeClassOf(chosen), discipline });
}

const classesOf = async (app: App, level: string): Promise<readonly ClassEntry[]> => {
  const { entries } = await app.service(classHub).classes();
  const ofLevel = entries.filter(({ record }) => classLevelOf(record) === level);
  return thisYearFirst(ofLevel, preparedSchoolYear(app.platform.clock.today()));
};

async function chooseClass(app: App, classes: readonly ClassEntry[], label: string): Promise<ClassEntry | undefined> {
  const id = await app.navigator.show<string>(
    <ChoiceSheet
      icon={School}
      title={`${label} : choisissez la classe`}
      subtitle=""
      current={undefined}
      options={classChoices(classes, true).map((choice) => ({ ...choice, testId: `classe_pnapas_${choice.value}` }))}
    />,
  );
  // The dialog answers with an id, looked up in the list it was built from. No match gives
  // undefined, and the caller then opens nothing.
  return classes.find(({ record }) => record.classroom_id === id);
}
