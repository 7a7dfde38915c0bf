import { plainWords } from '../../core/labels';
import { parseLevelFromClassName, type Level } from '../../core/levels';
import { mapIn, textOf } from '../../data/json';
import type { SheetHead } from '../../data/moduleRecords/recordReader';
import { storedMoment, type SheetEntry } from './storedSheets';

/** One line of « Mes fiches »: a sheet that the backend keeps, or one that the phone made for remediation. */
export interface ListedSheet {
  /** Nothing where it can be neither opened nor deleted. */
  readonly id?: string | undefined;
  readonly onPhone: boolean;
  readonly entry: SheetEntry;
  /** As the programme names the lesson. */
  readonly fullTitle: string;
  /** Without « Évaluation : », which has its own mark. */
  readonly title: string;
  /** By which its lesson of the programme is found again. */
  readonly lessonKey: string;
  readonly evaluation: boolean;
  readonly discipline: string;
  readonly levelText: string;
  readonly level: Level | undefined;
  readonly generated: Date | undefined;
  readonly favourite: boolean;
}

const text = (value: unknown): string => textOf(value)?.trim() ?? '';

export function listedSheet(entry: SheetEntry): ListedSheet {
  const discipline = text(entry['discipline']);
  const fullTitle = text(entry['position']) || discipline || 'Fiche';
  const named = /^\s*[ÉéEe]valuation\s*[—–‒―\-:]+\s*(?=\S)/i.exec(fullTitle);
  const levelText = text(entry['niveau']);
  return {
    id: typeof entry['fiche_id'] === 'string' ? entry['fiche_id'] : undefined,
    onPhone: false,
    entry,
    fullTitle,
    title: named ? fullTitle.slice(named[0].length) : fullTitle,
    lessonKey: plainWords(text(entry['position'])),
    evaluation: entry['est_evaluation'] === true || named !== null,
    discipline,
    levelText,
    level: parseLevelFromClassName(levelText),
    generated: storedMoment(entry['date_generation']),
    favourite: entry['favori'] === true,
  };
}

/** A session sheet that the remediation module keeps on the phone, with the lesson of the day that it is for. */
export function phoneSheetEntry(
  { id, donnees, cree_le, etat_local }: SheetHead,
  creneau: string | undefined,
): ListedSheet {
  const title = text(donnees['titre']);
  const entry = {
    discipline: text(donnees['discipline']),
    niveau: text(donnees['niveau']),
    position: remediationTitle(title),
    date_generation: text(donnees['date']) || cree_le,
    seance: text(mapIn(mapIn(donnees['contenu'])['en_tete'])['Seance']),
    synchronise: etat_local === 'synchronise',
    ...(creneau && { creneau }),
  };
  return { ...listedSheet(entry), id, onPhone: true };
}

/** `REMÉDIATION PNAPAS – LA NUMÉRATION CE1` reads « La numération CE1 ». */
export function remediationTitle(full: string): string {
  const title = full.trim().replace(/^(?:REM[ÉE]DIATION|SOUTIEN)\s+PNAPAS\s*[–—-]\s*/i, '');
  if (!title) return 'Fiche PNAPAS';
  if (title !== title.toUpperCase()) return title;
  return title
    .split(' ')
    .map((word, index) => {
      if (/^(CP|CE|CM|GH|PS|MS|GS)\d?$/.test(word) || (word.length <= 3 && index > 0)) return word;
      return index === 0 ? word.charAt(0) + word.slice(1).toLowerCase() : word.toLowerCase();
    })
    .join(' ');
}
