import { applyCorrections } from '../../src/features/sheets';
import type { ModuleRecord, Sheet } from '../data/model';
import { own } from '../data/owners';
import { recordKey } from '../data/records';
import { Refusal } from '../http/refusal';
import type { Work } from '../http/route';
import type { Module } from './modules';

/** Keeps a sheet. One of the kindergarten is a record of its class too, which phones read and correct without network. */
export function keepSheet(work: Work, id: string, sheet: Sheet): Sheet {
  const kept = work.data.sheets.set(id, sheet);
  const { record, contenu, modifications, active } = sheet;
  const schoolClass = record.classroom_id && own(work, work.data.classes, record.classroom_id);
  if (contenu['modele'] !== 'MATERNELLE' || !schoolClass) return kept;
  const { niveau, discipline, position: titre, date_generation, validee } = record;
  const key = recordKey('maternelle', { id, classroom_id: schoolClass.record.classroom_id });
  const known = work.data.moduleRecords.get(key);
  work.data.moduleRecords.set(key, {
    module: 'maternelle',
    version: (known?.version ?? 0) + 1,
    auteur: known?.auteur ?? work.device,
    record: {
      ...{ id, type: 'fiche', supprime: !active, cree_le: date_generation },
      ...{ school_id: schoolClass.record.school_id, classroom_id: schoolClass.record.classroom_id },
      donnees: { niveau, discipline, titre, date: date_generation.slice(0, 10), contenu, modifications, validee },
    },
  });
  return kept;
}

/** Its lists name the day, the week and the length that stand above it now. */
export function withCorrections(sheet: Sheet, modifications: Sheet['modifications']): Sheet {
  const { Duree, Semaine, Date } = applyCorrections(sheet.contenu, modifications)['en_tete'] as Record<string, string>;
  const record = { ...sheet.record, duree: Duree ?? null, semaine: Semaine ?? null, date: Date ?? null };
  return { ...sheet, modifications, record };
}

/** A record that bears the number of a sheet changes that sheet. */
export function requireOwnSheet(work: Work, module: Module, id: string): void {
  if (module === 'maternelle' && work.data.sheets.has(id) && !own(work, work.data.sheets, id))
    throw new Refusal('Cette fiche est introuvable : elle a peut-être été supprimée.');
}

/** What a phone has corrected in the record holds for the sheet. */
export function followRecord({ data, now }: Work, module: Module, { id, supprime, donnees }: ModuleRecord): void {
  const sheet = module === 'maternelle' ? data.sheets.get(id) : undefined;
  if (!sheet) return;
  const modifications = (donnees['modifications'] ?? {}) as Sheet['modifications'];
  const corrected = JSON.stringify(modifications) !== JSON.stringify(sheet.modifications);
  const validee = donnees['validee'] === true || (sheet.record.validee && !corrected);
  const isNews = corrected || validee !== sheet.record.validee;
  const kept = withCorrections(sheet, modifications);
  const record = { ...kept.record, ...(isNews && { validee, date_validation: now().toISOString() }) };
  data.sheets.set(id, { ...kept, active: !supprime, record });
}
