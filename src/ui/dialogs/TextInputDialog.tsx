import type { BegunWork } from '../../data/begunWork';
import { Dialog } from '../Dialog';
import { DialogButtons } from '../DialogButtons';
import { TextField, type TextFieldProps } from '../fields/TextField';
import { useRoute, type Navigator } from '../navigator';
import { useBegunForm } from '../useBegunForm';

export interface TextQuestion {
  title: string;
  /** What it is about. */
  text?: string;
  label: string;
  confirm: string;
  initial?: string;
  hint?: string;
  keyboard?: TextFieldProps['keyboard'];
  capitals?: TextFieldProps['capitals'];
  lines?: number;
  maxLength?: number;
  longest?: number;
  /** For a long text: it is there again where the phone ended the application. */
  begun?: BegunWork;
  /** Done before the dialog closes: where it fails, that is told and the text is still there. */
  send?: (text: string) => Promise<unknown>;
}

/** Asks for one line or a few; blanks alone are no answer. */
export const askText = (navigator: Navigator, question: TextQuestion): Promise<string | undefined> =>
  navigator.show<string>(<TextInputDialog {...question} />);

function TextInputDialog(question: TextQuestion) {
  const { title, text: about, confirm, initial = '', capitals = 'sentences', begun, send, ...field } = question;
  const { close } = useRoute();
  const [{ text }, setForm, changed] = useBegunForm(begun, { text: initial });
  const answer = () => close(text.trim());
  const sendAndAnswer = send && (() => send(text.trim()).then(answer));
  const unavailable = text.trim() === '' && "Écrivez d'abord votre texte.";
  return (
    <Dialog
      title={title}
      text={about}
      unsaved={begun && changed}
      actions={<DialogButtons label={confirm} unavailable={unavailable} onTap={sendAndAnswer ?? answer} />}
    >
      <TextField
        {...field}
        labelAbove
        capitals={capitals}
        takesFocus
        required
        value={text}
        onChange={(typed) => setForm({ text: typed })}
        onSubmit={unavailable || send ? undefined : answer}
      />
    </Dialog>
  );
}
