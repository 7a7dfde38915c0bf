import { Volume2 } from 'lucide';
import { useEffect } from 'react';
import { useApp } from '../../app';
import { TextButton } from '../../ui/TextButton';

/** Says a word in French. It ends with the screen, and with the next word. */
export function ListenButton({ text }: { text: string }) {
  const { speech } = useApp().platform;
  useEffect(() => () => speech.silence(), [speech, text]);
  const listen = () => {
    speech.silence();
    void speech.speak(text);
  };
  return <TextButton icon={Volume2} look="outlined" label="Écouter" onTap={listen} />;
}
