/*
 * Shows where a week stands with the direction and sends it when the button is pressed. The press
 * goes from `submit`, which keeps the busy state and the messages, to `send`, which reads what the
 * direction has now, lets `joined` bring those texts into the draft, asks the teacher to confirm
 * and then submits. The order matters: the confirmation and the document sent are both built from
 * the joined week. As the teacher can go on writing or change weeks during these waits, the draft
 * is read and changed through `onChange`, not from the `draft` of the render.
 */
import { School, Send } from 'lucide';
import { useState } from 'react';
import { directorErrorText } from '../../../api/directorApi';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { twoDigits } from '../../../core/days';
import { NoConnectionError, ServerRefusal } from '../../../core/errors';
import type { PrimaryLevel } from '../../../core/levels';
import { StepCard } from '../../../ui/cards/StepCard';
import { chooseTexts } from '../../../ui/dialogs/TextChoiceDialog';
import { useRoute } from '../../../ui/navigator';
import { ProgressBar } from '../../../ui/states/ProgressBar';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { account } from '../../account';
import type { ClassDirection } from '../../direction';
import { buildJournalWeekColumns, cellLabel, joinReceived, withChoice, withSent, type JournalDraft } from '../draft';
import css from './DirectionCard.module.css';
import { weeklyRegister, withSharedNames } from './registerSummary';
import { isAsSent, receivedWeek, submissionStatus, type JournalSubmission } from './submission';
import { journalSubmissions } from './submissions';
import { askSubmission } from './SubmissionDialog';
import type { DirectionLink } from './useDirection';

interface DirectionCardProps {
  direction: DirectionLink;
  attached: ClassDirection;
  draft: JournalDraft;
  schoolClass: ActiveClass;
  level: PrimaryLevel;
  /** Gives the week as it stands then. */
  onChange: (change: (before: JournalDraft) => JournalDraft) => JournalDraft;
  /**
   * Receives the week as it was submitted, which may be behind the draft if the teacher wrote on
   * meanwhile.
   */
  onSent: (sent: JournalDraft) => void;
  onWeek: (week: number) => Promise<void>;
}

/** Where the week stands with the direction of the school, and the way to send it. */
export function DirectionCard({
  direction,
  attached,
  draft,
  schoolClass,
  level,
  onChange,
  onSent,
  onWeek,
}: DirectionCardProps) {
  const app = useApp();
  const { showTimedMessage } = useRoute();
  const [sending, setSending] = useState(false);
  const { sent, asking, unknown } = direction;
  const { monday } = draft;
  // True while the direction has this very text and date and asks for no correction; the button is
  // then only outlined, but a week can still be sent again.
  const holds = !!sent && sent.statut !== 'A_REVOIR' && isAsSent(sent, buildJournalWeekColumns(draft, level));

  /** The week as it can be sent, with what the direction has of it now; nothing where the teacher goes back. */
  const joined = async (known: JournalSubmission | undefined): Promise<JournalDraft | undefined> => {
    // A change that returns its input reads the current week: `draft` belongs to the render in
    // which the button was pressed and may be older after the request.
    const now = onChange((before) => before);
    if (now.template.week !== draft.template.week) return undefined; // another one was chosen meanwhile
    // Without a readable content there is nothing to join, and the week goes as it stands.
    const received = known && receivedWeek(known);
    if (!received) return now;
    const { disputed } = joinReceived(now, received);
    const texts = disputed.map((one) => ({ ...one, label: cellLabel(draft, one.key) }));
    const choices = texts.length > 0 ? await chooseTexts(app.navigator, texts) : {};
    if (!choices) return undefined;
    // The choices are applied to the week as it stands after the dialog, not to `now`, and it is
    // joined again so that both sides are settled in one change. Each disputed key needs its entry
    // in `choices`.
    return onChange((before) => {
      const chosen = disputed.reduce((week, one) => withChoice(week, one, choices[one.key]!), before);
      return joinReceived(chosen, received).draft;
    });
  };

  const send = async (): Promise<boolean> => {
    const submissions = app.service(journalSubmissions);
    // Asked afresh instead of taking `sent` from the card, which may be a kept answer; the same
    // `known` later tells the backend which state this sending is based on.
    const known = await submissions.load(attached.id, draft.template.week);
    const week = await joined(known);
    // Covers a teacher who went back, another week chosen meanwhile, and a date missing after the
    // join.
    if (!week?.monday) return false;
    const document = buildJournalWeekColumns(week, level);
    // Attendance belongs to dates: if the direction has week 3 under 5 October and the draft now
    // says 12 October, the attendance sent earlier is not carried over.
    const sentRegister = known?.lundi === week.monday ? known.registre : undefined;
    const register = await weeklyRegister(app, schoolClass, week.monday);
    const hasOtherPhones = app.service(account).hasOtherPhones();
    const answer = await askSubmission(app.navigator, {
      className: schoolClass.name,
      establishment: attached.establishment,
      week: week.template.week,
      calledDays: register?.jours_renseignes ?? 0,
      sentDays: sentRegister?.jours_renseignes ?? 0,
      hasOtherPhones,
      endsVisa: known?.statut === 'VISE' && !isAsSent(known, document),
      hasBegun: week.monday <= app.platform.clock.today(),
    });
    if (!answer) return false;
    // A week that comes without attendance has none: what another phone has sent goes with it once more.
    const kept = register && !hasOtherPhones ? undefined : sentRegister;
    // Say this phone has 4 called days and the direction 3. Ticked, the 4 go. Unticked, the 3 go
    // again if there are other phones, and otherwise none.
    const chosen = answer.withRegister ? register : kept;
    try {
      // The agreement to share names is asked for again here, after the confirmation; if that
      // request fails, nothing is submitted.
      const sending = chosen ? await withSharedNames(app, schoolClass, chosen) : null;
      await submissions.submit(attached.id, document, { known, register: sending });
    } catch (failure) {
      // The direction's week changed after `known` was read. Starting over loads it, joins its
      // texts and asks the teacher again, so nothing is overwritten unseen.
      if (failure instanceof ServerRefusal && failure.code === 'JOURNAL_CHANGE') return send();
      throw failure;
    }
    // Takes both the draft as it is now and the week that was sent, since the two may differ by
    // what was written during the request.
    onChange((before) => withSent(before, week));
    onSent(week);
    return true;
  };

  const submit = async () => {
    if (!monday) return showTimedMessage(noMondayText);
    setSending(true);
    try {
      // False means that nothing was sent and nothing failed, for instance when the teacher closed
      // a dialog, so no message follows.
      if (await send()) showTimedMessage('Journal envoyé à la direction.');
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
            look={holds ? 'outlined' : 'filled'}
            icon={Send}
            label={sent?.statut ? 'Renvoyer à la direction' : 'Soumettre à la direction'}
            onTap={sending ? undefined : submit}
            unavailable={asking && waitText}
            testId="soumettre_journal"
          />
        </div>
        {attached.weeksToRevise
          .filter((week) => week !== draft.template.week)
          .map((week) => (
            <div key={week}>
              <TextButton look="outlined" label={`Semaine ${twoDigits(week)} à revoir`} onTap={() => onWeek(week)} />
            </div>
          ))}
      </div>
    </StepCard>
  );
}

const noMondayText = "Indiquez d'abord la date du lundi : la direction doit savoir de quelle semaine il s'agit.";
const askingText = "Vérification de l'envoi de cette semaine…";
const waitText = 'Un instant : cette semaine a peut-être déjà été envoyée, le téléphone le vérifie.';
const unknownText = 'Sans réponse du réseau, on ne sait pas si cette semaine a déjà été envoyée.';
const offlineText = "Pas de connexion : rien n'a été envoyé. Réessayez une fois connecté.";
