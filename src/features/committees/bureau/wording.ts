import { withDe } from '../../../core/frenchWords';
import type { CommitteeKind, BureauMember, MemberCategory } from '../../../core/committees';
import { completeMemberCount, isMemberComplete, type Bureau } from './bureau';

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
  const open = bureau.filter((member) => !isMemberComplete(member)).length;
  const text = `Le bureau « ${label} » ${year} (fonctions, noms, classes, contacts et signatures) sera transmis à ${direction}.`;
  if (open === 0) return text;
  const missing = `${open} membre${plural(open, 's ne sont pas complétés', " n'est pas complété")}`;
  return `${text}\n\n${missing} (nom ou signature) : vous pourrez renvoyer le bureau plus tard.`;
};

/** What would be lost with a member; nothing where only the function was chosen. */
export function lostWith({ nom, contact, signature }: BureauMember): string | undefined {
  if (!nom.trim() && !contact.trim() && !signature) return undefined;
  return nom.trim()
    ? `Le nom, le contact et la signature ${withDe(nom.trim())} seront effacés.`
    : 'Le contact et la signature saisis seront effacés.';
}

export const sectionTitle = (category: MemberCategory, committee: CommitteeKind): string => {
  if (category === 'parent') return "Parents d'élèves";
  if (category === 'encadreur') return 'Enseignants encadreurs';
  return committee === 'meres_filles' ? 'Membres du bureau' : 'Bureau des élèves';
};
