/*
 * Lets words of a text be underlined by tapping them. The body is cut into tokens at each drawing;
 * a tapped word gives its positions, and the new body is kept here and handed on at once.
 */
import { useState } from 'react';
import { AnswerButton } from '../../../ui/AnswerButton';
import { Sheet } from '../../../ui/Sheet';
import { toggleUnderline, tokenizeUnderlines } from '../document/underlines';
import css from './SubjectEditor.module.css';

interface UnderlineSheetProps {
  initial: string;
  onChange: (body: string) => void;
}

/** The words of a text, each underlined by a tap. */
export function UnderlineSheet({ initial, onChange }: UnderlineSheetProps) {
  // The sheet is shown with fixed props, so it follows its own copy and not initial.
  const [body, setBody] = useState(initial);
  const toggle = (start: number, end: number) => {
    // The positions come from the tokens of this same body; with those of an earlier body the
    // marks could land elsewhere.
    const next = toggleUnderline(body, start, end);
    setBody(next);
    onChange(next);
  };
  return (
    <Sheet title="Mots soulignés">
      <p className="body-text">
        Touchez un mot pour le souligner ou retirer le soulignement (nature et fonction des mots soulignés).
      </p>
      <p className={css.words}>
        {tokenizeUnderlines(body).map(({ text, start, end, underlined, isWord }) =>
          isWord ? (
            <button
              key={start}
              type="button"
              className={css.word}
              aria-pressed={underlined}
              onClick={() => toggle(start, end)}
            >
              {text}
            </button>
          ) : (
            <span key={start}>{text.replaceAll('\n', ' ')}</span>
          ),
        )}
      </p>
      <AnswerButton label="Terminé" look="filled" />
    </Sheet>
  );
}
