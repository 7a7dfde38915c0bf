/*
 * Puts the tip of the day on the welcome screen in one of three forms: nothing without a tip, a
 * single line when folded, the full card otherwise. Whether it is folded is read from the hidden
 * sections of the home choices, and both forms flip it through the same toggle; the notifier then
 * renders the section again.
 */
import { Lightbulb } from 'lucide';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { HomeCard } from '../../ui/cards/HomeCard';
import { HomeSection } from '../../ui/cards/HomeSection';
import { TapArea } from '../../ui/cards/TapArea';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useNotifier } from '../../ui/navigator';
import { SectionFoldChevron, homeChoices } from '../home';
import { useFirstWelcome } from './firstUse/useFirstWelcome';
import { TipCard } from './TipCard';
import css from './TipSection.module.css';
import { tipDisplayText } from './tipTexts';
import { useTips } from './useTips';

/**
 * The key under which the folding is kept, so another value would lose the choices already made;
 * it is the test id of the open form too.
 */
const section = 'bon_a_savoir';

/** On the welcome screen: the tip of the day, or one line of it where the teacher has folded it. */
export function TipSection() {
  const app = useApp();
  const { hiddenSections, toggleHiddenHomeSection } = app.service(homeChoices);
  const folded = useNotifier(hiddenSections).has(section);
  const tip = useTips().state?.tipOfTheDay;
  // Stands before the early return because React needs the same hooks in each render; the welcome
  // therefore doesn't depend on there being a tip.
  useFirstWelcome();
  if (!tip) return null;
  const toggle = () => void toggleHiddenHomeSection(section);
  if (folded)
    return (
      <HomeCard testId="bon_a_savoir_replie">
        <div className={css.folded}>
          <TapArea onTap={toggle}>
            <span className={css.line}>
              <AppIcon icon={Lightbulb} size={20} colour="var(--miel)" />
              <span className={css.text}>{tipDisplayText(tip)}</span>
            </span>
          </TapArea>
          <SectionFoldChevron section={section} folded what="la carte Bon à savoir" />
        </div>
      </HomeCard>
    );
  return (
    <HomeSection
      icon={Lightbulb}
      title="Bon à savoir"
      onToggleHidden={toggle}
      link="Tout voir"
      onLink={() => app.navigator.open(routes.tips)}
      testId={section}
    >
      <TipCard tip={tip} />
    </HomeSection>
  );
}
