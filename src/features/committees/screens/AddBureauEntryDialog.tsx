/*
 * Asks for the name of a function, typed or picked from suggestions. The field and the chips write
 * to the same text, so a picked suggestion can still be edited before it is added. The dialog
 * closes with the text untrimmed, which leaves trimming to the caller.
 */
import { useState } from 'react';
import { ThemedChip } from '../../../ui/choices/ThemedChip';
import { Dialog } from '../../../ui/Dialog';
import { DialogButtons } from '../../../ui/DialogButtons';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import css from './BureauScreen.module.css';

export interface AddedEntry {
  readonly title: string;
  readonly initial: string;
  readonly suggestions: readonly string[];
}

/** Answers the function as it was typed or suggested. */
export function AddBureauEntryDialog({ title, initial, suggestions }: AddedEntry) {
  const { close } = useRoute();
  const [text, setText] = useState(initial);
  // Either false or the reason shown on the button. Text of spaces alone counts as missing, and
  // the same value also stops submitting from the field.
  const missing = !text.trim() && 'Indiquez la fonction.';
  const answer = () => close(text);
  // The field takes focus only when it starts empty; a ready initial text can be added without
  // typing.
  return (
    <Dialog title={title} actions={<DialogButtons label="Ajouter" unavailable={missing} onTap={answer} />}>
      <TextField
        label="Dénomination"
        capitals="sentences"
        takesFocus={!initial}
        value={text}
        onChange={setText}
        required
        onSubmit={missing ? undefined : answer}
        testId="denomination"
      />
      <div className={css.suggestions}>
        {suggestions.map((suggestion) => (
          <ThemedChip
            compact
            key={suggestion}
            label={suggestion}
            selected={text === suggestion}
            onSelect={() => setText(suggestion)}
          />
        ))}
      </div>
    </Dialog>
  );
}
