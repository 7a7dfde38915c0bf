import { collapseSpaces } from '../../../core/plainLetters';
import { isRequired, sharedProfileKeys, type SharedKey } from '../../../data/teacherProfile';

export type SharedTexts = Readonly<Record<SharedKey, string>>;
export type SomeTexts = Partial<Record<SharedKey, string>>;

/** A field that the teacher and the customer service have both changed: what each has written. */
export interface Conflict {
  readonly telephone: string;
  readonly administration: string;
}
/** What the teacher decided about a conflict, and the two values that were seen. */
export interface Choice extends Conflict {
  readonly choix: 'TELEPHONE' | 'ADMINISTRATION';
}
export type Resolution =
  | { readonly champ: SharedKey; readonly choix: 'TELEPHONE' }
  | { readonly champ: SharedKey; readonly choix: 'ADMINISTRATION'; readonly valeur_ecartee: string };

interface Sides {
  readonly phone: SharedTexts;
  readonly account: SharedTexts;
  /** What both agreed on last; nothing before the first exchange. */
  readonly base: SomeTexts | undefined;
  readonly choices: Partial<Record<SharedKey, Choice>>;
}
export interface Merge {
  readonly send: SomeTexts;
  readonly apply: SomeTexts;
  readonly conflicts: Partial<Record<SharedKey, Conflict>>;
  readonly resolutions: readonly Resolution[];
  /** What both agree on once all this is done. */
  readonly base: SharedTexts;
}

/**
 * Field by field: whoever changed it alone is followed, and where both did, the teacher chooses. An account that has lost
 * what the application cannot do without gets it back.
 */
export function mergeProfiles({ phone, account, base: agreed, choices }: Sides): Merge {
  const send: SomeTexts = {};
  const apply: SomeTexts = {};
  const conflicts: Merge['conflicts'] = {};
  const resolutions: Resolution[] = [];
  const base = {} as Record<SharedKey, string>;

  for (const key of sharedProfileKeys) {
    const [here, there, choice] = [phone[key], account[key], choices[key]];
    // Before the first exchange nobody can tell which of two texts is the newer one.
    const before = agreed ? collapseSpaces(agreed[key]) : here && there ? undefined : '';
    const answered = choice && collapseSpaces(choice.administration) === there;
    if (answered && choice.choix === 'TELEPHONE') {
      resolutions.push({ champ: key, choix: 'TELEPHONE' });
      send[key] = base[key] = here;
    } else if (answered) {
      resolutions.push({ champ: key, choix: 'ADMINISTRATION', valeur_ecartee: collapseSpaces(choice.telephone) });
      base[key] = there;
    } else if (here === there) {
      base[key] = there;
    } else if (there === before || (!there && isRequired(key))) {
      send[key] = base[key] = here;
    } else if (here === before && !(key === schoolKey && here)) {
      apply[key] = base[key] = there;
    } else {
      conflicts[key] = { telephone: here, administration: there };
      base[key] = before ?? '';
    }
  }
  return { send, apply, conflicts, resolutions, base };
}

/** It also names the school of the teacher's classes: a correction never takes its place without being asked for. */
const schoolKey: SharedKey = 'ecole';
