import type { Signature } from './signature';

/** The extra-curricular committees of a school, in the order of every list. Their keys are what is stored and sent. */
export const committees = {
  cooperative: { label: 'Coopérative', subtitle: "Bureau, caisse et plan d'action" },
  cantine: { label: 'Cantine', subtitle: 'Rapport mensuel des stocks de vivres' },
  sport: { label: 'Sport et loisirs', subtitle: 'Activités sportives et de loisirs' },
  meres_filles: { label: 'Mères-filles', subtitle: 'Bureau, activités et caisse du club' },
  environnement: { label: 'Environnement', subtitle: 'Hygiène, salubrité et jardin scolaire' },
  culture: { label: 'Culture', subtitle: 'Bureau et activités culturelles datées' },
} as const;

export type CommitteeKind = keyof typeof committees;
export const committeeKinds = Object.keys(committees) as readonly CommitteeKind[];

/** Those named, each once; a key that names none is left out. */
export function committeesInKindOrder(keys: readonly string[]): readonly CommitteeKind[] {
  const named = new Set(keys);
  return committeeKinds.filter((kind) => named.has(kind));
}

/** Whether the welcome screen leads to it already. */
export const isCommitteeReady = (kind: CommitteeKind): boolean => kind !== 'sport' && kind !== 'environnement';

/** A pupil, a parent or a teacher: `eleve`, `parent`, `encadreur`. */
export type MemberCategory = 'eleve' | 'parent' | 'encadreur';

/** As a direction reads them, whatever the committee. */
export const committeeMemberGroups = {
  eleve: 'Bureau',
  parent: "Parents d'élèves",
  encadreur: 'Enseignants encadreurs',
} satisfies Readonly<Record<string, string>>;

export interface BureauMember {
  readonly id: string;
  readonly fonction: string;
  readonly categorie: MemberCategory;
  readonly nom: string;
  readonly classe: string;
  readonly contact: string;
  readonly signature?: Signature | undefined;
}
