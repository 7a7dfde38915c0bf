import { isSamePerson } from '../../src/core/labels';
import type { RoleRequest } from './direction';
import type { Account, ReviewState, Sponsor, TrainingProgress } from './model';
import type { Data } from './data';
import type { RowOf, TableName } from './owners';
import type { Table } from './tables';

type Rules = {
  readonly [Name in TableName]: (kept: RowOf<Data[Name]>, brought: RowOf<Data[Name]>) => RowOf<Data[Name]>;
};

/** Rows with a name of their own, which no other account has. */
const namedApart = (): never => {
  throw new Error('two accounts have a row of one name');
};
/** Of two texts of one form: ISO dates compare as they follow each other. */
const later =
  <Name extends string>(name: Name) =>
  <Row extends { readonly [name in Name]: string }>(kept: Row, brought: Row): Row =>
    brought[name] > kept[name] ? brought : kept;

/** What becomes of two rows that bear one name once their accounts are one: nothing that a teacher has reached is lost. */
const rules: Rules = {
  devices: namedApart,
  accounts: bothAccounts,
  schools: namedApart,
  classes: namedApart,
  pupils: namedApart,
  marks: namedApart,
  appreciations: namedApart,
  moduleRecords: namedApart,
  appliedOperations: namedApart,
  attachments: namedApart,
  establishments: namedApart,
  roleRequests: bothRequests,
  journals: namedApart,
  sendings: later('envoye_le'),
  sentDocuments: later('recu_le'),
  monthlyReports: namedApart,
  sheetRequests: namedApart,
  sheets: namedApart,
  subjects: namedApart,
  announcements: namedApart,
  banners: namedApart,
  pushRegistrations: namedApart,
  sponsors: bothEarnings,
  reviews: bothReviews,
  supportMessages: namedApart,
  trainingProgress: bothResults,
  trainingTests: (kept, brought) => (kept.result ? brought : kept),
};

/**
 * Two accounts become one, with all their phones: whatever stayed in the other could end where no phone reaches it, as
 * nobody knows which of its phones are still in use. A row belongs to the account that it names, or is named after.
 */
export function joinAccounts(data: Data, from: string, to: string): void {
  for (const [name, both] of Object.entries(rules) as [keyof Rules, (kept: object, brought: object) => object][]) {
    const table = data[name] as unknown as Table<object>;
    for (const [key, row] of [...table.entries()]) {
      const isNamedAfter = key.startsWith(from) && /^(?:$|[|/])/.test(key.slice(from.length));
      if (!isNamedAfter && !('account' in row && row.account === from)) continue;
      const brought = 'account' in row ? { ...row, account: to } : row;
      const newKey = isNamedAfter ? to + key.slice(from.length) : key;
      const kept = isNamedAfter && table.get(newKey);
      if (isNamedAfter) table.delete(key);
      table.set(newKey, kept ? both(kept, brought) : brought);
    }
  }
}

function bothAccounts(kept: Account, brought: Account): Account {
  const [name, other] = [kept, brought].map(({ profile }) => profile['nom_prenoms']);
  // of somebody else, who stands in for the teacher, nothing is taken
  const isOnes = !name || !other || isSamePerson(name, other);
  const filled = Object.entries(isOnes ? brought.profile : {}).filter(([field]) => !kept.profile[field]);
  const { consent } = brought;
  return {
    ...kept,
    link: null,
    activeSchool: kept.activeSchool ?? brought.activeSchool,
    profile: { ...kept.profile, ...Object.fromEntries(filled) },
    profileVersion: Math.max(kept.profileVersion, brought.profileVersion) + 1,
    consent: kept.consent && consent ? later('recu_le')(kept.consent, consent) : (kept.consent ?? consent),
  };
}

/** One that was accepted belongs to the school that the account directs. */
function bothRequests(kept: RoleRequest, brought: RoleRequest): RoleRequest {
  const accepted = [kept, brought].find(({ statut }) => statut === 'ACCEPTEE');
  return accepted ?? later('cree_le')(kept, brought);
}

function bothEarnings(kept: Sponsor, brought: Sponsor): Sponsor {
  return {
    code: kept.code,
    commissions: [...kept.commissions, ...brought.commissions],
    retraits: [...kept.retraits, ...brought.retraits],
    filleuls: [...kept.filleuls, ...brought.filleuls],
  };
}

function bothReviews(kept: ReviewState, brought: ReviewState): ReviewState {
  return { ...brought, ...kept, refused: kept.refused || brought.refused };
}

function bothResults(kept: TrainingProgress, brought: TrainingProgress): TrainingProgress {
  return {
    ...kept,
    best: Math.max(kept.best, brought.best),
    attempts: kept.attempts + brought.attempts,
    medal: kept.medal || brought.medal,
  };
}
