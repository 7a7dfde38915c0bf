import { ChevronUp } from 'lucide-react';
import { counted } from '../../../core/numbers';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { IconBadge } from '../../../ui/icons/IconBadge';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './Composer.module.css';
import {
  cleanLessonTitle,
  keyOf,
  lessonsIn,
  type ComposerChoices,
  type LessonChoice,
  type LessonToEvaluate,
} from './composition';
import { sectionIcon } from './sectionIcon';

interface OpenSectionProps {
  level: string;
  section: string;
  choice: LessonChoice;
  choices: ComposerChoices;
  onChange: (choices: ComposerChoices) => void;
  onClose: () => void;
}

/** The lessons of one section, by discipline. */
export function OpenSection({ level, section, choice, choices, onChange, onClose }: OpenSectionProps) {
  const lessons = lessonsIn(choice, section);
  const nameOf = ({ discipline }: LessonToEvaluate) => discipline || section;
  const disciplines = [...new Set(lessons.map(nameOf))];
  const choose = (those: readonly LessonToEvaluate[], chosen: boolean) => {
    const selection = new Set(choices.selection);
    for (const key of those.map(keyOf)) {
      if (chosen) selection.add(key);
      else selection.delete(key);
    }
    onChange({ ...choices, selection });
  };
  return (
    <>
      <SurfaceCard onTap={onClose}>
        <span className={css.row}>
          <IconBadge icon={sectionIcon(section)} size={40} />
          <b className={css.texts}>
            {level} · {section}
          </b>
          <AppIcon icon={ChevronUp} size={22} />
        </span>
      </SurfaceCard>
      <div className={css.actions}>
        <TextButton look="outlined" label="Tout sélectionner" onTap={() => choose(lessons, true)} />
        <TextButton look="outlined" label="Tout désélectionner" onTap={() => choose(lessons, false)} />
      </div>
      {disciplines.map((discipline) => (
        <SectionCard key={discipline} title={discipline}>
          {lessons
            .filter((lesson) => nameOf(lesson) === discipline)
            .map((lesson, index) => (
              <CheckRow
                key={`${lesson.semaine} ${index}`}
                label={`S${lesson.semaine} · ${frenchSpaces(cleanLessonTitle(lesson.intitule))}`}
                subtitle={counted(lesson.nb_exercices, 'exercice disponible')}
                checked={choices.selection.has(keyOf(lesson))}
                onChange={(chosen) => choose([lesson], chosen)}
              />
            ))}
        </SectionCard>
      ))}
    </>
  );
}
