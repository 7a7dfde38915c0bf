import type { App } from '../../../app';
import type { PrimaryLevel } from '../../../core/levels';
import { schoolYearOf } from '../../../core/schoolYears';
import { directorStatus, type DirectorState } from '../../direction';
import { classHub } from '../../schools';

/** A class of the teacher's own that belongs to a school's direction. */
export interface DirectionAttachment {
  readonly id: string;
  readonly classId: string;
  readonly name: string;
  readonly establishment: string;
  /** Names of pupils leave the phone only with it. */
  readonly sharesNames: boolean;
}

export interface ClassOfLevel {
  readonly level: PrimaryLevel;
  readonly schoolYear: string;
}

/**
 * Those of a level in a school year, as the backend tells now, or told last with `kept`. Last year's class stays
 * attached: this year's week 3 would take the place of its own, visa included.
 */
export async function listDirectionAttachments(
  app: App,
  { level, schoolYear }: ClassOfLevel,
  { kept = false } = {},
): Promise<readonly DirectionAttachment[]> {
  const status = app.service(directorStatus);
  const [state, { entries }] = await Promise.all([
    kept ? status.keptState() : status.fetchState(),
    app.service(classHub).classes(),
  ]);
  const ofYear = new Set(
    entries.flatMap(({ record, schoolYear: year }) =>
      schoolYearOf(year) === schoolYearOf(schoolYear) ? record.classroom_id : [],
    ),
  );
  return readDirectionAttachments(state?.data.mes_rattachements, level).filter(({ classId }) => ofYear.has(classId));
}

export const readDirectionAttachments = (
  attachments: DirectorState['mes_rattachements'] = [],
  level: PrimaryLevel,
): readonly DirectionAttachment[] =>
  attachments
    .filter(({ statut, niveau }) => statut === 'ACTIF' && niveau === level)
    .map(({ id = '', classroom_id = '', classe, etablissement, consentement_valide }) => ({
      id: String(id),
      classId: classroom_id,
      name: classe ?? level,
      establishment: etablissement ?? '',
      sharesNames: consentement_valide === true,
    }));
