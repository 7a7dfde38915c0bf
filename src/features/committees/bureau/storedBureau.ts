/*
 * Turns a bureau into JSON and back. The phone's form has a version and identifiers, the
 * direction's has neither, and both take their fields from `sentMember`. Reading passes over what
 * is no member, but gives up the whole bureau for one damaged signature, so that the caller does
 * not take the rest for all there was.
 */
import type { BureauMember } from '../../../core/committees';
import { readMemberSignature, signatureToJson } from '../../../core/signature';
import { isJsonMap, listIn, textOf, type JsonMap } from '../../../data/json';
import { normaliseBureauOrder, type Bureau } from './bureau';

/** Nothing where it is damaged; what is no member is left out. */
export function parseBureauJson({ membres }: JsonMap): Bureau | undefined {
  if (!Array.isArray(membres) || membres.some((member) => isJsonMap(member) && isDamaged(member['signature'])))
    return undefined;
  return normaliseBureauOrder(membres.flatMap(readBureauMember));
}

/**
 * `sentMember` picks its fields by name and so drops the identifier, which is put back here.
 */
export const bureauToJson = (bureau: Bureau) => ({
  version: 1,
  membres: bureau.map(({ id, ...member }) => ({ id, ...sentMember(member) })),
});

/** What the direction receives. */
export const bureauToDirectionContent = (bureau: Bureau) => ({ membres: bureau.map(sentMember) });

/**
 * Without a signature the field is absent, not empty. Coordinates keep four decimals.
 */
const sentMember = ({ fonction, categorie, nom, classe, contact, signature }: Omit<BureauMember, 'id'>) => ({
  ...{ fonction, categorie, nom, classe, contact },
  ...(signature && { signature: signatureToJson(signature, 4) }),
});

function readBureauMember(value: unknown): readonly BureauMember[] {
  if (!isJsonMap(value)) return [];
  const text = (field: string) => textOf(value[field]) ?? '';
  const [id, fonction, category] = [text('id'), text('fonction'), text('categorie')];
  if (!id || !fonction) return [];
  // Any other category, a missing one too, counts as a pupil's.
  const categorie = category === 'parent' || category === 'encadreur' ? category : 'eleve';
  const signature = readMemberSignature(value['signature']);
  const member = {
    id,
    fonction,
    categorie,
    nom: text('nom'),
    classe: text('classe'),
    contact: text('contact'),
  } as const;
  // The field is left out where there is no signature, so that a member read back equals the one
  // that was saved.
  return [signature ? { ...member, signature } : member];
}

/** A pair that is not of numbers: the signature would come back as another one. */
const isDamaged = (signature: unknown): boolean =>
  listIn(signature).some((stroke) =>
    listIn(stroke).some((point) => listIn(point).length === 2 && !listIn(point).every(Number.isFinite)),
  );
