/*
 * Turns each action of the director's space into one request to the backend. Requests for JSON
 * pass through `request`, which picks the time limit; `#read` and `#ask` then fit the answer to a
 * form, so that screens get members of the expected shape. Files go through `downloadDocument`
 * instead and come back as bytes. Both ways turn a timeout into a `NoConnectionError`, and
 * `directorErrorText` makes the sentence to show from the failure that reaches the caller. Nothing
 * is kept between calls.
 */
import type {
  AttachmentsAnswer,
  ClassesAnswer,
  ClassResultsAnswer,
  CodeAnswer,
  ComparisonAnswer,
  DashboardAnswer,
  DirectorState,
  JournalAnswer,
  JournalsAnswer,
  OfficesAnswer,
  PersonnelSheet,
  ReceivedAnswer,
  RequestedAnswer,
  SendingAnswer,
  SendingsAnswer,
  SentDocumentAnswer,
  SentJournal,
  StaffAnswer,
  WeeklyRegister,
} from '../core/directorAnswers';
import type { SendingType, SentCategory } from '../core/sentCategories';
import { AppError, NoConnectionError, TimeoutError } from '../core/errors';
import { networkErrorMessage } from '../core/failureMessages';
import { valueAt } from '../core/valueAt';
import { apiPath, withQuery } from './apiPath';
import { inForm, type AnswerForm } from './answerForm';
import type { JsonObject } from './exchange';
import { fileIn } from './files';
import type { Method, RequestClient } from './requestClient';

/** Whose sheet it is: one account may be that of a teacher and of who stands in for her. */
type SheetPerson = Pick<PersonnelSheet, 'nom' | 'matricule'>;

/**
 * The requests of the director's space, and of what teachers send to their direction. Each answers the `data` of the
 * backend's answer, and fails with a `NoConnectionError` or a `ServerRefusal`: show it by `directorErrorText`.
 */
export class DirectorApi {
  constructor(private readonly requests: RequestClient) {}

  /**
   * The length is that of the JSON text in characters, and a GET has 25 seconds whatever its body.
   * No form is applied here: a caller must check the members of the answer before relying on them.
   */
  request(method: Method, path: string, body: object = {}): Promise<JsonObject> {
    // photographs and files travel in the body: a weak network takes minutes for them
    const seconds = method === 'POST' && JSON.stringify(body).length > 200_000 ? 180 : 25;
    // `refused` is the message where a refusal brings none: a 500 with nothing but `data` is told
    // as 'Refus du serveur.'
    return this.requests.ask(method, path, body, { refused: 'Refus du serveur.', seconds }).catch(outOfReach);
  }

  /** An answer that screens draw. */
  #read = <Answer>(path: string, form: AnswerForm<Answer>) => this.#ask<Answer>(form, 'GET', path);
  /**
   * A form mirrors the answer: `{}` wants an object, `[{}]` a list of objects, `[]` a list whose
   * entries stay as they are. What does not fit is left out and the request still succeeds: a
   * class whose `derniere_periode` is null loses that member, and a null among the classes goes
   * from the list. Plain values such as `nom` need no place in the form, but a new object or list
   * does, for its shape is checked there.
   */
  #ask = async <Answer>(form: AnswerForm<Answer>, ...asked: Parameters<DirectorApi['request']>) =>
    inForm<Answer>(await this.request(...asked), form);

  /** A file that the backend makes or keeps; with a body, it is asked for by POST. */
  async downloadDocument(path: string, body?: object): Promise<Uint8Array<ArrayBuffer>> {
    // No time limit is named, so the client's default holds. A refusal by the backend still
    // arrives here as an answer; the next line tells it from a file.
    const received = await this.requests.sendForBytes(body ? 'POST' : 'GET', path, body).catch(outOfReach);
    // Any status but 200 fails, 201 included. The body is then read as JSON for the backend's
    // reason, and this text serves where it gives none.
    return fileIn(received, 'Échec du document.');
  }

  // The role and the school
  fetchState = () =>
    this.#read<DirectorState>('/directeur/etat', {
      directeur: { etablissement: {}, role: {}, rattachements_nominatifs: [] },
      demande: {},
      mes_rattachements: [{ role: {}, semaines_a_revoir: [] }],
      consentement: { perimetre: [], exclus: [] },
    });
  submitRoleRequest = (request: object) => this.request('POST', '/directeur/demande', request);
  submitRoleProof = (proof: object) => this.request('POST', '/directeur/demande/preuve', proof);
  cancelRoleRequest = () => this.request('POST', '/directeur/demande/annuler');
  /** The former code ends. */
  renewAttachmentCode = () => this.#ask<CodeAnswer>({}, 'POST', '/directeur/code');
  correctRole = (nom: string, civilite: string) => this.request('POST', '/directeur/role', { nom, civilite });
  declareClassCount = (nombre: number) => this.request('POST', '/directeur/classes-declarees', { nombre });
  saveSchoolComplements = (complements: Readonly<Record<string, string>>) =>
    this.request('POST', '/directeur/etablissement/complements', { complements });

  // What its classes give
  /** Of the latest evaluation and the present school year, where no others are named. */
  fetchDashboard = ({ evaluation, year }: { evaluation?: string | undefined; year?: string | undefined } = {}) =>
    this.#read<DashboardAnswer>(withQuery('/directeur/tableau-de-bord', { type_evaluation: evaluation, annee: year }), {
      ...{ effectifs: {}, resultats_consolides: {}, couverture: {}, alertes: [{}] },
      ...{ par_niveau: [{}], periode: { par_niveau: [{}] }, periodes_disponibles: [{}] },
      suivi_saisie: [{ incompletes: [{}], sans_note: [{}] }],
      dernieres_synchronisations: [{}],
      annees: [],
    });
  /**
   * Page and length are fixed: one request asks for the first 200 classes, and no method here asks
   * for a second page.
   */
  fetchClasses = () =>
    this.#read<ClassesAnswer>('/directeur/classes?page=1&par_page=200', {
      classes: [{ resultats_annuels: {}, derniere_periode: {} }],
      periodes_disponibles: [{}],
    });
  /**
   * The `apiPath` tag encodes the value. Joined with `+` instead, an evaluation that holds `&`
   * would end its parameter early.
   */
  fetchComparison = (evaluation: string) =>
    this.#read<ComparisonAnswer>(apiPath`/directeur/comparaison?type_evaluation=${evaluation}`, {
      classes: [{ statistiques: {}, par_sexe: { filles: {}, garcons: {} } }],
    });
  fetchClassResults = (attachment: string, evaluation: string) =>
    this.#read<ClassResultsAnswer>(
      apiPath`/directeur/resultats?rattachement_id=${attachment}&type_evaluation=${evaluation}`,
      {
        ...{ statistiques: {}, par_sexe: { filles: {}, garcons: {} }, evaluations_disponibles: [{}], matieres: [{}] },
        ...{
          eleves: [{ eleve: {}, rang: {}, notes: {}, anciens_baremes: {} }],
          observations: [{ eleve: {}, donnees: {} }],
        },
      },
    );

  // Classes attached to a school
  fetchAttachments = () =>
    this.#read<AttachmentsAnswer>('/directeur/rattachements', {
      rattachements: [{}],
    });
  /**
   * `motif` is sent only where it has text: `undefined` and an empty string both spread to
   * nothing, leaving two members in the body.
   */
  decideAttachment = (rattachement_id: string, accepter: boolean, motif?: string) =>
    this.request('POST', '/directeur/rattachements/decider', { rattachement_id, accepter, ...(motif && { motif }) });
  revokeAttachment = (rattachement_id: string, motif: string) =>
    this.request('POST', '/directeur/rattachements/revoquer', { rattachement_id, motif });
  /** By the teacher. */
  requestAttachment = (request: {
    readonly code: string;
    readonly school_id: string;
    readonly classroom_id: string;
    readonly nom_enseignant: string;
    readonly civilite: string;
    readonly consentement_version: string;
  }) => this.#ask<RequestedAnswer>({}, 'POST', '/directeur/rattacher', request);
  answerConsent = (etablissement_id: string, accepter: boolean, version: string) =>
    this.request('POST', '/directeur/consentement', { etablissement_id, accepter, version });
  correctTeacher = (rattachement_id: string, nom_enseignant: string, civilite: string) =>
    this.request('POST', '/directeur/rattachement/nom', { rattachement_id, nom_enseignant, civilite });
  leaveAttachment = (rattachement_id: string) =>
    this.request('POST', '/directeur/rattachement/quitter', { rattachement_id });

  // Weekly journals
  fetchJournals = () => this.#read<JournalsAnswer>('/directeur/journaux', { semaines: [{ classes: [{}] }] });
  /**
   * The keys of `cases` vary, so `'*'` gives the form for each of them: `MATHS: [['Calcul', 'Le
   * boulier'], null]` keeps its one list, and `EPS: null` disappears. A null `registre` is left
   * out too.
   */
  fetchJournal = (id: string) =>
    this.#read<JournalAnswer>(apiPath`/directeur/journal?id=${id}`, {
      contenu: { colonnes: [[]], jours: [{ cases: { '*': [[]] } }] },
      registre: { a_surveiller: [{}] },
    });
  /**
   * A null `commentaire` stays in the JSON as null, whereas an `undefined` one would vanish from
   * the body.
   */
  decideJournal = (journal_id: string, viser: boolean, commentaire: string | null) =>
    this.request('POST', '/directeur/journal/decider', { journal_id, viser, commentaire });
  fetchMyJournalSubmission = (attachment: string, week: number) =>
    this.request('GET', apiPath`/directeur/journal/ma-soumission?rattachement_id=${attachment}&semaine=${week}`);
  submitJournal = (journal: {
    readonly rattachement_id: string;
    readonly semaine: number;
    readonly lundi: string | null;
    readonly contenu: SentJournal;
    readonly registre: WeeklyRegister | null;
    /** What the direction had of the week when this one was begun. */
    readonly connu: { readonly id: string; readonly statut: string } | null;
  }) => this.request('POST', '/directeur/journal/soumettre', journal);

  // What teachers send: sheets, committee offices, documents
  /** Among them the sheet of this person alone. */
  fetchMySends = ({ nom, matricule }: SheetPerson) =>
    this.#read<SendingsAnswer>(apiPath`/directeur/mes-envois?nom=${nom}&matricule=${matricule}`, {
      ...{ envois: [{}], remplacants: [{}] },
    });
  /** A new sending of the same kind and year, and of the same person, replaces the one before. */
  sendToDirection = (sending: {
    readonly type: SendingType;
    /**
     * Where it is left out, an empty string is sent, because the default is spread before the
     * sending.
     */
    readonly activite?: string;
    readonly annee_scolaire: string;
    /** By which class it goes to a school. */
    readonly classroom_id: string | undefined;
    readonly contenu: object;
  }) => this.#ask<SendingAnswer>({}, 'POST', '/directeur/envoi', { activite: '', ...sending });
  /**
   * Names the sheet by the members that a sending carries: its type, its year and the empty
   * `activite` that `sendToDirection` sends by default. A change to that default must be made here
   * too.
   */
  withdrawPersonnelSheet = (annee_scolaire: string, { nom, matricule }: SheetPerson) =>
    this.request('POST', '/directeur/envoi/retirer', {
      ...{ type: 'FICHE_PERSONNEL', activite: '', annee_scolaire, nom, matricule },
    });
  /**
   * Base64 makes four characters of three bytes: a file of 150,000 bytes gives 200,000 characters,
   * and with the other members the body passes the limit in `request` and gets 180 seconds.
   */
  sendDocument = (document: {
    readonly categorie: SentCategory;
    readonly titre: string;
    readonly reference: string;
    readonly nom_fichier: string;
    readonly format: string;
    readonly annee_scolaire: string;
    /** The class that it is about. */
    readonly classroom_id: string;
    /** The file, in Base64. */
    readonly octets: string;
  }) => this.#ask<SentDocumentAnswer>({}, 'POST', '/directeur/document', document);

  // Staff, offices and received documents
  fetchStaff = () =>
    this.#read<StaffAnswer>('/directeur/personnel', {
      ...{ etablissement: {}, complements: {}, total: {}, classes: {} },
      ...{ lignes: [{}], sans_fiche: [{}] },
    });
  /**
   * The form of `signature` goes three lists deep: at the two outer levels an entry that is not a
   * list is dropped, and the innermost entries stay as they are.
   */
  fetchCommitteeOffices = () =>
    this.#read<OfficesAnswer>('/directeur/bureaux', { bureaux: [{ membres: [{ signature: [[[]]] }] }] });
  fetchReceivedDocuments = () =>
    this.#read<ReceivedAnswer>('/directeur/documents-recus', { documents: [{}], categories: {} });
  downloadReceivedDocument = (id: string) => this.downloadDocument(apiPath`/directeur/document-recu?id=${id}`);

  // Documents made by the backend
  requestExport = (
    document: string,
    format: string,
    evaluation: string,
    of: { readonly attachment?: string; readonly year?: string | undefined } = {},
  ) =>
    this.downloadDocument(
      withQuery('/directeur/export', {
        ...{ document, format, type_evaluation: evaluation, rattachement_id: of.attachment, annee: of.year },
      }),
    );
  requestStaffExport = (document: string, format: string, year?: string) =>
    this.downloadDocument(withQuery('/directeur/export-personnel', { document, format, annee: year }));
  /**
   * Goes by POST, since `downloadDocument` gets a body; a `saisie` or `pacc` left out is absent
   * from the JSON too.
   */
  exportDocument = (document: string, format: string, content: { readonly saisie?: object; readonly pacc?: object }) =>
    this.downloadDocument('/directeur/export-document', { document, format, ...content });
  /**
   * `content` is spread last: a member of it named `document` or `format` would replace the
   * argument, so it must hold neither.
   */
  exportClassDocument = (document: string, format: string, content: object) =>
    this.downloadDocument('/directeur/export-classe', { document, format, ...content });

  // The monthly report; `month` is written 2026-10
  fetchMonthlyReport = (month: string, { prefilled = true } = {}) =>
    this.request('GET', apiPath`/directeur/rapport-mensuel?mois=${month}` + (prefilled ? '' : '&preremplissage=0'));
  /**
   * Saving and finalising both name the `revision` that they act on; a correction gives a reason
   * in its place.
   */
  saveMonthlyReport = (mois: string, contenu: object, revision: number) =>
    this.request('POST', '/directeur/rapport-mensuel/enregistrer', { mois, contenu, revision });
  listMonthlyReports = () => this.request('GET', '/directeur/rapports-mensuels');
  fetchMonthlyReportVersion = (id: string) => this.request('GET', apiPath`/directeur/rapport-mensuel/version?id=${id}`);
  finaliseMonthlyReport = (mois: string, revision: number) =>
    this.request('POST', '/directeur/rapport-mensuel/finaliser', { mois, revision });
  correctMonthlyReport = (mois: string, motif: string) =>
    this.request('POST', '/directeur/rapport-mensuel/corriger', { mois, motif });
}

/**
 * It never returns, so a `catch` with it leaves the promise's type unchanged. Only a timeout
 * changes its kind; other failures are thrown again as the same object, which keeps the `code`
 * that `directorErrorText` looks up.
 */
function outOfReach(failure: unknown): never {
  throw failure instanceof TimeoutError ? new NoConnectionError() : failure;
}

/**
 * Keyed by the backend's refusal codes. An entry wins over the backend's own message: ROLE_ABSENT
 * sent with the message 'non' shows the sentence below.
 */
const sentences = {
  ROLE_ABSENT: "Le rôle Directeur n'est pas (ou plus) actif sur ce compte.",
  CONSENTEMENT_ABSENT: "L'enseignant n'a pas accepté le partage nominatif : chiffres globaux seulement.",
  CLASSE_NON_RATTACHEE: "Cette classe n'est pas rattachée à votre établissement.",
  FONCTION_INACTIVE: "L'Espace Directeur n'est pas encore disponible.",
} satisfies Readonly<Record<string, string>>;

/** The sentence to show for a failed request of this client. */
export function directorErrorText(failure: unknown): string {
  // Timeouts end here as well, since `outOfReach` has turned them into this class.
  if (failure instanceof NoConnectionError) return 'Pas de connexion au serveur.';
  // A code without a sentence falls back on the failure's message: code 12 with 'Déjà reçu.' shows
  // 'Déjà reçu.'
  if (failure instanceof AppError) return valueAt(sentences, failure.code ?? '') ?? failure.message;
  return networkErrorMessage(failure);
}
