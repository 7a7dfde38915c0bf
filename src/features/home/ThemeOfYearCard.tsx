/*
 * Shows the theme of the year on a card that can be folded. Whether it is folded lives in
 * `homeChoices`, not here: a tap changes the stored set, the notifier fires and the card is drawn
 * again in its other form.
 */
import { useApp } from '../../app';
import { HomeCard } from '../../ui/cards/HomeCard';
import { TapArea } from '../../ui/cards/TapArea';
import { Illustration } from '../../ui/icons/Illustration';
import { useNotifier } from '../../ui/navigator';
import { SectionFoldChevron } from './SectionFoldChevron';
import { homeChoices } from './homeChoices';
import css from './ThemeOfYearCard.module.css';

/**
 * Stored in the preferences as the name of the folded section: with another value, a card that a
 * teacher has folded would open again.
 */
const section = 'theme_annee';

/** The motto of the school year. */
export function ThemeOfYearCard({ theme }: { theme: string }) {
  const { hiddenSections, toggleHiddenHomeSection } = useApp().service(homeChoices);
  const folded = useNotifier(hiddenSections).has(section);
  // Shared by both forms. Folded, it is wrapped in a tap area, so that touching the text unfolds
  // the card; open, it is plain text and only the chevron folds it.
  const text = (
    <span className={css.text} data-testid={section}>
      {theme}
    </span>
  );
  return (
    <HomeCard background="var(--theme-of-year)" testId={folded ? 'theme_annee_replie' : undefined}>
      <div className={css.card} data-folded={folded || undefined}>
        {folded ? (
          <TapArea onTap={() => toggleHiddenHomeSection(section)}>{text}</TapArea>
        ) : (
          <>
            {text}
            <span className={css.picture}>
              <Illustration name="illus_accueil_livre.png" height={62} align="right center" />
            </span>
          </>
        )}
        <SectionFoldChevron section={section} folded={folded} what="le thème de l'année" />
      </div>
    </HomeCard>
  );
}
