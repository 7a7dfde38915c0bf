import { onceForEach } from '../../../core/onceForEach';
import type { DirectorApi } from '../../../api/directorApi';
import type { JsonObject } from '../../../api/exchange';
import type { App } from '../../../app';
import { monthAndYear, type YearMonth } from '../../../core/days';
import { AppError, NoConnectionError, RuleError, ServerRefusal } from '../../../core/errors';
import { inTurn } from '../../../core/inTurn';
import { Listeners } from '../../../core/listeners';
import { isJsonMap } from '../../../data/json';
import { directorStatus, isAccessRefusal, type Direction } from '../../direction';
import { following, upToDate } from '../content/following';
import {
  mapItemsOnly,
  normalizeReportContent,
  sameReport,
  type IdentityDefaults,
  type MonthlyReportContent,
} from '../content/reportContent';
import { isFinalVersion, recordOf, type MonthlyReportRecord } from '../content/reportRecord';
import { buildLoadResult, type MonthlyReportLoadResult } from './loadResult';
import { isNotChosen, MonthEntries, type MonthlyReportEntry } from './monthEntries';
import { withAcceptedCopy, withoutLocalCopy, withRecord, withServerReport } from './reconciliation';

/** An answer told what became of the changes that the phone held; they now stand on this revision. */
interface Exchange {
  readonly month: YearMonth;
  readonly revision: number;
  /** What the backend proposes for a month that it has no report of. */
  readonly proposed?: MonthlyReportContent;
}
type Turn = ReturnType<typeof inTurn>;
type Edit = (content: MonthlyReportContent) => MonthlyReportContent;
/** What all stores of one application share. */
interface Shared {
  readonly turns: ReturnType<typeof onceForEach<Turn>>;
  readonly exchanges: Listeners<Exchange>;
  /** The reports that are open, by school and month. */
  readonly editors: Map<string, { change(edit: Edit): void }>;
}
const notStored = () => new AppError('Enregistrement impossible sur cet appareil. Libérez de la place.');

/** `app.service(monthlyReports)(direction)`: the reports of a director's school. */
export const monthlyReports = (app: App) => {
  const shared: Shared = { turns: onceForEach(), exchanges: new Listeners(), editors: new Map() };
  return async ({ etablissement = {}, role }: Direction): Promise<DirectorReportStore> => {
    const school = await app.service(directorStatus).directorCacheKey(String(etablissement.id), '');
    const { drena = '', iepp = '', localite = '', nom = '', code_officiel = '' } = etablissement;
    const identity = { drena, iepp, localite, etablissement: nom, code_ecole: code_officiel };
    return new DirectorReportStore(app, school, { ...identity, directeur: role?.nom ?? '' }, shared);
  };
};

export const finalisedText = 'Rapport finalisé : utilisez « Corriger » pour créer une nouvelle version.';

/**
 * The monthly reports of one school: written on the phone, exchanged with the backend in numbered versions. A month's
 * requests wait for one another; what is typed is stored at once, also during a request, and never written over by its
 * answer.
 */
export class DirectorReportStore {
  readonly #entries: MonthEntries;
  /** What proposals are made from on the phone. */
  readonly #kept: { readonly entries: MonthEntries; readonly identity: IdentityDefaults };

  constructor(
    private readonly app: App,
    private readonly school: string,
    identity: IdentityDefaults,
    private readonly shared: Shared,
  ) {
    this.#entries = new MonthEntries(app.platform.preferences, (entry) => school + entry);
    this.#kept = { entries: this.#entries, identity };
  }

  /** For whoever goes on writing a content while it is sent behind the screen. */
  onExchange = (listener: (event: Exchange) => void): (() => void) => this.shared.exchanges.add(listener);

  /** Whoever writes a report on a screen says so, until it is closed. */
  opened(month: YearMonth, editor: { change(edit: Edit): void }): () => void {
    const { editors } = this.shared;
    const key = this.school + month;
    editors.set(key, editor);
    return () => {
      if (editors.get(key) === editor) editors.delete(key);
    };
  }

  /** Changes a report as it stands now, for an editor that is closed. */
  async changeLater(month: YearMonth, edit: Edit): Promise<void> {
    const open = this.shared.editors.get(this.school + month);
    if (open) return open.change(edit);
    const { content, revision } = this.keptReport(month);
    await this.saveLocalCopy(month, edit(content), revision);
  }

  /** As it lies on the phone: nothing is asked, nothing is sent. */
  keptReport = (month: YearMonth): MonthlyReportLoadResult => this.#result(month);

  loadMonthlyReport = (month: YearMonth): Promise<MonthlyReportLoadResult> =>
    this.#alone(month, () => this.#load(month));

  /** Keeps the director's text; nothing is sent. `revision`: what the content was begun from, as its result said. */
  async saveLocalCopy(
    month: YearMonth,
    content: MonthlyReportContent,
    revision: number,
  ): Promise<MonthlyReportLoadResult> {
    const { serveur, local: pending } = this.#entries.read(month);
    // a report that was finalised under an open editor is a conflict, and its text is kept like any other
    if (serveur?.statut === 'FINALISE' && !pending && revision >= (serveur.revision ?? 0))
      throw new RuleError(finalisedText);
    const local = normalizeReportContent(content);
    const begun = () => {
      const known = this.#result(month);
      return { base: revision, depart: known.revision === revision ? known.content : undefined };
    };
    const kept = await this.#entries.change(month, (entry) => ({
      ...entry,
      ...(!entry.local && begun()),
      local,
      local_le: this.#now(),
    }));
    if (!kept) throw notStored();
    return this.#result(month);
  }

  sendLocalCopy = (month: YearMonth): Promise<MonthlyReportLoadResult> => this.#alone(month, () => this.#send(month));

  /** The months with a text that the backend has not accepted. */
  unsentMonths = (): YearMonth[] => this.#entries.months().filter((month) => this.#entries.read(month).local);

  /** Newest first, as far as the backend can be reached; answers how many it accepted. */
  async sendPendingReports(): Promise<number> {
    let accepted = 0;
    for (const month of this.#entries.months()) {
      const { local, conflit } = this.#entries.read(month);
      if (!local || conflit) continue;
      const { offline, pendingLocal } = await this.sendLocalCopy(month);
      if (offline) break;
      if (!pendingLocal) accepted++;
    }
    return accepted;
  }

  /** Sends what is pending and closes the report, which needs the backend. Not finalised where a change is refused. */
  finalise = (month: YearMonth): Promise<MonthlyReportLoadResult> =>
    this.#alone(month, async () => {
      const sent = await this.#send(month);
      if (sent.offline) throw new NoConnectionError();
      if (sent.pendingLocal || sent.conflict || sent.serverReport?.statut === 'FINALISE') return sent;
      const answer = await this.#ask((api) => api.finaliseMonthlyReport(month, sent.serverReport?.revision ?? 0));
      await this.#record(month, answer);
      return this.#result(month);
    });

  /** A new version of a finalised report, to be edited. */
  async startCorrection(month: YearMonth, reason: string): Promise<MonthlyReportLoadResult> {
    const { mois } = await this.#alone(month, () => this.#correct(month, reason));
    return this.loadMonthlyReport(mois);
  }

  /**
   * `mine`: what the director changed here replaces what the backend has, by a correction for which `reason` stands if that
   * is final.
   */
  resolveConflict = (month: YearMonth, { mine, reason = '' }: { mine: boolean; reason?: string | undefined }) => {
    const seen = this.#entries.read(month);
    return this.#alone(month, async (): Promise<MonthlyReportLoadResult> => {
      // whoever chooses between two reports gets the one that is there
      if (this.#entries.read(month).conflit?.rapport === null && (await this.#load(month)).offline)
        throw new NoConnectionError();
      const { conflit, serveur, local, local_le, depart } = this.#entries.read(month);
      let report = conflit?.rapport ?? serveur;
      // what came while the decision waited its turn, typed here or sent by another phone, was not given up with the rest
      const theirs = seen.conflit?.rapport;
      const isSeen = mine ? !theirs || sameReport(report?.contenu, theirs.contenu) : sameReport(local, seen.local);
      if (!conflit || !isSeen) return this.#result(month);
      if (!mine) {
        await this.#setAside(month, {
          version: report?.version ?? 1,
          contenu: local,
          modifie_le: local_le ?? this.#now(),
        });
        await this.#change(month, withoutLocalCopy);
        return this.#result(month);
      }
      if (report?.statut === 'FINALISE') {
        if (!reason.trim()) throw new RuleError('Motif de la correction obligatoire.');
        report = await this.#correct(month, reason.trim());
      } else if (report) await this.#setAside(month, report);
      const base = report?.revision ?? 0;
      const there = report?.contenu && normalizeReportContent(report.contenu);
      await this.#change(month, (entry) => ({
        ...{ ...entry, conflit: undefined, base },
        ...(depart && entry.local && there && { local: following(entry.local, depart, there), depart: there }),
      }));
      return this.#send(month);
    });
  };

  async #setAside(month: YearMonth, report: Omit<MonthlyReportRecord, 'mois'>): Promise<void> {
    if (isJsonMap(report.contenu) && !(await this.#entries.setAside(month, report))) throw notStored();
  }

  /** All months and versions, without their contents; offline those that the phone knows. */
  async listReports(): Promise<{ offline: boolean; reports: readonly MonthlyReportRecord[] }> {
    try {
      const { rapports } = await this.#ask((api) => api.listMonthlyReports());
      return { offline: false, reports: this.#withNotChosen(mapItemsOnly(rapports)) };
    } catch (failure) {
      if (!(failure instanceof NoConnectionError)) throw failure;
      return { offline: true, reports: this.knownReports() };
    }
  }

  knownReports = (): readonly MonthlyReportRecord[] =>
    this.#withNotChosen(this.#entries.months().flatMap(this.#knownVersions));

  /** What was not chosen in a conflict stands after the versions of its month. */
  #withNotChosen = (versions: readonly MonthlyReportRecord[]): readonly MonthlyReportRecord[] =>
    [...versions, ...this.#entries.months().flatMap(this.#entries.notChosen)].toSorted((one, other) =>
      other.mois.localeCompare(one.mois),
    );

  #knownVersions = (month: YearMonth): readonly MonthlyReportRecord[] => {
    const { versions, serveur, local } = this.#entries.read(month);
    const known = mapItemsOnly<MonthlyReportRecord>(versions);
    if (known.length > 0) return known;
    if (isJsonMap(serveur)) return [serveur];
    return local ? [{ id: null, mois: month, version: 1, statut: 'LOCAL', libelle_mois: monthAndYear(month) }] : [];
  };

  /** One version with its content; nothing where it can neither be fetched nor lies on the phone. */
  async fetchVersion(id: string): Promise<MonthlyReportRecord | undefined> {
    const kept = this.#entries.version(id);
    if (isNotChosen(id) || (kept && isFinalVersion(kept))) return kept; // its content never changes
    try {
      const record = recordOf(await this.#ask((api) => api.fetchMonthlyReportVersion(id)));
      await this.#entries.keepFinalVersion(record);
      return record;
    } catch (failure) {
      if (failure instanceof NoConnectionError) return kept;
      throw failure;
    }
  }

  async #load(month: YearMonth): Promise<MonthlyReportLoadResult> {
    let answer: JsonObject;
    try {
      answer = await this.#ask((api) => api.fetchMonthlyReport(month));
    } catch (failure) {
      if (failure instanceof NoConnectionError) return this.#result(month, { offline: true });
      throw failure;
    }
    const prerempli = isJsonMap(answer['preremplissage']) ? answer['preremplissage'] : undefined;
    const proposed = prerempli && normalizeReportContent(prerempli['contenu']);
    if (proposed) this.shared.exchanges.tell({ month, revision: 0, proposed });
    await this.#takeOver(month, answer, (entry) => ({
      ...entry,
      ...(entry.local &&
        proposed && { local: upToDate({ propose: entry.depart, ...entry.local }, proposed), depart: proposed }),
      prerempli,
      erreur: undefined,
      actualise_le: this.#now(),
    }));
    const { local, conflit } = this.#entries.read(month);
    return local && !conflit ? this.#send(month) : this.#result(month);
  }

  async #send(month: YearMonth): Promise<MonthlyReportLoadResult> {
    const { local, base = 0, envoi, actualise_le } = this.#entries.read(month);
    if (!local) return this.#result(month);
    // An earlier sending may have arrived without its answer: the backend's report tells, and the load sends again. To
    // a month that was begun without it, the backend has something to add as long as it has no report.
    if (envoi || !actualise_le) return this.#load(month);
    await this.#change(month, (entry) => ({ ...entry, envoi: local }));
    let saved: MonthlyReportRecord;
    try {
      const answer = await this.#ask((api) => api.saveMonthlyReport(month, local, base));
      saved = { contenu: local, mois: month, ...answer } as MonthlyReportRecord;
    } catch (failure) {
      return this.#notAccepted(month, failure);
    }
    await this.#change(month, (entry) => ({
      ...withAcceptedCopy(entry, local, saved),
      actualise_le: this.#now(),
    }));
    return this.#result(month);
  }

  async #notAccepted(month: YearMonth, failure: unknown): Promise<MonthlyReportLoadResult> {
    if (failure instanceof NoConnectionError) return this.#result(month, { offline: true });
    if (!(failure instanceof ServerRefusal) || isAccessRefusal(failure)) throw failure;
    const { code = '', message } = failure;
    if (code !== 'CONFLIT_REVISION' && code !== 'RAPPORT_FINALISE') {
      await this.#change(month, (entry) => ({ ...entry, erreur: message }));
      return this.#result(month);
    }
    const conflit = { code, message, rapport: null };
    try {
      const answer = await this.#ask((api) => api.fetchMonthlyReport(month, { prefilled: false }));
      await this.#takeOver(month, answer, (entry) => ({ ...entry, conflit }));
    } catch (unread) {
      if (!(unread instanceof NoConnectionError)) throw unread;
      await this.#change(month, (entry) => ({ ...entry, envoi: undefined, conflit }));
    }
    return this.#result(month);
  }

  /** The new version that stands in the place of a finalised one. */
  async #correct(month: YearMonth, reason: string): Promise<MonthlyReportRecord> {
    try {
      const corrected = await this.#ask((api) => api.correctMonthlyReport(month, reason));
      const mois = typeof corrected['mois'] === 'string' ? corrected['mois'] : month;
      return isJsonMap(corrected['contenu']) ? await this.#record(mois, corrected) : { ...corrected, mois };
    } catch (failure) {
      // Where the answer to an earlier attempt was lost, the new version is there and is not corrected again.
      const { serverReport } = failure instanceof ServerRefusal ? await this.#load(month) : {};
      if (!serverReport || serverReport.statut === 'FINALISE') throw failure;
      return serverReport;
    }
  }

  /** Keeps what the backend has of a month, after `edit`. */
  async #takeOver(
    month: YearMonth,
    { rapport, versions }: JsonObject,
    edit: (entry: MonthlyReportEntry) => MonthlyReportEntry,
  ): Promise<void> {
    const report = recordOf(rapport);
    await this.#change(month, (entry) => ({
      ...withServerReport(edit(entry), report),
      versions: mapItemsOnly<MonthlyReportRecord>(versions),
    }));
    await this.#entries.keepFinalVersion(report);
  }

  /** The backend's answer is the month's report from now on. */
  async #record(month: YearMonth, answer: JsonObject): Promise<MonthlyReportRecord> {
    const before = this.#entries.read(month).serveur;
    const record = { contenu: before?.contenu, mois: month, ...answer } as MonthlyReportRecord;
    await this.#change(month, (entry) => withRecord(entry, record));
    await this.#entries.keepFinalVersion(record);
    return record;
  }

  /** After an answer. What a full phone does not store of it is fetched again. */
  #change(month: YearMonth, edit: (entry: MonthlyReportEntry) => MonthlyReportEntry): Promise<unknown> {
    const before = this.#entries.read(month);
    const stored = this.#entries.change(month, edit);
    const { local, base, serveur } = this.#entries.read(month);
    // told before anything else can be typed and kept
    if (before.local) this.shared.exchanges.tell({ month, revision: (local ? base : serveur?.revision) ?? 0 });
    return stored;
  }

  #result = (month: YearMonth, how?: { offline: boolean }): MonthlyReportLoadResult =>
    buildLoadResult(this.#kept, month, how);

  /** An answer that comes after the role ended is a refusal: nothing of it may be kept. */
  async #ask(request: (api: DirectorApi) => Promise<JsonObject>): Promise<JsonObject> {
    const status = this.app.service(directorStatus);
    const { purges } = status;
    const [outcome] = await Promise.allSettled([request(status.api)]);
    if (purges !== status.purges) throw new ServerRefusal(0, 'ROLE_ABSENT', '');
    if (outcome.status === 'rejected') throw outcome.reason;
    return outcome.value;
  }

  #alone<T>(month: YearMonth, work: () => Promise<T>): Promise<T> {
    const key = this.school + month;
    return this.shared.turns(key, inTurn)(work);
  }

  #now = (): string => this.app.platform.clock.now().toISOString();
}
