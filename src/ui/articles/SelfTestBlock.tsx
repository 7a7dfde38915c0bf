/*
 * Numbers the questions of a self-test and keeps a button in place of an answer until the reader
 * taps it. Tapping adds the question's position to the block's state, and the next render puts the
 * answer where the button stood.
 */
import { CircleQuestionMark, Eye } from 'lucide';
import { useState } from 'react';
import type { JsonMap } from '../../data/json';
import { AppIcon } from '../icons/AppIcon';
import { TextButton } from '../TextButton';
import { Emphasis } from './Emphasis';
import { textIn } from './reading';
import css from './SelfTestBlock.module.css';

/** Questions whose answers come when the reader asks for them. */
export function SelfTestBlock({
  consigne,
  questions,
}: {
  consigne?: string | undefined;
  questions: readonly JsonMap[];
}) {
  // Positions in `questions`, counted from 0: the button under "2." adds 1. A new set is built at
  // each tap because React skips the render when state keeps the same reference.
  const [shown, setShown] = useState<ReadonlySet<number>>(new Set());
  return (
    <section className={css.test}>
      <h3 className={css.heading}>
        <AppIcon icon={CircleQuestionMark} size={20} />
        <span>{consigne ?? 'Testez-vous'}</span>
      </h3>
      <ol>
        {questions.map(({ enonce, reponse }, at) => (
          <li key={at} className={css.question}>
            <p>
              {at + 1}. <Emphasis>{textIn(enonce) ?? ''}</Emphasis>
            </p>
            {shown.has(at) ? (
              <p className={css.answer} role="status">
                <Emphasis plain>{textIn(reponse) ?? '—'}</Emphasis>
              </p>
            ) : (
              <TextButton icon={Eye} label="Voir la réponse" onTap={() => setShown(new Set([...shown, at]))} />
            )}
          </li>
        ))}
      </ol>
    </section>
  );
}
