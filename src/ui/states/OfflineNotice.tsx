import { CloudOff } from 'lucide';
import { formatDateWithTime } from '../../core/days';
import { NoticeCard } from '../cards/NoticeCard';

/** Above content that comes from the phone while the backend is out of reach; `receivedAt`: when it was last fresh. */
export const OfflineNotice = ({ receivedAt }: { receivedAt: Date | undefined }) => (
  <NoticeCard tone="neutre" icon={CloudOff} message={offlineCopyText(receivedAt)} />
);

export const offlineCopyText = (receivedAt: Date | undefined): string =>
  receivedAt
    ? `Hors ligne — dernière mise à jour le ${formatDateWithTime(receivedAt)}`
    : 'Hors ligne — données enregistrées sur ce téléphone';
