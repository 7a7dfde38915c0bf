/*
 * Shows the results of a primary class in up to three steps, each depending on what the answer
 * allows. Without available data there is one sentence under the freshness line. With data come
 * the figures of the whole class, and then either the ranked pupils or a text that says why they
 * are not named. A tap on a pupil opens the marks sheet, which gets the pupil's row and the
 * subjects from this same answer, without another request.
 */
import type { Received } from '../../../api/answerForm';
import type { ClassResultsAnswer, RankedPupil } from '../../../core/directorAnswers';
import { formatWholePercent } from '../../../core/numbers';
import { FigureTile, FigureTiles } from '../../../ui/cards/FigureTiles';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { RankedRow } from '../../../ui/lists/RankedRow';
import { useRows } from '../../../ui/lists/useRows';
import { useRoute } from '../../../ui/navigator';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { FreshnessLine, type DirectorFetchResult } from '../../direction';
import { pupilFullName } from '../../pupils';
import { formatFigure } from '../shared/formatFigure';
import { PupilMarksSheet } from './PupilMarksSheet';

/** A primary class: its figures, and its pupils where the teacher shares their names. */
export function RankedClass({ answer }: { answer: DirectorFetchResult<Received<ClassResultsAnswer>> }) {
  const { data } = answer;
  const freshness = <FreshnessLine answer={answer} classesUntil={data.derniere_synchro} />;
  // A missing flag counts as no data, so zeros from the defaults below can't pass for results.
  if (data.donnees_disponibles !== true)
    return (
      <>
        {freshness}
        <SurfaceCard>
          <p>{frenchSpaces("Aucune note synchronisée pour cette période : aucun résultat n'est affiché.")}</p>
        </SurfaceCard>
      </>
    );
  return (
    <>
      {freshness}
      <ClassFigures data={data} />
      {data.nominatif === true ? (
        <Pupils data={data} />
      ) : (
        <SurfaceCard>
          <p className="body-text">{frenchSpaces(withoutNamesText(data))}</p>
        </SurfaceCard>
      )}
    </>
  );
}

/**
 * The second sentence is added only where the backend says that it masked figures; nothing is
 * masked here.
 */
const withoutNamesText = ({ chiffres_masques }: Received<ClassResultsAnswer>): string =>
  "L'enseignant n'a pas accepté le partage nominatif avec la direction : seuls les chiffres globaux sont affichés." +
  (chiffres_masques
    ? ' Les chiffres portant sur moins de 5 élèves sont masqués : ils permettraient de retrouver leurs notes.'
    : '');

function ClassFigures({ data: { statistiques = {}, par_sexe = {} } }: { data: Received<ClassResultsAnswer> }) {
  // These defaults stand in for missing fields, not for null. With 18 pupils ranked out of 25 the
  // label reads `Réussite (18/25 classés)`.
  const { moyenne, base = 20, taux_reussite, avec_moyenne = 0, effectif = 0, plus_forte, plus_faible } = statistiques;
  // Either group may be missing from `par_sexe`; its rate then reaches the formatter as undefined.
  const girls = formatWholePercent(par_sexe.filles?.taux_reussite);
  const boys = formatWholePercent(par_sexe.garcons?.taux_reussite);
  return (
    <FigureTiles>
      <FigureTile tint="vert" value={`${formatFigure(moyenne)} / ${base}`} label="Moyenne de la classe" />
      <FigureTile
        tint="vert"
        value={formatWholePercent(taux_reussite)}
        label={`Réussite (${avec_moyenne}/${effectif} classés)`}
      />
      <FigureTile
        tint="miel"
        value={`${formatFigure(plus_forte)} / ${formatFigure(plus_faible)}`}
        label="Plus forte / plus faible"
      />
      <FigureTile tint="miel" value={`${girls} / ${boys}`} label="Réussite filles / garçons" />
    </FigureTiles>
  );
}

function Pupils({ data: { eleves = [], matieres = [], statistiques } }: { data: Received<ClassResultsAnswer> }) {
  const { navigator } = useRoute();
  // The title counts `eleves` itself, while the list draws the rows that this hook hands back.
  const rows = useRows(eleves);
  // Returns the tap handler for one pupil. Where the answer brings no subjects the row gets none,
  // as the sheet would have no lines.
  const open = (pupil: Received<RankedPupil>) => () =>
    void navigator.show(<PupilMarksSheet pupil={pupil} subjects={matieres} />);
  return (
    <SectionCard title={`Élèves (${eleves.length})`}>
      <ul>
        {rows.map((pupil, index) => (
          <RankedRow
            key={index}
            rank={pupil.rang?.rang}
            name={pupilFullName(pupil.eleve ?? {}) + (pupil.redoublant ? ' (R)' : '')}
            detail={pupil.observation}
            value={`${formatFigure(pupil.moyenne)} / ${statistiques?.base ?? 20}`}
            onTap={matieres.length > 0 ? open(pupil) : undefined}
          />
        ))}
      </ul>
    </SectionCard>
  );
}
