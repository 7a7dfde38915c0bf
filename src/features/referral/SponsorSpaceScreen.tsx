import { Ticket } from 'lucide';
import { useCallback, useEffect, useState } from 'react';
import { useApp } from '../../app';
import { NoConnectionError } from '../../core/errors';
import { routes } from '../../routes';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { SectionCard } from '../../ui/cards/SectionCard';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { TextButton } from '../../ui/TextButton';
import { amountText } from './earnings';
import { EarningsSections } from './EarningsSections';
import { InvitationCard } from './InvitationCard';
import { referralLinks } from './referralLinks';
import css from './sponsorCard.module.css';
import { loadSponsorSpace, sponsorFailureText, type SponsorSpace } from './sponsorSpace';

/** « Parrainage & Récompenses »: the teacher's code, and what the colleagues that it brought have earned them. */
export default function SponsorSpaceScreen() {
  const app = useApp();
  const { space, failure, load } = useSponsorSpace();
  const invitation = app.service(referralLinks).loadPendingReferralLink();
  return (
    <Page header={<PageHeader title="Parrainage & Récompenses" showBack />} onRefresh={load}>
      {failure !== undefined && space && <NoticeCard tone="alerte" message={sponsorFailureText(failure, true)} />}
      {!space && (
        <LoadingOrErrorPanel
          {...(failure !== undefined && {
            message: sponsorFailureText(failure, false),
            offline: failure instanceof NoConnectionError,
            onRetry: load,
          })}
        />
      )}
      {space?.record['inscrit'] === true && (
        <>
          <InvitationCard space={space} />
          <EarningsSections space={space} />
        </>
      )}
      {space && space.record['inscrit'] !== true && <HowToBegin space={space} />}
      {invitation && (
        <NoticeCard
          tone="neutre"
          icon={Ticket}
          title="Un collègue vous a invité"
          message="Donnez son code de parrainage lors de votre abonnement :"
          action={<strong className={css.code}>{invitation.code}</strong>}
        />
      )}
    </Page>
  );
}

function HowToBegin({ space }: { space: SponsorSpace }) {
  const { navigator } = useApp();
  const commission = amountText(space.conditions['commission']);
  return (
    <SectionCard title="Invitez vos collègues">
      <div className={css.card}>
        <p>
          {commission
            ? `Pour chaque collègue qui s'abonne avec votre code, vous recevez ${commission}.`
            : "Chaque collègue qui s'abonne avec votre code vous rapporte une commission."}
        </p>
        <p className="body-text">Le service client vous inscrit comme parrain et vous donne votre code.</p>
        <TextButton look="filled" label="Devenir parrain" onTap={() => navigator.open(routes.support, application)} />
      </div>
    </SectionCard>
  );
}
const application = { category: 'AUTRE', message: 'Bonjour, je souhaite devenir parrain du Marelune.' };

/** What was loaded before stays while it is loaded again, and where that fails; the network's return tries again. */
function useSponsorSpace() {
  const { requests, platform } = useApp();
  const [space, setSpace] = useState<SponsorSpace>();
  const [failure, setFailure] = useState<unknown>();
  const load = useCallback(
    () =>
      loadSponsorSpace(requests).then((loaded) => {
        setSpace(loaded);
        setFailure(undefined);
      }, setFailure),
    [requests],
  );
  useEffect(() => {
    void load();
    return platform.network.onChange((connected) => connected && void load());
  }, [load, platform]);
  return { space, failure, load };
}
