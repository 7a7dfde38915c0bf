import {
  AppError,
  FileError,
  NoConnectionError,
  noConnectionText,
  PlatformError,
  RuleError,
  SQLITE_FULL,
  SqlError,
  TimeoutError,
  UnreadableAnswerError,
} from './errors';

const unexpectedText =
  "Un problème inattendu est survenu. Réessayez ; si cela continue, fermez puis rouvrez l'application, ou écrivez au service client (« Réglages », « Nous contacter »).";

/** For sentences that don't tell what it was: the console does. */
function logged(failure: unknown, text = unexpectedText): string {
  console.error('[inattendu]', failure);
  return text;
}

const notFetchedText = "Une partie de l'application n'est pas arrivée. Vérifiez la connexion Internet, puis réessayez.";

/** Where a screen or a tool is not on the phone and can't be fetched. */
export const notFetchedMessage = (failure: unknown): string | undefined =>
  failure instanceof Error && /dynamically imported|preload/.test(failure.message) ? notFetchedText : undefined;

/** Whether the network or the backend was out of reach: stored data may then be shown, and sending is tried again. */
export const isConnectionFailure = (failure: unknown): boolean =>
  isTimeout(failure) ||
  failure instanceof UnreadableAnswerError ||
  (failure instanceof AppError && failure.message === noConnectionText);

/** For `catch`: what serves in place of an answer that was refused. Where none came at all, the failure stays. */
export const unlessSilent =
  <T>(instead: () => T) =>
  (failure: unknown): T => {
    if (isTimeout(failure) || failure instanceof NoConnectionError) throw failure;
    return instead();
  };

/** For whoever has gone on to something else meanwhile. */
export const lateFailureText = (reason: string): string => `Ce que vous aviez demandé n'a pas abouti. ${reason}`;

/** The French sentence to show for any failure. */
export function networkErrorMessage(failure: unknown): string {
  if (isTimeout(failure))
    return 'Le serveur met trop de temps à répondre (réseau lent ou serveur très occupé). Réessayez dans un instant.';
  if (failure instanceof NoConnectionError) return noConnectionText;
  if (failure instanceof UnreadableAnswerError)
    return 'Le serveur est momentanément indisponible. Réessayez dans quelques minutes ; si cela continue, écrivez au service client (« Réglages », « Nous contacter »).';
  if (failure instanceof FileError || fileFailures.has(nameOf(failure)))
    return "Le téléphone n'a pas pu lire ou enregistrer ce fichier. Vérifiez qu'il reste de la place sur le téléphone, puis réessayez.";
  if (failure instanceof PlatformError) return platformFailureMessage(failure);
  if (nameOf(failure) === 'NotAllowedError') return platformFailureMessage(new PlatformError('permission'));
  if (failure instanceof SqlError && failure.code === SQLITE_FULL)
    return "La mémoire du téléphone est pleine. Libérez de l'espace (photos, vidéos, WhatsApp), puis réessayez.";
  if (failure instanceof SqlError)
    return logged(
      failure,
      "Les données enregistrées sur le téléphone n'ont pas pu être lues ou modifiées. Fermez puis rouvrez l'application et réessayez ; vos données ne sont pas perdues.",
    );
  if (failure instanceof RuleError) return failure.message;
  const notFetched = notFetchedMessage(failure);
  if (notFetched) return notFetched;
  const text = cleanFailureText(failure);
  return isUserReadableText(text) ? text : logged(failure);
}

const platformSentences: [RegExp, string][] = [
  [
    /camera|photo/,
    "L'appareil photo n'est pas accessible. Autorisez l'application à l'utiliser dans les réglages du téléphone, puis réessayez.",
  ],
  [
    /permission|denied/,
    "Le téléphone a refusé l'accès demandé. Autorisez l'application dans les réglages du téléphone, puis réessayez.",
  ],
  [/print/, "L'impression n'a pas pu démarrer. Vérifiez l'imprimante, puis réessayez."],
  [/share/, "Le partage n'a pas pu s'ouvrir. Réessayez."],
  [
    /no_app|activity|open/,
    'Aucune application du téléphone ne peut ouvrir ce fichier. Installez un lecteur (PDF ou Word), puis réessayez.',
  ],
];

/** The sentence for a failed service of the phone. */
function platformFailureMessage(failure: PlatformError): string {
  const { code, message } = failure;
  const sentence = platformSentences.find(([pattern]) => pattern.test(code.toLowerCase()))?.[1];
  return sentence ?? (isUserReadableText(message) ? message : logged(failure));
}

/** The failure's own text, without the technical prefix that some carry. */
function cleanFailureText(failure: unknown): string {
  const message: unknown = typeof failure === 'object' && failure && 'message' in failure ? failure.message : undefined;
  const text = typeof message === 'string' && message.trim() ? message : String(failure);
  return text.replace(/^(Exception|Bad state|Invalid argument\(s\)|NetworkError|StateError|Error)\s*:\s*/, '').trim();
}

const technicalTextPattern =
  /Exception|Error\b|errno|Null check|\bnull\b|type .* is not a subtype|NoSuchMethod|RangeError|Instance of|Failed|failed|Connection|connection|Socket|Handshake|HTTP|https?:\/\/|status ?code|Unexpected|unexpected|\.tsx?\b|\.m?js\b|SQL|sqlite|database|no such|OS Error|Permission denied|Future not completed|Stack|<[a-z]+[ >]|_[a-z]+_|\bat \w|\{|\}|=>|undefined|NaN|Infinity/;
const frenchPattern =
  /[àâäçéèêëîïôöùûüÀÂÇÉÈÊÎÔÛ]|\b(le|la|les|de|des|du|un|une|est|pas|vous|votre|ce|cette|pour|en|au|aux|et|ou|à|sur|avec|dans|n'|l'|d')\b/i;

/** Whether a text, most often the backend's, may be shown as it is: a French sentence without technical words. */
export function isUserReadableText(text: string): boolean {
  const trimmed = text.trim();
  if (trimmed.length < 4 || trimmed.length > 400) return false;
  return !technicalTextPattern.test(trimmed) && frenchPattern.test(trimmed);
}

// The browser's own failures are known by their names only.
const fileFailures = new Set(['NotFoundError', 'NotReadableError', 'NoModificationAllowedError', 'QuotaExceededError']);
const nameOf = (failure: unknown): string => (failure instanceof Error ? failure.name : '');
const isTimeout = (failure: unknown): boolean => failure instanceof TimeoutError || nameOf(failure) === 'TimeoutError';
