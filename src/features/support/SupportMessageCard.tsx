/*
 * Shows one support message from the backend's JSON: subject and date, the text, then the replies
 * in the order received, or a line saying that none has come yet. Fields are read with fallbacks,
 * so a heading simply leaves out a subject or date that is missing.
 */
import type { JsonObject } from '../../api/exchange';
import { formatDateWithTime } from '../../core/days';
import { safeParse } from '../../core/safeParse';
import { mapsIn, textOf } from '../../data/json';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { supportSubjects } from './sendSupportMessage';
import css from './SupportMessageCard.module.css';

/** One message to the customer service, with what it replied. */
export function SupportMessageCard({ message }: { message: JsonObject }) {
  const category = textOf(message['categorie']) ?? '';
  // A category that the form does not offer is shown under its own code.
  const label = supportSubjects.find(({ value }) => value === category)?.label ?? category;
  const replies = mapsIn(message['reponses']);
  return (
    <SurfaceCard>
      <article className={css.message}>
        <p className={css.date}>{[label, formatSupportDate(message['cree_le'])].filter(Boolean).join(' · ')}</p>
        <p className={css.text}>{frenchSpaces(textOf(message['texte']) ?? '')}</p>
        {replies.map((reply, index) => (
          <div key={index} className={css.reply}>
            <p className={css.from}>
              {['Réponse du service client', formatSupportDate(reply['cree_le'])].filter(Boolean).join(' · ')}
            </p>
            <p className={css.text}>{frenchSpaces(textOf(reply['texte']) ?? '')}</p>
          </div>
        ))}
        {replies.length === 0 && <p className={css.date}>En attente de réponse</p>}
      </article>
    </SurfaceCard>
  );
}

/** The backend's times are UTC, also those that do not say so. */
export function formatSupportDate(value: unknown): string {
  // Without the final Z a time would be read as local. « 2026-03-01T08:05:00 » gets one and gives
  // the same moment as the text that had it. A missing value becomes « Z » alone, which is no
  // moment, and ends as an empty text.
  const text = textOf(value) ?? '';
  const moment = safeParse(text.endsWith('Z') ? text : `${text}Z`);
  return moment ? formatDateWithTime(moment) : '';
}
