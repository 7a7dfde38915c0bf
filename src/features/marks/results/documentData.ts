import type { App } from '../../../app';
import { formatDateWithTime } from '../../../core/days';
import { AppError } from '../../../core/errors';
import { loadSchool, refreshClassMarks } from '../../../data/client/schoolData';
import { hasPendingOperationFor } from '../../../data/mainStore/queue';
import { readClassMarks, readStoreSnapshot, type ClassMarks } from '../../../data/mainStore/reading';
import type { ClassTree, SchoolTree } from '../../../data/records';
import type { ResultsRequest } from '../../../core/classResults';
import type { ClassYear } from './requests';

export interface DocumentData {
  readonly marks: ClassMarks;
  readonly school: SchoolTree;
  readonly schoolClass: ClassTree;
  /** Why the document may differ from one of the backend; to be shown with it. */
  readonly notice?: string;
}

/** The code of a refusal that a synchronisation may cure: the screen offers one and tries again. */
export const needsSynchronising = 'A_SYNCHRONISER';

/**
 * What a document of results is made from on this phone, once it is certain that nothing is missing. `asServer`: it must
 * equal the one that the backend would make.
 */
export async function classDataForDocument(
  app: App,
  place: ClassYear,
  { kind, type_evaluation, mois }: ResultsRequest,
  { asServer = false } = {},
): Promise<DocumentData> {
  const { classId, schoolId, schoolYear } = place;
  const store = await app.api.getMainStore();
  if (!store)
    throw new AppError('Ce téléphone ne conserve pas de copie des classes : le document ne peut pas y être préparé.');
  if ((kind === 'resultatsEvaluation' || kind === 'compositionMensuelle') && !type_evaluation && !mois)
    throw new AppError("Choisissez d'abord la composition à imprimer.");

  const read = () => readClassMarks(store, classId, schoolId, schoolYear);
  let marks = await read();
  let notice: string | undefined;
  if (asServer) {
    if (marks.en_attente) {
      await app.sync.hasNoUnsyncedChanges();
      if ((await read()).en_attente) throw new AppError(unsentText, needsSynchronising);
    }
    if (!(await refreshedFromServer(app, place))) {
      const date = await store.lastSyncOf(`notes:${classId}|${schoolYear}`);
      notice = `Les données n'ont pas pu être actualisées depuis le serveur : document préparé avec la copie du téléphone${date ? ` du ${formatDateWithTime(date)}` : ''}.`;
    }
    marks = await read();
  } else if (marks.en_attente)
    notice =
      "Document préparé hors ligne avec des modifications de ce téléphone pas encore synchronisées : il pourra différer du document du serveur jusqu'à la prochaine synchronisation.";

  if (!marks.notes_completes) throw new AppError(asServer ? notLoadedText : notHereText, needsSynchronising);
  const school = await readStoreSnapshot(store, schoolId);
  const schoolClass = school?.classes.find((known) => known.classroom_id === classId);
  if (!school || !schoolClass) throw new AppError("La classe sélectionnée n'est pas disponible sur ce téléphone.");
  if (marks.eleves.length === 0) throw new AppError("Aucun élève de cette classe n'est enregistré sur ce téléphone.");
  return { marks, school, schoolClass, ...(notice && { notice }) };
}

const unsentText =
  'Des notes ou des élèves modifiés sur ce téléphone ne sont pas encore enregistrés sur le serveur : le document serait différent de celui du serveur. Synchronisez, puis réessayez.';
const notLoadedText =
  "Les notes de toute la classe n'ont pas pu être chargées sur ce téléphone : moyennes et rangs ne peuvent pas être garantis. Actualisez les données, puis réessayez.";
const notHereText =
  'Les notes de toute la classe ne sont pas encore sur ce téléphone : moyennes et rangs ne peuvent pas être garantis. Connectez-vous pour les charger, puis réessayez.';

/** Brings the marks and pupils of the class up to date; true where both came from the backend and nothing waits here. */
export async function refreshedFromServer({ api }: App, place: ClassYear): Promise<boolean> {
  const { classId, schoolId, schoolYear } = place;
  const store = await api.getMainStore();
  if (!store || (await hasPendingOperationFor(store.db, { classId }))) return false;
  try {
    const marks = await refreshClassMarks(api, schoolId, classId, schoolYear);
    return !marks.fromLocalCopy && !(await loadSchool(api, schoolId)).fromLocalCopy;
  } catch {
    return false;
  }
}
