import { UserRound } from 'lucide';
import { AppIcon } from './AppIcon';
import css from './PupilAvatar.module.css';

export interface PupilAvatarProps {
  /** The address of the photo. */
  photo?: string;
  size: number;
  initials?: string;
}

/** Initials, or a person, where there is no photo or it can't be shown. */
export const PupilAvatar = ({ photo, size, initials = '' }: PupilAvatarProps) => (
  <span className={css.avatar} aria-hidden style={{ width: size, height: size, fontSize: size * 0.34 }}>
    {initials.trim() || <AppIcon icon={UserRound} size={size / 2} />}
    {photo && (
      <img
        key={photo}
        className={css.photo}
        src={photo}
        alt=""
        decoding="async"
        onError={(event) => (event.currentTarget.hidden = true)}
      />
    )}
  </span>
);
