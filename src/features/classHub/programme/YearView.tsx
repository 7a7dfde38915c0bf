/*
 * Draws the whole programme as a strip of numbered cells, one per week, with a legend and a button
 * to the full programme. Each cell's look comes from two data attributes, which the legend's
 * samples use as well. Tapping a cell selects that week and switches to the week view.
 */
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import { disciplineFilterOptions, weekNumberOf } from '../../programme';
import type { HubProgramme } from './hubProgramme';
import { MoreButtonRow } from './MoreButtonRow';
import css from './YearView.module.css';

type Fill = 'affichee' | 'nonFournie' | 'vue' | undefined;

export function YearView({ schoolClass, programme, week, lastWeek, currentWeek, usedWeek, onWeek }: HubProgramme) {
  const { navigator } = useApp();
  // Numbers beyond lastWeek are dropped because they have no cell, and would otherwise bring up
  // the "Non fournie" legend with nothing to match it.
  const missing = new Set(programme.missingWeeks.map(weekNumberOf).filter((number) => number <= lastWeek));
  // The first match wins. With week 4 shown, weeks 3 and 6 missing and usedWeek 5: 4 is
  // 'affichee', 3 and 6 are 'nonFournie', 1 and 2 are 'vue', and 5 stays plain because usedWeek
  // itself isn't counted as seen.
  const fillOf = (cell: number): Fill =>
    cell === week
      ? 'affichee'
      : missing.has(cell)
        ? 'nonFournie'
        : usedWeek !== undefined && cell < usedWeek
          ? 'vue'
          : undefined;
  // In the cells, `|| undefined` leaves an attribute out altogether, where false would be written
  // as the text "false" and still match a selector on the attribute's presence.
  return (
    <>
      <h3 className="title">{`Semaine ${week} sur ${lastWeek}`}</h3>
      <p className="body-text">{`${lastWeek} semaines au programme · ${disciplineFilterOptions(programme).length} disciplines`}</p>
      <div className={css.strip}>
        {Array.from({ length: lastWeek }, (_, index) => index + 1).map((cell) => {
          const name = `Semaine ${cell}${missing.has(cell) ? ' (non fournie)' : ''}`;
          return (
            <button
              key={cell}
              type="button"
              className={css.cell}
              title={name}
              aria-label={name}
              aria-current={cell === week || undefined}
              data-fill={fillOf(cell)}
              data-current={(cell === currentWeek && cell !== week) || undefined}
              onClick={() => onWeek(cell, 'semaine')}
              data-testid={`annee_semaine_${cell}`}
            >
              {cell}
            </button>
          );
        })}
      </div>
      <ul className={css.legend}>
        <LegendItem fill="affichee" label="Semaine affichée" />
        {usedWeek !== undefined && <LegendItem fill="vue" label="Déjà consultée" />}
        {currentWeek !== undefined && <LegendItem current label="Cette semaine" />}
        {missing.size > 0 && <LegendItem fill="nonFournie" label="Non fournie" />}
      </ul>
      <MoreButtonRow label="Programme de l'année" onTap={() => navigator.open(routes.programme, { schoolClass })} />
    </>
  );
}

const LegendItem = ({ fill, current, label }: { fill?: Fill; current?: boolean; label: string }) => (
  <li className={css.caption}>
    <span className={css.sample} data-fill={fill} data-current={current} />
    {label}
  </li>
);
