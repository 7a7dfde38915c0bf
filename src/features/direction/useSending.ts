import { useState } from 'react';
import { directorErrorText } from '../../api/directorApi';
import { useBackAnswer, useRoute } from '../../ui/navigator';

/**
 * What a form for the direction does when it is sent: it closes with true, telling what `send` gives, or stays with the
 * reason why it did not go.
 */
export function useSending(send: () => Promise<string>) {
  const { close, showTimedMessage } = useRoute();
  const [sending, setSending] = useState(false);
  const [error, setError] = useState<string>();
  // The answer alone may have been lost: whoever goes back then sees what has arrived.
  useBackAnswer(sending || error !== undefined);
  const submit = async () => {
    setError(undefined);
    setSending(true);
    try {
      showTimedMessage(await send());
      close(true);
    } catch (failure) {
      setError(directorErrorText(failure));
    } finally {
      setSending(false);
    }
  };
  return { sending, error, submit };
}
