/*
 * Shows a class's averages for the year where its level is primary, and an empty state instead of
 * figures for other levels. In the primary case one useResults call supplies everything: the body
 * draws its figures, and the header menu makes a PDF from the same results to share it or send it
 * to the head. Marks entry opens as a screen of its own, and its answer decides whether the
 * results are loaded again. The part that draws the figures holds no state: it works from its
 * props and reports taps through callbacks, which open an evaluation or the ranking sheet.
 */
import { BookOpen, ListOrdered, Send, Share2, SquarePen } from 'lucide';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { isKindergartenLevel, isPrimaryLevel } from '../../../core/levels';
import { routes } from '../../../routes';
import { BigButton } from '../../../ui/BigButton';
import { FigureTile, FigureTiles } from '../../../ui/cards/FigureTiles';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { IconBadge } from '../../../ui/icons/IconBadge';
import { MenuButton } from '../../../ui/MenuButton';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { EmptyState } from '../../../ui/states/EmptyState';
import { TextButton } from '../../../ui/TextButton';
import { useTap } from '../../../ui/useTap';
import type { ClassStatistics } from '../../marks';
import { exportClassStatistics, sendMadeToDirection } from '../../reportCards';
import { averageBaseOf, averageText } from '../averages';
import { shareMade } from '../sharing/resultDocuments';
import { ShownResults } from '../ShownResults';
import { useResults } from '../useResults';
import { classedShare, evolutionOf, rankingText } from './classStatistics';
import css from './ClassStatisticsScreen.module.css';

const actions = [
  { value: 'partager', label: 'Partager (PDF)', icon: Share2 },
  { value: 'envoyer', label: 'Envoyer au directeur (PDF)', icon: Send },
] as const;
/**
 * Kept outside the component, so that useResults is handed the same object at each render.
 */
const texts = { failed: 'Impossible de charger les statistiques.' };

/** The year of a whole class. */
export default function ClassStatisticsScreen({ schoolClass }: { schoolClass: ActiveClass }) {
  const title = 'Statistiques de la classe';
  const { navigator } = useApp();
  const { level } = schoolClass;
  // Decided before YearOfClass is mounted, so its useResults doesn't run for a level that has no
  // averages.
  if (isPrimaryLevel(level)) return <YearOfClass schoolClass={schoolClass} title={title} />;
  // Used only where the level is a kindergarten one. A level that is neither primary nor
  // kindergarten gets the same message without a button, because spreading `false` into the props
  // adds nothing.
  const openObservations = () => navigator.open(routes.kindergarten, { schoolClass, tab: 'suivi' });
  return (
    <Page header={<ScreenHeader title={title} />}>
      <EmptyState
        icon={BookOpen}
        message="Pas de moyenne numérique au préscolaire."
        {...(isKindergartenLevel(level) && {
          action: <TextButton label="Voir les observations" onTap={openObservations} />,
        })}
      />
    </Page>
  );
}

function YearOfClass({ schoolClass, title }: { schoolClass: ActiveClass; title: string }) {
  const { level, name, schoolName, schoolYear } = schoolClass;
  const app = useApp();
  const shown = useResults(schoolClass, { kind: 'statistiquesClasse' }, texts);
  const { results, from } = shown;
  const enterMarks = async () => {
    // The screen's answer tells whether to reload: a falsy one leaves the shown results alone. The
    // reload isn't awaited, so the tap ends without waiting for it.
    if (await app.navigator.open(routes.marksEntry, { schoolClass })) void shown.retry({ changed: true });
  };
  const run = async (action: 'partager' | 'envoyer') => {
    // The menu appears only with results; the check also narrows the type for the lines below.
    if (!results) return;
    // Worked out by the same function as the base on screen, then laid over a copy of the results,
    // so that the document is given the scale used here and the loaded object stays unchanged.
    const base_moyenne = averageBaseOf(results, schoolClass.level);
    // The assertion relies on `from` being set whenever `results` is. Keep the two together if
    // what useResults returns changes.
    const made = await exportClassStatistics(app, schoolClass, { ...results, base_moyenne }, from!.fromLocalCopy);
    // Without a made document nothing follows. Both functions take the app and the document, so
    // the action only picks which of them is called.
    if (made) await (action === 'partager' ? shareMade : sendMadeToDirection)(app, made);
  };
  return (
    <Page
      header={
        <ScreenHeader
          title={title}
          actions={results && <MenuButton items={actions} onChoose={run} testId="menu_statistiques" />}
        />
      }
      onRefresh={shown.retry}
    >
      <ShownResults of={shown}>
        {(statistics) => (
          <>
            <SurfaceCard>
              <div className={css.head}>
                <IconBadge icon={BookOpen} circle />
                <div className={css.texts}>
                  <h2 className={css.name}>{[name, schoolName].filter(Boolean).join(' - ')}</h2>
                  <p className="body-text">Année scolaire&nbsp;: {schoolYear}</p>
                </div>
              </div>
            </SurfaceCard>
            <BigButton icon={SquarePen} label="Saisie des notes" onTap={enterMarks} />
            <StatisticsOfClass
              statistics={statistics}
              base={averageBaseOf(statistics, level)}
              openEvaluation={(evaluation) => app.navigator.open(routes.evaluationResults, { schoolClass, evaluation })}
              openRanking={async () => (await import('./yearRanking')).showYearRanking(app, schoolClass, statistics)}
            />
          </>
        )}
      </ShownResults>
    </Page>
  );
}

interface StatisticsOfClassProps {
  statistics: ClassStatistics;
  /**
   * What the averages are out of. It is also the divisor of the bars: an average of 7.5 on a base
   * of 10 gives `filled` 0.75, drawn 75% wide.
   */
  base: number;
  /**
   * Receives a key of `evolution_par_evaluation`, which is also the name written on the row.
   */
  openEvaluation: (evaluation: string) => unknown;
  openRanking: () => unknown;
}
function StatisticsOfClass({ statistics, base, openEvaluation, openRanking }: StatisticsOfClassProps) {
  // With exactly 0 pupils averaged, the year's figures give way to a text; otherwise a class of 30
  // would read "0 %". A count that is not a number isn't equal to 0, so the figure passes through
  // and classedShare gives its own dash. With 28 of 30 the tile reads 93 %. The class size isn't
  // wrapped, since it doesn't depend on averages.
  const ofYear = (figure: string) => (statistics.effectif_avec_moyenne === 0 ? "En fin d'année" : figure);
  return (
    <>
      <FigureTiles>
        <FigureTile label="Effectif de la classe" value={statistics.effectif} />
        <FigureTile label="Moyenne générale" value={ofYear(averageText(statistics.moyenne_generale, base))} />
        <FigureTile label="Ont une moyenne calculable" value={ofYear(classedShare(statistics))} />
        <FigureTile label="Meilleure moyenne" value={ofYear(averageText(statistics.meilleure_note, base))} />
      </FigureTiles>
      <section>
        <h2 className={css.heading}>Évolution des moyennes de classe</h2>
        <p className="body-text">Moyenne de toute la classe pour chaque évaluation (sur {base}).</p>
        {Object.values(statistics.evolution_par_evaluation).some((average) => evolutionOf(average, base).known) && (
          <p className={css.hint}>Moyenne et rang de chaque élève dans une évaluation&nbsp;: touchez-la ci-dessous.</p>
        )}
      </section>
      <SurfaceCard padding="6px">
        <ul>
          {Object.entries(statistics.evolution_par_evaluation).map(([evaluation, average]) => (
            <li key={evaluation}>
              <EvaluationRow
                evaluation={evaluation}
                {...evolutionOf(average, base)}
                onTap={() => openEvaluation(evaluation)}
              />
            </li>
          ))}
        </ul>
      </SurfaceCard>
      <section>
        <h2 className={css.heading}>Classement</h2>
        <p className="body-text">{ofYear(frenchSpaces(rankingText(statistics)))}</p>
      </section>
      {Object.keys(statistics.classement).length > 0 && (
        <BigButton secondary icon={ListOrdered} label="Classement de l'année" onTap={openRanking} />
      )}
    </>
  );
}

/**
 * Takes its fields from what evolutionOf returns, so the result can be spread straight into the
 * row and a change there is checked here.
 */
interface EvaluationRowProps extends ReturnType<typeof evolutionOf> {
  evaluation: string;
  /**
   * Can't be reached while the average is unknown, as the button is then disabled.
   */
  onTap: () => unknown;
}
/** Leads to the results of the evaluation, once there are any. */
const EvaluationRow = ({ evaluation, text, known, filled, complete, onTap }: EvaluationRowProps) => (
  <button type="button" className={css.evaluation} disabled={!known} onClick={useTap(onTap)}>
    <span className={css.figures}>
      <span>{evaluation}</span>
      <span data-unknown={!known || undefined}>{text}</span>
      <span className={css.track}>
        <span className={css.bar} data-complete={complete || undefined} style={{ width: `${filled * 100}%` }} />
      </span>
    </span>
    {known && <ChevronIcon size={20} />}
  </button>
);
