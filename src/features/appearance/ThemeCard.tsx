/*
 * Offers the three theme modes as tiles. A tap writes the mode to the shared appearance object,
 * and the selected tile follows its themeMode notifier, so the card holds no state of its own.
 */
import { Moon, Smartphone, Sun } from 'lucide';
import { ChoiceGroup } from '../../ui/choices/ChoiceGroup';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useAppearance } from '../../ui/useAppearance';
import { useNotifier } from '../../ui/useNotifier';
import { Card } from './Card';
import { ChosenMark } from './ChosenMark';
import css from './choices.module.css';

/**
 * The const assertion keeps each value a literal, so onChange hands on 'system', 'light' or 'dark'
 * and not just a string. Each entry needs its icon, since the tile draws it without testing for
 * one.
 */
const themes = [
  { value: 'system', label: 'Auto', icon: Smartphone },
  { value: 'light', label: 'Clair', icon: Sun },
  { value: 'dark', label: 'Sombre', icon: Moon },
] as const;

export function ThemeCard() {
  const appearance = useAppearance();
  return (
    <Card title="Thème">
      <ChoiceGroup
        label="Thème"
        options={themes}
        value={useNotifier(appearance.themeMode)}
        onChange={(mode) => void appearance.setThemeMode(mode)}
        className={css.themes}
        optionClassName={css.tile}
      >
        {({ label, icon }, selected) => (
          <>
            <AppIcon icon={icon!} size={26} />
            {label}
            {selected && <ChosenMark />}
          </>
        )}
      </ChoiceGroup>
      <p className={css.note}>Auto suit les réglages du téléphone.</p>
    </Card>
  );
}
