import type { Day } from '../../../core/clock';
import { safeParse } from '../../../core/safeParse';
import { isJsonMap, type JsonMap } from '../../../data/json';
import { findLevelGroup } from '../guides/lookups';
import type { SavedObjectives } from '../guides/weekObjectives';
import type { ClassConfiguration, ModuleRecord } from '../module/contents';
import { disciplinesOfPath } from '../module/paths';
import {
  createRecord,
  editRecords,
  isCpSupport,
  listRecords,
  updateRecord,
  type ModuleClass,
  type ModuleContext,
  type ModuleEditing,
} from '../module/moduleContext';

/** Two phones that were offline may have made one each: the oldest holds, until `joinClassConfigs`. */
export const loadClassConfig = async (context: ModuleClass): Promise<ModuleRecord<'config_classe'> | undefined> =>
  (await listRecords(context, 'config_classe'))[0];

/** Gives the oldest configuration what only those of other phones have, and withdraws them. */
export async function joinClassConfigs(context: ModuleClass): Promise<void> {
  if ((await listRecords(context, 'config_classe')).length < 2) return;
  await editRecords(context, async (editing) => {
    const [oldest, ...others] = await listRecords(editing, 'config_classe');
    if (!oldest) return;
    const joined = others.reduce(
      (known, { donnees }) => ({
        ...donnees,
        ...Object.fromEntries(Object.entries(known).filter(([, value]) => value !== null)),
        organisation_pnapas: { ...donnees.organisation_pnapas, ...known.organisation_pnapas },
        plans_session: { ...donnees.plans_session, ...known.plans_session },
      }),
      oldest.donnees,
    );
    await updateRecord<'config_classe'>(editing, oldest.id, joined);
    for (const { id, donnees } of others) await updateRecord<'config_classe'>(editing, id, donnees, true);
  });
}

/** From which day the class is programmed, and from which its weeks are counted; a text that is no day is none. */
export function programmingDates(config: ModuleRecord<'config_classe'> | undefined): {
  readonly start: Day | undefined;
  readonly schoolReturn: Day | undefined;
} {
  const { date_debut, date_rentree } = config?.donnees ?? {};
  const read = (text: string | null | undefined) => (text && safeParse(text) ? text.slice(0, 10) : undefined);
  return { start: read(date_debut), schoolReturn: read(date_rentree) };
}

/** The level group of the school that the class follows; nothing for a class taught in two groups by its own teacher. */
export const loadOrganisation = async (context: ModuleContext, discipline: string): Promise<string | undefined> =>
  organisationIn(context, await loadClassConfig(context), discipline);

export function organisationIn(
  context: Pick<ModuleContext, 'guide' | 'path'>,
  config: ModuleRecord<'config_classe'> | undefined,
  discipline: string,
): string | undefined {
  const chosen = config?.donnees.organisation_pnapas?.[discipline];
  if (isCpSupport(context) || typeof chosen !== 'string') return undefined;
  return findLevelGroup(context.guide, discipline, chosen)?.id;
}

/** In which the class follows a level group. */
export async function followedDisciplines(context: ModuleClass): Promise<readonly string[]> {
  if (isCpSupport(context)) return [];
  const chosen = (await loadClassConfig(context))?.donnees.organisation_pnapas;
  return disciplinesOfPath[context.path].filter((discipline) => typeof chosen?.[discipline] === 'string');
}

/** A week of the guide, and the Monday on which the class has come to it. */
export interface PlannedWeekOfGuide {
  readonly discipline: string;
  readonly week: number;
  readonly monday: Day;
}
/** `lecture|S5`: by the week of the guide, so that its objectives go along where holidays move its sessions. */
export const planWeekKey = ({ discipline, week }: Omit<PlannedWeekOfGuide, 'monday'>): string =>
  `${discipline}|S${week}`;

/** The teacher's own objectives for a week; those that 2.0.0 kept stand under its Monday. */
export async function loadSessionPlan(context: ModuleContext, of: PlannedWeekOfGuide): Promise<SavedObjectives> {
  const plans = (await loadClassConfig(context))?.donnees.plans_session;
  const plan = isJsonMap(plans) ? (plans[planWeekKey(of)] ?? plans[`${of.discipline}|${of.monday}`]) : undefined;
  return isJsonMap(plan) ? (plan as SavedObjectives) : {};
}

/** Writes the dates, and `extra` over what is known; everything else stays as it was. */
export async function saveClassConfig(
  context: ModuleEditing,
  { start, schoolReturn, extra }: { start: Day | undefined; schoolReturn: Day | undefined; extra?: JsonMap },
): Promise<ModuleRecord<'config_classe'>> {
  const known = await loadClassConfig(context);
  const donnees = {
    ...known?.donnees,
    ...extra,
    niveau: context.level,
    parcours: context.path,
    date_debut: start ?? null,
    date_rentree: schoolReturn ?? null,
  } as ClassConfiguration;
  return known
    ? updateRecord<'config_classe'>(context, known.id, donnees)
    : createRecord(context, { type: 'config_classe', donnees });
}
