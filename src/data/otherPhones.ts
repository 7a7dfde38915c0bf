import type { Preferences } from '../platform/platform';

export const otherPhonesKey = 'compte_autres_telephones';

/** Whether the account had other phones when it was last heard of. */
export const hasOtherPhones = (preferences: Preferences): boolean => preferences.getFlag(otherPhonesKey) ?? false;
