import type { App } from '../../app';
import { readJsonMap, textOf } from '../../data/json';
import { extractReferralCode, normaliseReferralCode } from './referralCode';

const linkKey = 'parrainage_lien_v1';
/** The teacher's own code, as a sponsor. */
const ownCodeKey = 'parrainage_mon_code';
const installTextKey = 'parrainage_apk_lu_v1';
const validFor = 30 * 24 * 3_600_000;

export interface ReferralLink {
  readonly code: string;
  /** When it was captured. */
  readonly receivedAt: Date;
  readonly source: string;
}

/** A colleague's invitation, kept until the teacher subscribes: `app.service(referralLinks)`. */
export const referralLinks = ({ platform }: App) => {
  const { preferences, clock, links } = platform;

  /** A sponsor may open the own link to try it: that is no invitation. */
  const ownCode = () => normaliseReferralCode(preferences.getText(ownCodeKey) ?? '');

  /** The captured link, for 30 days. */
  const loadPendingReferralLink = (): ReferralLink | undefined => {
    const stored = readJsonMap(preferences.getText(linkKey)) ?? {};
    const code = normaliseReferralCode(textOf(stored['code']) ?? '');
    const receivedAt = new Date(textOf(stored['recu_le']) ?? '');
    // Compared this way round, an unreadable date is none.
    if (!code || code === ownCode() || !(clock.now().getTime() - receivedAt.getTime() <= validFor)) return undefined;
    return { code, receivedAt, source: textOf(stored['source']) ?? '' };
  };
  const keep = async (code: string | undefined, source: 'android' | 'apk'): Promise<boolean> => {
    if (!code || code === ownCode()) return false;
    const first = loadPendingReferralLink();
    if (first) return first.code === code;
    return preferences.setText(linkKey, JSON.stringify({ code, source, recu_le: clock.now().toISOString() }));
  };
  /** Whether the code of the link is the one that counts: the first that came. */
  const store = (link: string): Promise<boolean> => keep(codeOfLink(link), 'android');
  return {
    loadPendingReferralLink,
    store,
    noteOwnCode: (code: string): Promise<boolean> => preferences.setText(ownCodeKey, code),
    /** From the links that bring the teacher here, then once from what came with the installation. */
    async listenReferralLinks(): Promise<void> {
      links.onOpened((link) => void store(link));
      const first = await links.initial().catch(() => undefined);
      if (first) await store(first);
      if (preferences.getFlag(installTextKey)) return;
      const text = await links.installText();
      await preferences.setFlag(installTextKey, true);
      await keep(text && extractReferralCode(text), 'apk');
    },
  };
};

function codeOfLink(link: string): string | undefined {
  try {
    const given = new Map([...new URL(link).searchParams].map(([name, text]) => [name.toLowerCase(), text]));
    return extractReferralCode(given.get('ref') ?? given.get('code') ?? '');
  } catch {
    return undefined; // not an address
  }
}
