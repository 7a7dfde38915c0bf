/*
 * Shows the composition of a class for one month: four figures, then the pupils by name with their
 * rank and average. Until a month is chosen the request names none, and `mois` in the answer tells
 * which one came. The screen holds the choice and the loading; `MonthChoice` and `ResultsOfMonth`
 * only draw, and report taps through callbacks. A tap on a pupil opens the entry of marks, and a
 * change reported from there has the results asked for again.
 */
import { Check } from 'lucide';
import { useMemo, useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { monthlyPrefix } from '../../../core/evaluations';
import { routes } from '../../../routes';
import { FigureTile, FigureTiles } from '../../../ui/cards/FigureTiles';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { useRows } from '../../../ui/lists/useRows';
import { RankedRow } from '../../../ui/lists/RankedRow';
import { MenuButton } from '../../../ui/MenuButton';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import type { MonthlyResults, PupilEvaluationRow } from '../../marks';
import { sortPupilsByName } from '../../../data/pupilOrder';
import { pupilFullName, useNamesakes } from '../../pupils';
import { rankWords } from '../../reportCards';
import { averageBaseOf, averageText } from '../averages';
import { HeaderChips } from '../ChipStrip';
import { NoPupils, useClassLabel } from '../../schools';
import { ShownResults } from '../ShownResults';
import { useLast, useResults } from '../useResults';
import { monthActions, exportMonthlyComposition } from './monthMenu';
import css from './MonthlyResultsScreen.module.css';

export interface MonthlyResultsGiven {
  schoolClass: ActiveClass;
}

const texts = { failed: 'Impossible de charger la composition mensuelle.', withReason: true };

/** The monthly compositions of a class, month by month. */
export default function MonthlyResultsScreen({ schoolClass }: MonthlyResultsGiven) {
  const app = useApp();
  /** The month under way before the teacher chooses. */
  const [chosen, setChosen] = useState<string>();
  const classLabel = useClassLabel(schoolClass);
  // `mois` is left out altogether until a month is chosen: spreading `false` adds no key.
  const shown = useResults(
    schoolClass,
    { kind: 'compositionMensuelle', ...(chosen !== undefined && { mois: chosen }) },
    texts,
  );
  const { results } = shown;
  // The months to offer come with the results, so the chips appear once some have been received,
  // and are built from these and not from `results`.
  const known = useLast(results);

  // The month is handed in from the results on screen, because `chosen` is still `undefined` as
  // long as no chip was tapped.
  const enterMarks = async (mois: string, pupilId: string) => {
    // Evaluations of a month are named by the prefix followed by the month;
    // `shareLabelOfEvaluation` relies on the same form when it cuts the prefix off.
    const evaluation = monthlyPrefix + mois;
    // Asks again only if the entry screen answers with something truthy. The reload is not
    // awaited, hence `void`.
    if (await app.navigator.open(routes.marksEntry, { schoolClass, evaluation, pupilId }))
      void shown.retry({ changed: true });
  };
  // The menu needs `results.mois` to know what to export, so it is disabled without results.
  // Before any choice, the selected chip is the month that the results are for.
  return (
    <Page
      header={
        <>
          <ScreenHeader
            title="Composition mensuelle"
            subtitle={classLabel}
            actions={
              <MenuButton
                items={monthActions}
                disabled={!results}
                onChoose={(action) => results && exportMonthlyComposition(app, schoolClass, results.mois, action)}
              />
            }
          />
          {known && <MonthChoice results={known} chosen={chosen ?? known.mois} onChoose={setChosen} />}
        </>
      }
      onRefresh={shown.retry}
    >
      <ShownResults of={shown}>
        {(loaded) => (
          <ResultsOfMonth
            results={loaded}
            schoolClass={schoolClass}
            onPupil={(pupilId) => enterMarks(loaded.mois, pupilId)}
            onPupils={() => shown.retry({ changed: true })}
          />
        )}
      </ShownResults>
    </Page>
  );
}

interface MonthChoiceProps {
  results: MonthlyResults;
  /**
   * Gets no check mark, even when it has marks.
   */
  chosen: string;
  onChoose: (month: string) => void;
}
/**
 * A check tells which of the other months have marks. With `Mars` and `Avril` both in
 * `mois_saisis` and `Mars` chosen, only `Avril` has one.
 */
const MonthChoice = ({ results: { mois_disponibles, mois_saisis }, chosen, onChoose }: MonthChoiceProps) => (
  <HeaderChips<string>
    label="Mois"
    options={mois_disponibles.map((value) => ({
      value,
      label: value,
      ...(value !== chosen && mois_saisis.includes(value) && { icon: Check }),
    }))}
    value={chosen}
    onChange={onChoose}
  />
);

interface ResultsOfMonthProps {
  results: MonthlyResults;
  schoolClass: ActiveClass;
  /**
   * Takes only the id; the caller adds the month of the results being shown.
   */
  onPupil: (pupilId: string) => unknown;
  /** The class may have its first ones. */
  onPupils: () => unknown;
}
function ResultsOfMonth({ results, schoolClass, onPupil, onPupils }: ResultsOfMonthProps) {
  const { statistiques, eleves } = results;
  // Also sets the threshold in the second tile: a base of 10 gives `Moyenne ≥ 5`, a base of 20
  // gives `Moyenne ≥ 10`.
  const base = averageBaseOf(results, schoolClass.level);
  const namesakes = useNamesakes(schoolClass.classId);
  // By name, even though each row shows a rank. The heading and the test for an empty class count
  // this list and not `rows`, which is what `useRows` makes of it for drawing.
  const pupils = useMemo(() => sortPupilsByName(eleves), [eleves]);
  const rows = useRows(pupils);
  // `nb_moyenne` is tested for being a number because 0 is a real count: with 45 pupils it reads
  // `0 / 45`, while a missing one gives a dash. A missing `effectif_classe` is shown as 0.
  const { moyenne_classe, plus_forte, plus_faible, nb_moyenne, effectif_classe } = statistiques;
  // Without pupils, `NoPupils` takes the place of the list and calls `onPupils` on return, which
  // asks for the results again.
  return (
    <>
      <FigureTiles>
        <FigureTile label="Moyenne de la classe" value={averageText(moyenne_classe, base)} />
        <FigureTile
          label={`Moyenne ≥ ${base / 2}`}
          value={typeof nb_moyenne === 'number' ? `${nb_moyenne} / ${effectif_classe ?? 0}` : '–'}
        />
        <FigureTile label="Plus forte moyenne" value={averageText(plus_forte, base)} />
        <FigureTile label="Plus faible moyenne" value={averageText(plus_faible, base)} />
      </FigureTiles>
      <p className={css.note}>Ces notes ne comptent pas dans la moyenne générale de l'année.</p>
      <div className={css.heading}>
        <h2 className="title">Élèves ({pupils.length})</h2>
        {pupils.length > 0 && <p className={css.hint}>Touchez un élève pour saisir</p>}
      </div>
      {pupils.length === 0 ? (
        <NoPupils classId={schoolClass.classId} onReturn={onPupils} />
      ) : (
        <SurfaceCard padding="2px 10px">
          <ul aria-label="Élèves">
            {rows.map((pupil) => (
              <RankedRow
                key={pupil.student_id}
                rank={pupil.rang ? rankWords(pupil.rang.rang, pupil.sexe, 'ᵉ') : '—'}
                name={pupilFullName(pupil)}
                detail={[namesakes.get(pupil.student_id), monthLine(pupil, base)].filter(Boolean).join(' · ')}
                onTap={() => onPupil(pupil.student_id)}
              />
            ))}
          </ul>
        </SurfaceCard>
      )}
    </>
  );
}

/**
 * Makes the line below the name of a pupil, from the average where there is one and from the
 * presence of marks otherwise.
 */
function monthLine({ moyenne, observation, notes }: PupilEvaluationRow, base: number): string {
  // Any key in `notes` is enough for `À recalculer`; unlike `awaitsAverage`, this does not look at
  // `statut`. An average of 0 is a number and goes on to the next step.
  if (typeof moyenne.valeur !== 'number') return Object.keys(notes).length > 0 ? 'À recalculer' : 'Aucune note saisie';
  // Parts that are empty or `false` are dropped before joining: 12.35 out of 20 with no
  // observation and a `PARTIELLE` status gives `12,35 / 20 · notes incomplètes`.
  return [averageText(moyenne.valeur, base), observation, moyenne.statut === 'PARTIELLE' && 'notes incomplètes']
    .filter(Boolean)
    .join(' · ');
}
