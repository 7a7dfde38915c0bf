import type { App } from '../../../app';
import type { PrimaryLevel } from '../../../core/levels';
import { isJsonMap, listIn, textOf } from '../../../data/json';
import { directorStatus } from '../../director';

/** A class of the teacher's own that belongs to a school's direction. */
export interface DirectionAttachment {
  readonly id: string;
  readonly classId: string;
  readonly name: string;
  readonly establishment: string;
  /** Names of pupils leave the phone only with it. */
  readonly sharesNames: boolean;
}

/** Those of a level, as the backend told last; fails where nothing tells whether there are any. */
export async function listDirectionAttachments(app: App, level: PrimaryLevel): Promise<readonly DirectionAttachment[]> {
  const state = await app.service(directorStatus).load();
  return readDirectionAttachments(state?.data.mes_rattachements, level);
}

export function readDirectionAttachments(list: unknown, level: PrimaryLevel): readonly DirectionAttachment[] {
  const attachments: readonly unknown[] = listIn(list);
  return attachments
    .filter(isJsonMap)
    .filter(({ statut, niveau }) => statut === 'ACTIF' && niveau === level)
    .map(({ id, classroom_id, classe, etablissement, consentement_valide }) => ({
      id: textOf(id) ?? '',
      classId: textOf(classroom_id) ?? '',
      name: textOf(classe) ?? level,
      establishment: textOf(etablissement) ?? '',
      sharesNames: consentement_valide === true,
    }));
}
