/*
 * Chooses one picture for the welcome screen from the kept banner and the day that `welcomeDay`
 * tells. A banner still within its dates comes first, then the seasonal greeting, then nothing.
 * Both go through `Picture`, which removes itself when the image can't be drawn.
 */
import { useState } from 'react';
import { useApp } from '../../app';
import type { Day } from '../../core/clock';
import { useNotifier } from '../../ui/navigator';
import { welcomeDay } from '../home';
import { homeBanner, isShownOn, type HomeBanner } from './homeBanner';
import css from './HomeBannerSlot.module.css';

/**
 * The first day without the greeting: it is still drawn on 4 January. Days are compared as text,
 * which works because year, month and day stand in that order.
 */
const greetingEnds: Day = '2027-01-05';
const greetingText =
  "Belles fêtes de fin d'année ! Congés du 18 décembre au 4 janvier. Joyeux Noël et bonne année 2027.";
/** Of the greeting, and of a picture that does not tell its own. */
const usualRatio = 962 / 131;

/** On the welcome screen: the maker's banner, else the greeting of the season while it lasts. */
export function HomeBannerSlot() {
  const app = useApp();
  const { today } = useNotifier(app.service(welcomeDay).day);
  const banner = useNotifier(app.service(homeBanner).banner);
  // The key ties the card's `failed` state to one banner; without it, a picture that failed would
  // keep the next banner hidden too.
  if (banner && isShownOn(banner, today)) return <HomeBannerCard key={banner.id} banner={banner} />;
  if (today >= greetingEnds) return null;
  return <Picture source="/illustrations/carte_fetes_2027.webp" label={greetingText} testId="carte_fetes" />;
}

function HomeBannerCard({ banner: { image, width, height, description, link } }: { banner: HomeBanner }) {
  const { outside } = useApp().platform;
  const [failed, setFailed] = useState(false);
  // Removes the button around the picture as well, which would otherwise stay as an empty target.
  // The greeting does not step in.
  if (failed) return null;
  // A height of 0 would make the ratio infinite, so such a picture takes the usual one, about
  // 7.34.
  const picture = (
    <Picture
      source={`data:image/*;base64,${image}`}
      label={description}
      ratio={height < 1 ? usualRatio : width / height}
      testId="bandeau_serveur"
      onFailed={() => setFailed(true)}
    />
  );
  if (!link) return picture;
  return (
    <button type="button" className={`ink ${css.link}`} onClick={() => void outside.openLink(link)}>
      {picture}
    </button>
  );
}

interface PictureProps {
  source: string;
  label: string;
  ratio?: number;
  testId: string;
  onFailed?: () => void;
}
/** One that can't be drawn takes no room. */
function Picture({ source, label, ratio = usualRatio, testId, onFailed }: PictureProps) {
  const [failed, setFailed] = useState(false);
  if (failed) return null;
  return (
    <img
      className={css.picture}
      src={source}
      alt={label}
      style={{ aspectRatio: ratio }}
      onError={() => {
        setFailed(true);
        onFailed?.();
      }}
      data-testid={testId}
    />
  );
}
