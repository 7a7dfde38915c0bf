import * as v from 'valibot';
import { newLocalId } from '../../src/core/random';
import type { Data } from '../data/data';
import type { Announcement, SupportMessage } from '../data/model';
import { device } from '../http/route';
import { written } from '../http/shapes';

/** What teachers write to the customer service, and what it replies. */
export const supportRoutes = [
  device('GET /support/messages', {}, ({ data, account }) => ({
    messages: messagesOf(data, account),
  })),
  device(
    'POST /support/messages',
    {
      body: {
        email: v.pipe(written('email'), v.regex(/^[^\s@]+@[^\s@]+$/)),
        sujet: v.picklist(['AIDE', 'AUTRE']),
        message: v.pipe(written('message'), v.trim(), v.minLength(10)),
      },
    },
    ({ data, account, random, now, body, request }) => {
      // Sent again where the phone did not hear that it had arrived.
      const [last] = messagesOf(data, account);
      if (last?.texte === body.message && last.categorie === body.sujet && last.reponses.length === 0) return;
      const id = newLocalId(random, 'MSG-');
      const record = { id, categorie: body.sujet, texte: body.message, cree_le: now().toISOString(), reponses: [] };
      const version = request.headers.get('x-app-version')?.slice(0, 30);
      data.supportMessages.set(id, { account, email: body.email, version, record });
    },
  ),
];

/** The newest first. */
const messagesOf = (data: Data, account: string): SupportMessage['record'][] =>
  data.supportMessages
    .where((message) => message.account === account)
    .map(({ record }) => record)
    .toReversed();

/** As the customer service does from its own desk. */
export function replyToSupportMessage(data: Data, id: string, texte: string, moment: Date): void {
  const message = data.supportMessages.get(id)!;
  const reponses = [...message.record.reponses, { cree_le: moment.toISOString(), texte }];
  data.transaction(() => data.supportMessages.set(id, { ...message, record: { ...message.record, reponses } }));
}

/** Each reply also comes as an announcement, to its teacher alone. */
export const repliesAsAnnouncements = (data: Data, account: string): Announcement[] =>
  messagesOf(data, account).flatMap(({ id, reponses }) =>
    reponses.map(({ texte }, index) => ({
      id: `${id}-${index}`,
      titre: 'Réponse du service client',
      texte,
      lien: null,
    })),
  );
