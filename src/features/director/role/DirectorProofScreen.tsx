/*
 * Sends the proof for a request that is already with the backend. The entry lives in
 * `useRoleProof`, the section edits it, and `roleProofPayload` turns it into what is sent or
 * refuses it while it is incomplete.
 */
import { askToLeave } from '../../../ui/askToLeave';
import { useRoute, useLeaveGuard } from '../../../ui/navigator';
import { Send } from 'lucide';
import { useApp } from '../../../app';
import { RuleError } from '../../../core/errors';
import { BigButton } from '../../../ui/BigButton';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { ErrorLine } from '../../../ui/texts/ErrorLine';
import { directorStatus, useSending } from '../../direction';
import { missingProofTexts, roleProofPayload } from './roleProof';
import { RoleProofSection } from './RoleProofSection';
import { useRoleProof } from './useRoleProof';

/** The proof of a request that was sent without one. */
export default function DirectorProofScreen() {
  const { api } = useApp().service(directorStatus);
  const { navigator } = useRoute();
  const { proof, address, change, isBegun, forget } = useRoleProof();
  useLeaveGuard(isBegun, () => askToLeave(navigator, { forget }));
  const { sending, error, submit } = useSending([proof], async () => {
    const payload = roleProofPayload(proof);
    // Thrown before the call, so an incomplete proof does not reach the backend; the text fits the
    // kind that was chosen.
    if (!payload) throw new RuleError(missingProofTexts[proof.kind]);
    await api.submitRoleProof(payload);
    // Must follow the awaited call: if sending fails, the stored entry is still there for another
    // try.
    forget();
    return 'Preuve envoyée : votre demande sera examinée.';
  });
  return (
    <Page header={<ScreenHeader title="Compléter ma demande" />}>
      <RoleProofSection entry={proof} address={address} onChange={change} />
      <ErrorLine message={error} />
      <BigButton icon={Send} label="Envoyer la preuve" busy={sending} onTap={submit} testId="envoyer_preuve" />
    </Page>
  );
}
