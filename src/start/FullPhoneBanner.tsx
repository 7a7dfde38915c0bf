/*
 * Tells that the phone is full, with a sentence for each consequence that applies and the advice
 * at the end.
 */
import { HardDrive } from 'lucide';
import { Banner } from '../ui/Banner';

/** `needed`: so many bytes are missing for the application itself. */
export function FullPhoneBanner({ lacksData, needed }: { lacksData: boolean; needed: number | undefined }) {
  // Compared with `undefined`, because 0 would count as absent otherwise. Megabytes are rounded
  // up: 1,500,000 bytes show as 2.
  const sentences = [
    lacksData && "La mémoire du téléphone est pleine : classes et notes ont besoin d'Internet.",
    needed !== undefined &&
      `L'application n'est pas encore sur ce téléphone et ne s'ouvre pas sans Internet : il lui faut ${Math.ceil(needed / 1024 ** 2)} Mo libres.`,
    "Libérez de l'espace (photos, vidéos, WhatsApp).",
  ];
  return <Banner urgent icon={HardDrive} text={sentences.filter(Boolean).join(' ')} testId="bandeau_telephone_plein" />;
}
