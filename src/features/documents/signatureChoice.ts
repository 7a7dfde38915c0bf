import { signatoryRoles, type SignatoryRole } from '../../documents/signatories';
import type { Preferences } from '../../platform/platform';

/** The kinds of documents for which the teacher's choice of signatories is remembered. */
const defaultRoles = {
  resultats: ['maitre', 'directeur'],
  synthese_annuelle: ['maitre', 'directeur'],
  composition_mensuelle: ['maitre', 'directeur'],
  releve: ['maitre', 'directeur'],
  resultat_eleve: ['maitre', 'directeur'],
  liste_classe: ['maitre', 'directeur'],
  bilan_maternelle: ['maitre', 'directeur'],
  repartition: ['maitre', 'directeur'],
  repartition_maternelle: ['maitre', 'directeur'],
  tableau_recap: ['maitre', 'directeur'],
  registre: ['directeur', 'conseiller'],
} as const satisfies Record<string, readonly SignatoryRole[]>;
export type SignatureKind = keyof typeof defaultRoles;

const keyOf = (kind: SignatureKind) => `signataires_${kind}`;

/** The roles ticked last time, which may be none. */
export function loadSignatureChoice(preferences: Preferences, kind: SignatureKind): ReadonlySet<SignatoryRole> {
  const chosen: readonly string[] = preferences.getList(keyOf(kind)) ?? defaultRoles[kind];
  return new Set(signatoryRoles.filter((role) => chosen.includes(role)));
}

export const isSignatureChosen = (preferences: Preferences, kind: SignatureKind): boolean =>
  preferences.getList(keyOf(kind)) !== undefined;

/** A failed write is not told: the next document proposes the choice of before. */
export function saveSignatureChoice(
  preferences: Preferences,
  kind: SignatureKind,
  roles: ReadonlySet<SignatoryRole>,
): void {
  const inOrder = signatoryRoles.filter((role) => roles.has(role));
  void preferences.setList(keyOf(kind), inOrder);
}
