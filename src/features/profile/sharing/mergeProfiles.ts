import { isSamePerson } from '../../../core/labels';
import { collapseSpaces } from '../../../core/plainLetters';
import { isRequired, sharedProfileKeys, type SharedKey } from '../../../data/teacherProfile';

export type SharedTexts = Readonly<Record<SharedKey, string>>;
export type SomeTexts = Partial<Record<SharedKey, string>>;

/** A field that this phone and the account, which other phones and the customer service write too, have differently. */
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
  /** What the teacher has kept here since, although the account has another text. */
  readonly kept?: SomeTexts | undefined;
  readonly choices: Partial<Record<SharedKey, Choice>>;
}
export interface Merge {
  readonly send: SomeTexts;
  readonly apply: SomeTexts;
  readonly conflicts: Partial<Record<SharedKey, Conflict>>;
  readonly resolutions: readonly Resolution[];
  /** What both agree on once all this is done; of what is `kept`, the account's side. */
  readonly base: SharedTexts;
  readonly kept: SomeTexts;
}

/**
 * Field by field: whoever changed it alone is followed, and where both did, the teacher chooses. An account that has lost
 * what the application cannot do without gets it back.
 */
export function mergeProfiles({ phone, account, base: agreed, kept: keptBefore = {}, choices }: Sides): Merge {
  const send: SomeTexts = {};
  const apply: SomeTexts = {};
  const conflicts: Merge['conflicts'] = {};
  const resolutions: Resolution[] = [];
  const kept: SomeTexts = {};
  const base = {} as Record<SharedKey, string>;

  for (const key of sharedProfileKeys) {
    const [here, there, choice] = [phone[key], account[key], choices[key]];
    // Before the first exchange nobody can tell which of two texts is the newer one.
    const before = agreed ? collapseSpaces(agreed[key]) : here && there ? undefined : '';
    const answered = choice && collapseSpaces(choice.administration) === there;
    // Of a colleague only what heads the papers of the common class is taken, and where nothing was typed here.
    if (
      key !== 'nom_prenoms' &&
      (conflicts.nom_prenoms || kept.nom_prenoms) &&
      !isSamePerson(phone.nom_prenoms, account.nom_prenoms)
    ) {
      if (!here && there && key !== 'contact') apply[key] = there;
      base[key] = apply[key] ?? before ?? '';
      continue;
    }
    const isKept = answered ? choice.choix === 'TELEPHONE' : there === before && keptBefore[key] === here;
    if (personal.includes(key) && isKept && here !== there) {
      kept[key] = here;
      base[key] = there;
    } else if (answered && choice.choix === 'TELEPHONE') {
      resolutions.push({ champ: key, choix: 'TELEPHONE' });
      send[key] = base[key] = here;
    } else if (answered) {
      resolutions.push({ champ: key, choix: 'ADMINISTRATION', valeur_ecartee: collapseSpaces(choice.telephone) });
      base[key] = there;
    } else if (here === there) {
      base[key] = there;
    } else if (there === before || (!there && isRequired(key))) {
      send[key] = base[key] = here;
    } else if (here === before && !(askedFor.includes(key) && here)) {
      apply[key] = base[key] = there;
    } else {
      conflicts[key] = { telephone: here, administration: there };
      base[key] = before ?? '';
    }
  }
  return { send, apply, conflicts, resolutions, base, kept };
}

/** They head the papers that this phone prints. Whoever stands in for a colleague has joined the same account: both stay. */
const personal: readonly SharedKey[] = ['nom_prenoms', 'contact'];
/** The school also names that of the classes: another text takes the place of these only once the teacher has chosen it. */
const askedFor: readonly SharedKey[] = [...personal, 'ecole'];
