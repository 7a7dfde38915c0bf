/*
 * Shows the forms of one tense on a card that folds, and copies them as text. The lines arrive
 * finished from the parent, so a folded card still copies them all.
 */
import { ChevronDown, ChevronUp, Clock, Copy } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import type { Tint } from '../../ui/tints';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useRoute } from '../../ui/navigator';
import { TextButton } from '../../ui/TextButton';
import { copiedText, type Line } from './lines';
import css from './TenseCard.module.css';
import type { TenseDescriptor } from './tenses';

interface TenseCardProps {
  verb: string;
  tense: TenseDescriptor;
  lines: readonly Line[];
  /**
   * Names a pair of colours: `vert` gives `var(--vert)` and `var(--vert-pale)`.
   */
  tint: Tint;
}

export function TenseCard({ verb, tense, lines, tint }: TenseCardProps) {
  const { clipboard } = useApp().platform;
  const { showTimedMessage } = useRoute();
  const [folded, setFolded] = useState(false);
  const copy = async () => {
    // A refused copy is answered with false, not taken for done, and gets its own message.
    const copied = await clipboard.copy(copiedText(verb, tense, lines));
    showTimedMessage(copied ? `${tense.label} copié.` : "La copie n'a pas abouti.");
  };
  // Pronoun and form make the key together, since a form alone can come twice in a tense: « je
  // fris, tu fris ». A line without a pronoun shows its form alone.
  return (
    <section className={css.card} style={{ '--tint': `var(--${tint})`, '--pale': `var(--${tint}-pale)` }}>
      <header className={css.header}>
        <button type="button" className={css.fold} aria-expanded={!folded} onClick={() => setFolded(!folded)}>
          <AppIcon icon={Clock} size={18} />
          {tense.label}
        </button>
        <span className={css.copy}>
          <TextButton icon={Copy} label="Copier" onTap={copy} />
        </span>
        <AppIcon icon={folded ? ChevronDown : ChevronUp} size={20} />
      </header>
      {!folded && (
        <dl className={css.lines}>
          {lines.map(({ pronoun, form }) => (
            <div key={`${pronoun} ${form}`} className={css.line}>
              {pronoun && <dt>{pronoun}</dt>}
              <dd>{form}</dd>
            </div>
          ))}
        </dl>
      )}
    </section>
  );
}
