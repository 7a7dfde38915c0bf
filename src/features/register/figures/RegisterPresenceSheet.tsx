/*
 * Shows the attendance summary of a class for one month or for the year so far, and lets the
 * teacher move the threshold below which a pupil is listed. The figures are computed from the
 * register at each render and not stored; the chosen period is the component's own state. A tap on
 * the threshold goes through the entry, whose view supplies the register, so the list of pupils
 * follows from the changed register and not from a local copy.
 */
import { CircleMinus, CirclePlus } from 'lucide';
import { useState, type ReactNode } from 'react';
import { useApp } from '../../../app';
import { frenchMonthName, shortDayMonth, type YearMonth } from '../../../core/days';
import { capitaliseAllCapsName, capitalizeFirst } from '../../../core/names';
import { SegmentedChoice } from '../../../ui/choices/SegmentedChoice';
import { IconButton } from '../../../ui/IconButton';
import { useNotifier } from '../../../ui/navigator';
import { DraggableSheet } from '../../../ui/DraggableSheet';
import type { RegisterEntry } from '../registerEntry';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { monthClassDays } from '../registerModel';
import {
  computeStats,
  cumulativeSummary,
  includedMonths,
  daysWithoutCall,
  monthlyRates,
  monthSummary,
} from '../statistics';
import { bySexText, formatThreshold, rateText, weeksText } from '../wording';
import css from './RegisterPresenceSheet.module.css';

/** How present the class was in a month, or since the start of the year, and who is to be watched. */
export function RegisterPresenceSheet({ entry, month }: { entry: RegisterEntry; month: YearMonth }) {
  // The register is taken from the observed view and not straight from the entry, so that a change
  // to it draws the sheet again.
  const { register } = useNotifier(entry.view);
  const today = useApp().platform.clock.today();
  // Opens on the month. The choice lives as long as the sheet and is not written to the register.
  const [period, setPeriod] = useState<'month' | 'year'>('month');
  const ofMonth = monthSummary(register, month);
  // An excluded month has no figures of its own, so statistics over an empty list of days take
  // their place. They have the same shape, and the markup below needs no special case. The
  // cumulative view is tested first and is therefore unaffected by the exclusion.
  const stats =
    period === 'year' ? cumulativeSummary(register, month) : ofMonth.exclu ? computeStats(register, []) : ofMonth;
  const { effectif, absences, taux } = stats;
  // Does not depend on the chosen period: the month-by-month section is the same in both views,
  // and appears once there are at least two months to compare.
  const months = monthlyRates(register, month);
  // The months behind the figures on show. The first of them also goes into the text about weeks,
  // so that it covers the same span.
  const counted = period === 'year' ? includedMonths(month) : [month];
  const openDays = counted.flatMap((each) => monthClassDays(register, each));
  // Today is passed along so that days still to come can be told from forgotten ones. Up to 15
  // days are named one by one; from 16 on, their number alone is shown.
  const missing = daysWithoutCall(register, openDays, today);
  // Returns the tap handler for one direction. The new value is held between 1 and 100: at 100 a
  // further step up gives min(100, 101) = 100, and at 1 a step down gives max(1, 0) = 1. It starts
  // from the register of the current render.
  const moveThreshold = (points: 1 | -1) => () =>
    entry.setThreshold(Math.min(100, Math.max(1, register.threshold + points)));
  return (
    <DraggableSheet restsAt={[0.25, 0.8, 0.95]} opensAt={0.8} title="Bilan">
      <div className={css.sheet}>
        <SegmentedChoice
          label="Période"
          options={[
            { value: 'month', label: capitalizeFirst(frenchMonthName(month)) },
            { value: 'year', label: 'Cumul depuis octobre' },
          ]}
          value={period}
          onChange={setPeriod}
        />
        <p className={`${css.figures} ${css.label}`}>{capitalizeFirst(weeksText(month, counted[0]))}</p>
        <dl className={css.figures}>
          <Figure label="Taux de présence de la classe">{rateText(taux.classe)}</Figure>
          <Figure label="Masculin">{rateText(taux.garcons)}</Figure>
          <Figure label="Féminin">{rateText(taux.filles)}</Figure>
        </dl>
        <dl className={css.figures}>
          <Figure label="Effectif compté">{frenchSpaces(`${effectif.total} (${bySexText(effectif)})`)}</Figure>
          <Figure label="Jours comptés">{stats.jours_ouvrables}</Figure>
          {missing.length > 0 && (
            <Figure label="Jours sans appel">
              {/* whoever began late reads how many, not each */}
              {missing.length > 15 ? missing.length : missing.map(shortDayMonth).join(', ')}
            </Figure>
          )}
          <Figure label="Demi-journées absentes">{absences.total}</Figure>
          <Figure label="dont justifiées" inside>
            {absences.justifiees}
          </Figure>
          <Figure label="dont non justifiées" inside>
            {absences.non_justifiees}
          </Figure>
        </dl>
        <section className={css.figures}>
          <div className={css.threshold} data-quick>
            <h3>Seuil «&nbsp;à surveiller&nbsp;»&nbsp;: moins de {formatThreshold(register.threshold)}&nbsp;%</h3>
            <IconButton icon={CircleMinus} label="Baisser le seuil" onTap={moveThreshold(-1)} />
            <IconButton icon={CirclePlus} label="Relever le seuil" onTap={moveThreshold(1)} />
          </div>
          {stats.a_surveiller.length === 0 && <p className={css.label}>Aucun élève sous le seuil.</p>}
          <ul>
            {stats.a_surveiller.map((pupil) => (
              <li key={pupil.id} className={css.pupil}>
                <span className={css.name}>{capitaliseAllCapsName(pupil.nom_prenoms)}</span>
                <span className={css.missed}>{pupil.absences} abs.</span>
                <strong>{rateText(pupil.assiduite)}</strong>
              </li>
            ))}
          </ul>
        </section>
        {months.length > 1 && (
          <section className={css.figures}>
            <h3>Évolution mois par mois</h3>
            <dl>
              {months.map((rate) => (
                <Figure key={rate.mois} label={capitalizeFirst(frenchMonthName(rate.mois))}>
                  {rateText(rate.taux)}
                </Figure>
              ))}
            </dl>
          </section>
        )}
      </div>
    </DraggableSheet>
  );
}

/**
 * Draws one `dt` and `dd` pair, so it has to stand inside a `dl`. When `inside` is false the
 * attribute becomes undefined and React leaves it out; a plain false would be written as the text
 * "false" and still match a selector on the attribute's presence.
 */
const Figure = ({ label, inside, children }: { label: string; inside?: boolean; children: ReactNode }) => (
  <div className={css.figure} data-inside={inside || undefined}>
    <dt className={css.label}>{label}</dt>
    <dd>{children}</dd>
  </div>
);
