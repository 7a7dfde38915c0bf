/*
 * Draws the bar of main tabs and moves between them. A tap on the current tab is handed to the
 * screen through onReselect and never navigates; a tap on another one either opens its route or
 * goes back to the home screen. The bar keeps no state: the screen that draws it says which tab is
 * current.
 */
import { FolderOpen, House, Settings, Users } from 'lucide';
import { useApp } from '../../app';
import { routes, type MainTab } from '../../routes';
import { AppIcon } from '../../ui/icons/AppIcon';
import { openMainScreen } from '../../ui/navigation/openMainScreen';
import { FittedText, FittedTogether } from '../../ui/texts/FittedText';
import css from './BottomTabBar.module.css';

/**
 * The home tab has no route, since that screen lies beneath the others and is returned to rather
 * than opened. The satisfies clause checks the tab names while keeping the exact type of each
 * entry.
 */
const tabs = [
  { tab: 'accueil', label: 'Accueil', icon: House, to: undefined },
  { tab: 'mesFiches', label: 'Mes fiches', icon: FolderOpen, to: routes.mySheets },
  { tab: 'mesClasses', label: 'Mes classes', icon: Users, to: routes.classes },
  { tab: 'reglages', label: 'Réglages', icon: Settings, to: routes.settings },
] as const satisfies readonly { tab: MainTab; [given: string]: unknown }[];

export interface BottomTabBarProps {
  current: MainTab;
  /** The current tab was tapped again. */
  onReselect?: () => void;
}

/** At the foot of the main screens. Whatever is open closes first, so that at most one of them lies above the home screen. */
export function BottomTabBar({ current, onReselect }: BottomTabBarProps) {
  const { navigator } = useApp();
  const open = ({ tab, to }: (typeof tabs)[number]) => {
    // Without onReselect, tapping the current tab does nothing.
    if (tab === current) onReselect?.();
    else void (to ? openMainScreen(navigator, to) : navigator.backTo('home'));
  };
  return (
    <nav className={css.bar} aria-label="Écrans principaux">
      <FittedTogether>
        {tabs.map((tab) => (
          <button
            key={tab.tab}
            type="button"
            className={`ink ${css.tab}`}
            aria-current={tab.tab === current ? 'page' : undefined}
            onClick={() => open(tab)}
          >
            <span className={css.icon}>
              <AppIcon icon={tab.icon} size={23} />
            </span>
            <FittedText align="center">{tab.label}</FittedText>
          </button>
        ))}
      </FittedTogether>
    </nav>
  );
}
