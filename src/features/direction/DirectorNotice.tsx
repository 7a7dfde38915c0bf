import { AppIcon, type Icon } from '../../ui/icons/AppIcon';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import css from './direction.module.css';

export const DirectorNotice = ({ icon, text }: { icon: Icon; text: string }) => (
  <div className={css.notice} role="status">
    <AppIcon icon={icon} size={42} colour="var(--text-secondary)" />
    <p>{frenchSpaces(text)}</p>
  </div>
);
