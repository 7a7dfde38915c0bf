/*
 * Lays out the appearance settings in one column: a sample, the text size, the theme, then the
 * body and title fonts. The size and theme cards read and write the shared appearance object
 * themselves, while the two font grids get their value and callback from here. A tap goes to a
 * setter, and the value shown comes back through the matching notifier, so there is no draft and
 * no save step.
 */
import { CircleCheck, Download } from 'lucide';
import { bodyFonts, titleFonts } from '../../ui/appearance';
import { AppIcon } from '../../ui/icons/AppIcon';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { useAppearance } from '../../ui/useAppearance';
import { useNotifier } from '../../ui/useNotifier';
import css from './AppearanceScreen.module.css';
import { Card } from './Card';
import { FontGrid } from './FontGrid';
import { Preview } from './Preview';
import { TextScaleCard } from './TextScaleCard';
import { ThemeCard } from './ThemeCard';

/** Every choice is seen at once, here and in all the application. */
export default function AppearanceScreen() {
  // The two useNotifier calls inside the JSX below are hooks as well. They must run at each render
  // and in the same order, so a font card can't be put behind a condition without moving its call
  // up here first.
  const appearance = useAppearance();
  return (
    <main className={css.screen}>
      <div className={css.column}>
        <ScreenHeader title="Apparence" />
        <p className={css.lead}>Adaptez l'affichage à votre confort.</p>
        <Preview />
        <TextScaleCard />
        <ThemeCard />
        <Card title="Police d'écriture">
          <FontGrid
            label="Police d'écriture"
            fonts={bodyFonts}
            value={useNotifier(appearance.bodyFont)}
            onChange={(font) => void appearance.setBodyFont(font)}
          />
          <p className={css.note}>
            <AppIcon icon={Download} size={18} />
            Les polices autres qu'Inter et Poppins nécessitent une connexion lors de leur premier téléchargement.
          </p>
        </Card>
        <Card title="Police des titres">
          <p className={css.note}>
            Facultatif&nbsp;: une police plus habillée pour certains titres, sans toucher au reste du texte.
          </p>
          <FontGrid
            label="Police des titres"
            fonts={[undefined, ...titleFonts]}
            value={useNotifier(appearance.titleFont)}
            onChange={(font) => void appearance.setTitleFont(font)}
          />
        </Card>
        <p className={css.applied}>
          <AppIcon icon={CircleCheck} size={20} />
          Les modifications s'appliquent immédiatement.
        </p>
      </div>
    </main>
  );
}
