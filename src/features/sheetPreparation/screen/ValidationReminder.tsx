/*
 * Reminds the teacher that generated sheets need checking, and counts each dismissal in the
 * preferences; once two are stored it renders nothing.
 */
import { useState } from 'react';
import { useApp } from '../../../app';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { TextButton } from '../../../ui/TextButton';

const key = 'rappel_validation_fermetures';

/** Stands there until the teacher has closed it twice. */
export function ValidationReminder() {
  const { preferences } = useApp().platform;
  // Read once at mount: a first dismissal stores 1, which is below 2, so the card returns at the
  // next mount.
  const [shown, setShown] = useState(() => (preferences.getNumber(key) ?? 0) < 2);
  if (!shown) return null;
  const hide = () => {
    setShown(false);
    void preferences.setNumber(key, (preferences.getNumber(key) ?? 0) + 1);
  };
  return (
    <NoticeCard
      tone="neutre"
      message="Les fiches générées doivent être contrôlées et validées par l'enseignant avant leur utilisation en classe."
      action={<TextButton label="Masquer" onTap={hide} />}
    />
  );
}
