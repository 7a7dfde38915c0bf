/*
 * Leads through the welcome pages one at a time, by swiping or by the button in the footer. A
 * single index is shared by the swiped pages, the dots and the button, so they can't disagree.
 * Skipping and finishing both close the route, which lets the caller that awaited its opening go
 * on.
 */
import { ArrowRight, Check, ExternalLink } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { BigButton } from '../../../ui/BigButton';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { SwipedPages } from '../../../ui/lists/SwipedPages';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { activeClass } from '../../schools';
import { firstPage, welcomePages, type WelcomePage } from './pages';
import css from './WelcomeCarouselScreen.module.css';

/** What is new, a few pages to swipe through. */
export default function WelcomeCarouselScreen() {
  const { close } = useRoute();
  const app = useApp();
  const [index, setIndex] = useState(0);
  // Built once, in the state's initialiser: a class made while the carousel is open doesn't change
  // the first page under the reader. The titles serve as keys here, so no two pages may share one.
  const [pages] = useState(() => [firstPage(!!app.service(activeClass).activeClassNotifier.value), ...welcomePages]);
  // With five pages the last index is 4. There the button closes instead of counting up, so it
  // can't push the index past the end.
  const last = index === pages.length - 1;
  return (
    <main className={css.screen}>
      <header className={css.header}>
        <TextButton label="Passer" onTap={() => close()} testId="bienvenue_passer" />
      </header>
      <div className={css.pages}>
        <SwipedPages
          pages={pages.map((page) => ({ key: page.title, content: <Page {...page} /> }))}
          index={index}
          onIndexChange={setIndex}
        />
      </div>
      <footer className={css.footer}>
        <p className={css.dots} role="img" aria-label={`Page ${index + 1} sur ${pages.length}`}>
          {pages.map(({ title }, at) => (
            <span key={title} data-current={at === index || undefined} />
          ))}
        </p>
        <BigButton
          icon={last ? Check : ArrowRight}
          label={last ? 'Commencer' : 'Suivant'}
          onTap={() => (last ? close() : setIndex(index + 1))}
          testId="bienvenue_suivant"
        />
      </footer>
    </main>
  );
}

function Page({ icon, tint, title, text, action }: WelcomePage) {
  const { navigator } = useApp();
  // The tint becomes the name of a CSS variable: 'miel' gives var(--miel) for the badge.
  return (
    <section className={css.page}>
      <span className={css.badge} style={{ '--tint': `var(--${tint})` }}>
        <AppIcon icon={icon} size={56} />
      </span>
      <h1 className={css.title}>{title}</h1>
      <p className={css.text}>{frenchSpaces(text)}</p>
      {action && <TextButton icon={ExternalLink} label={action.label} onTap={() => navigator.open(action.to)} />}
    </section>
  );
}
