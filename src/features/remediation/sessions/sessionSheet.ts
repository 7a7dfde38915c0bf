/*
 * Chooses the builder for a planned session and gathers what it needs. The source of the record
 * decides: a CP model first, then a level group of the school, and otherwise the class's own
 * groups, where the discipline separates reading from mathematics. The teacher's plan is read once
 * and goes to whichever builder is chosen.
 */
import { RuleError } from '../../../core/errors';
import type { ReadingSession } from '../guides/guide';
import { findGuideSession, type LevelGroupSession, type MathematicsSession } from '../guides/guideSessions';
import { listClassGroupRecords } from '../groups/groups';
import type { ModuleContext } from '../module/moduleContext';
import type { SessionRecord } from '../records/sessions';
import { buildCpSupportSheet, cpSheetModels } from './cpSupportSheet';
import { buildLevelGroupSheet } from './levelGroupSheet';
import { readPlanEdits } from './planEdits';
import { buildReadingSheet } from './readingSheet';
import type { PnapasSheetContent, SheetGroup } from './sheetContent';
import { buildTwoGroupsMathSheet } from './twoGroupsMathSheet';

/** Makes the sheet of a planned session, from the guide and with the teacher's changes to its plan. */
export async function buildLibrarySessionSheet(
  context: ModuleContext,
  { donnees }: SessionRecord,
): Promise<PnapasSheetContent> {
  const { guide, level } = context;
  const { discipline = '', source, date, semaine_scolaire } = donnees;
  const given = {
    ...{ guide, discipline, level, edits: readPlanEdits(donnees.plan) },
    header: { date, schoolWeek: semaine_scolaire ?? undefined },
  };
  if (source?.type === 'fiche_cp') {
    const session = cpSheetModels(guide, level, discipline).find(({ id }) => id === source.fiche_modele_id);
    if (!session) throw new RuleError("Le modèle de cette fiche n'est plus dans le guide.");
    return buildCpSupportSheet({ ...given, session, groups: await loadSheetGroups(context, discipline) });
  }
  const levelGroup = source?.groupe_niveau;
  // A missing order becomes 0, which no session of the guide has, so the lookup throws instead of
  // yielding some other session.
  const session = findGuideSession(guide, discipline, source?.ordre ?? 0, levelGroup);
  // This builder takes no class groups, so the method returns before they are loaded.
  if (levelGroup) return buildLevelGroupSheet({ ...given, session: session as LevelGroupSession });
  const groups = await loadSheetGroups(context, discipline);
  return discipline === 'lecture'
    ? buildReadingSheet({ ...given, groups, session: session as ReadingSession })
    : buildTwoGroupsMathSheet({ ...given, groups, session: session as MathematicsSession });
}

/**
 * Only the origin `adaptation` marks a group as adapted. A group without name or levels still gets
 * through, with an empty name and an empty list.
 */
const loadSheetGroups = async (context: ModuleContext, discipline: string): Promise<readonly SheetGroup[]> =>
  (await listClassGroupRecords(context, discipline)).map(
    ({ id, donnees: { nom = '', code, niveaux_ids = [], origine } }) => ({
      ...{ id, nom, code: code ?? undefined, niveaux_ids, adaptation: origine === 'adaptation' },
    }),
  );
