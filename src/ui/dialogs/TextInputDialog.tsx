import type { BegunWork } from '../../data/begunWork';
import { Dialog } from '../Dialog';
import { DialogButtons } from '../DialogButtons';
import { TextField, type TextFieldProps } from '../fields/TextField';
import { useRoute, type Navigator } from '../navigator';
import { useBegunForm } from '../useBegunForm';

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
  /** For a long text: it is there again where the phone ended the application. */
  begun?: BegunWork;
}

/** Asks for one line or a few; blanks alone are no answer. */
export const askText = (navigator: Navigator, question: TextQuestion): Promise<string | undefined> =>
  navigator.show<string>(<TextInputDialog {...question} />);

function TextInputDialog({ title, confirm, initial = '', capitals = 'sentences', begun, ...field }: TextQuestion) {
  const { close } = useRoute();
  const [{ text }, setForm, changed] = useBegunForm(begun, { text: initial });
  const answer = () => close(text.trim());
  const unavailable = text.trim() === '' && "Écrivez d'abord votre texte.";
  return (
    <Dialog
      title={title}
      unsaved={begun && changed}
      actions={<DialogButtons label={confirm} unavailable={unavailable} onTap={answer} />}
    >
      <TextField
        {...field}
        labelAbove
        capitals={capitals}
        takesFocus
        required
        value={text}
        onChange={(typed) => setForm({ text: typed })}
        onSubmit={unavailable ? undefined : answer}
      />
    </Dialog>
  );
}
