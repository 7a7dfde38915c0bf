import { NoticeCard } from '../cards/NoticeCard';

/** Above what was begun before the phone ended the application. */
export const ResumedTexts = () => (
  <NoticeCard tone="neutre" message="Vos textes qui n'étaient pas encore dans un document ont été repris." />
);
