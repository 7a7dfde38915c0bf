import { ExternalLink } from 'lucide';
import { useApp } from '../../app';
import { siteAddress } from '../../core/siteAddress';
import type { Outside } from '../../platform/platform';
import { TextButton } from '../../ui/TextButton';

/** Whether the page could be opened. */
const openPrivacyPolicy = (outside: Outside): Promise<boolean> =>
  outside.openLink(`${siteAddress}/confidentialite.html`);

/** Stands at the foot of a notice card, at its left. */
export function PrivacyLink() {
  const { outside } = useApp().platform;
  return (
    <TextButton icon={ExternalLink} label="Politique de confidentialité" onTap={() => openPrivacyPolicy(outside)} />
  );
}
