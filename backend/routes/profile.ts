/*
 * Reads and writes the profile that a teacher shares, and records the consent this requires. Both
 * a teacher's saving and a correction go through writeProfile, which lets followProfileName act on
 * a changed name, merges the changes and raises the version. That version is what a device must
 * send back to be allowed to write.
 */
import * as v from 'valibot';
import { isSamePerson, sharesName } from '../../src/core/labels';
import type { Data } from '../data/data';
import { Refusal } from '../http/refusal';
import { device, type Work } from '../http/route';
import { integer, list, moment, text, year } from '../http/shapes';
import { followProfileName } from './directorAttachments';
import { changeAccount, ownAccount } from './session';

const fields = {
  nom_prenoms: text,
  ecole: text,
  classe_tenue: text,
  annee_scolaire: year,
  contact: text,
  iepp: text,
  drena: text,
  secteur_pedagogique: text,
  directeur: text,
  conseiller_pedagogique: text,
  inspecteur: text,
};
/**
 * The one list of shared fields: it limits which a resolution may name and which sharedProfile
 * gives out.
 */
const names = Object.keys(fields) as (keyof typeof fields)[];
const champ = v.picklist(names);
const resolution = v.variant('choix', [
  v.strictObject({ champ, choix: v.literal('TELEPHONE') }),
  v.strictObject({ champ, choix: v.literal('ADMINISTRATION'), valeur_ecartee: text }),
]);
/** The conditions of sharing that a teacher must have accepted. */
const conditions = 4;

export const profileRoutes = [
  device('GET /compte/profil', {}, (call) => ({
    compte_id: call.account,
    ...sharedProfile(call),
    consentement: ownAccount(call).consent,
  })),
  device(
    'POST /compte/profil',
    {
      body: {
        version_attendue: integer,
        champs: v.partial(v.strictObject(fields)),
        modifie_le: moment,
        version_base: integer,
        resolutions: v.optional(v.pipe(list(resolution), v.minLength(1))),
      },
    },
    (call) => {
      // Consent is tested before the version. A missing or withdrawn one is refused, and so is one
      // accepted for conditions 3, as 4 are required. With the profile at version 7, a device that
      // sends 6 gets a 409 and has to read it again.
      const { consent, profileVersion } = ownAccount(call);
      if (consent?.decision !== 'ACCEPTE' || consent.version < conditions)
        throw new Refusal('Acceptez le partage de votre profil pour le synchroniser.', 'CONSENTEMENT_REQUIS', 403);
      if (call.body.version_attendue !== profileVersion)
        throw new Refusal('Votre profil a été modifié ailleurs. Réessayez.', 'PROFIL_MODIFIE', 409);
      // of two names that stood against each other, one may be a namesake's who stands in for the teacher
      const isChosen = call.body.resolutions?.some((one) => one.champ === 'nom_prenoms');
      // Where the name was settled by a resolution, isSamePerson decides whether followProfileName
      // is called; otherwise sharesName does.
      writeProfile(call.data, call.account, call.body.champs, isChosen ? isSamePerson : sharesName);
      return sharedProfile(call);
    },
  ),
  device(
    'POST /compte/consentement',
    {
      body: {
        version: integer,
        decision: v.picklist(['ACCEPTE', 'REFUSE', 'RETIRE']),
        decide_le: v.union([v.literal(''), moment]),
      },
    },
    (call) => {
      const { version, decision } = call.body;
      // The time kept is the server's, and the new consent replaces the former one whole.
      changeAccount(call, { consent: { version, decision, recu_le: call.now().toISOString() } });
    },
  ),
];

/** Also what the customer desk does when it corrects a profile. */
export function writeProfile(
  data: Data,
  id: string,
  changes: { readonly [name in keyof typeof fields]?: string },
  isCorrected = sharesName,
): void {
  // The account must exist; callers have to make sure of it.
  const account = data.accounts.get(id)!;
  const { nom_prenoms = '' } = changes;
  // The former name is read from the profile before the account is stored anew below.
  const former = account.profile['nom_prenoms'] ?? '';
  if (isCorrected(former, nom_prenoms)) followProfileName(data, id, former, nom_prenoms);
  // Fields that were not sent keep their value. The version goes up at every call, even when
  // nothing differs.
  data.accounts.set(id, {
    ...account,
    profile: { ...account.profile, ...changes },
    profileVersion: account.profileVersion + 1,
  });
}

function sharedProfile(work: Work) {
  const { profile, profileVersion } = ownAccount(work);
  // Each listed field is present in the answer, as an empty string where the profile has none.
  return { version: profileVersion, profil: Object.fromEntries(names.map((name) => [name, profile[name] ?? ''])) };
}
