import { isFeminineCivility, normalizeCivility } from '../core/civility';

/** Who can sign, in the order of every document. */
export const signatoryRoles = ['maitre', 'directeur', 'conseiller', 'inspecteur'] as const;
export type SignatoryRole = (typeof signatoryRoles)[number];

/** One space for a signature, as it is printed. The name is empty where the profile has none. */
export interface Signatory {
  readonly role: SignatoryRole;
  readonly title: string;
  readonly name: string;
}

/** What the teacher's profile tells of those who sign. */
export interface SigningPeople {
  readonly fullName: string;
  readonly civility: string;
  readonly directorName: string;
  readonly directorCivility: string;
  readonly adviserName: string;
  readonly adviserCivility: string;
  readonly inspectorName: string;
  readonly inspectorCivility: string;
}

const roles = {
  maitre: { masculine: 'Le maître', feminine: 'La maîtresse', name: 'fullName', civility: 'civility' },
  directeur: {
    masculine: 'Le directeur',
    feminine: 'La directrice',
    name: 'directorName',
    civility: 'directorCivility',
  },
  conseiller: {
    masculine: 'Le conseiller pédagogique',
    feminine: 'La conseillère pédagogique',
    name: 'adviserName',
    civility: 'adviserCivility',
  },
  inspecteur: {
    masculine: "L'inspecteur",
    feminine: "L'inspectrice",
    name: 'inspectorName',
    civility: 'inspectorCivility',
  },
} as const;

/** `fallback` is printed where the civility is not known; without one, the masculine title. */
export function signatoryTitle(role: SignatoryRole, people: SigningPeople, fallback?: string): string {
  const { masculine, feminine, civility } = roles[role];
  if (!normalizeCivility(people[civility])) return fallback ?? masculine;
  return isFeminineCivility(people[civility]) ? feminine : masculine;
}

export const nameOfRole = (role: SignatoryRole, people: SigningPeople): string =>
  cleanSignatoryName(people[roles[role].name]);

/** On one line, and at most 80 characters long. */
export const cleanSignatoryName = (text: string): string =>
  text
    .replace(/[\s\p{Cc}]+/gu, ' ')
    .trim()
    .slice(0, 80)
    .trim();

export const chosenSignatories = (chosen: ReadonlySet<SignatoryRole>, people: SigningPeople): Signatory[] =>
  signatoryRoles
    .filter((role) => chosen.has(role))
    .map((role) => ({ role, title: signatoryTitle(role, people), name: nameOfRole(role, people) }));
