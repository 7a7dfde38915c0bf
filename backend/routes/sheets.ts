import * as v from 'valibot';
import { newLocalId } from '../../src/core/random';
import {
  applyCorrections,
  disputedCells,
  disputedCode,
  mergeCorrections,
  type LessonSheet,
  type SheetCorrections,
} from '../../src/features/sheets';
import { beside } from '../beside/beside';
import type { Sheet, SheetRecord } from '../data/model';
import { own } from '../data/owners';
import { Refusal, TooMuch } from '../http/refusal';
import { account, type Work } from '../http/route';
import { keepSheet, withCorrections } from '../operations/sheetRecords';
import { deviceId, freeObject, keyed, text } from '../http/shapes';
import type { composeSheet } from '../sheets/compose';
import type { composeKindergartenSheet } from '../sheets/kindergarten';

const size = v.picklist(['petite', 'moyenne', 'grande']);
const imageKeys = {
  modifications: v.optional(freeObject),
  taille_images: v.optional(size),
  tailles_images: v.optional(keyed(size)),
  afficher_images: v.optional(v.boolean()),
};
export const exportKeys = { ...imageKeys, format: v.picklist(['PDF', 'DOCX']), enseignant: v.optional(text) };
const ofDevice = { device_id: deviceId };

/** The lesson sheets of a teacher. */
export const sheetRoutes = [
  // This one answers beside `data`, as phones have always read it.
  account('GET /capacites/fiches', {}, () =>
    Response.json({ status: 'SUCCESS', ordre_deroulement: 1, lignes_structure: 1 }),
  ),
  account('GET /fiches', { query: ofDevice }, ({ data, account: owner }) => ({
    fiches: data.sheets.where((sheet) => sheet.account === owner && sheet.active).map(({ record }) => record),
  })),
  account('GET /fiches/:id', { query: ofDevice }, ({ params, ...work }) => {
    const sheet = activeSheet(work, params.id);
    const { record, contenu, modifications, reglages_images } = sheet;
    const isCorrected = Object.keys(modifications).length > 0;
    const before = isCorrected && { origine: contenu, modifications };
    return { fiche: { ...record, contenu: corrected(sheet), ...before, reglages_images } };
  }),
  account('POST /fiches/:id/modifications', { body: { ...ofDevice, ...imageKeys } }, ({ params, body, ...work }) => {
    const sheet = activeSheet(work, params.id);
    const { device_id: _, modifications = {}, ...told } = body;
    // Who only moves a sheet to another day says nothing of its pictures.
    const images = Object.keys(told).length > 0 ? told : (sheet.reglages_images ?? {});
    const now = work.now().toISOString();
    const imagesChanged = JSON.stringify(images) !== JSON.stringify(sheet.reglages_images ?? {});
    if (disputedCells(sheet.contenu, sheet.modifications, modifications).length > 0)
      throw new Refusal('Un autre téléphone a corrigé la même case de cette fiche.', disputedCode);
    const all = mergeCorrections(sheet.modifications, modifications);
    if (JSON.stringify(all).length > mostCorrections) throw new TooMuch();
    const kept = withCorrections(sheet, all);
    keepSheet(work, params.id, {
      ...kept,
      reglages_images: images,
      record: {
        ...kept.record,
        validee: false, // until its PDF is made anew
        date_validation: now,
        ...(imagesChanged && { date_reglages_images: now }),
      },
    });
  }),
  account('POST /fiches/:id/export', { body: { ...ofDevice, ...exportKeys } }, ({ params, body, ...work }) =>
    sheetFile(work, params.id, body),
  ),
  account('POST /fiches/:id/archiver', { body: ofDevice }, ({ params, ...work }) => {
    keepSheet(work, params.id, { ...ownSheet(work, params.id), active: false });
  }),
  account('POST /fiches/:id/restaurer', { body: ofDevice }, ({ params, ...work }) => {
    keepSheet(work, params.id, { ...ownSheet(work, params.id), active: true });
  }),
  account('POST /fiches/:id/favori', { body: { ...ofDevice, favori: v.boolean() } }, ({ params, body, ...work }) => {
    const sheet = ownSheet(work, params.id);
    work.data.sheets.set(params.id, { ...sheet, record: { ...sheet.record, favori: body.favori } });
  }),
];

/** Many times the text of a whole sheet: each saving goes through all that was corrected before. */
const mostCorrections = 1_000_000;

const gone = 'Cette fiche est introuvable : elle a peut-être été supprimée.';

function ownSheet(work: Pick<Work, 'data' | 'account'>, id: string): Sheet {
  const sheet = own(work, work.data.sheets, id);
  if (!sheet) throw new Refusal(gone, undefined, 404);
  return sheet;
}

/** One that lies in the trash is neither shown nor corrected. */
function activeSheet(work: Pick<Work, 'data' | 'account'>, id: string): Sheet {
  const sheet = ownSheet(work, id);
  if (!sheet.active) throw new Refusal(gone, 'FICHE_SUPPRIMEE', 404);
  return sheet;
}

interface ExportOrder {
  readonly format: 'PDF' | 'DOCX';
  readonly modifications?: SheetCorrections | undefined;
  readonly enseignant?: string | undefined;
  readonly afficher_images?: boolean | undefined;
}
/**
 * The sheet as a file, with corrections that may not be saved yet. Its number of pages is kept for the lists. A PDF with
 * the teacher's choice of pictures is the one that validates the sheet; copies are asked for without it.
 */
export async function sheetFile(work: Work, id: string, order: ExportOrder): Promise<Response> {
  const { data } = work;
  const sheet = ownSheet(work, id);
  const content = corrected(sheet, order.modifications);
  const { bytes, pages } = await beside(work, 'makeSheetFile', content, order.format, order.enseignant);
  data.transaction(() => {
    const now = data.sheets.get(id);
    if (!now || !pages) return;
    // another phone may have corrected it while its file was made
    const isWhole = now.modifications === sheet.modifications;
    const validated = order.afficher_images !== undefined && !now.record.validee && isWhole;
    if (!validated && pages === now.record.nb_pages) return;
    const validation = validated && { validee: true, date_validation: work.now().toISOString() };
    data.sheets.set(id, { ...now, record: { ...now.record, nb_pages: pages, ...validation } });
  }, [work.account]);
  return new Response(bytes);
}

/** The sheet as it was generated, with all that was corrected in it since, and what is not saved yet. */
function corrected({ contenu, modifications }: Sheet, unsaved: SheetCorrections = {}): LessonSheet {
  const all = mergeCorrections(modifications, unsaved);
  return Object.keys(all).length > 0 ? applyCorrections(contenu, all) : contenu;
}

interface KeptWith {
  readonly classroom_id: string | null;
  /** Nothing in it asks for the teacher's attention. */
  readonly checked: boolean;
  /** The lesson of the timetable that it is for. */
  readonly creneau?: string | undefined;
  readonly heure?: string | undefined;
  readonly dernier_jour?: string | undefined;
  readonly evaluation?: boolean;
  readonly type?: string | null;
}

/** Keeps a sheet that was just generated. */
export function addSheet(
  work: Work,
  contenu: ReturnType<typeof composeSheet | typeof composeKindergartenSheet>,
  { classroom_id, checked, creneau, heure, dernier_jour, evaluation = false, type }: KeptWith,
): Sheet {
  const { random, now, account: owner } = work;
  const { position, discipline, niveau, seance, sous_matiere, en_tete } = contenu;
  const { Duree: duree = null, Semaine: semaine = null, Date: date = null } = en_tete as Record<string, string>;
  const record: SheetRecord = {
    fiche_id: newLocalId(random, 'FICHE-', 12),
    ...{ position, discipline, niveau, seance, sous_matiere, duree, semaine, date, classroom_id },
    creneau: creneau ?? null,
    ...(heure && { heure }),
    ...(dernier_jour && { dernier_jour }),
    ...(evaluation && { est_evaluation: true }),
    ...(type && { type_fiche: type }),
    date_generation: now().toISOString(),
    date_validation: null,
    date_reglages_images: null,
    validee: false,
    audit_statut: checked ? 'AUDIT_PASS' : 'AUDIT_A_VERIFIER',
    nb_pages: null,
    favori: false,
  };
  return keepSheet(work, record.fiche_id, {
    account: owner,
    active: true,
    record,
    contenu,
    modifications: {},
    reglages_images: null,
  });
}
