import { School, Send } from 'lucide';
import { useState } from 'react';
import { directorErrorText } from '../../../api/directorApi';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { NoConnectionError } from '../../../core/errors';
import type { PrimaryLevel } from '../../../core/levels';
import { StepCard } from '../../../ui/cards/StepCard';
import { useRoute } from '../../../ui/navigator';
import { ProgressBar } from '../../../ui/states/ProgressBar';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { ClassDirection } from '../../direction';
import { buildJournalWeekColumns, type JournalDraft } from '../draft';
import css from './DirectionCard.module.css';
import { registerToSend, weeklyRegister } from './registerSummary';
import { submissionStatus } from './submission';
import { journalSubmissions } from './submissions';
import { askSubmission } from './SubmissionDialog';
import type { DirectionLink } from './useDirection';

interface DirectionCardProps {
  direction: DirectionLink;
  attached: ClassDirection;
  draft: JournalDraft;
  schoolClass: ActiveClass;
  level: PrimaryLevel;
  onSent: () => void;
}

/** Where the week stands with the direction of the school, and the way to send it. */
export function DirectionCard({ direction, attached, draft, schoolClass, level, onSent }: DirectionCardProps) {
  const app = useApp();
  const { showTimedMessage } = useRoute();
  const [sending, setSending] = useState(false);
  const { sent, asking, unknown } = direction;
  const { monday } = draft;

  const submit = async () => {
    if (!monday) return showTimedMessage(noMondayText);
    const hasRegister = !!(await weeklyRegister(app, schoolClass, attached, monday));
    const answer = await askSubmission(app.navigator, {
      className: schoolClass.name,
      establishment: attached.establishment,
      week: draft.template.week,
      hasRegister,
      isVisaed: sent?.statut === 'VISE',
    });
    if (!answer) return;
    setSending(true);
    try {
      const week = buildJournalWeekColumns(draft, level);
      const register = answer.withRegister && (await registerToSend(app, schoolClass, monday));
      await app.service(journalSubmissions).submit(attached.id, week, register || null);
      showTimedMessage('Journal envoyé à la direction.');
      onSent();
    } catch (failure) {
      showTimedMessage(failure instanceof NoConnectionError ? offlineText : directorErrorText(failure));
    } finally {
      setSending(false);
      // Also after a failure: the week may have arrived, and only its answer be lost.
      direction.reload();
    }
  };
  return (
    <StepCard icon={School} title="Direction" testId="carte_direction">
      <div className={css.content}>
        <p className={css.status} data-status={sent?.statut || undefined} role="status">
          {frenchSpaces(asking ? askingText : unknown ? unknownText : submissionStatus(sent, attached.establishment))}
        </p>
        {sent?.statut === 'VISE' && (
          <p className="body-text">Le visa figure sur le PDF tant que le texte et la date ne changent pas.</p>
        )}
        {/* Its place is kept: the button below does not move as the answer comes. */}
        <div className={css.progress}>
          {(sending || asking) && <ProgressBar label={sending ? 'Envoi du journal' : 'Vérification'} />}
        </div>
        <div>
          <TextButton
            look="filled"
            icon={Send}
            label={sent?.statut ? 'Renvoyer à la direction' : 'Soumettre à la direction'}
            onTap={sending ? undefined : submit}
            unavailable={asking && waitText}
            testId="soumettre_journal"
          />
        </div>
      </div>
    </StepCard>
  );
}

const noMondayText = "Indiquez d'abord la date du lundi : la direction doit savoir de quelle semaine il s'agit.";
const askingText = "Vérification de l'envoi de cette semaine…";
const waitText = 'Un instant : cette semaine a peut-être déjà été envoyée, le téléphone le vérifie.';
const unknownText = 'Sans réponse du réseau, on ne sait pas si cette semaine a déjà été envoyée.';
const offlineText = "Pas de connexion : rien n'a été envoyé. Réessayez une fois connecté.";
