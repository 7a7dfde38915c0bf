/*
 * Warns that the phone's date is wrong and writes that date out, so that the reader can see the
 * error.
 */
import { CalendarX2 } from 'lucide';
import type { Day } from '../core/clock';
import { formatLongFrenchDate } from '../core/days';
import { Banner } from '../ui/Banner';

export const WrongDateBanner = ({ today }: { today: Day }) => (
  <Banner
    urgent
    icon={CalendarX2}
    text={`La date de ce téléphone est fausse : ${formatLongFrenchDate(today)}. Corrigez-la dans ses réglages : vos appels et vos documents la portent.`}
    testId="bandeau_date_fausse"
  />
);
