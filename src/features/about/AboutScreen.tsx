/*
 * Shows the application's icon, name and version above a column of facts about its publisher. The
 * version comes from the platform, the other facts from constants. Two of the cards can be tapped:
 * the address for customers leads to the support screen inside the application, the web site is
 * opened outside it. The only state kept here is whether the icon's picture failed to load.
 */
import { Building2, Globe, Mail, School, UserRound } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import { publisher } from '../../core/publisher';
import { routes } from '../../routes';
import { TapArea } from '../../ui/cards/TapArea';
import { AppIcon, type Icon } from '../../ui/icons/AppIcon';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { useRoute } from '../../ui/navigator';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import css from './AboutScreen.module.css';
import { productSite } from './productSite';

/** « À propos »: the version, who makes it, and how to reach them. */
export default function AboutScreen() {
  const { navigator, platform } = useApp();
  const { showTimedMessage } = useRoute();
  const { name, build } = platform.device.version;
  // `openLink` tells by its result whether the link was opened; when it was not, a passing message
  // says so and the teacher stays on this screen.
  const openSite = async () => {
    if (!(await platform.outside.openLink(productSite))) showTimedMessage("Impossible d'ouvrir le lien.");
  };
  // Goes to the application's own form, with the help category chosen and an empty message, rather
  // than to a mail program.
  const writeToSupport = () => navigator.open(routes.support, { category: 'AIDE', message: '' });
  return (
    <main className={css.screen}>
      <div className={css.column}>
        <ScreenHeader title="À propos" />
        <ApplicationIcon />
        <p className={css.name}>Le Marelune</p>
        <p className={css.version}>
          Version {name} (build {build})
        </p>
        <div className={css.cards}>
          <Fact icon={UserRound} caption="Auteur et concepteur" value={publisher.author} />
          <Fact
            icon={Building2}
            caption="Éditée et commercialisée par"
            value={`${publisher.name}\n${publisher.postalAddress}`}
          />
          <Fact icon={Mail} caption="Service client" value={publisher.email} onTap={writeToSupport} />
          <Fact icon={Globe} caption="Site web" value={productSite} onTap={openSite} />
        </div>
      </div>
    </main>
  );
}

/**
 * Starts with the picture; its `onError` sets `missing`, and the next rendering draws the school
 * icon at the same 84 pixels, so the layout does not move.
 */
function ApplicationIcon() {
  const [missing, setMissing] = useState(false);
  return (
    <span className={css.icon}>
      {missing ? (
        <AppIcon icon={School} size={84} />
      ) : (
        <img src="/icons/icon_full.png" alt="" width={84} height={84} onError={() => setMissing(true)} />
      )}
    </span>
  );
}

/**
 * What one card shows, and what a tap on it does, if anything.
 */
interface FactProps {
  icon: Icon;
  caption: string;
  /**
   * May hold a line break, as the publisher's name and postal address do.
   */
  value: string;
  onTap?: (() => unknown) | undefined;
}
/**
 * Without `onTap` the card is plain information and has no chevron. `breakable` adds its invisible
 * break points to the shown text alone: the handlers use the address as it was, without them.
 */
function Fact({ icon, caption, value, onTap }: FactProps) {
  return (
    <div className={css.card}>
      <TapArea onTap={onTap}>
        <span className={css.fact}>
          <span className={css.factIcon}>
            <AppIcon icon={icon} />
          </span>
          <span className={css.texts}>
            <span className={css.caption}>{caption}</span>
            <span className={css.value}>{breakable(value)}</span>
          </span>
          {onTap && <ChevronIcon size={20} />}
        </span>
      </TapArea>
    </div>
  );
}

/** An address that is too long for its line goes on after `@` or `//`, not in the middle of a word. */
const breakable = (text: string) => text.replace(/@|:\/\//g, '$&\u200B');
