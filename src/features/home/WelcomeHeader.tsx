/*
 * The top of the home screen: avatar, greeting, search, notifications and menu. The greeting is
 * first drawn on one line; `FittedText` reports the scale it needed, and too small a scale stores
 * that line in `tooLong`, which leads to a second drawing on two lines. The welcome sentence is
 * shown only beside a greeting of one line.
 */
import { Menu, Search } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useNotifier } from '../../ui/navigator';
import { HeaderRoundButton } from '../../ui/pages/HeaderRoundButton';
import { FittedText } from '../../ui/texts/FittedText';
import { useTap } from '../../ui/useTap';
import { NotificationBellButton } from '../notifications';
import { displayName } from '../profile';
import { buildGreetingLine } from './greeting';
import { openMainMenu } from '../mainScreens';
import { ProfileAvatar } from './ProfileAvatar';
import { welcomeDay } from './welcomeDay';
import css from './WelcomeHeader.module.css';

export function WelcomeHeader() {
  const app = useApp();
  const { greeting } = useNotifier(app.service(welcomeDay).day);
  const firstName = useNotifier(app.service(displayName).current);
  const line = buildGreetingLine(greeting, firstName);
  // Two thirds of its size can still be read: smaller than that, it begins a second line before the name.
  const [tooLong, setTooLong] = useState<string>();
  // Splits at the space after the first comma only: « Bonjour, Awa Marie ! » becomes « Bonjour, »
  // and « Awa Marie ! ». Without a name there is no comma, and the line stays whole. `tooLong`
  // holds the text rather than a flag, so a new greeting or name is tried on one line again. A
  // part that is still too small stores the same text, which changes nothing.
  const greetingLines = tooLong === line ? line.split(/(?<=^[^,]+,) /) : [line];
  const openMenu = useTap(() => openMainMenu(app));
  return (
    <header className={css.bar}>
      <ProfileAvatar />
      <div className={css.greeting}>
        <h1 className={css.line} data-testid="salutation_accueil">
          {greetingLines.map((text) => (
            <FittedText key={text} onScale={(scale) => scale < 2 / 3 && setTooLong(line)}>
              {text}
            </FittedText>
          ))}
        </h1>
        {greetingLines.length === 1 && <p className={css.welcome}>Bienvenue dans votre espace pédagogique.</p>}
      </div>
      <span className={css.divider} />
      <span className={css.buttons}>
        <HeaderRoundButton label="Rechercher" onTap={() => app.navigator.open(routes.search)} testId="bouton_recherche">
          <AppIcon icon={Search} size={20} />
        </HeaderRoundButton>
        <NotificationBellButton />
      </span>
      <button type="button" className={`ink ${css.menu}`} aria-label="Menu" title="Menu" onClick={openMenu}>
        <AppIcon icon={Menu} size={21} />
      </button>
    </header>
  );
}
