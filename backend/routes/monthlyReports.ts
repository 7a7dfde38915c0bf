/*
 * Keeps a school's monthly reports through saving, finalising and correcting. Saving creates
 * version 1 or changes the current version, finalising fixes its content, and correcting marks it
 * as replaced and opens a copy under the next version number. Saving and finalising pass through
 * `editable`, which compares the revision the client knows with the stored one. Until a version is
 * final, asItStands brings its content up to today's data at each reading, so the answer can
 * differ from what is stored.
 */
import * as v from 'valibot';
import { monthAndYear, type YearMonth } from '../../src/core/days';
import { newOperationId } from '../../src/core/random';
import { missingRequiredItems } from '../../src/features/monthlyReport/content/completeness';
import { enrolmentTotals } from '../../src/features/monthlyReport/content/enrolment';
import {
  normalizeReportContent,
  sameReport,
  type MonthlyReportContent,
} from '../../src/features/monthlyReport/content/reportContent';
import { primaryLevels } from '../../src/core/levels';
import { proposalIn } from '../../src/features/monthlyReport/content/following';
import { isFinalVersion, type MonthlyReportRecord } from '../../src/features/monthlyReport/content/reportRecord';
import type { MonthlyReport } from '../data/direction';
import { reportsToday } from '../direction/reportPrefill';
import { Refusal } from '../http/refusal';
import { account, type Work } from '../http/route';
import { free, integer, isObject, remark, text, tooMuch } from '../http/shapes';
import { ownEstablishment } from './directorAccess';

const mois = v.pipe(text, v.regex(/^20\d\d-(0[1-9]|1[0-2])$/, 'a month 2026-10 expected'));
/** Each line is held against all others, while nobody else is answered. */
const mostLines = 300;
/**
 * Goes down through nested values: a list of 300 passes, one of 301 fails the whole report at
 * whatever depth it stands.
 */
const hasShortLists = (given: unknown): boolean =>
  !isObject(given) ||
  ((!Array.isArray(given) || given.length <= mostLines) && Object.values(given).every(hasShortLists));
/**
 * The order matters: valibot doesn't go on to a schema such as v.custom once an earlier step of
 * the pipe has raised an issue, so overlong lists never reach the normalisation. The content must
 * equal its own normalised form as JSON text, which compares the order of keys as well.
 */
const content = v.pipe(
  free,
  v.check(hasShortLists, tooMuch),
  v.custom<MonthlyReportContent>(
    (given) => JSON.stringify(given) === JSON.stringify(normalizeReportContent(given)),
    'a whole report expected',
  ),
);

/** The monthly reports of a director's school: each month has numbered versions, the last of which may be edited. */
export const monthlyReportRoutes = [
  account('GET /directeur/rapport-mensuel', { query: { mois, preremplissage: v.optional(v.literal('0')) } }, (call) => {
    const { query } = call;
    // versionsOf gives the last version first, so `rapport` is the current one and the rest are
    // those it replaced.
    const [rapport, ...replaced] = versionsOf(call, query.mois).filter(isWritten);
    return {
      rapport: rapport ? asItStands(call, rapport) : null,
      versions: rapport ? [rapport, ...replaced].map(listed) : [],
      preremplissage:
        rapport || query.preremplissage === '0' ? null : reportsOfToday(call).proposed(query.mois as YearMonth),
    };
  }),
  account('GET /directeur/rapports-mensuels', {}, (call) => ({
    rapports: reportsOf(call).filter(isWritten).map(listed),
  })),
  account('GET /directeur/rapport-mensuel/version', { query: { id: text } }, (call) => {
    // The search runs over the director's own school only, so the id of another school's report is
    // answered as unknown.
    const version = reportsOf(call).find(({ id }) => id === call.query.id);
    if (!version) throw new Refusal("Cette version n'existe plus.", 'RAPPORT_INCONNU');
    return asItStands(call, version);
  }),

  account(
    'POST /directeur/rapport-mensuel/enregistrer',
    { body: { mois, contenu: content, revision: integer } },
    ({ body: { revision, contenu, ...body }, ...call }) => {
      const school = ownEstablishment(call);
      // Throws before anything is written if the month is finalised or the revision is out of
      // date; undefined means that this is the first saving.
      const current = editable(call, body.mois, revision);
      const version = current?.version ?? 1;
      // A first saving gets a new id, version 1 and revision 1. Later ones keep id, version and
      // reason for correction, and raise the revision only.
      const report: MonthlyReport = {
        id: current?.id ?? newOperationId(call.random),
        ...{ etablissement_id: school.id, mois: body.mois, version, revision: (current?.revision ?? 0) + 1 },
        ...{ statut: statusOf(contenu), contenu, modifie_le: call.now().toISOString(), finalise_le: null },
        motif_correction: current?.motif_correction ?? null,
      };
      const { contenu: now } = reportsOfToday(call).today(report);
      // Brought up to today, a report that equals the bare proposal holds nothing typed and is
      // flagged `vide`. This applies to version 1 alone: a correction stays a report even when
      // emptied. The flag is worked out afresh at each saving, so typing something removes it.
      const vide = version === 1 && sameReport(now, proposalIn(now));
      return asItStands(call, call.data.monthlyReports.set(report.id, { ...report, ...(vide && { vide }) }));
    },
  ),
  account('POST /directeur/rapport-mensuel/finaliser', { body: { mois, revision: integer } }, ({ body, ...call }) => {
    const current = editable(call, body.mois, body.revision);
    // The content checked for gaps is today's, and the same content is stored below; from then on
    // it no longer follows the data. A month without a saved report ends in the same refusal as an
    // incomplete one.
    const contenu = current && reportsOfToday(call).today(current).contenu;
    if (!contenu || missingRequiredItems(contenu).length > 0)
      throw new Refusal('Le rapport est incomplet : complétez les rubriques obligatoires.', 'RAPPORT_INCOMPLET');
    const finalise_le = call.now().toISOString();
    return keep(call, { ...current, contenu, revision: current.revision + 1, statut: 'FINALISE', finalise_le });
  }),
  account(
    'POST /directeur/rapport-mensuel/corriger',
    { body: { mois, motif: v.pipe(remark, v.trim(), v.nonEmpty(), v.maxLength(300)) } },
    ({ body, ...call }) => {
      const [current] = versionsOf(call, body.mois);
      if (current?.statut !== 'FINALISE')
        throw new Refusal("Ce rapport n'est pas finalisé : il se modifie directement.", 'RAPPORT_NON_FINALISE');
      // The finalised version stays stored under its own id. The correction carries on its
      // revision: after version 1 at revision 5 comes version 2 at revision 6, so a client that
      // still knows 5 can't save over it.
      keep(call, { ...current, statut: 'REMPLACE' });
      const corrected: MonthlyReport = {
        ...{
          ...current,
          id: newOperationId(call.random),
          version: current.version + 1,
          revision: current.revision + 1,
        },
        ...{ statut: 'BROUILLON', finalise_le: null, modifie_le: call.now().toISOString() },
        motif_correction: body.motif,
      };
      call.data.monthlyReports.set(corrected.id, corrected);
      return asItStands(call, corrected);
    },
  ),
];

/** The newest month first, and in each month the last version. */
const reportsOf = (work: Work): MonthlyReport[] => {
  // Months have the form YYYY-MM, so comparing them as text puts them in order of time.
  const { id } = ownEstablishment(work);
  return work.data.monthlyReports
    .where((report) => report.etablissement_id === id)
    .toSorted((one, other) => other.mois.localeCompare(one.mois) || other.version - one.version);
};
const versionsOf = (work: Work, month: string) => reportsOf(work).filter((report) => report.mois === month);

/** The month's report where it may still be changed by who knows its present state; nothing before its first saving. */
function editable(work: Work, month: string, revision: number): MonthlyReport | undefined {
  // A month without a report counts as revision 0. With 3 stored, only 3 is accepted, or also 0 if
  // the report is `vide`, because reading the month showed none.
  const [current] = versionsOf(work, month);
  if (current?.statut === 'FINALISE') throw new Refusal('Ce rapport a été finalisé entre-temps.', 'RAPPORT_FINALISE');
  // whoever opened the month found no report
  if ((current?.revision ?? 0) !== revision && !(current?.vide && revision === 0))
    throw new Refusal('Ce rapport a été modifié sur un autre appareil.', 'CONFLIT_REVISION');
  return current;
}

/** One in which nothing is typed any more is no report. */
const isWritten = ({ vide }: MonthlyReport) => !vide;
const statusOf = (contenu: MonthlyReportContent) =>
  missingRequiredItems(contenu).length > 0 ? 'A_COMPLETER' : 'BROUILLON';

const reportsOfToday = (call: Work) => reportsToday(call, ownEstablishment(call), reportsOf(call));

function asItStands(call: Work, report: MonthlyReport) {
  // A final version goes out as stored. For others the status is worked out again too, since
  // today's data may have filled or opened a gap since the last saving.
  if (isFinalVersion(report)) return sent(report);
  const { contenu, alertes } = reportsOfToday(call).today(report);
  return { ...sent({ ...report, contenu, statut: statusOf(contenu) }), alertes };
}

const keep = ({ data }: Work, report: MonthlyReport) => sent(data.monthlyReports.set(report.id, report));

function sent(report: MonthlyReport) {
  // The annotated type makes the compiler demand every field of the client's record except the two
  // left out.
  const record: Required<Omit<MonthlyReportRecord, 'alertes' | 'vide'>> = {
    ...report,
    libelle_mois: monthAndYear(report.mois),
  };
  // A field set to undefined is dropped when the answer becomes JSON, so the school's id isn't
  // sent.
  return {
    ...record,
    etablissement_id: undefined,
    totaux: enrolmentTotals(report.contenu, primaryLevels),
  };
}
/**
 * `sent` has already worked out the totals from the content, so the list shows them without
 * carrying the content itself.
 */
const listed = (report: MonthlyReport) => ({ ...sent(report), contenu: undefined });
