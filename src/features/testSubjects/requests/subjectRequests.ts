/*
 * Sends the subject requests to the backend and turns its replies into JSON maps or errors with a
 * text for the teacher. Composing goes through documentOf, which adds the edited texts and unwraps
 * the document; printing and proposing call post directly and get the whole answer. The lesson
 * list and the file download are plain GET requests that bypass post.
 */
import { apiPath } from '../../../api/apiPath';
import { readUtf8OrNothing } from '../../../api/exchange';
import { downloadFile } from '../../../api/files';
import type { App } from '../../../app';
import type { SubjectTotals } from '../../../core/evaluations';
import { AppError } from '../../../core/errors';
import { isJsonMap, textOf, type JsonMap } from '../../../data/json';
import { withEditedTexts } from '../../dictations';
import type { CompositionRequest } from '../composer/composition';

/** A backend that does not know this request yet. */
export class SubjectEndpointNotFound extends AppError {
  override name = 'SubjectEndpointNotFound';
}

/** The lessons of a level that a test may be made of. */
export const loadLessonsForLevel = ({ api }: App, level: string): Promise<JsonMap> =>
  api.get(
    apiPath`/sujets/lecons?niveau=${level}`,
    "La liste des leçons n'a pas pu être chargée. Vérifiez votre connexion, puis réessayez.",
  );

/** A subject to change and to print. */
export const composeSubject = (
  app: App,
  request: CompositionRequest & { readonly deja_vus: readonly string[]; readonly baremes: SubjectTotals | undefined },
): Promise<JsonMap> => documentOf(app, '/sujets/composer', request, 'Échec de la composition du sujet. Réessayez.');

/** One of the ten that each level has ready-made, from 1. */
export const loadMonthlyComposition = (
  app: App,
  niveau: string,
  numero: number,
  baremes: SubjectTotals | undefined,
): Promise<JsonMap> =>
  documentOf(
    app,
    '/sujets/composition-mensuelle',
    { niveau, numero, ...(baremes && { baremes }) },
    'Échec du chargement de la composition. Réessayez.',
  );

/** Has the files of a subject made. */
export const renderSubject = (app: App, document: JsonMap): Promise<JsonMap> =>
  post(app, '/sujets/rendre', { document }, { seconds: 90, refused: "Échec de l'impression du sujet. Réessayez." });

/** A subject that comes as files only, from a backend that cannot compose one to change. */
export const proposeSubject = (app: App, request: CompositionRequest): Promise<JsonMap> =>
  post(
    app,
    '/sujets/proposer',
    { ...request, ...withEditedTexts(app.platform.preferences) },
    {
      seconds: 90,
      refused: "La proposition de sujet n'a pas abouti. Réessayez ; vérifiez votre connexion si le problème continue.",
      mayBeMissing: false,
    },
  );

export const downloadSubjectFile = ({ requests }: App, requestId: string, format: string) =>
  downloadFile(requests, 'GET', apiPath`/sujets/fichier?request_id=${requestId}&format=${format}`, { seconds: 60 });

/**
 * A function, so that each failure throws an error of its own, with its own stack.
 */
const unavailable = () => new AppError('Le serveur est momentanément indisponible. Réessayez dans quelques minutes.');

async function documentOf(app: App, path: string, body: object, refused: string): Promise<JsonMap> {
  // The edited texts are spread last, so they win where body has a field of the same name.
  const wish = { ...body, ...withEditedTexts(app.platform.preferences) };
  const { data } = await post(app, path, wish, { seconds: 60, refused });
  // Takes the inner map out of { data: { document: {…} } }. An answer of another shape is told as
  // an unavailable server, though post accepted it.
  const document = isJsonMap(data) ? data['document'] : undefined;
  if (!isJsonMap(document)) throw unavailable();
  return document;
}

interface PostOptions {
  readonly seconds: number;
  /** Where the backend refuses without a reason. */
  readonly refused: string;
  /**
   * True when left out: a 404 then becomes SubjectEndpointNotFound, which a caller can tell from
   * other failures. proposeSubject sets it to false, so its 404 is handled like any other refusal.
   */
  readonly mayBeMissing?: boolean;
}
async function post(
  { identity, requests }: App,
  path: string,
  body: object,
  { seconds, refused, mayBeMissing = true }: PostOptions,
): Promise<JsonMap> {
  // A device id that cannot be had does not stop the request; the field is added only where device
  // is not empty.
  const device = await identity.getDeviceId().catch(() => '');
  const received = await requests.sendForBytes(
    'POST',
    path,
    { ...body, ...(device && { device_id: device }) },
    seconds,
  );
  // Comes before the body is read: a 404 whose page is unreadable would otherwise be told as an
  // unavailable server.
  if (mayBeMissing && received.status === 404) throw new SubjectEndpointNotFound(refused);
  const answer = readUtf8OrNothing(received);
  if (!answer) throw unavailable();
  // Both conditions count: a reply of 200 with status 'ERROR' is a refusal too. Its message is
  // what the teacher is told, and refused stands in where textOf finds none.
  if (received.status === 200 && answer['status'] !== 'ERROR') return answer;
  throw new AppError(textOf(answer['message']) ?? refused);
}
