/*
 * Lists the lessons of one section as rows to tick, in one card per discipline. The list begins
 * with the weeks that a test covers and can be widened to everything since September, which also
 * brings up the lessons still to come. Nothing is kept here: the choices, the span of weeks and
 * the open section belong to the parent. A tick or a button goes through `choose`, which hands
 * `onChange` a function from the old choices to the new ones.
 */
import { ChevronUp } from 'lucide';
import { memo } from 'react';
import { counted } from '../../../core/numbers';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { SegmentedChoice } from '../../../ui/choices/SegmentedChoice';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { IconBadge } from '../../../ui/icons/IconBadge';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { disciplineIcon } from '../../programme';
import css from './Composer.module.css';
import {
  choose,
  cleanLessonTitle,
  firstWeekOfTest,
  keyOf,
  lessonsIn,
  type ChangeChoices,
  type ComposerChoices,
  type LessonChoice,
  type LessonToEvaluate,
} from './composition';

interface OpenSectionProps {
  level: string;
  section: string;
  /**
   * What there is to choose from; `choices` holds what has been chosen of it.
   */
  choice: LessonChoice;
  choices: ComposerChoices;
  /** That the class has reached. */
  week: number;
  /** Whether all lessons since September are wanted. */
  fromStart: boolean;
  /**
   * The parent keeps the span, so it stays the same when the teacher goes from one section to the
   * next.
   */
  onFromStart: (fromStart: boolean) => void;
  onChange: ChangeChoices;
  onClose: () => void;
}

/** The lessons of one section, by discipline: first those of the last weeks, out of some two hundred. */
export function OpenSection(props: OpenSectionProps) {
  const { level, section, choice, choices, week, fromStart, onFromStart, onChange, onClose } = props;
  // Deselecting works on this full list, so lessons that are ticked but not on display lose their
  // tick too. Selecting takes only `lessons`, which leaves out the weeks to come.
  const all = lessonsIn(choice, section);
  const taught = all.filter(({ semaine }) => semaine <= week);
  // Both ends count: in week 10 these are weeks 7 to 10, in week 2 only weeks 1 and 2.
  const recent = taught.filter(({ semaine }) => semaine >= firstWeekOfTest(week));
  // Lessons of the same discipline and week share a key, so ticking one of them shows them all as
  // ticked.
  const isChosen = (lesson: LessonToEvaluate) => choices.selection.has(keyOf(lesson));
  // Without recent lessons the switch is not drawn and the list would be empty, so everything
  // taught is shown whatever `fromStart` says. In week 10, with lessons in weeks 2 and 14 only,
  // week 2 is listed and week 14 follows as still to come.
  const isWhole = fromStart || recent.length === 0;
  const lessons = isWhole ? taught : recent;
  // A lesson read without a discipline has an empty one and goes under the name of the section.
  // Titles and filter both use this function, so such a lesson is not lost between the cards.
  const nameOf = ({ discipline }: LessonToEvaluate) => discipline || section;
  // The Set keeps disciplines in the order in which they first appear. The index in the row's key
  // tells apart lessons of one discipline that fall in the same week.
  const cardsOf = (shown: readonly LessonToEvaluate[], when = '') =>
    [...new Set(shown.map(nameOf))].map((discipline) => (
      <SectionCard key={discipline + when} title={discipline + when}>
        {shown
          .filter((lesson) => nameOf(lesson) === discipline)
          .map((lesson, index) => (
            <LessonRow
              key={`${lesson.semaine} ${index}`}
              lesson={lesson}
              chosen={isChosen(lesson)}
              onChange={onChange}
            />
          ))}
      </SectionCard>
    ));
  return (
    <>
      <SurfaceCard onTap={onClose}>
        <span className={css.row}>
          <IconBadge icon={disciplineIcon(section)} size={40} />
          <b className={css.texts}>
            {level} · {section}
          </b>
          <AppIcon icon={ChevronUp} size={22} />
        </span>
      </SurfaceCard>
      {recent.length > 0 && (
        <SegmentedChoice
          label="Semaines"
          options={[
            {
              value: false,
              label: week === 1 ? 'Semaine 1' : `Semaines ${firstWeekOfTest(week)} à ${week}`,
            },
            { value: true, label: 'Depuis la rentrée' },
          ]}
          value={fromStart}
          onChange={onFromStart}
        />
      )}
      <div className={css.actions}>
        <TextButton look="outlined" label="Tout sélectionner" onTap={() => choose(onChange, lessons, true)} />
        <TextButton look="outlined" label="Tout désélectionner" onTap={() => choose(onChange, all, false)} />
      </div>
      {cardsOf(lessons)}
      {/* one by one: no class is tested on what it is still to learn */}
      {isWhole &&
        cardsOf(
          all.filter(({ semaine }) => semaine > week),
          ' · à venir',
        )}
    </>
  );
}

interface LessonRowProps {
  lesson: LessonToEvaluate;
  /**
   * A plain boolean rather than the whole selection: `choose` makes a new Set at each change,
   * which would have every row drawn again.
   */
  chosen: boolean;
  /**
   * Has to stay the same function from one draw to the next, or `memo` finds a new prop in each
   * row and spares nothing.
   */
  onChange: ChangeChoices;
}
/** There are hundreds: only the one that was tapped is drawn again. */
const LessonRow = memo(({ lesson, chosen, onChange }: LessonRowProps) => (
  <div className={css.lesson}>
    <CheckRow
      label={`S${lesson.semaine} · ${frenchSpaces(cleanLessonTitle(lesson.intitule))}`}
      subtitle={counted(lesson.nb_exercices, 'exercice disponible')}
      checked={chosen}
      onChange={(checked) => choose(onChange, [lesson], checked)}
    />
  </div>
));
