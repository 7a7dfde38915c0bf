/*
 * Draws steps 2 to 4 of composing a test: the lessons, the papers or numbers of exercises, and the
 * options. The form keeps no state: all it shows is worked out from choice and choices at each
 * render, and taps go back through onChange, onTakeOut and onOpen. Whether the level has papers
 * decides if step 3 shows check boxes or steppers, and if step 4 exists.
 */
import { Fragment } from 'react';
import { counted } from '../../../core/numbers';
import { valueAt } from '../../../core/valueAt';
import { StepCard } from '../../../ui/cards/StepCard';
import { TapArea } from '../../../ui/cards/TapArea';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { Stepper } from '../../../ui/choices/Stepper';
import { SwitchRow } from '../../../ui/choices/SwitchRow';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { IconBadge } from '../../../ui/icons/IconBadge';
import { TextButton } from '../../../ui/TextButton';
import { disciplineIcon } from '../../programme';
import css from './Composer.module.css';
import {
  chosenIn,
  countedSections,
  firstWeekOfTest,
  hasPapers,
  keyOf,
  lessonsIn,
  mostExercises,
  type ChangeChoices,
  type ComposerChoices,
  type LessonChoice,
  type LessonToEvaluate,
} from './composition';

interface ComposerFormProps {
  level: string;
  choice: LessonChoice;
  /**
   * Holds the keys of the selected lessons, a count for each section and the option to complete
   * empty parts.
   */
  choices: ComposerChoices;
  /** That the class has reached. */
  week: number;
  onChange: ChangeChoices;
  /** Takes lessons out that were chosen for an earlier test. */
  onTakeOut: (lessons: readonly LessonToEvaluate[]) => void;
  /** Shows the lessons of a section. */
  onOpen: (section: string) => void;
}

/** What the test is made of. */
export function ComposerForm({ level, choice, choices, week, onChange, onTakeOut, onOpen }: ComposerFormProps) {
  // Starts from the lessons on offer, so a selected key that matches none of them is not counted.
  const chosen = choice.lessons.filter((lesson) => choices.selection.has(keyOf(lesson)));
  const first = firstWeekOfTest(week);
  // The first week itself belongs to this test: if first is 5, a lesson of week 4 is older and one
  // of week 5 isn't.
  const older = chosen.filter(({ semaine }) => semaine < first);
  const papers = hasPapers(level);
  // Sections that take no lesson, or have none to offer, would open onto an empty list. The former
  // can still appear in step 3.
  const sections = choice.sections.filter(
    (section) => !choice.withoutLesson.has(section) && lessonsIn(choice, section).length > 0,
  );
  const asked = countedSections(choice, choices);
  return (
    <>
      <StepCard
        step={2}
        title="Leçons à évaluer"
        subtitle={
          chosen.length === 0
            ? 'Ouvrez une discipline et sélectionnez les leçons.'
            : `${counted(chosen.length, 'leçon sélectionnée')}${older.length > 0 ? `, dont ${older.length} d'avant la semaine ${first}` : ''}.`
        }
        action={
          older.length > 0 && (
            <TextButton
              look="outlined"
              label={`Retirer ${counted(older.length, 'ancienne leçon')}`}
              onTap={() => onTakeOut(older)}
            />
          )
        }
      >
        {sections.length === 0 && <p className="emphasis">Aucune leçon n'est encore disponible pour ce niveau.</p>}
        {sections.map((section, index) => (
          <Fragment key={section}>
            {index > 0 && <hr className={css.line} />}
            <SectionRow {...{ choice, choices, section }} onOpen={() => onOpen(section)} />
          </Fragment>
        ))}
      </StepCard>
      <StepCard
        step={3}
        title={papers ? 'Épreuves' : 'Exercices par rubrique'}
        subtitle={
          papers ? `Modèle de composition du ${level} : vous pourrez tout modifier avant l'impression.` : undefined
        }
      >
        {asked.length === 0 && <p className="emphasis">Sélectionnez d'abord au moins une leçon.</p>}
        {asked.map((section) => {
          // A section that was never set has no entry and counts as 0.
          const count = choices.counts[section] ?? 0;
          // Builds on the choices at the time of the update, so two quick taps on different
          // sections both last. Only this section's number is replaced.
          const setCount = (next: number) =>
            onChange((before) => ({ ...before, counts: { ...before.counts, [section]: next } }));
          // A paper is either in the test or not, so its count serves as a flag: 1 when ticked, 0
          // when not, and anything above 0 shows as ticked.
          return papers ? (
            <CheckRow
              key={section}
              label={section}
              subtitle={valueAt(paperDescriptions, section)}
              checked={count > 0}
              onChange={(checked) => setCount(checked ? 1 : 0)}
            />
          ) : (
            <CountRow key={section} {...{ choice, choices, section, count }} onChange={setCount} />
          );
        })}
      </StepCard>
      {!papers && (
        <StepCard step={4} title="Options">
          <SwitchRow
            label="Compléter les parties vides"
            subtitle="Ajouter des exercices de base lorsque les leçons correspondantes ne sont pas sélectionnées."
            checked={choices.completeEmptyParts}
            onChange={(completeEmptyParts) => onChange((before) => ({ ...before, completeEmptyParts }))}
          />
        </StepCard>
      )}
    </>
  );
}

/**
 * What SectionRow and CountRow share; both work out their numbers from it instead of being given
 * them.
 */
interface SectionProps {
  choice: LessonChoice;
  choices: ComposerChoices;
  section: string;
}

/**
 * With 2 of 5 lessons chosen it shows the 2 "sur 5" in the look of a choice; with none, just the
 * total of 5.
 */
function SectionRow({ choice, choices, section, onOpen }: SectionProps & { onOpen: () => void }) {
  const total = lessonsIn(choice, section).length;
  const chosen = chosenIn(choice, choices, section).length;
  return (
    <TapArea onTap={onOpen} testId={`rubrique_${section}`}>
      <span className={css.row}>
        <IconBadge icon={disciplineIcon(section)} size={40} />
        <span className={css.texts}>
          <b>{section}</b>
          <span className={chosen > 0 ? css.chosen : 'body-text'}>
            {chosen > 0 ? `${counted(chosen, 'sélectionnée')} sur ${total}` : counted(total, 'leçon')}
          </span>
        </span>
        <ChevronIcon />
      </span>
    </TapArea>
  );
}

/**
 * The count comes from the form, since the row holds no value of its own and shows a new one only
 * after onChange has gone round.
 */
interface CountRowProps extends SectionProps {
  count: number;
  onChange: (count: number) => void;
}
function CountRow({ choice, choices, section, count, onChange }: CountRowProps) {
  // Adds up the exercises of the selected lessons: two lessons with 3 and 4 give "Jusqu'à 7". The
  // sum is information for the teacher, while the stepper's limit is mostExercises.
  const available = chosenIn(choice, choices, section).reduce((sum, lesson) => sum + lesson.nb_exercices, 0);
  return (
    <div className={css.counted}>
      <span className={css.texts}>
        <b>{section}</b>
        <span className="body-text">
          {choice.withoutLesson.has(section)
            ? 'Ajoutée automatiquement, sans leçon à sélectionner.'
            : `Jusqu'à ${counted(available, 'exercice')} pour ces leçons.`}
        </span>
      </span>
      <Stepper label={section} most={mostExercises} value={count} onChange={onChange} />
    </div>
  );
}

/**
 * Looked up by the section's name, so a key must match it to the letter, accents included.
 * satisfies checks that the values are strings and still keeps the exact keys in the type.
 */
const paperDescriptions = {
  Français: 'Compréhension du texte, maniement de la langue, expression écrite.',
  'Éveil au milieu': 'Histoire-géographie, EDHC, sciences et technologie.',
  Mathématiques: 'Opérations, géométrie, grandeurs et mesures, problème.',
  Dictée: "Texte dans le corrigé, page à pointillés pour l'élève.",
} satisfies Readonly<Record<string, string>>;
