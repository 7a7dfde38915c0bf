import type { CeCmDiscipline } from '../module/paths';
import type {
  Acquisition,
  AserLevel,
  CourseGuide,
  DiagnosticState,
  GuideGroup,
  LevelGroup,
  Protocol,
  PnapasGuide,
} from './guide';

/** The guide of CE1 to CM2 for a discipline. */
export function guideOfDiscipline(guide: PnapasGuide, discipline: string): CourseGuide {
  if (discipline === 'lecture' || discipline === 'mathematiques') return guide[discipline];
  throw new Error(`discipline CE-CM inconnue : ${discipline}`);
}

/** The two groups of a class taught by its own teacher, in the guide's order. */
export const guideGroups = (guide: PnapasGuide, discipline: string): readonly GuideGroup[] =>
  guideOfDiscipline(guide, discipline).groupes;

const groupTaking = <Group extends GuideGroup>(groups: readonly Group[], levelId: string | undefined) =>
  groups.find(({ niveaux_ids }) => levelId !== undefined && niveaux_ids.includes(levelId));

/** The group that the guide has for pupils of a level. */
export const documentedGroupOfLevel = (guide: PnapasGuide, discipline: string, levelId: string | undefined) =>
  groupTaking(guideGroups(guide, discipline), levelId);

/** The groups of one level that a school may form of several classes. */
export const levelGroupsOf = (guide: PnapasGuide, discipline: string): readonly LevelGroup[] =>
  guideOfDiscipline(guide, discipline).plans_groupes_niveau?.groupes ?? [];
export const findLevelGroup = (guide: PnapasGuide, discipline: string, id: string | undefined) =>
  levelGroupsOf(guide, discipline).find((group) => group.id === id);
export const levelGroupOfLevel = (guide: PnapasGuide, discipline: string, levelId: string | undefined) =>
  groupTaking(levelGroupsOf(guide, discipline), levelId);

/** `Groupe de niveau N1 · Lettres et syllabes` */
export function levelGroupLabel(guide: PnapasGuide, discipline: string, id: string): string {
  const group = findLevelGroup(guide, discipline, id);
  return group ? `Groupe de niveau ${group.code} · ${group.libelle}` : id;
}

/** What the plans of a discipline are worth, to be told wherever they are shown. */
export function guideNotice(guide: PnapasGuide, discipline: CeCmDiscipline, levelGroup?: string): string {
  const { lecture, mathematiques } = guide;
  const source = levelGroup
    ? guideOfDiscipline(guide, discipline).plans_groupes_niveau
    : discipline === 'lecture'
      ? lecture.progression
      : mathematiques.plans;
  return source?.avertissement ?? '';
}

export const aserLevelsOf = (guide: PnapasGuide, discipline: string): readonly AserLevel[] =>
  guideOfDiscipline(guide, discipline).niveaux_aser;
export const protocolsOf = (guide: PnapasGuide, discipline: string): readonly Protocol[] =>
  guideOfDiscipline(guide, discipline).protocoles;
/** A level of either discipline. */
export const findAserLevel = ({ lecture, mathematiques }: PnapasGuide, id: string | undefined) =>
  [...lecture.niveaux_aser, ...mathematiques.niveaux_aser].find((level) => level.id === id);

export const diagnosticStates = ({ soutien }: PnapasGuide): readonly DiagnosticState[] =>
  soutien.etats_diagnostic ?? [];
export const findCpAcquisition = ({ soutien }: PnapasGuide, id: string | undefined) =>
  soutien.acquisitions.find((acquisition) => acquisition.id === id);
/** What is observed at a level of CP. */
export const cpAcquisitionsOf = ({ soutien }: PnapasGuide, level: string, discipline: string): readonly Acquisition[] =>
  soutien.acquisitions.filter((each) => each.niveaux.includes(level) && each.discipline === discipline);
