/*
 * Turns the stored data of an evaluation or an observation into the French texts shown to the
 * teacher: one line for the result and a list of remarks. Names come from the guide where it has
 * them.
 */
import { counted } from '../../../core/numbers';
import { valueAt } from '../../../core/valueAt';
import type { PnapasGuide } from '../guides/guide';
import { findCpAcquisition } from '../guides/lookups';
import { evaluationPhases, type ModuleRecord } from '../module/contents';
import { aserLevelName, stateLabel } from './evaluations';

type Aser = ModuleRecord<'evaluation_aser'>['donnees'];
type Observation = ModuleRecord<'observation_cp'>['donnees'];

/** `Mot · Mi-parcours` */
export const aserResult = (guide: PnapasGuide, { niveau_id, phase }: Aser): string =>
  `${aserLevelName({ guide }, niveau_id, 'Non évalué')} · ${valueAt(evaluationPhases, phase ?? '') ?? phase ?? ''}`;

/** `Reconnaître un son : En cours` */
export const observedResult = (guide: PnapasGuide, { acquisition_id, etat = '' }: Observation): string =>
  `${findCpAcquisition(guide, acquisition_id)?.libelle ?? ''} : ${stateLabel({ guide }, etat)}`;

/** What the teacher noted beside the result. */
export const aserRemarks = ({ cas_litigieux, observation }: Aser): readonly string[] =>
  [cas_litigieux ? 'Cas litigieux' : '', observation ?? ''].filter(Boolean);

/**
 * Tests for a number rather than for truth, so that zero successes out of five still give a
 * remark. With successes but no number proposed, a question mark stands for the total; with
 * neither, the empty text is filtered out.
 */
export function observedRemarks({ elements_proposes, elements_reussis, aide }: Observation): readonly string[] {
  const counts =
    typeof elements_reussis === 'number'
      ? `${counted(elements_reussis, 'réussi')} sur ${elements_proposes ?? '?'}`
      : typeof elements_proposes === 'number'
        ? counted(elements_proposes, 'élément proposé')
        : '';
  return [counts, aide ?? ''].filter(Boolean);
}
