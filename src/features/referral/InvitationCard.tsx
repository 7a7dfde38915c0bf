/*
 * Shows the sponsor's code and offers to copy it or to send an invitation holding it. Both actions
 * use the code in its normalised form, and each reports through a short message when it does not
 * succeed.
 */
import { Copy, Share2 } from 'lucide';
import { useApp } from '../../app';
import { siteAddress } from '../../core/siteAddress';
import { textOf } from '../../data/json';
import { SectionCard } from '../../ui/cards/SectionCard';
import { IconButton } from '../../ui/IconButton';
import { useRoute } from '../../ui/navigator';
import { TextButton } from '../../ui/TextButton';
import { normaliseReferralCode } from './referralCode';
import css from './sponsorCard.module.css';
import type { SponsorSpace } from './sponsorSpace';

/** The sponsor's own code, to be handed on. */
export function InvitationCard({ space: { record } }: { space: SponsorSpace }) {
  const { clipboard, outside } = useApp().platform;
  const { showTimedMessage } = useRoute();
  const code = normaliseReferralCode(textOf(record['code']) ?? '');
  // Comes after the hooks, which React needs to run in the same order on each render. Without a
  // valid code there is no card at all.
  if (!code) return null;
  const copy = async () => showTimedMessage((await clipboard.copy(code)) ? 'Code copié.' : "La copie n'a pas abouti.");
  const share = async () => {
    // Only `unavailable` brings a message; any other outcome passes in silence.
    if ((await outside.share({ text: invitationText(code) })) === 'unavailable')
      showTimedMessage("Le partage n'a pas pu s'ouvrir. Copiez le code.");
  };
  return (
    <SectionCard title="Votre code de parrainage">
      <div className={css.card}>
        <p className={css.line}>
          <span className={css.code}>{code}</span>
          <IconButton icon={Copy} label="Copier le code" onTap={copy} />
        </p>
        <TextButton look="filled" icon={Share2} label="Inviter un collègue" onTap={share} />
      </div>
    </SectionCard>
  );
}

/**
 * The `ref` parameter is the one `referralLinks` looks for first in an opened link, and the dash
 * in `7K4M-XY2P` is accepted there.
 */
const invitationText = (code: string): string =>
  `Je prépare ma classe avec *Le Marelune*. Installez-le avec mon code de parrainage ${code} : ${siteAddress}/?ref=${code}`;
