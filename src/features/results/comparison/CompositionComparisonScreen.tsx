/*
 * Compares the compositions of one pupil, first as a chart of the averages or of one subject, then
 * as a table of marks with totals, averages and ranks. Everything is derived from the transcript
 * on each render; the only state is the subject chosen. `comparedValues` follows the compositions
 * of the level whatever the subject, which is what keeps the cells of the table under the right
 * headings.
 */
import { useState } from 'react';
import { subjectDisplayName } from '../../../core/evaluations';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { formatDecimalComma, formatMarkShort, markBelow, subjectTotalsOfResults } from '../../reportCards';
import { averageBaseOf, rankOnScreen } from '../averages';
import { ChipStrip } from '../ChipStrip';
import { evaluationColumnLabel } from '../evaluationNames';
import { comparedValues, type ComparedResults } from './comparison';
import { ComparisonChart } from './ComparisonChart';
import css from './CompositionComparisonScreen.module.css';

export interface ComparisonGiven {
  /**
   * `base_moyenne` and `matieres` may be absent; without a usable `base_moyenne`, the base comes
   * from the level.
   */
  transcript: ComparedResults;
  /**
   * Decides which compositions are compared and in what order, so it must be the level of the
   * class the transcript belongs to.
   */
  level: string;
  /** Of the pupil. */
  name: string;
  sex?: string | null | undefined;
}

/** One pupil in all compositions of the year. */
export default function CompositionComparisonScreen({ transcript, level, name, sex }: ComparisonGiven) {
  // `undefined` is a choice in itself, the averages: it is the value of the first chip.
  const [subject, setSubject] = useState<string>();
  const base = averageBaseOf(transcript, level);
  const subjects = subjectTotalsOfResults(transcript, level);
  // Maximum of the chart: the `bareme` of the chosen subject, or the base of the averages when no
  // subject is chosen or the list does not have it. A subject out of 10 is thus drawn on 10 even
  // where averages are out of 20.
  const total = subjects.find(({ discipline }) => discipline === subject)?.bareme ?? base;
  const averageLabel = `Moyenne / ${base}`;
  // Needed whatever the chip, because the table takes its column headings and its footer rows from
  // this list.
  const averages = comparedValues(transcript, level, undefined);
  // For a subject, each value is a mark and may carry the `total` it was given on; the chart then
  // measures that bar against it and not against the maximum.
  const shown = subject === undefined ? averages : comparedValues(transcript, level, subject);
  // Cells hand `markBelow` both the `bareme` of the subject and the total the mark was given on,
  // as the two can differ. Ranks lose their plain spaces in the table: `3ᵉ / 45` becomes `3ᵉ/45`.
  return (
    <Page header={<ScreenHeader title="Comparer les compositions" />}>
      <p className={css.name}>{name}</p>
      <ChipStrip
        label="Ce qui est comparé"
        options={[
          { value: undefined, label: averageLabel },
          ...subjects.map(({ discipline }) => ({ value: discipline, label: subjectDisplayName(discipline) })),
        ]}
        value={subject}
        onChange={setSubject}
      />
      <SurfaceCard>
        <h2 className="title">
          {subject === undefined
            ? `Moyenne sur ${base}`
            : `${subjectDisplayName(subject)} · sur ${formatMarkShort(total)}`}
        </h2>
        <ComparisonChart values={shown} maximum={total} averages={subject === undefined} />
      </SurfaceCard>
      <h2 className={css.heading}>Toutes les notes</h2>
      <div className={css.scroller}>
        <table className={css.table}>
          <thead>
            <tr>
              <th>Matière</th>
              {averages.map(({ evaluation }) => (
                <th key={evaluation}>{evaluationColumnLabel(evaluation)}</th>
              ))}
            </tr>
          </thead>
          <tbody>
            {subjects.map(({ discipline, bareme }) => (
              <tr key={discipline}>
                <th scope="row">
                  {subjectDisplayName(discipline)} <span className={css.total}>/{formatMarkShort(bareme)}</span>
                </th>
                {comparedValues(transcript, level, discipline).map(({ evaluation, value, total: given }) => (
                  <td key={evaluation}>{markBelow(bareme, value, given, '–')}</td>
                ))}
              </tr>
            ))}
          </tbody>
          <tfoot>
            <tr>
              <th scope="row">Total</th>
              {averages.map(({ evaluation }) => (
                <td key={evaluation}>
                  {formatMarkShort(transcript.resultats.evaluations[evaluation]?.total_points, '–')}
                </td>
              ))}
            </tr>
            <tr>
              <th scope="row">Moyenne /{base}</th>
              {averages.map(({ evaluation, value }) => (
                <td key={evaluation}>{formatDecimalComma(value, '–')}</td>
              ))}
            </tr>
            <tr>
              <th scope="row">Rang</th>
              {averages.map(({ evaluation }) => (
                <td key={evaluation}>
                  {rankOnScreen(transcript.rangs_evaluations[evaluation], sex)?.replaceAll(' ', '') ?? '–'}
                </td>
              ))}
            </tr>
          </tfoot>
        </table>
      </div>
    </Page>
  );
}
