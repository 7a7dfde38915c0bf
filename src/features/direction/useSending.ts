import { useState } from 'react';
import { directorErrorText } from '../../api/directorApi';
import { useBackAnswer, useRoute } from '../../ui/navigator';

/**
 * What a form for the direction does when it is sent: it closes with true, telling what `send` gives, or stays with the
 * reason why it did not go. That belongs to what stood in the form: it goes once `form` is another one.
 */
export function useSending(form: readonly unknown[], send: () => Promise<string>) {
  const { close, navigator, id, showFailure, showTimedMessage } = useRoute();
  const [sending, setSending] = useState(false);
  const [failed, setFailed] = useState<{ text: string; form: readonly unknown[] }>();
  // The answer alone may have been lost: whoever goes back then sees what has arrived.
  useBackAnswer(sending || failed !== undefined);
  const submit = async () => {
    setFailed(undefined);
    setSending(true);
    try {
      showTimedMessage(await send());
      close(true);
    } catch (failure) {
      const text = directorErrorText(failure);
      setFailed({ text, form });
      if (!navigator.isOpen(id)) showFailure(text);
    } finally {
      setSending(false);
    }
  };
  const error = failed?.form.every((part, index) => part === form[index]) ? failed.text : undefined;
  return { sending, error, submit };
}
