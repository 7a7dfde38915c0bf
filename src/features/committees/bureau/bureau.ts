import type { BureauMember, MemberCategory } from '../../../core/committees';
import { isSamePerson } from '../../../core/labels';

/** Who runs a committee for one school year. */
export type Bureau = readonly BureauMember[];

/** What pupils are elected for, from the first office down. */
export const standardFunctions: readonly string[] = [
  'Président(e)',
  'Vice-président(e)',
  'Secrétaire général(e)',
  'Secrétaire général(e) adjoint(e)',
  'Trésorier(ère) général(e)',
  'Trésorier(ère) adjoint(e)',
  'Commissaire aux comptes',
  "Chargé(e) de l'organisation",
  "Chargé(e) de l'information",
  'Conseiller(ère)',
];
const rankOf = ({ fonction }: BureauMember) => {
  const rank = standardFunctions.indexOf(fonction);
  return rank < 0 ? standardFunctions.length : rank;
};

export const isMemberComplete = ({ nom, signature }: BureauMember): boolean => nom.trim() !== '' && !!signature;
export const completeMemberCount = (bureau: Bureau): number => bureau.filter(isMemberComplete).length;

/** Whoever takes over an office has not signed: the name was replaced, and not only corrected. */
export const bearsOtherSignature = (before: BureauMember, { nom, signature }: BureauMember): boolean =>
  !!signature && signature === before.signature && !!before.nom && !!nom && !isSamePerson(before.nom, nom);

export const membersOfCategory = (bureau: Bureau, category: MemberCategory): Bureau =>
  bureau.filter(({ categorie }) => categorie === category);

/** Pupils by their office, those of a bureau's own making after them; then parents, then teachers. */
export const normaliseBureauOrder = (bureau: Bureau): Bureau => [
  ...membersOfCategory(bureau, 'eleve').toSorted((one, other) => rankOf(one) - rankOf(other)),
  ...membersOfCategory(bureau, 'parent'),
  ...membersOfCategory(bureau, 'encadreur'),
];

export const withAddedMember = (bureau: Bureau, categorie: MemberCategory, fonction: string, now: Date): Bureau =>
  normaliseBureauOrder([
    ...bureau,
    { id: newBureauMemberId(bureau, now), fonction, categorie, nom: '', classe: '', contact: '' },
  ]);

export const withEditedMember = (bureau: Bureau, id: string, edit: (member: BureauMember) => BureauMember): Bureau =>
  bureau.map((member) => (member.id === id ? edit(member) : member));

export const withoutMember = (bureau: Bureau, id: string): Bureau => bureau.filter((member) => member.id !== id);

function newBureauMemberId(bureau: Bureau, now: Date): string {
  const moment = (now.getTime() * 1000).toString(36);
  for (let count = 0; ; count++) {
    const id = moment + count.toString(36);
    if (bureau.every((member) => member.id !== id)) return id;
  }
}
