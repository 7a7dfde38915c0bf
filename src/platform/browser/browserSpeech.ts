/*
 * Turns speech into text through `webkitSpeechRecognition` and text into speech through
 * `speechSynthesis`, both in French, and copes where either is absent. While listening, results go
 * to `on.heard` as they come, and an error is only noted in `problem` until the end event hands it
 * to `on.ended`.
 */
import type { Speech } from '../platform';

/** What Chromium offers under its own prefix and the types do not know. */
interface Recogniser extends EventTarget {
  lang: string;
  continuous: boolean;
  interimResults: boolean;
  start(): void;
  stop(): void;
}
interface Recognised extends Event {
  readonly results: ArrayLike<ArrayLike<{ readonly transcript: string }> & { readonly isFinal: boolean }>;
}
const outOfReach = ['not-allowed', 'service-not-allowed', 'audio-capture', 'language-not-supported', 'network'];

export function browserSpeech(): Speech {
  const { webkitSpeechRecognition: Recognition } = window as { webkitSpeechRecognition?: new () => Recogniser };
  return {
    canListen: Recognition !== undefined,
    listen(on) {
      if (!Recognition) {
        // Told after `listen` has returned, so the caller already holds the stop function, as with
        // a real recogniser.
        queueMicrotask(() => on.ended('unavailable'));
        return () => {};
      }
      const recogniser = new Recognition();
      let problem: 'unavailable' | 'failed' | undefined;
      recogniser.lang = 'fr-FR';
      recogniser.interimResults = true;
      recogniser.addEventListener('result', (event) => {
        const results = Array.from((event as Recognised).results);
        // Each call carries the whole text so far, so it replaces the one before: "bonjour", then
        // "bonjour madame". It counts as final only once every part is.
        on.heard(
          results.map((result) => result[0]?.transcript ?? '').join(''),
          results.every((result) => result.isFinal),
        );
      });
      recogniser.addEventListener('error', (event) => {
        const { error } = event as Event & { error: string };
        // Silence and a broken-off session are ordinary ends, so `problem` stays undefined.
        if (error === 'no-speech' || error === 'aborted') return;
        problem = outOfReach.includes(error) ? 'unavailable' : 'failed';
      });
      recogniser.addEventListener('end', () => on.ended(problem)); // comes after every error too
      recogniser.start();
      return () => recogniser.stop();
    },
    speak(text) {
      if (!('speechSynthesis' in window)) return Promise.resolve();
      // Otherwise the new text would queue behind what is still being spoken.
      speechSynthesis.cancel();
      const spoken = new SpeechSynthesisUtterance(text);
      spoken.lang = 'fr-FR';
      return new Promise((resolve) => {
        spoken.addEventListener('end', () => resolve());
        // A failure resolves as well, so waiting never throws, but its end does not prove that the
        // text was heard.
        spoken.addEventListener('error', () => resolve());
        speechSynthesis.speak(spoken);
      });
    },
    silence() {
      if ('speechSynthesis' in window) speechSynthesis.cancel();
    },
  };
}
