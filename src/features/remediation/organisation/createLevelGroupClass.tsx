/*
 * Creates a separate class for one level group, from the teacher's choice to the offer to open it.
 * The steps depend on each other: the dialog gives the group and the name, the class is made, and
 * only then can its organisation and dates be written under its new identifier. A failure in
 * making the class ends the flow, whereas a failure in configuring it only changes the advice in
 * the last dialog.
 */
import type { App } from '../../../app';
import { networkErrorMessage } from '../../../core/failureMessages';
import { RuleError } from '../../../core/errors';
import { preparedSchoolYear } from '../../../core/schoolYears';
import { routes } from '../../../routes';
import { confirm } from '../../../ui/ConfirmDialog';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { makeClass } from '../../schools';
import { levelGroupsOf } from '../guides/lookups';
import { editRecords } from '../module/moduleContext';
import type { ModuleScreenProps } from '../module/ModulePage';
import { LevelGroupClassDialog, type LevelGroupClass } from './LevelGroupClassDialog';
import { configureLevelGroupClass, organisationLabel } from './organisation';

/** A class of its own for the pupils that come from other classes; `organisation`: what this class follows. */
export async function createLevelGroupClass(
  app: App,
  { context, discipline, organisation }: ModuleScreenProps & { organisation: string | undefined },
): Promise<void> {
  // The dialog opens on the group that this class follows, or on the first of the guide for a
  // class in two groups. A discipline without level groups opens no dialog.
  const first = organisation ?? levelGroupsOf(context.guide, discipline)[0]?.id;
  if (first === undefined) return;
  const chosen = await app.navigator.show<LevelGroupClass>(
    <LevelGroupClassDialog context={context} discipline={discipline} first={first} />,
  );
  if (!chosen) return;
  const { levelGroup, name } = chosen;
  // The new class takes the school and level of this one. A blank school year is replaced by the
  // one prepared for today's date.
  const made = await makeClass(app, {
    ...{ schoolId: context.place.school_id, nom: name, niveau: context.level },
    annee_scolaire: context.schoolYear.trim() || preparedSchoolYear(app.platform.clock.today()),
  }).catch((failure: unknown) => {
    const reason = networkErrorMessage(failure);
    // A RuleError is shown in its own words; other failures are introduced by a sentence saying
    // that the class was not created.
    app.navigator.showTimedMessage(
      failure instanceof RuleError ? reason : `La classe n'a pas pu être créée. ${reason}`,
    );
  });
  // After a failure the catch has shown its message and left nothing here.
  if (!made) return;
  // the class is there from now on, whatever becomes of its dates
  const hasDates = await editRecords(context, (editing) =>
    configureLevelGroupClass(editing, made.classroom_id, discipline, levelGroup),
  ).catch((failure: unknown) => app.navigator.showTimedMessage(networkErrorMessage(failure)));
  const followed = organisationLabel(context, discipline, levelGroup);
  // There are three outcomes: undefined when the configuration failed, so group and date are both
  // still to be chosen; true when the dates were copied too; false when the group is saved but
  // this class had no start date to pass on.
  const next =
    hasDates === undefined
      ? `Choisissez-y la date de début, puis le ${followed} dans « Groupes ».`
      : hasDates
        ? `Elle suit déjà le ${followed}, avec le même calendrier que votre classe.`
        : `Elle suit déjà le ${followed} ; choisissez-y la date de début dans « Programmation et fiches ».`;
  const open = await confirm(app.navigator, {
    title: frenchSpaces(`« ${name} » créée`),
    text: `Inscrivez les élèves du groupe dans cette classe, depuis « Mes classes ». ${next}`,
    ...{ yes: 'Ouvrir la classe', no: 'Plus tard' },
  });
  // The teacher goes on with the class of before: this one does not become the active one.
  if (open) await app.navigator.open(routes.classDetail, { classId: made.classroom_id });
}
