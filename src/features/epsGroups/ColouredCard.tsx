/*
 * Draws the card shared by groups and teams, a coloured stripe beside a tappable text, along with
 * the line and star that show a captain.
 */
import { Star } from 'lucide';
import type { ReactNode } from 'react';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { TapArea } from '../../ui/cards/TapArea';
import { cssColour } from '../../ui/icons/ColourDot';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import type { Tap } from '../../ui/useTap';
import css from './ColouredCard.module.css';
import { AppIcon } from '../../ui/icons/AppIcon';

/**
 * `menu` is placed beside the tap area, not inside it, so a tap on the options does not also run
 * `onTap`.
 */
interface ColouredCardProps {
  colour: number;
  onTap: Tap;
  children: ReactNode;
  /** The button of its options. */
  menu: ReactNode;
}
/** A group or a team, with a stripe of its colour. */
export const ColouredCard = ({ colour, onTap, children, menu }: ColouredCardProps) => (
  <SurfaceCard padding={0} compact>
    <div className={css.card}>
      <span className={css.stripe} style={{ background: cssColour(colour) }} />
      <TapArea onTap={onTap}>
        <span className={css.texts}>{children}</span>
      </TapArea>
      {menu}
    </div>
  </SurfaceCard>
);

/** `name`: empty where nobody is captain. */
export const CaptainLine = ({ name }: { name: string }) => (
  <span className={css.captain}>
    <CaptainStar muted={!name} />
    {name ? frenchSpaces(`Capitaine : ${name}`) : 'Aucun capitaine'}
  </span>
);
/**
 * `muted || undefined` leaves the attribute out when not muted. React would write `false` as
 * `data-muted="false"`, which a `[data-muted]` selector still matches.
 */
export const CaptainStar = ({ muted }: { muted?: boolean }) => (
  <span className={css.star} data-muted={muted || undefined}>
    <AppIcon icon={Star} size={15} />
  </span>
);
