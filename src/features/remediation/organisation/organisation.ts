import { RuleError } from '../../../core/errors';
import { findLevelGroup, levelGroupLabel, levelGroupOfLevel } from '../guides/lookups';
import { isCpSupport, updateRecord, type ModuleContext, type ModuleEditing } from '../module/moduleContext';
import { disciplineLabel } from '../module/paths';
import { loadClassConfig, programmingDates, saveClassConfig } from '../records/classConfiguration';

export const organisationLabel = ({ guide }: ModuleContext, discipline: string, levelGroup: string | undefined) =>
  levelGroup === undefined ? 'Classe hétérogène (deux groupes)' : levelGroupLabel(guide, discipline, levelGroup);

/** The pupils whose level belongs to another level group than the one that the class follows, with that group. */
export const pupilsToOrient = (
  { guide }: ModuleContext,
  discipline: string,
  followed: string,
  levels: ReadonlyMap<string, string>,
): ReadonlyMap<string, string> =>
  new Map(
    [...levels].flatMap(([pupilId, level]) => {
      const group = levelGroupOfLevel(guide, discipline, level)?.id;
      return group === undefined || group === followed ? [] : [[pupilId, group]];
    }),
  );

function checkLevelGroup(context: ModuleContext, discipline: string, levelGroup: string | undefined): void {
  if (isCpSupport(context)) throw new RuleError('Les groupes de niveau concernent le CE1 au CM2.');
  if (levelGroup !== undefined && !findLevelGroup(context.guide, discipline, levelGroup))
    throw new RuleError('groupe de niveau inconnu pour cette discipline');
}

/** Changes what the class follows in a discipline, none being the class in two groups. */
export async function saveRemediationOrganisation(
  context: ModuleEditing,
  discipline: string,
  levelGroup: string | undefined,
): Promise<void> {
  checkLevelGroup(context, discipline, levelGroup);
  const config = await loadClassConfig(context);
  if (!config) throw new RuleError("choisissez d'abord la date de début de la programmation");
  const { [discipline]: _former, ...others } = config.donnees.organisation_pnapas ?? {};
  await updateRecord<'config_classe'>(context, config.id, {
    ...config.donnees,
    organisation_pnapas: levelGroup === undefined ? others : { ...others, [discipline]: levelGroup },
  });
}

/** `Remédiation N1 Lecture` */
export const levelGroupClassName = ({ guide }: ModuleContext, discipline: string, levelGroup: string): string =>
  ['Remédiation', findLevelGroup(guide, discipline, levelGroup)?.code, disciplineLabel(discipline)]
    .filter(Boolean)
    .join(' ');

/**
 * Gives a new class of the same level the level group that it was made for, and the dates of this one. False where this
 * one has no first day yet.
 */
export async function configureLevelGroupClass(
  context: ModuleEditing,
  newClassId: string,
  discipline: string,
  levelGroup: string,
): Promise<boolean> {
  checkLevelGroup(context, discipline, levelGroup);
  const dates = programmingDates(await loadClassConfig(context));
  const place = { ...context.place, classroom_id: newClassId };
  const extra = { organisation_pnapas: { [discipline]: levelGroup } };
  await saveClassConfig({ ...context, place }, { ...dates, extra });
  return dates.start !== undefined;
}
