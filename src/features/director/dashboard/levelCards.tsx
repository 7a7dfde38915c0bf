/*
 * Draws two cards about the levels of a school: their pupils, and their results in one evaluation.
 * Both put their rows through LevelRow and take their notes from dashboardTexts. The period card
 * keeps no state: a choice goes out through onPeriod and comes back as awaited, then as a new
 * period. Until then the select already shows the choice, while the rows give way to a loading or
 * failure panel.
 */
import type { Received } from '../../../api/answerForm';
import type { DashboardAnswer, PeriodResults } from '../../../core/directorAnswers';
import { formatWholePercent } from '../../../core/numbers';
import { evaluationPeriods } from '../../../core/evaluations';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { Select } from '../../../ui/fields/Select';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { AwaitedEntry } from '../../direction';
import { formatFigure } from '../shared/formatFigure';
import { headcountText, heldCount, repeatersText } from '../shared/headcountText';
import css from './dashboard.module.css';
import { evolutionLines, periodNote, yearNote } from './dashboardTexts';

/** The pupils of each level; with the success over the year while no period is shown. */
export function LevelsCard({ data }: { data: Received<DashboardAnswer> }) {
  const levels = data.par_niveau ?? [];
  return (
    <SectionCard title="Répartition par niveau">
      {levels.length === 0 && <p className="body-text">Aucune classe disponible.</p>}
      {levels.map(({ niveau, classes = 0, taux_reussite, ...level }) => (
        <LevelRow key={niveau} level={niveau} rate={data.periode ? undefined : formatWholePercent(taux_reussite)}>
          {`${heldCount(classes, 'classe')} · ${headcountText(level)} · ${repeatersText(level)}`}
        </LevelRow>
      ))}
      {!data.periode && <p className={css.note}>{frenchSpaces(yearNote(data))}</p>}
    </SectionCard>
  );
}

/** Chosen, and not there yet; nothing stands for the one that the backend chooses. */
export interface AwaitedPeriod extends AwaitedEntry {
  /**
   * When undefined, the select stays on the type of the period that was last received.
   */
  readonly period: string | undefined;
}
interface PeriodCardProps {
  data: Received<DashboardAnswer>;
  period: Received<PeriodResults>;
  awaited: AwaitedPeriod | undefined;
  onPeriod: (type: string) => void;
}

/** The results of each level in one evaluation, and how they went over the year. */
export function PeriodCard({ data, period, awaited, onPeriod }: PeriodCardProps) {
  const choices = evaluationPeriods(data.periodes_disponibles ?? []).map(([value, label]) => ({ value, label }));
  // The awaited choice goes before the received period; otherwise the select would jump back to
  // the old one while the new answer is on its way.
  const wanted = awaited?.period ?? period.type_evaluation;
  // A wanted type that is not on offer falls back to the first choice. This needs
  // evaluationPeriods to give at least one pair, even for an empty list.
  const chosen = choices.find(({ value }) => value === wanted) ?? choices[0]!;
  const evolution = evolutionLines(data);
  return (
    <SectionCard title="Résultats par niveau">
      <Select name="Période" options={choices} value={chosen.value} onChange={onPeriod} />
      {awaited ? <Awaited {...awaited} /> : <PeriodLevels period={period} />}
      <p className={css.note}>{frenchSpaces(periodNote(period))}</p>
      {evolution.length > 0 && (
        <>
          <h3 className={css.strong}>Évolution de la réussite</h3>
          {evolution.map((line) => (
            <p key={line} className="body-text">
              {frenchSpaces(line)}
            </p>
          ))}
        </>
      )}
    </SectionCard>
  );
}

/**
 * Only undefined means that the answer is still on its way; any text, even an empty one, counts as
 * a failure.
 */
const Awaited = ({ failure }: AwaitedEntry) =>
  failure === undefined ? <LoadingOrErrorPanel /> : <p className={css.empty}>{frenchSpaces(failure)}</p>;

function PeriodLevels({ period: { par_niveau = [] } }: { period: Received<PeriodResults> }) {
  // Levels without a ranked pupil are dropped before the empty check, so a period that has only
  // such levels gets the message and not a blank card.
  const levels = par_niveau.filter(({ effectif_avec_moyenne }) => effectif_avec_moyenne !== 0);
  if (levels.length === 0) return <p className={css.empty}>Aucun résultat pour cette période.</p>;
  return levels.map(({ niveau, moyenne, base = 20, effectif_avec_moyenne = 0, taux_reussite }) => (
    <LevelRow key={niveau} level={niveau} rate={formatWholePercent(taux_reussite)}>
      {`Moyenne ${formatFigure(moyenne)}\u00A0/\u00A0${base} · ${heldCount(effectif_avec_moyenne, 'élève classé')}`}
    </LevelRow>
  ));
}

/**
 * A rate that is undefined or empty leaves out its span; LevelsCard uses this while a period is
 * shown.
 */
const LevelRow = ({
  level,
  rate,
  children,
}: {
  level: string | undefined;
  rate?: string | undefined;
  children: string;
}) => (
  <div className={css.level}>
    <strong>{level}</strong>
    <span className="body-text">{frenchSpaces(children)}</span>
    {rate && <span className={css.rate}>{rate}</span>}
  </div>
);
