import { Plus } from 'lucide';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { schoolYearOf, type SchoolYear } from '../../../core/schoolYears';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { TextButton } from '../../../ui/TextButton';
import { addClass, useFollowingYear } from '../../schools';
import { yearOfWeek } from '../yearOfWeek';

/**
 * The year for which a week is prepared in a class of the one before: in the summer, and until the new class is added. What
 * the direction has of that week is last year's, and stays as it is.
 */
export function useOtherYear(schoolClass: ActiveClass, week: number | undefined): SchoolYear | undefined {
  const app = useApp();
  const following = useFollowingYear(schoolClass);
  if (following && !following.classes?.length) return following.year;
  const year = week === undefined ? undefined : yearOfWeek(app, schoolClass, week);
  return year === schoolYearOf(schoolClass.schoolYear) ? undefined : year;
}

interface OtherYearWeekProps {
  schoolClass: ActiveClass;
  year: SchoolYear;
  /** The class has sent its journals to a direction. */
  sends: boolean;
}

/** Where the week goes to the direction from, and how the class for it is added once its year has begun. */
export function OtherYearWeek({ schoolClass, year, sends }: OtherYearWeekProps) {
  const app = useApp();
  const isMissing = useFollowingYear(schoolClass)?.classes?.length === 0;
  if (!sends && !isMissing) return null;
  const sending = " Pour l'envoyer à la direction, ouvrez-le dans cette classe, une fois rattachée.";
  return (
    <NoticeCard
      tone="neutre"
      message={`Ce journal est pour votre classe de ${year}.${sends ? sending : ''}`}
      {...(isMissing && {
        action: (
          <TextButton icon={Plus} label={`Ajouter ma classe ${year}`} onTap={() => addClass(app, schoolClass.level)} />
        ),
      })}
    />
  );
}
