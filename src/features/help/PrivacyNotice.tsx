/*
 * A neutral notice card that shows the given message with the privacy link beneath its care.
 */
import { Info } from 'lucide-react';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { PrivacyLink } from './PrivacyLink';

export const PrivacyNotice = ({ message }: { message: string }) => (
  <NoticeCard tone="neutre" icon={Info} message={message} action={<PrivacyLink />} />
);
