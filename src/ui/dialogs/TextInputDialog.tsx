import { useState } from 'react';
import { Dialog } from '../Dialog';
import { DialogButtons } from '../DialogButtons';
import { TextField, type TextFieldProps } from '../fields/TextField';
import { useRoute, type Navigator } from '../navigator';

export interface TextQuestion {
  title: string;
  label: string;
  confirm: string;
  initial?: string;
  hint?: string;
  keyboard?: TextFieldProps['keyboard'];
  capitals?: TextFieldProps['capitals'];
  lines?: number;
  maxLength?: number;
}

/** Asks for one line or a few; nothing where only blanks were left. */
export const askText = (navigator: Navigator, question: TextQuestion): Promise<string | undefined> =>
  navigator.show<string>(<TextInputDialog {...question} />);

function TextInputDialog({ title, confirm, initial = '', capitals = 'sentences', ...field }: TextQuestion) {
  const { close } = useRoute();
  const [text, setText] = useState(initial);
  const answer = () => close(text.trim() || undefined);
  return (
    <Dialog title={title} actions={<DialogButtons label={confirm} onTap={answer} />}>
      <TextField
        {...field}
        labelAbove
        capitals={capitals}
        takesFocus
        value={text}
        onChange={setText}
        onSubmit={answer}
      />
    </Dialog>
  );
}
