/*
 * The tile that shows photo, name and level at the top of the main menu. Without a name it shows «
 * Mon profil » and invites the teacher to complete the profile, and the level is left out. What a
 * tap does is up to the parent.
 */
import { useApp } from '../../../app';
import { HomeCard } from '../../../ui/cards/HomeCard';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { PupilAvatar } from '../../../ui/icons/PupilAvatar';
import { useNotifier } from '../../../ui/navigator';
import { FittedText } from '../../../ui/texts/FittedText';
import { teacherProfile } from '../../../data/teacherProfile';
import { profilePhoto } from '../../profile';
import { activeClass } from '../../schools';
import css from './ProfileTile.module.css';

/** Drawn smaller to stand on one line, a longer name could not be read. */
const longestOnOneLine = 22;

/** Who the teacher is; leads to the profile. */
export function ProfileTile({ onTap }: { onTap: () => unknown }) {
  const app = useApp();
  const { fullName, classHeld } = useNotifier(app.service(teacherProfile).currentTeacherProfile);
  const photo = useNotifier(app.service(profilePhoto).address);
  const name = fullName.trim();
  // A name of 22 characters is still fitted to one line; from 23 on it is drawn as plain text, and
  // `data-long` lets the stylesheet treat it differently.
  const isLong = name.length > longestOnOneLine;
  // The class held in the profile counts only when `lastLevel` gives null or undefined. An empty
  // level is filtered out below, so « Enseignant » then stands without a dot after it.
  const level = app.service(activeClass).lastLevel() ?? classHeld.trim();
  return (
    <HomeCard onTap={onTap}>
      <span className={css.row}>
        <PupilAvatar photo={photo} size={56} />
        <span className={css.texts}>
          <span className={css.name} data-long={isLong || undefined}>
            {isLong ? name : <FittedText>{name || 'Mon profil'}</FittedText>}
          </span>
          <span className={css.line}>
            {name ? ['Enseignant', level].filter(Boolean).join(' · ') : 'Touchez pour compléter votre profil'}
          </span>
        </span>
        <ChevronIcon size={20} />
      </span>
    </HomeCard>
  );
}
