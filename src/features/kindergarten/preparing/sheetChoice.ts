import type { Day } from '../../../core/clock';
import type { KindergartenLevel } from '../../../core/levels';
import { isJsonMap } from '../../../data/json';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import type { HomeState } from '../home/KindergartenHome';
import type { KindergartenReferential, SessionProposal } from '../programme/programme';

/** What the teacher chose for the sheet of one session, and typed above it. */
export interface SheetChoice {
  readonly sessionId?: string | undefined;
  /** Of the guide. */
  readonly activityId?: string | undefined;
  readonly methodId?: string | undefined;
  /** Which of the texts that are proposed for the session is learnt. */
  readonly textIndex: number;
  /** Nothing while the proposed one holds. */
  readonly number?: string | undefined;
  /** All three nothing while the proposed one holds. */
  readonly minutes?: string | undefined;
  readonly week?: string | undefined;
  readonly date?: Day | undefined;
  /** The teacher has not chosen it: it is the next one of the plan. */
  readonly proposed?: boolean;
}
export const emptySheet: SheetChoice = { textIndex: 0 };

/** The choices that follow from a session, as its ready-made sheet has them, else as the guide suggests. */
export function deriveSessionDefaults(
  programme: KindergartenReferential,
  section: KindergartenLevel,
  discipline: string,
  sessionId: string,
): { lessonId?: string | undefined } & Pick<SheetChoice, 'activityId' | 'methodId'> & { minutes?: string | undefined } {
  const proposal = programme.proposalForSession(sessionId);
  if (proposal)
    return {
      lessonId: proposal.lecon_id,
      activityId: proposal.activite_id,
      methodId: proposal.methode_id,
      minutes: /\d+/.exec(proposal.duree ?? '')?.[0],
    };
  const base = programme.baseOfSectionDiscipline(section, discipline);
  const session = base?.seances_explicitement_nommees?.find(({ id }) => id === sessionId);
  const lessonId = session?.lecon_id ?? session?.candidat_lecon_id;
  const lesson = base?.lecons?.find(({ id }) => id === lessonId);
  const activities = base?.activites_guide ?? [];
  const ofLesson = lesson && activities.find((activity) => activity.lecon_entete_source === lesson.entete_source);
  return {
    lessonId: lesson?.id,
    activityId: (ofLesson ?? activities[0])?.id,
    methodId: programme.methodsOfDiscipline(discipline)[0]?.id,
  };
}

/** Whether the ready-made course of the session still fits what is chosen. */
export const proposalUsed = (proposal: SessionProposal | undefined, { activityId, methodId }: SheetChoice): boolean =>
  proposal !== undefined && proposal.activite_id === activityId && proposal.methode_id === methodId;

/** After the highest number among the sheets on the phone, and after as many as the backend keeps. */
export function suggestNextSheetNumber({ records, serverSheets }: Pick<HomeState, 'records' | 'serverSheets'>): string {
  const highest = Math.max(0, ...records.filter(({ type }) => type === 'fiche').map(sheetNumberOf));
  return String(Math.max(highest, serverSheets?.length ?? 0) + 1);
}

function sheetNumberOf({ donnees: { contenu } }: StoredRecord): number {
  const header = isJsonMap(contenu) ? contenu['en_tete'] : undefined;
  const number = isJsonMap(header) ? String(header['NumeroFiche']).trim() : '';
  return /^\d+$/.test(number) ? Number(number) : 0;
}
