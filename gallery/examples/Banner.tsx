/*
 * Renders three banners: one with an action, one that can also be closed, and an urgent one with a
 * progress bar as its child. The handlers do nothing.
 */
import { CloudDownload, MonitorSmartphone } from 'lucide';
import { Banner } from '../../src/ui/Banner';
import { ProgressBar } from '../../src/ui/states/ProgressBar';

/**
 * The progress figures are typed separately and must agree: 24,0 of 60,0 Mo is 40 %, hence the
 * value 0.4.
 */
export default () => (
  <>
    <Banner
      icon={MonitorSmartphone}
      text="Votre compte est ouvert sur votre autre appareil. Vos modifications restent enregistrées ici."
      action={{ label: 'Utiliser ici', onTap: () => {} }}
    />
    <Banner
      icon={CloudDownload}
      text="Une nouvelle version est disponible."
      action={{ label: 'Mettre à jour', onTap: () => {} }}
      onClose={() => {}}
    />
    <Banner
      urgent
      icon={CloudDownload}
      text="Téléchargement : 40 % · 24,0 Mo sur 60,0 Mo"
      action={{ label: 'Annuler', onTap: () => {} }}
    >
      <ProgressBar value={0.4} label="Mise à jour" />
    </Banner>
  </>
);
