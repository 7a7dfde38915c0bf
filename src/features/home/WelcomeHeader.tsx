import { Menu, Search } from 'lucide-react';
import { useApp } from '../../app';
import { isReady, routes } from '../../routes';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useNotifier } from '../../ui/navigator';
import { FittedText } from '../../ui/texts/FittedText';
import { useTap } from '../../ui/useTap';
import { NotificationBell } from '../notifications';
import { displayName } from '../profile';
import { greetingLine } from './greeting';
import { openMainMenu } from './menu/openMainMenu';
import { ProfileAvatar } from './ProfileAvatar';
import { welcomeDay } from './welcomeDay';
import css from './WelcomeHeader.module.css';

export function WelcomeHeader() {
  const app = useApp();
  const { greeting } = useNotifier(app.service(welcomeDay).day);
  const firstName = useNotifier(app.service(displayName).current);
  const openMenu = useTap(() => openMainMenu(app));
  return (
    <header className={css.bar}>
      <ProfileAvatar />
      <div className={css.greeting}>
        <h1 className={css.line} data-testid="salutation_accueil">
          <FittedText>{greetingLine(greeting, firstName)}</FittedText>
        </h1>
        <p className={css.welcome}>Bienvenue dans votre espace pédagogique.</p>
      </div>
      <span className={css.divider} />
      {isReady(routes.search) && (
        <button
          type="button"
          className={`ink ${css.round}`}
          aria-label="Rechercher"
          onClick={() => void app.navigator.open(routes.search)}
          data-testid="bouton_recherche"
        >
          <AppIcon icon={Search} size={20} />
        </button>
      )}
      <NotificationBell />
      <button type="button" className={`ink ${css.menu}`} aria-label="Menu" title="Menu" onClick={openMenu}>
        <AppIcon icon={Menu} size={21} />
      </button>
    </header>
  );
}
