/*
 * Shows a pupil's marks in one composition, with the result they give and the summary of the year
 * below. The caller holds the chosen composition, and the segments only report another choice.
 * Tapping a subject starts marks entry there, and `onMarkChange` is handed along to that entry.
 * Comparing compositions opens another screen from the transcript already at hand.
 */
import { ChartColumn, Pencil } from 'lucide';
import { useApp } from '../../../app';
import { compositionNamesForLevel, narrowEvaluationLabel, subjectDisplayName } from '../../../core/evaluations';
import { routes } from '../../../routes';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { SegmentedChoice } from '../../../ui/choices/SegmentedChoice';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { useTap } from '../../../ui/useTap';
import { pupilFullName } from '../../pupils';
import { formatMarkShort } from '../../reportCards';
import { AnnualSummaryCard } from './AnnualSummaryCard';
import css from './NotesTab.module.css';
import { enterMarksFrom } from './pupilMarks';
import { ResultCard } from './ResultCard';
import { pupilMarkFor, subjectsMarkedIn } from './transcript';
import type { TranscriptOf } from './transcriptOf';

interface NotesTabProps extends TranscriptOf {
  /**
   * Selects the result card as well as the marks, so the two speak of the same composition.
   */
  evaluation: string;
  onEvaluation: (evaluation: string) => void;
  /**
   * Not called here: enterMarksFrom receives it with each tap.
   */
  onMarkChange: () => Promise<void>;
}

/** The marks of one composition, to read and to change, and what they give. */
export function NotesTab({ evaluation, onEvaluation, onMarkChange, ...of }: NotesTabProps) {
  // `of` gathers the props that the cards and marks entry share, and is passed on whole.
  const { transcript, schoolClass, pupil } = of;
  const app = useApp();
  // The default applies to an undefined level, so the functions below get a string.
  const { level = '' } = schoolClass;
  // The order of this list matters: a tap passes `subjects.slice(place)`, the tapped subject and
  // those after it. With five subjects, tapping the third (place 2) hands over the last three, and
  // the first two are left out.
  const subjects = subjectsMarkedIn(transcript, evaluation, level);
  // Takes the transcript as it is at the tap, along with the name and sex.
  const compare = () =>
    app.navigator.open(routes.compositionComparison, {
      transcript,
      level,
      name: pupilFullName(pupil),
      sex: pupil.sexe,
    });
  return (
    <>
      <SegmentedChoice
        label="Composition"
        height={34}
        options={compositionNamesForLevel(level).map((name) => ({
          value: name,
          label: narrowEvaluationLabel(name),
          testId: `segment_${name}`,
        }))}
        value={evaluation}
        onChange={onEvaluation}
      />
      <ResultCard {...of} evaluation={evaluation} />
      <div className={css.heading}>
        <h2 className={css.title}>Notes par matière</h2>
        <p className={css.hint}>Touchez une note pour la modifier</p>
      </div>
      <SurfaceCard padding="2px 12px">
        <ul className={css.subjects}>
          {subjects.map(({ discipline, bareme }, place) => (
            <SubjectRow
              key={discipline}
              subject={discipline}
              total={bareme}
              {...pupilMarkFor(transcript, evaluation, discipline)}
              testId={`note_${discipline}_${evaluation}`}
              onTap={() => enterMarksFrom(app, of, evaluation, subjects.slice(place), onMarkChange)}
            />
          ))}
        </ul>
      </SurfaceCard>
      <SurfaceCard onTap={compare} testId="comparer_compositions">
        <span className={css.compare}>
          <AppIcon icon={ChartColumn} colour="var(--accent)" />
          <span className={css.name}>Comparer les compositions</span>
          <ChevronIcon />
        </span>
      </SurfaceCard>
      <AnnualSummaryCard {...of} />
    </>
  );
}

interface SubjectRowProps {
  subject: string;
  total: number;
  /**
   * Comes from spreading what pupilMarkFor returns. Undefined means no mark and is shown as a
   * dash; 0 is a real mark, which is why the row compares with undefined instead of testing
   * truthiness.
   */
  value?: number;
  onTap: () => unknown;
  testId: string;
}
/**
 * Separate from the list for the sake of useTap, a hook that can't be called in a loop whose
 * length changes with the composition.
 */
const SubjectRow = ({ subject, total, value, onTap, testId }: SubjectRowProps) => (
  <li>
    <button type="button" className={css.subject} onClick={useTap(onTap)} data-testid={testId}>
      <span className={css.name}>{subjectDisplayName(subject)}</span>
      <span className={css.mark}>
        <strong data-missing={value === undefined || undefined}>{formatMarkShort(value, '–')}</strong>
        {` / ${formatMarkShort(total)}`}
        <AppIcon icon={Pencil} size={15} />
      </span>
    </button>
  </li>
);
