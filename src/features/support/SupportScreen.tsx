/*
 * Lets the user write to the customer service and shows the earlier messages below the form. A
 * text that differs from the given one is kept as begun work and fills the fields at the next
 * opening. A message that arrives ends that: the begun work is forgotten, other open forms hear of
 * it, and the screen closes. A refusal leaves the text in place and is told in the form, or
 * outside it when the form was left meanwhile.
 */
import { Send } from 'lucide';
import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import { versionText } from '../../api/deviceRegistration';
import { fetchSupportMessages } from '../../api/homeRequests';
import type { JsonObject } from '../../api/exchange';
import { useApp } from '../../app';
import { publisher } from '../../core/publisher';
import { textLengths } from '../../core/textLengths';
import { BegunWork } from '../../data/begunWork';
import { askToLeave } from '../../ui/askToLeave';
import { BigButton } from '../../ui/BigButton';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { Select } from '../../ui/fields/Select';
import { TextField } from '../../ui/fields/TextField';
import { useLeaveGuard, useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { TextButton } from '../../ui/TextButton';
import { useBegunWork } from '../../ui/useBegunWork';
import { SectionHeading } from '../../ui/texts/SectionHeading';
import { PrivacyLink } from '../help';
import {
  contactEmailKey,
  sendSupportMessage,
  sentMessages,
  supportSubjects,
  type SendingProblem,
} from './sendSupportMessage';
import { SupportMessageCard } from './SupportMessageCard';

/**
 * Subject and message are starting values: what was kept from an earlier opening comes before
 * them, and later changes of these props do not reach the fields.
 */
interface SupportScreenProps {
  category?: string;
  message?: string;
  /** Names a request of its own: a text begun for something else stays apart from it. */
  about?: string;
}

/** « Écrire au service client », and what it answered before. */
export default function SupportScreen({ category = '', message: given = '', about }: SupportScreenProps) {
  const app = useApp();
  const screen = useRoute();
  // Made once for this opening. With « parrainage » the key is « message_commence_parrainage », so
  // that text and the ordinary one never fill each other's form.
  const [begun] = useState(() => new BegunWork(app.platform, about ? `message_commence_${about}` : 'message_commence'));
  // Read before the fields below, which take their first values from it.
  const [kept] = useState(() => begun.readTexts());
  // The kept subject comes first, then the one asked for. Whatever is not in the list, such as «
  // INCONNU », falls back to AIDE.
  const [subject, setSubject] = useState(
    supportSubjects.find(({ value }) => value === (kept?.['subject'] ?? category))?.value ?? 'AIDE',
  );
  // The kept address, else the one of the last message sent, else nothing. A kept address that is
  // empty stays empty, since just a missing one passes on to the next.
  const [email, setEmail] = useState(() => kept?.['email'] ?? app.platform.preferences.getText(contactEmailKey) ?? '');
  const [message, setMessage] = useState(kept?.['message'] ?? given);
  const [sending, setSending] = useState(false);
  const [problem, setProblem] = useState<SendingProblem>();
  const messages = useEarlierMessages();
  // A given text that nobody changed is not worth keeping, nor is one made of blanks.
  const unsent = message !== given && message.trim() !== '';
  // All of it: sent again, a message that had arrived is known by its text and subject.
  useBegunWork(begun, unsent && { message, subject, email });
  // Sent from a form that was left meanwhile: this one was opened with the same text.
  const hearSent = useEffectEvent((text: string) => text === message && setMessage(''));
  // The listener stays the same while the user types, yet hearSent compares with the message as it
  // stands when the news comes.
  useEffect(() => app.service(sentMessages).add(hearSent), [app]);
  // It stays for the next opening: asked is only whoever has a phone that can't keep it.
  useLeaveGuard(
    unsent && !sending,
    useCallback(
      async () => (await begun.keep(JSON.stringify({ message, subject, email }))) || askToLeave(app.navigator, begun),
      [app, begun, message, subject, email],
    ),
  );

  // Sends what the fields hold at the tap; they are disabled until the outcome is known.
  const send = async () => {
    setSending(true);
    setProblem(undefined);
    try {
      const outcome = await sendSupportMessage(app, { email, subject, message });
      if ('text' in outcome) {
        setProblem(outcome);
        // The notice set just above can't be seen once the form has been left, so the failure is
        // then told through its route.
        if (!app.navigator.isOpen(screen.id)) screen.showFailure(outcome.text);
        return;
      }
      begun.forget();
      // Told exactly as typed, not trimmed, because hearSent compares it with the raw text of a
      // field. With the trimmed text, a form holding « Bonjour !! » and a line break would not be
      // emptied.
      app.service(sentMessages).tell(message);
      app.navigator.showTimedMessage(outcome.sent);
      screen.close();
    } finally {
      // Reached after the early return and after a throw too, so the form never stays locked.
      setSending(false);
    }
  };
  // Opens the phone's own mail application with the text and, in brackets, the application version
  // and the phone's identity. An identity that can't be had is left out and does not stop the
  // mail. Encoding keeps line breaks and signs such as & inside the body.
  const byMail = async () => {
    const phone = await app.api.around.identity().catch(() => undefined);
    const from = [versionText(app.platform), phone].filter(Boolean).join(' · ');
    const body = encodeURIComponent(`${message.trim()}\n\n(${from})`);
    return app.platform.outside.openLink(`mailto:${publisher.email}?body=${body}`);
  };

  return (
    <Page header={<PageHeader title="Écrire au service client" showBack />}>
      <p className="body-text">Le service client vous répondra par e-mail et dans la cloche de l'accueil.</p>
      <Select
        label="Sujet"
        options={supportSubjects}
        value={subject}
        onChange={setSubject}
        disabled={sending}
        testId="contact_sujet"
      />
      <TextField
        label="Votre adresse e-mail (obligatoire)"
        guidance="Elle sert uniquement à vous répondre. Voir la politique de confidentialité."
        value={email}
        onChange={setEmail}
        keyboard="email"
        longest={textLengths.email}
        autoComplete="email"
        leadsOn
        disabled={sending}
        testId="contact_email"
      />
      <TextField
        label="Votre message"
        value={message}
        onChange={setMessage}
        capitals="sentences"
        lines={8}
        maxLength={textLengths.message}
        disabled={sending}
        testId="contact_message"
      />
      {problem && (
        <NoticeCard
          tone="erreur"
          message={problem.text}
          action={problem.byMail && <TextButton label="Écrire avec ma messagerie" onTap={byMail} />}
          testId="contact_erreur"
        />
      )}
      <BigButton
        icon={Send}
        label={sending ? 'Envoi…' : 'Envoyer'}
        busy={sending}
        onTap={send}
        testId="contact_envoyer"
      />
      <div>
        <PrivacyLink />
      </div>
      {messages.length > 0 && (
        <>
          <SectionHeading text="Vos messages" />
          {messages.map((earlier, index) => (
            <SupportMessageCard key={index} message={earlier} />
          ))}
        </>
      )}
    </Page>
  );
}

/** None where they can't be had: the form serves without them. */
function useEarlierMessages(): readonly JsonObject[] {
  // Asked for when the form opens, not after a sending: a new message joins the list at the next
  // opening.
  const { requests } = useApp();
  const [messages, setMessages] = useState<readonly JsonObject[]>([]);
  useEffect(() => {
    // The empty second handler is meant: on failure the list stays empty, and the section with its
    // heading is not shown.
    fetchSupportMessages(requests).then(setMessages, () => {});
  }, [requests]);
  return messages;
}
