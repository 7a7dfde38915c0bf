/*
 * Lines up the icon components in a wrapping row so sizes, tints and states can be compared. It
 * covers a range of icon sizes, the badge variants, a medal both earned and not earned, colour
 * dots, an illustration and a figure on squared paper.
 */
import { Award, BookOpen, Gift } from 'lucide';
import { AccentIconTile } from '../../src/ui/icons/AccentIconTile';
import { AppIcon } from '../../src/ui/icons/AppIcon';
import { ColourDot } from '../../src/ui/icons/ColourDot';
import { IconBadge } from '../../src/ui/icons/IconBadge';
import { Illustration } from '../../src/ui/icons/Illustration';
import { MedalBadge } from '../../src/ui/icons/MedalBadge';
import { SquaredPaper } from '../../src/ui/SquaredPaper';

/**
 * The size doubles as the React key in the mapped icons, so the sizes in that array must stay
 * distinct. Wrapping lets the row run onto several lines on a narrow screen.
 */
export default () => (
  <div style={{ display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: 12 }}>
    {[16, 20, 24, 36, 52].map((size) => (
      <AppIcon key={size} icon={BookOpen} size={size} />
    ))}
    <IconBadge icon={BookOpen} circle />
    <IconBadge icon={Gift} warm />
    <AccentIconTile icon={BookOpen} tint="lavande" />
    <AccentIconTile icon={BookOpen} tint="peche" size={58} />
    <MedalBadge icon={Award} earned size={56} />
    <MedalBadge icon={Award} earned={false} size={56} />
    <ColourDot colour={0xff176b63} size={20} />
    <ColourDot colour={0xffffffff} size={20} />
    <Illustration name="illus_journal.png" height={92} />
    <SquaredPaper figure="carreaux/  |  , #|. ,##|..,  |  /figure sur quadrillage" />
  </div>
);
