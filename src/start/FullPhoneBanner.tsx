import { HardDrive } from 'lucide';
import { Banner } from '../ui/Banner';

export const FullPhoneBanner = () => (
  <Banner
    urgent
    icon={HardDrive}
    text="La mémoire du téléphone est pleine : classes et notes ont besoin d'Internet. Libérez de l'espace (photos, vidéos, WhatsApp)."
    testId="bandeau_telephone_plein"
  />
);
