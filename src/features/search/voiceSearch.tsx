/*
 * Runs at most one listening session at a time and passes what is heard to the search field. The
 * session's own object serves as its mark: callbacks act only while it is still the current one,
 * so a late word or ending from an older session changes nothing.
 */
import { Mic } from 'lucide';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useApp } from '../../app';
import { IconButton } from '../../ui/IconButton';
import { useRoute } from '../../ui/navigator';
import css from './voiceSearch.module.css';

const unavailable = "La recherche vocale n'est pas disponible : autorisez le micro, ou écrivez votre recherche.";

export interface VoiceSearch {
  readonly listening: boolean;
  readonly toggleListening: () => void;
  /** Nothing more is heard, not even what was said already: the teacher types, or leaves. */
  readonly stop: () => void;
}

/** What the teacher says replaces the text of a search field; the microphone is closed with the screen. */
export function useVoiceSearch(onHeard: (text: string) => void): VoiceSearch {
  const { speech } = useApp().platform;
  const { showTimedMessage } = useRoute();
  const [listening, setListening] = useState(false);
  // Holds the newest callback, so a session begun in an earlier render still reaches the current
  // one.
  const heard = useRef(onHeard);
  const session = useRef<{ finish(): void }>(undefined);
  useEffect(() => {
    heard.current = onHeard;
  }, [onHeard]);

  const stop = useCallback(() => {
    const current = session.current;
    if (!current) return;
    // Cleared before `finish`, so that whatever the session still reports is ignored.
    session.current = undefined;
    setListening(false);
    current.finish();
  }, []);
  // The cleanup runs `stop` when the screen goes.
  useEffect(() => stop, [stop]);

  const start = () => {
    // An empty `finish` stands in until `listen` has returned the real one.
    const own = { finish: () => {} };
    const ended = (problem?: 'unavailable' | 'failed') => {
      if (session.current !== own) return;
      session.current = undefined;
      setListening(false);
      if (problem === 'unavailable') showTimedMessage(unavailable);
    };
    session.current = own;
    setListening(true);
    try {
      own.finish = speech.listen({ heard: (text) => session.current === own && heard.current(text), ended });
    } catch {
      // A throw from `listen` ends the session like a refusal, with the same message.
      ended('unavailable');
    }
  };
  const toggleListening = () => {
    // Unlike `stop`, this leaves the session current: last words still reach the field, and
    // `ended` then clears it.
    if (session.current) session.current.finish();
    else if (speech.canListen) start();
    else showTimedMessage(unavailable);
  };
  return { listening, toggleListening, stop };
}

/** Stands at the end of the field. */
export const VoiceSearchButton = ({ voice: { listening, toggleListening } }: { voice: VoiceSearch }) => (
  <span className={css.microphone} data-listening={listening || undefined}>
    <IconButton
      icon={Mic}
      label={listening ? "Arrêter l'écoute" : 'Rechercher en parlant'}
      onTap={toggleListening}
      testId="bouton_dictee"
    />
  </span>
);
