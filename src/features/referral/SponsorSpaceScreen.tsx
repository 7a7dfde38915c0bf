/*
 * Loads the sponsor space and chooses what the teacher sees: the code and earnings for a sponsor,
 * the way to become one for anybody else. An invitation received from a colleague comes from the
 * phone's preferences, so it appears whatever the state of the loading. Loading also writes the
 * teacher's own code to those preferences, which decides whether a stored invitation still counts.
 */
import { Ticket } from 'lucide';
import { useApp } from '../../app';
import { textOf } from '../../data/json';
import { routes } from '../../routes';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { SectionCard } from '../../ui/cards/SectionCard';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../ui/states/useLoaded';
import { TextButton } from '../../ui/TextButton';
import { EarningsSections } from './EarningsSections';
import { InvitationCard } from './InvitationCard';
import { referralLinks } from './referralLinks';
import css from './sponsorCard.module.css';
import { loadSponsorSpace, sponsorFailureText } from './sponsorSpace';

/** « Parrainage & Récompenses »: the teacher's code, and what the colleagues that it brought have earned them. */
export default function SponsorSpaceScreen() {
  const app = useApp();
  const load = async () => {
    const loaded = await loadSponsorSpace(app.requests);
    // Awaited before the space is returned, so that the render showing it already leaves out an
    // invitation made with the teacher's own code. A record without a code stores an empty text,
    // which normalises to no code.
    await app.service(referralLinks).noteOwnCode(textOf(loaded.record['code']) ?? '');
    return loaded;
  };
  // `space` and `failure` can both be set: after a failed refresh the earlier figures stay and the
  // failure is shown above them as a notice. Without a space, the panel takes the place of the
  // content.
  const { value: space, failure, retry } = useLoaded(load, { reasonOf: sponsorFailureText, tellsFailure: true });
  // Read again on each render rather than kept in state, since both the clock and the noted own
  // code can end it.
  const invitation = app.service(referralLinks).loadPendingReferralLink();
  return (
    <Page header={<PageHeader title="Parrainage & Récompenses" showBack />} onRefresh={retry}>
      {failure !== undefined && space && <NoticeCard tone="alerte" message={failure} />}
      {!space && <LoadingOrErrorPanel message={failure} onRetry={retry} />}
      {space?.record['inscrit'] === true && (
        <>
          <InvitationCard space={space} />
          <EarningsSections space={space} />
        </>
      )}
      {space && space.record['inscrit'] !== true && <HowToBegin />}
      {invitation && (
        <NoticeCard
          tone="neutre"
          icon={Ticket}
          title="Un collègue vous a invité"
          message="L'application ne demande aucun abonnement aujourd'hui. Si le service client vous en propose un, donnez-lui ce code de parrainage :"
          action={<strong className={css.code}>{invitation.code}</strong>}
        />
      )}
    </Page>
  );
}

/** It promises no earnings as long as there is nothing to subscribe to. */
function HowToBegin() {
  // The button opens the support screen with the request already filled in, because it is customer
  // service that enrols a sponsor.
  const { navigator } = useApp();
  return (
    <SectionCard title="Invitez vos collègues">
      <div className={css.card}>
        <p>
          Le service client vous inscrit comme parrain et vous donne un code, que vos collègues reçoivent avec
          l'invitation.
        </p>
        <p className="body-text">L'application ne demande aucun abonnement aujourd'hui.</p>
        <TextButton look="filled" label="Devenir parrain" onTap={() => navigator.open(routes.support, application)} />
      </div>
    </SectionCard>
  );
}
/**
 * Handed to `routes.support` on a tap, by which time the module has been fully evaluated, so it
 * may stand below its use.
 */
const application = {
  category: 'AUTRE',
  message: 'Bonjour, je souhaite devenir parrain du Marelune.',
  about: 'parrainage',
};
