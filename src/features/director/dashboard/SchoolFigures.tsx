import type { Received } from '../../../api/answerForm';
import type { DashboardAnswer } from '../../../core/directorAnswers';
import { uncountedTexts } from '../../../core/headcount';
import { formatWholePercent } from '../../../core/numbers';
import { FigureTile, FigureTiles } from '../../../ui/cards/FigureTiles';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';

export function SchoolFigures({ data }: { data: Received<DashboardAnswer> }) {
  // The girls, boys and repeaters get no default, so that a figure not received shows as a dash
  // and not as a count of 0.
  const { effectif = 0, filles, garcons, redoublants, sans_genre = 0, sans_scolarite = 0 } = data.effectifs ?? {};
  // Label and rate are chosen together: a period whose rate is null keeps that null and does not
  // borrow the rate of the year.
  const success = data.periode
    ? { label: `Réussite : ${data.periode.libelle}`, rate: data.periode.taux_reussite }
    : { label: 'Réussite (moyenne annuelle)', rate: data.resultats_consolides?.taux_reussite };
  return (
    <FigureTiles>
      <FigureTile
        tint="vert"
        value={data.couverture?.classes_rattachees ?? data.nb_classes ?? 0}
        label="Classes rattachées"
      />
      <FigureTile tint="vert" value={data.nb_enseignants ?? 0} label="Enseignants" />
      <FigureTile tint="vert" value={effectif} label="Élèves" />
      <FigureTile
        tint="miel"
        value={`${filles ?? '–'} / ${garcons ?? '–'}`}
        label={['Filles / garçons', ...uncountedTexts({ sans_genre })].join(' · ')}
      />
      <FigureTile
        tint="miel"
        value={redoublants ?? '–'}
        label={['Redoublants', ...uncountedTexts({ sans_scolarite })].join(' · ')}
      />
      <FigureTile tint="vert" value={formatWholePercent(success.rate)} label={frenchSpaces(success.label)} />
    </FigureTiles>
  );
}
