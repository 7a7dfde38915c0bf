import type { App } from '../../../app';
import { formatDateWithTime } from '../../../core/days';
import { AppError } from '../../../core/errors';
import { hasReceivedMarks, hasRecentSchools, loadSchool, refreshClassMarks } from '../../../data/client/schoolData';
import { readClassMarks, readStoreSnapshot, type ClassMarks } from '../../../data/mainStore/reading';
import type { ClassTree, SchoolTree } from '../../../data/records';
import type { ResultsRequest } from '../../../core/classResults';
import type { ClassYear } from './requests';

export interface DocumentData {
  readonly marks: ClassMarks;
  readonly school: SchoolTree;
  readonly schoolClass: ClassTree;
  /** Why a later document may have other marks: to be shown with it, and to stand on it. */
  readonly notice?: string;
  readonly printedNotice?: string;
}

/** The code of a refusal that a synchronisation may cure: the screen offers one and tries again. */
export const needsSynchronising = 'A_SYNCHRONISER';

/**
 * What a document of results is made from on this phone, once it is certain that nothing is missing. `age`, where there is
 * another phone: marks that came longer ago may have been changed there since, and the document says so.
 */
export async function classDataForDocument(
  app: App,
  { classId, schoolId, schoolYear }: ClassYear,
  { kind, type_evaluation, mois }: ResultsRequest,
  age?: number,
): Promise<DocumentData> {
  const store = await app.api.getMainStore();
  if (!store)
    throw new AppError('Ce téléphone ne conserve pas de copie des classes : le document ne peut pas y être préparé.');
  if ((kind === 'resultatsEvaluation' || kind === 'compositionMensuelle') && !type_evaluation && !mois)
    throw new AppError("Choisissez d'abord la composition à imprimer.");

  const marks = await readClassMarks(store, classId, schoolId, schoolYear);
  if (!marks.notes_completes) throw new AppError(notHereText, needsSynchronising);
  const school = await readStoreSnapshot(store, schoolId);
  const schoolClass = school?.classes.find((known) => known.classroom_id === classId);
  if (!school || !schoolClass) throw new AppError("La classe sélectionnée n'est pas disponible sur ce téléphone.");
  if (marks.eleves.length === 0) throw new AppError("Aucun élève de cette classe n'est enregistré sur ce téléphone.");
  const isOld = age !== undefined && !(await hasReceivedMarks(app.api, classId, schoolYear, age));
  const receivedAt = isOld && (await store.lastSyncOf(`notes:${classId}|${schoolYear}`));
  const notices = [
    ...(marks.en_attente ? [unsentNotice] : []),
    ...(receivedAt ? [copyNotice(formatDateWithTime(receivedAt))] : []),
  ];
  if (notices.length === 0) return { marks, school, schoolClass };
  const [notice, printedNotice] = [0, 1].map((at) => notices.map((texts) => texts[at]).join(' ')) as [string, string];
  return { marks, school, schoolClass, notice, printedNotice };
}

type Notice = readonly [shown: string, printed: string];
const unsentNotice: Notice = [
  "Document préparé hors ligne avec des modifications de ce téléphone pas encore synchronisées : il pourra différer du document du serveur jusqu'à la prochaine synchronisation.",
  'Document établi sur ce téléphone : des notes saisies ici ne sont pas encore synchronisées avec le serveur.',
];
const copyNotice = (date: string): Notice => [
  `Les données n'ont pas pu être actualisées depuis le serveur : document préparé avec la copie du téléphone du ${date}.`,
  `Notes reçues du serveur le ${date} : les changements faits depuis sur un autre téléphone n'y figurent pas.`,
];

const notHereText =
  'Les notes de toute la classe ne sont pas encore sur ce téléphone : moyennes et rangs ne peuvent pas être garantis. Connectez-vous pour les charger, puis réessayez.';

/**
 * Brings the marks and pupils of the class up to date; true where all came from the backend. Pupils that came some minutes
 * ago are `recent` enough for one document after another.
 */
export async function refreshedFromServer(app: App, place: ClassYear, { recent = false } = {}): Promise<boolean> {
  const { api } = app;
  const { classId, schoolId, schoolYear } = place;
  try {
    const hasPupils = recent && (await hasRecentSchools(app, schoolId));
    const answers = await Promise.all([
      refreshClassMarks(api, schoolId, classId, schoolYear),
      ...(hasPupils ? [] : [loadSchool(api, schoolId)]),
    ]);
    return answers.every(({ fromLocalCopy }) => !fromLocalCopy);
  } catch {
    return false;
  }
}
