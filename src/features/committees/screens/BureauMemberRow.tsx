/*
 * Sums up one bureau member in a row that can be tapped: completeness icon, function, name,
 * details and signature. It keeps no state and changes nothing; the tap is handed to the caller.
 * Completeness comes from the shared bureau rule and is not worked out from what the row displays.
 */
import type { BureauMember } from '../../../core/committees';
import { CircleCheck, CircleDashed } from 'lucide';
import { TapArea } from '../../../ui/cards/TapArea';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { SignaturePreview } from '../../../ui/signature/SignaturePreview';
import { isMemberComplete } from '../bureau/bureau';
import css from './BureauMemberRow.module.css';

export function BureauMemberRow({ member, onTap }: { member: BureauMember; onTap: () => unknown }) {
  const { fonction, nom, classe, contact, signature } = member;
  // Empty parts are dropped before joining: class "CM2 A" with a blank contact gives "CM2 A"
  // without a dot, and two blanks give "", which leaves the line out.
  const details = [classe.trim(), contact.trim()].filter(Boolean).join(' · ');
  const isComplete = isMemberComplete(member);
  // A name made of spaces is treated as missing, for the style as well as for the placeholder.
  return (
    <TapArea onTap={onTap}>
      <span className={css.frame}>
        <span className={css.row}>
          <AppIcon
            icon={isComplete ? CircleCheck : CircleDashed}
            size={22}
            colour={isComplete ? 'var(--accent)' : 'var(--text-muted)'}
          />
          <span className={css.texts}>
            <span className={css.function}>{fonction}</span>
            <span className={nom.trim() ? 'emphasis' : css.missing}>{nom.trim() || 'Nom à renseigner'}</span>
            {details && <span className="body-text">{details}</span>}
          </span>
          <span className={css.signature}>
            {signature ? (
              <SignaturePreview signature={signature} width={72} />
            ) : (
              <span className={css.unsigned}>Sans signature</span>
            )}
          </span>
          <ChevronIcon />
        </span>
      </span>
    </TapArea>
  );
}
