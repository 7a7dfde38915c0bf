/*
 * Sorts class levels into two remediation paths and names the disciplines taught in them. A level
 * leads to a path, the path to its ordered disciplines, and a discipline to the French label shown
 * on screens.
 */
import type { PrimaryLevel } from '../../../core/levels';
import { valueAt } from '../../../core/valueAt';

/** CP1 and CP2 are supported, CE1 to CM2 follow a remediation. */
export type RemediationPath = 'soutien_cp' | 'remediation_ce_cm';
export type CeCmDiscipline = 'lecture' | 'mathematiques';
/**
 * Mathematics belongs to both paths, while reading is joined with writing in soutien_cp and stands
 * alone in remediation_ce_cm.
 */
export type Discipline = CeCmDiscipline | 'lecture_ecriture';

const paths: Readonly<Record<PrimaryLevel, RemediationPath>> = {
  CP1: 'soutien_cp',
  CP2: 'soutien_cp',
  CE1: 'remediation_ce_cm',
  CE2: 'remediation_ce_cm',
  CM1: 'remediation_ce_cm',
  CM2: 'remediation_ce_cm',
};
/** Nothing for a kindergarten level. */
export const remediationPathOfLevel = (level: string | undefined): RemediationPath | undefined =>
  valueAt(paths, (level ?? '').trim().toUpperCase());

/** In the order of every choice. */
export const disciplinesOfPath: Readonly<Record<RemediationPath, readonly Discipline[]>> = {
  soutien_cp: ['lecture_ecriture', 'mathematiques'],
  remediation_ce_cm: ['lecture', 'mathematiques'],
};

const labels: Readonly<Record<Discipline, string>> = {
  lecture: 'Lecture',
  lecture_ecriture: 'Lecture-écriture',
  mathematiques: 'Mathématiques',
};
/**
 * An identifier without a label is shown as it stands.
 */
export const disciplineLabel = (discipline: string): string => valueAt(labels, discipline) ?? discipline;
