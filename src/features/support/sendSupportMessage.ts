/*
 * Checks a support message, sends it and turns what happens into words for the user. The local
 * checks come first and cost no request. The outcome holds either `sent` or `text`, and the form
 * tells success from failure by which of the two is there. The subjects, the address key and the
 * listeners are shared with the screens around it.
 */
import type { App } from '../../app';
import { AppError, NoConnectionError } from '../../core/errors';
import { networkErrorMessage } from '../../core/failureMessages';
import { Listeners } from '../../core/listeners';
import { textOf } from '../../data/json';

/**
 * Kept as literals so that SupportSubject follows the list: a subject added here is offered by the
 * form and accepted by the sending.
 */
export const supportSubjects = [
  { value: 'AIDE', label: 'Aide' },
  { value: 'AUTRE', label: 'Autre' },
] as const;
export type SupportSubject = (typeof supportSubjects)[number]['value'];

/** The address given with the last message that was sent. */
export const contactEmailKey = 'email_contact_v1';

/** The text of each message that has arrived. */
export const sentMessages = () => new Listeners<string>();

export interface SendingProblem {
  readonly text: string;
  /** The backend does not know this phone: an ordinary e-mail still arrives. */
  readonly byMail?: boolean;
}

export const isValidContactEmail = (text: string): boolean =>
  text.trim().length <= 254 && /^[^\s@]{1,64}@[^\s@]+\.[^\s@]{2,}$/.test(text.trim());

/** Sends it, or tells why not. */
export async function sendSupportMessage(
  { requests, platform }: App,
  typed: { email: string; subject: SupportSubject; message: string },
): Promise<{ readonly sent: string } | SendingProblem> {
  const email = typed.email.trim();
  const message = typed.message.trim();
  if (!isValidContactEmail(email)) return { text: 'Indiquez votre adresse e-mail : elle sert à vous répondre.' };
  if (message.length < 10) return { text: 'Écrivez votre message (10 caractères au moins).' };
  try {
    const answer = await requests.postJson('/support/messages', { email, sujet: typed.subject, message });
    // The backend's own words come first; where they are missing or empty, a fixed sentence stands
    // in.
    const told = textOf(answer['message']);
    // Looked at before the status: the general refusal below would hide that an ordinary e-mail is
    // still possible.
    if (textOf(answer['code'])?.startsWith('AUTH'))
      return {
        text: "Le serveur ne reconnaît pas ce téléphone : votre message ne peut pas partir d'ici. Envoyez-le par e-mail.",
        byMail: true,
      };
    if (answer['status'] !== 'SUCCESS') return { text: told || 'Envoi refusé. Réessayez plus tard.' };
    // Remembered for the next form once the message has arrived. The outcome does not wait for
    // this writing.
    void platform.preferences.setText(contactEmailKey, email);
    return { sent: told || 'Message envoyé.' };
  } catch (failure) {
    if (failure instanceof NoConnectionError)
      return {
        text: 'Pas de connexion au serveur. Vérifiez Internet puis réessayez : votre texte est conservé.',
      };
    return { text: failure instanceof AppError ? failure.message : networkErrorMessage(failure) };
  }
}
