/*
 * Puts the chosen tools into a section of the welcome screen that can be folded away. The stored
 * choice is resolved to tools, which go to the grid, while their routes are announced as likely
 * next screens. Both the choice and the hidden sections are observed, so a change made elsewhere
 * shows here at once.
 */
import { Wrench } from 'lucide';
import { useMemo } from 'react';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { HomeSection } from '../../ui/cards/HomeSection';
import { useLikelyScreens, useNotifier } from '../../ui/navigator';
import { homeChoices } from '../home';
import { homeToolsChoice, resolveHomeTools } from './choice';
import { HomeToolsGrid } from './HomeToolsGrid';

/**
 * Names the section among the hidden ones and serves as its test id: another value would forget
 * who has folded it.
 */
const section = 'outils_pedagogiques';

/** The teacher's own corner of tools on the welcome screen. */
export function HomeTools() {
  const app = useApp();
  const { hiddenSections, toggleHiddenHomeSection } = app.service(homeChoices);
  const choice = useNotifier(app.service(homeToolsChoice).choice);
  const tools = useMemo(() => resolveHomeTools(choice), [choice]);
  // Both memos keep their arrays between renders, so the routes are announced anew only when the
  // choice changes.
  useLikelyScreens(useMemo(() => tools.map(({ to }) => to), [tools]));
  return (
    <HomeSection
      icon={Wrench}
      title="Outils pédagogiques"
      hidden={useNotifier(hiddenSections).has(section)}
      onToggleHidden={() => void toggleHiddenHomeSection(section)}
      link="Voir tout"
      onLink={() => app.navigator.open(routes.tools)}
      testId={section}
    >
      <HomeToolsGrid tools={tools} />
    </HomeSection>
  );
}
