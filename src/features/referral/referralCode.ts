/** A sponsor's code: `7K4M-XY2P`, without letters and digits that are taken for one another. */
const characters = /^[2-9A-HJKMNP-Z]{8}$/;

export function normaliseReferralCode(text: string): string | undefined {
  const code = text.replaceAll('-', '');
  return characters.test(code) ? `${code.slice(0, 4)}-${code.slice(4)}` : undefined;
}

/** The code in a link, or anywhere in a text; a code that stands alone needs no dash. */
export function extractReferralCode(text: string): string | undefined {
  const plain = decoded(text);
  const [, found] =
    /[?&](?:[Cc][Oo][Dd][Ee]|[Rr][Ee][Ff])=([0-9A-Z]{4}-?[0-9A-Z]{4})(?![0-9A-Z])/.exec(plain) ??
    /(?<![0-9A-Z])([0-9A-Z]{4}-[0-9A-Z]{4})(?![0-9A-Z])/.exec(plain) ??
    [];
  return normaliseReferralCode(found ?? plain.trim());
}

/** A free text may hold a `%` that encodes nothing. */
function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
