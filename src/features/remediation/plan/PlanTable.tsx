/*
 * Draws the weekly plan as a table, with one section per day and one tappable row per line.
 * Nothing is changed here: taps on a row, on the button that adds a line or on the one that redoes
 * a sheet go to the given actions, with the day concerned. The group column exists only for a plan
 * without a level group, and the same test on the plan decides it for the header and for the rows.
 */
import { Pencil, Plus } from 'lucide';
import { formatShortDate } from '../../../core/days';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { useTap } from '../../../ui/useTap';
import type { PlanActions } from './planActions';
import type { PlanRow } from './planRow';
import css from './PlanTable.module.css';
import { dashedText, dashedMaterials } from './planTexts';
import type { PlanDay, WeeklySessionPlan } from './weekPlan';
import { AppIcon } from '../../../ui/icons/AppIcon';

interface PlanTableProps {
  plan: WeeklySessionPlan;
  /**
   * Passed down to each day, which binds its own day and row to them.
   */
  actions: PlanActions;
}

/** The days of the week with their lines, wider than a phone: it moves sideways. */
export const PlanTable = ({ plan, actions }: PlanTableProps) => (
  <div className={css.sheet}>
    <div className={css.sideways}>
      <div className={css.table} data-grouped={!plan.levelGroup || undefined}>
        <div className={css.head}>
          <span>DATES</span>
          {!plan.levelGroup && <span>GROUPE</span>}
          <span>OBJECTIFS</span>
          <span>ACTIVITÉS</span>
          <span>MATÉRIEL</span>
          <span>DURÉE</span>
        </div>
        {plan.days.map((day) => (
          <Day key={day.sessionId} plan={plan} day={day} actions={actions} />
        ))}
      </div>
    </div>
    <p className={css.hint}>Faites glisser le tableau de côté pour voir toutes les colonnes.</p>
  </div>
);

/**
 * The session identifier goes into the test identifiers of rows and buttons, because a row key
 * alone names a line only within its day. A sheet marked 'retouchee' no longer follows the plan,
 * so only then is there a button to make it again.
 */
const Day = ({ plan, day, actions }: PlanTableProps & { day: PlanDay }) => (
  <section className={css.day} aria-label={`${day.name} ${formatShortDate(day.date)}`}>
    <div className={css.date}>
      <strong>{day.name}</strong>
      <p>{formatShortDate(day.date)}</p>
      {day.sheet === 'retouchee' && (
        <>
          <p className={css.mark}>Fiche retouchée&nbsp;: elle ne suit plus le plan.</p>
          <TextButton label="Refaire la fiche" onTap={() => actions.redoSheet(day)} />
        </>
      )}
    </div>
    <div>
      {day.rows.map((row) => (
        <Row
          key={row.key}
          row={row}
          grouped={!plan.levelGroup}
          testId={`plan_ligne_${day.sessionId}_${row.key}`}
          onTap={() => actions.edit(day, row)}
        />
      ))}
      <TextButton
        icon={Plus}
        label="Ajouter une ligne"
        onTap={() => actions.add(plan, day)}
        testId={`plan_ajouter_${day.sessionId}`}
      />
    </div>
  </section>
);

interface RowProps {
  row: PlanRow;
  /**
   * Must agree with the header: a row with a group cell under a header without that column would
   * shift its texts by one column.
   */
  grouped: boolean;
  testId: string;
  onTap: () => Promise<void>;
}
/**
 * The whole row is one button, so a tap on any cell opens the line. A removed line stays in the
 * table and stays tappable. Its attribute is undefined rather than false otherwise, since React
 * would write false out as text and a style that looks for the attribute would still match.
 */
const Row = ({ row, grouped, testId, onTap }: RowProps) => (
  <button
    type="button"
    className={`ink ${css.row}`}
    data-removed={row.removed || undefined}
    data-testid={testId}
    onClick={useTap(onTap)}
  >
    {grouped && <strong>{frenchSpaces(row.levels ? `${row.label}\n(${row.levels})` : row.label)}</strong>}
    <span>{frenchSpaces(dashedText(row.objectif))}</span>
    <strong>{frenchSpaces(dashedText(row.activites))}</strong>
    <span>{frenchSpaces(dashedMaterials(row.materiel))}</span>
    <span className={css.minutes}>
      <strong>{row.duree}'</strong>
      <Mark row={row} />
    </span>
  </button>
);

/** What the teacher did with a line. */
function Mark({ row: { removed, added, edited } }: { row: PlanRow }) {
  // The order decides when several are true: a line that was edited and then removed reads
  // "retirée", and an added line that was edited since reads "ajout".
  if (removed) return <span className={css.mark}>retirée</span>;
  // Compared with undefined, so that any value of added counts, even an empty one.
  if (added !== undefined) return <span className={css.mark}>ajout</span>;
  return edited ? <AppIcon icon={Pencil} size={14} label="modifiée" /> : null;
}
