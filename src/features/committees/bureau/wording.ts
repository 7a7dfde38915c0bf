/*
 * Builds the French sentences about a bureau: its summary, the questions before it is sent or
 * replaced, and what an edit or a removal takes away. The functions change nothing and get all
 * they tell from their arguments. Where there is nothing to tell or to ask, `replacedTexts` and
 * `lostWith` return undefined, and the caller can go on without a message.
 */
import type { Day } from '../../../core/clock';
import { formatShortDate } from '../../../core/days';
import { withDe } from '../../../core/frenchWords';
import type { CommitteeKind, BureauMember, MemberCategory } from '../../../core/committees';
import { completeMemberCount, isMemberComplete, type Bureau } from './bureau';

/**
 * French has the singular for 0 as for 1: `0 complétée`, `1 complétée`, `2 complétées`.
 */
const plural = (count: number, many = 's', one = ''): string => (count > 1 ? many : one);

/** `3 fonctions · 1 complétée` */
export function bureauSummary(bureau: Bureau): string {
  if (bureau.length === 0) return "Aucun membre : choisissez d'abord les fonctions.";
  const complete = completeMemberCount(bureau);
  return `${bureau.length} fonction${plural(bureau.length)} · ${complete} complétée${plural(complete)}`;
}

/** `1 sur 3 membres complété (nom et signature).` */
export function completenessLine(bureau: Bureau): string {
  const complete = completeMemberCount(bureau);
  return `${complete} sur ${bureau.length} membre${plural(bureau.length)} complété${plural(complete)} (nom et signature).`;
}

export const sendingQuestion = (label: string, year: string, bureau: Bureau, direction: string): string => {
  // Counts who lacks a name or a signature. This does not prevent sending; it adds a second
  // paragraph to the question.
  const open = bureau.filter((member) => !isMemberComplete(member)).length;
  const text = `Le bureau « ${label} » ${year} (fonctions, noms, classes, contacts et signatures) sera transmis à ${direction}.`;
  if (open === 0) return text;
  // The whole end of the phrase changes with the number: 2 gives `2 membres ne sont pas
  // complétés`, 1 gives `1 membre n'est pas complété`.
  const missing = `${open} membre${plural(open, 's ne sont pas complétés', " n'est pas complété")}`;
  return `${text}\n\n${missing} (nom ou signature) : vous pourrez renvoyer le bureau plus tard.`;
};

/** What the direction has may have been entered on another phone: its members and signatures are nowhere else, perhaps. */
export const replacingQuestion = (label: string, year: string, bureau: Bureau, sent: Day): string =>
  `La direction a déjà le bureau « ${label} » ${year}, envoyé le ${formatShortDate(sent)}. Il n'y restera que ${
    bureau.length > 1 ? `les ${bureau.length} membres` : 'le membre'
  } de ce téléphone : les autres seront effacés, avec leurs signatures.`;

/**
 * The order here is the order in which replaced texts are told.
 */
const fields = { nom: 'Nom', classe: 'Classe', contact: 'Contact' } as const;
type MemberTexts = Pick<BureauMember, keyof typeof fields>;

/** What stood there and is another text now, to tell it; nothing where only gaps were filled. */
export function replacedTexts(before: BureauMember, after: BureauMember) {
  // A contact going from `0701` to `05` is told, and so is one that was cleared, as `vide`; one
  // going from nothing to `05` is not.
  const names = (Object.keys(fields) as (keyof MemberTexts)[]).filter(
    (name) => before[name] && before[name] !== after[name],
  );
  if (names.length === 0) return undefined;
  const told = (text: (name: keyof MemberTexts) => string) =>
    names.map((name) => `${fields[name]} : ${text(name)}.`).join(' ');
  // Both sentences go over the same names: `text` tells the new values beside the old, `undone`
  // the old ones alone, for after an undo.
  return {
    text: told((name) => `${after[name] || 'vide'}, au lieu de ${before[name]}`),
    undone: told((name) => before[name]),
  };
}

/** What would be lost with a member; nothing where only the function was chosen. */
export function lostWith({ nom, contact, signature }: BureauMember): string | undefined {
  // Blanks count as nothing here, and a class alone does not call for a question.
  if (!nom.trim() && !contact.trim() && !signature) return undefined;
  return nom.trim()
    ? `Le nom, le contact et la signature ${withDe(nom.trim())} seront effacés.`
    : 'Le contact et la signature saisis seront effacés.';
}

/**
 * The committee matters just for the pupils' section; the two others have one title everywhere.
 */
export const sectionTitle = (category: MemberCategory, committee: CommitteeKind): string => {
  if (category === 'parent') return "Parents d'élèves";
  if (category === 'encadreur') return 'Enseignants encadreurs';
  return committee === 'meres_filles' ? 'Membres du bureau' : 'Bureau des élèves';
};
