import type { App } from '../../../app';
import { isJsonMap, textOf, type JsonMap } from '../../../data/json';
import { withEditedTexts } from '../../dictations';
import { listSheets, sheetCopies, storedMoment } from '../../sheetCopies';
import { isAccepted, type GenerationAnswer, type GenerationChoices, type SheetSource } from '../../sheets';
import type { ClassLesson } from '../../timetable';
import { buildGenerationRequestBody, type SheetChoices, type SheetClass } from '../choices/sheetChoices';

/** What is typed above the sheet; what is blank is not sent. */
export interface SheetHeader {
  readonly Duree?: string;
  readonly Semaine?: string;
  readonly Date?: string;
  readonly NumeroFiche?: string;
}
export interface GenerationInput {
  readonly choices: SheetChoices;
  readonly schoolClass?: SheetClass;
  readonly header: SheetHeader;
  /** The lesson of the timetable that it is for. */
  readonly taughtIn?: Pick<ClassLesson, 'name' | 'start'> | undefined;
  /** The backend keeps the sheet: its identifier, and when it was generated, as it tells it. */
  readonly onGenerated?: (sheetId: string, generated: string | undefined) => unknown;
}

/**
 * What was decided for sheets whose answer has not come. Asked for again, also from the form, the same request gives the
 * same sheet, not a second one.
 */
const awaitedSheets = () => new Map<string, GenerationAnswer>();

/** For the screen of a sheet: one that the backend generates now. */
export const generatedSheet = (app: App, wish: GenerationInput): SheetSource => ({
  isGenerated: true,
  load: (answers) => generate(app, wish, answers),
});

/** Decides, then generates. What stands in the way (a question, a refusal) is the answer of the first request. */
async function generate(
  app: App,
  { choices, schoolClass, header, taughtIn, onGenerated }: GenerationInput,
  { sous_matiere, edition, position_id }: GenerationChoices,
): Promise<GenerationAnswer> {
  const answered = {
    ...choices,
    subSubject: sous_matiere ?? choices.subSubject,
    edition: edition ?? choices.edition,
    lessonId: position_id ?? choices.lessonId,
  };
  const body = buildGenerationRequestBody(answered, schoolClass);
  const awaited = app.service(awaitedSheets);
  const asked = JSON.stringify([body, header, taughtIn?.name, taughtIn?.start, choices.observations]);
  const decided = awaited.get(asked) ?? readAnswer(await app.requests.postJson('/generation/decide', body));
  if (decided.status !== 'SUCCESS') return decided;
  awaited.set(asked, decided);

  const generated = receiveSheet(
    app,
    await app.requests.postJson('/generation/generate', {
      request_id: decided.request_id,
      profil_apprenants: null,
      device_id: await app.identity.getDeviceId(),
      ...(Object.keys(header).length > 0 && { champs_entete: header }),
      ...(taughtIn && { creneau: taughtIn.name, heure: taughtIn.start }),
      ...withEditedTexts(app.platform.preferences),
      ...(choices.observations && { cadre_observations: true }),
    }),
    onGenerated,
  );
  awaited.delete(asked);
  return { ...generated, request_id: decided.request_id };
}

/** What a generation answered; copies of its sheet are kept on the phone. */
export function receiveSheet(
  app: App,
  received: JsonMap,
  onGenerated?: GenerationInput['onGenerated'],
): GenerationAnswer {
  const answer = readAnswer(received);
  if (isAccepted(answer)) keepCopies(app, answer.data, onGenerated);
  return answer;
}

/** The copies follow by themselves; a missing one only means that the sheet needs the network later. */
function keepCopies(app: App, data: JsonMap | undefined, onGenerated: GenerationInput['onGenerated']): void {
  const { fiche_id: id, date_generation: date } = data ?? {};
  if (typeof id !== 'string') return;
  app.service(sheetCopies).made.value++;
  const generated = storedMoment(date);
  onGenerated?.(id, generated && textOf(date));
  if (!generated) return;
  void app
    .service(sheetCopies)
    .downloadAll({ id, generated })
    .then(() => listSheets(app)) // « Mes fiches » finds it without network too
    .catch(() => undefined);
}

const readAnswer = ({ status, message, request_id, data, warnings }: JsonMap): GenerationAnswer => ({
  status: textOf(status) ?? 'ERROR',
  message: textOf(message),
  request_id: textOf(request_id),
  data: isJsonMap(data) ? data : undefined,
  warnings: Array.isArray(warnings) ? warnings : undefined,
});
