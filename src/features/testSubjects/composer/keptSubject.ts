import type { JsonMap } from '../../../data/json';
import { isSameSubject } from '../document/subjectJson';
import type { EditedSubject } from '../editor/SubjectEditorScreen';

/** The last test of a level as it stays on the phone, with the one beside it. */
export interface KeptSubject {
  readonly sujet?: JsonMap | undefined;
  /** What the backend answered when it was printed; none where it was changed since. */
  readonly impression?: JsonMap | undefined;
  /** Whether the teacher has changed or printed it since it was drawn. */
  readonly modifie?: boolean;
  /** The one beside it. */
  readonly remplace?: KeptSubject | undefined;
  /** It was drawn in the place of `remplace`, and is as it was drawn: that can be taken back. */
  readonly annulable?: boolean;
}

/** Before changes were noted, what was replaced was kept only until the new one was changed. */
export function readKept(stored: KeptSubject = {}): KeptSubject {
  const { modifie, remplace } = stored;
  if (modifie !== undefined) return stored;
  return {
    ...stored,
    modifie: !remplace,
    annulable: Boolean(remplace),
    remplace: remplace && { ...remplace, modifie: true },
  };
}

/** What stays beside a new test: one that is not printed yet makes way only for another that was changed since. */
export function besideNew({ remplace, ...current }: KeptSubject): KeptSubject | undefined {
  if (!current.sujet) return remplace;
  const isBegun = current.modifie && !current.impression;
  return !remplace || remplace.impression || isBegun ? current : remplace;
}

/** The two change places. */
export const resumed = ({ remplace, ...current }: KeptSubject): KeptSubject => ({
  ...remplace,
  annulable: false,
  remplace: current,
});

/** As the editor has left it. */
export function edited(kept: KeptSubject, { document, reponse, isReplaced }: EditedSubject): KeptSubject {
  const before = (isReplaced && kept.remplace) || kept;
  // the files of one that was changed since would lack the changes
  if (!reponse && before.sujet && isSameSubject(before.sujet, document)) return before;
  // of two that are printed, the phone knows the files of the last one alone
  const remplace = reponse && before.remplace?.impression ? undefined : before.remplace;
  return { sujet: document, impression: reponse, modifie: true, remplace };
}

/** What a new test leaves of the one that is shown and of the one beside it. */
export function whatBecomesOf(kept: KeptSubject): { readonly text: string; readonly danger: boolean } {
  const { remplace } = kept;
  const staysBeside = besideNew(kept) === remplace;
  const [stays, goes] = staysBeside ? ['précédent', 'actuel'] : ['actuel', 'précédent'];
  const left = staysBeside ? kept : remplace;
  const loss = left?.impression ? ', déjà imprimé, ne pourra plus être modifié.' : ' sera définitivement perdu.';
  const term = !staysBeside && kept.impression ? ", déjà imprimé, restera jusqu'à la prochaine impression" : ' restera';
  return {
    text: `Le sujet ${stays}${term} : vous pourrez le reprendre.${left ? ` Le sujet ${goes}${loss}` : ''}`,
    danger: left !== undefined,
  };
}
