/*
 * Names the lesson the form was opened for and says how the search for it went. The message has up
 * to three lines: the lesson, its references and the outcome.
 */
import { BookMarked } from 'lucide';
import { twoDigits } from '../../../core/days';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import type { LessonReference } from '../../programme';
import type { Search } from '../form/startForm';

/**
 * Keyed by Search, so an outcome without a sentence does not compile.
 */
const outcomes: Readonly<Record<Search, string>> = {
  running: 'Recherche de la leçon…',
  asksModel: 'Recherche de la leçon…',
  found: 'Vérifiez les choix et complétez les champs restants.',
  interrupted: 'Leçon pas encore recherchée : le réseau a manqué. Touchez « Réessayer ».',
  notFound: 'Leçon non retrouvée telle quelle dans la liste : choisissez-la, puis complétez les autres champs.',
};

interface ProgrammeBannerProps {
  lesson: LessonReference;
  /** Where it was chosen. */
  from: string | undefined;
  search: Search;
}

/** Which lesson of the programme the sheet is for, and whether its choices could be made. */
export function ProgrammeBanner({ lesson, from = 'le Programme de cours', search }: ProgrammeBannerProps) {
  const { week, discipline, lesson: title, references } = lesson;
  // Parts that are missing drop out with their separator: without a week, the line begins with the
  // discipline.
  const named = [week && `Semaine ${twoDigits(week)}`, discipline, `« ${title} »`].filter(Boolean).join(' · ');
  // Brings its own line break, so a lesson without references leaves no blank line.
  const books = references.length > 0 ? `Références : ${references.join(' ; ')}\n` : '';
  return (
    <NoticeCard
      icon={BookMarked}
      tone="neutre"
      title={`Depuis ${from}`}
      message={`${named}\n${books}${outcomes[search]}`}
    />
  );
}
