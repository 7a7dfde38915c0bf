import type { Day } from '../../../core/clock';
import type { PrimaryLevel } from '../../../core/levels';
import type { PnapasGuide } from '../guides/guide';
import type { RemediationPath } from '../module/paths';
import type { PlanEdits } from './planEdits';

/** A group of the class, as its sheets name it. */
export interface SheetGroup {
  readonly id: string;
  readonly nom: string;
  /** The group of the guide that it stands for. */
  readonly code: string | undefined;
  readonly niveaux_ids: readonly string[];
  /** The class's own, not the guide's. */
  readonly adaptation: boolean;
}
/** When the session is held. */
export interface SheetHeaderInfo {
  readonly date: Day | undefined;
  readonly schoolWeek: number | undefined;
}

/** What every builder of a sheet is given. */
export interface SheetRequest<Session> {
  readonly guide: PnapasGuide;
  readonly discipline: string;
  readonly level: PrimaryLevel;
  readonly header: SheetHeaderInfo;
  /** Of the class, for the discipline. */
  readonly groups: readonly SheetGroup[];
  readonly edits: PlanEdits;
  readonly session: Session;
}

/** A line of the course of a session; one that has a phase alone is a heading. */
export type SheetStep = {
  readonly phase: string;
  readonly consigne?: string;
  readonly modalite?: string;
  readonly production?: string;
};
export type SheetSkill = { readonly habilete: string; readonly contenu: string };
export type SheetHeader = Readonly<
  Record<
    | 'Theme'
    | 'Position'
    | 'Seance'
    | 'Support'
    | 'Materiels'
    | 'Documents'
    | 'Duree'
    | 'Semaine'
    | 'Date'
    | 'NumeroFiche',
    string
  >
>;
/** Where a sheet comes from, printed at its foot. */
export type SheetOrigin = {
  readonly parcours: RemediationPath;
  readonly discipline: string;
  readonly groupe_niveau?: string;
  readonly ressource_id: string;
  readonly ressource_version: string;
  readonly provenance: string;
  readonly groupes: readonly { readonly id: string; readonly nom: string; readonly adaptation: boolean }[];
  readonly corrections?: readonly string[];
  readonly mentions: readonly string[];
};

/** The sheet of a session, with the keys of every lesson sheet: what shows, corrects and prints those does it here too. */
export type PnapasSheetContent = {
  readonly modele: 'B_PNAPAS';
  readonly discipline: 'Mathematiques' | 'Francais';
  readonly sous_matiere: 'Lecture' | null;
  readonly niveau: PrimaryLevel;
  readonly titre_affiche: string;
  readonly en_tete: SheetHeader;
  readonly habiletes_contenus: readonly SheetSkill[];
  readonly deroulement: readonly SheetStep[];
  readonly titres_parties: Readonly<Record<'I' | 'II' | 'III', string>>;
  readonly pnapas: SheetOrigin;
};

export const namesOfGroups = (groups: readonly SheetGroup[]): SheetOrigin['groupes'] =>
  groups.map(({ id, nom, adaptation }) => ({ id, nom, adaptation }));

export interface SheetParts {
  readonly level: PrimaryLevel;
  readonly title: string;
  readonly header: SheetHeader;
  readonly skills: readonly SheetSkill[];
  readonly steps: readonly SheetStep[];
  readonly origin: SheetOrigin;
}

export function assembleSheetContent({ level, title, header, skills, steps, origin }: SheetParts): PnapasSheetContent {
  const isMathematics = origin.discipline === 'mathematiques';
  return {
    modele: 'B_PNAPAS',
    discipline: isMathematics ? 'Mathematiques' : 'Francais',
    sous_matiere: isMathematics ? null : 'Lecture',
    niveau: level,
    titre_affiche: title,
    en_tete: header,
    habiletes_contenus: skills,
    deroulement: steps,
    titres_parties: { I: 'I. Présentation', II: 'II. Développement', III: 'III. Évaluation' },
    pnapas: origin,
  };
}
