/*
 * Defines the two kinds of proof and decides when one is complete enough to send. Both screens
 * call `roleProofPayload` and, where it gives nothing, show the text for that kind.
 */
import { toBase64 } from '../../../core/base64';
import type { PickedFile } from '../../../platform/platform';

/** How someone shows to direct a school. */
export type RoleProofKind = 'avisNomination' | 'conseiller';

export interface RoleProofEntry {
  readonly kind: RoleProofKind;
  readonly photo?: PickedFile | undefined;
  readonly adviserName: string;
  readonly adviserPhone: string;
}
export const isRoleProofKind = (kind: unknown): kind is RoleProofKind =>
  kind === 'avisNomination' || kind === 'conseiller';
/**
 * One shared object: `useRoleProof` compares with it by identity to tell whether anything was
 * entered.
 */
export const emptyProof: Omit<RoleProofEntry, 'photo'> = { kind: 'avisNomination', adviserName: '', adviserPhone: '' };

/** The proof as the backend takes it; nothing while it is not whole. */
export function roleProofPayload({ kind, photo, adviserName, adviserPhone }: RoleProofEntry): object | undefined {
  if (kind === 'avisNomination') return photo && { preuve_type: 'AVIS_NOMINATION', piece: toBase64(photo.bytes) };
  const [cp_nom, cp_contact] = [adviserName.trim(), adviserPhone.trim()];
  // Counts digits only: `12 34 56 78` has 8 and passes, `12 34 56` has 6 and does not. The number
  // is sent as typed, with its spaces.
  const callable = cp_contact.replace(/\D/g, '').length >= 8;
  return cp_nom && callable ? { preuve_type: 'CONSEILLER', cp_nom, cp_contact } : undefined;
}

export const missingProofTexts: Readonly<Record<RoleProofKind, string>> = {
  avisNomination: 'Joignez la photo de votre avis de nomination.',
  conseiller: 'Indiquez le nom et le numéro de téléphone de votre conseiller pédagogique.',
};
