import { askToLeave } from '../../../ui/askToLeave';
import { useRoute, useLeaveGuard } from '../../../ui/navigator';
import { Send } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { RuleError } from '../../../core/errors';
import { BigButton } from '../../../ui/BigButton';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { ErrorLine } from '../../../ui/texts/ErrorLine';
import { directorStatus, useSending } from '../../direction';
import { emptyProof, missingProofTexts, roleProofPayload } from './roleProof';
import { RoleProofSection } from './RoleProofSection';

/** The proof of a request that was sent without one. */
export default function DirectorProofScreen() {
  const { api } = useApp().service(directorStatus);
  const { navigator } = useRoute();
  const [proof, setProof] = useState(emptyProof);
  useLeaveGuard(proof !== emptyProof, () => askToLeave(navigator));
  const { sending, error, submit } = useSending([proof], async () => {
    const payload = roleProofPayload(proof);
    if (!payload) throw new RuleError(missingProofTexts[proof.kind]);
    await api.submitRoleProof(payload);
    return 'Preuve envoyée : votre demande sera examinée.';
  });
  return (
    <Page header={<ScreenHeader title="Compléter ma demande" />}>
      <RoleProofSection entry={proof} onChange={(change) => setProof({ ...proof, ...change })} />
      <ErrorLine message={error} />
      <BigButton icon={Send} label="Envoyer la preuve" busy={sending} onTap={submit} testId="envoyer_preuve" />
    </Page>
  );
}
