/*
 * Turns a pupil's identity fields into printed text, where a blank part is left out or becomes a
 * dash.
 */
import type { PupilFields } from '../../data/records';

type Sexed = { readonly sexe?: string | null | undefined };
export const genderText = ({ sexe }: Sexed): string => (sexe === 'F' ? 'Féminin' : sexe === 'M' ? 'Masculin' : '-');

export const fullNameOf = ({ nom, prenoms }: Pick<PupilFields, 'nom' | 'prenoms'>): string =>
  [nom, prenoms]
    .map((part) => part?.trim())
    .filter(Boolean)
    .join(' ');

/**
 * `||` and not `??`, because a text of spaces alone is empty once trimmed and needs the dash too.
 */
export const orDash = (text: string | null | undefined): string => text?.trim() || '-';

/** `04/03/2015`; what is no date stays as it was typed. */
export const birthDateText = (born: string | null | undefined): string =>
  orDash(born).replace(/^(\d{4})-(\d\d)-(\d\d)$/, '$3/$2/$1');
