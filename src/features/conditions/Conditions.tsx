/*
 * Shows the data protection conditions in two pages that share one title and one set of
 * paragraphs. One page is for reading and tells when and in which version they were accepted; the
 * other asks for a tick before accepting. Neither stores the consent: the accepting page calls its
 * caller, waits for the promise and shows an error if it fails. What comes after acceptance is
 * also up to the caller.
 */
import { Check } from 'lucide';
import { useState } from 'react';
import { formatDateWithTime } from '../../core/days';
import { BigButton } from '../../ui/BigButton';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { CheckRow } from '../../ui/choices/CheckRow';
import { Page } from '../../ui/pages/Page';
import { PageFoot } from '../../ui/pages/PageFoot';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { TextButton } from '../../ui/TextButton';
import { ErrorLine } from '../../ui/texts/ErrorLine';
import css from './Conditions.module.css';
import type { DataConsent } from './dataConsent';

/**
 * Each paragraph is also its own React key, so no two may be identical.
 */
const paragraphs = [
  "Le Marelune permet d'enregistrer et de gérer des informations concernant les écoles, les classes, les élèves et leurs résultats scolaires.",
  'Pour fonctionner sans connexion Internet, certaines informations sont conservées directement sur votre téléphone.',
  "Lorsque la connexion Internet est disponible, elles peuvent être synchronisées avec le serveur de l'application afin d'en assurer la sauvegarde.",
  "Vous vous engagez à protéger l'accès à votre téléphone, à préserver la confidentialité des données scolaires et à ne pas communiquer les informations personnelles des élèves à des personnes non autorisées.",
  'Les modifications non encore synchronisées peuvent être perdues en cas de perte, de détérioration ou de réinitialisation du téléphone.',
  'Vous devez utiliser ces fonctionnalités uniquement dans le cadre de vos responsabilités professionnelles et respecter les règles applicables à la protection des données personnelles.',
];
const title = 'Protection des données scolaires';

/** The conditions as they were accepted on this phone. */
export const AcceptedConditions = ({ consent }: { consent: DataConsent | undefined }) => (
  <Page header={<ScreenHeader title={title} />}>
    <Paragraphs />
    <p className="body-text">
      {consent
        ? `Conditions acceptées le ${formatDateWithTime(consent.acceptedAt)}, version ${consent.version}.`
        : 'Conditions non encore acceptées sur ce téléphone.'}
    </p>
  </Page>
);

interface ConditionsToAcceptProps {
  /**
   * Must reject when the consent could not be kept: a failure swallowed by the caller would look
   * like success here, with no message.
   */
  onAccept: () => Promise<void>;
  onCancel: () => void;
}
export function ConditionsToAccept({ onAccept, onCancel }: ConditionsToAcceptProps) {
  const [ticked, setTicked] = useState(false);
  const [saving, setSaving] = useState(false);
  const [failed, setFailed] = useState(false);
  const accept = async () => {
    // While this is set, the box is disabled, the cancel button has no action and the accept
    // button is busy, so the answer cannot change during saving.
    setSaving(true);
    // Clears the message of an earlier attempt, which would otherwise stay visible during the new
    // one.
    setFailed(false);
    try {
      await onAccept();
    } catch {
      // The cause is not looked at; whatever the failure, the same message asks to try again.
      setFailed(true);
    } finally {
      // Frees the controls after success and failure alike. The tick is left as it was, so a new
      // attempt takes one tap.
      setSaving(false);
    }
  };
  // The header has no back button, which leaves "Annuler" as the way out offered on the page.
  // Until the box is ticked, the accept button carries the reason it is unavailable; once ticked,
  // that value is false.
  return (
    <Page
      header={<ScreenHeader title={title} showBack={false} />}
      footer={
        <PageFoot>
          <CheckRow
            label="J'ai lu et compris ces informations et je m'engage à respecter la confidentialité des données scolaires."
            checked={ticked}
            onChange={setTicked}
            disabled={saving}
            required
          />
          <div className={css.failure}>
            <ErrorLine
              message={failed ? "L'acceptation n'a pas pu être enregistrée sur ce téléphone. Réessayez." : undefined}
            />
          </div>
          <div className={css.answers}>
            <TextButton label="Annuler" onTap={saving ? undefined : onCancel} />
            <BigButton
              icon={Check}
              label="Accepter et continuer"
              busy={saving}
              unavailable={!ticked && "Cochez d'abord la case au-dessus."}
              onTap={accept}
            />
          </div>
        </PageFoot>
      }
    >
      <Paragraphs />
    </Page>
  );
}

/**
 * Declared below the pages that use it, which works because they look it up when rendered, after
 * the module has finished loading.
 */
const Paragraphs = () => (
  <SurfaceCard>
    <div className={css.paragraphs}>
      {paragraphs.map((paragraph) => (
        <p key={paragraph} className="emphasis">
          {paragraph}
        </p>
      ))}
    </div>
  </SurfaceCard>
);
