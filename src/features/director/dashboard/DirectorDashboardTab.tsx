/*
 * Brings the school's dashboard together: requests to confirm, coverage, figures, levels, one
 * evaluation period, follow-up of marks, alerts, calendar and the data last received. The tab
 * holds the chosen period, which sets both the kept entry and what is asked of the backend; a
 * choice in the period card comes back through `onPeriod` and leads to another entry. The inner
 * component only lays out the answer it gets, and passes `reload` on for the declared number of
 * classes.
 */
import type { Received } from '../../../api/answerForm';
import type { DashboardAnswer } from '../../../core/directorAnswers';
import { counted } from '../../../core/numbers';
import { UserRoundCheck } from 'lucide';
import { useState } from 'react';
import { BigButton } from '../../../ui/BigButton';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { useApp } from '../../../app';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { SchoolCalendarCard } from '../../calendar';
import type { DirectorTabProps } from '../home/tabs';
import {
  DirectorCachedView,
  dateTimeLabel,
  FreshnessLine,
  type DirectorFetchResult,
  type Reload,
} from '../../direction';
import { SyncStatusChip } from '../shared/SyncStatusChip';
import { CoverageCard } from './CoverageCard';
import css from './dashboard.module.css';
import { newYearText } from './dashboardTexts';
import { LevelsCard, PeriodCard, type AwaitedPeriod } from './levelCards';
import { MarksCompletenessCard } from './MarksCompletenessCard';
import { SchoolFigures } from './SchoolFigures';

/** The whole school at a glance. Every figure is the backend's. */
export function DirectorDashboardTab({ direction, establishment, onTab }: DirectorTabProps) {
  const [period, setPeriod] = useState<string>();
  // Each period has an entry of its own, "tableau" before a choice and "tableau|" with the type
  // after it, so that the copy of one is not taken for another's.
  const entry = period ? `tableau|${period}` : 'tableau';
  // Comes with `direction` and not with the dashboard's answer, so the button can stand there
  // before that answer has come.
  const { demandes_rattachement: requests = 0 } = direction;
  return (
    <>
      {requests > 0 && (
        <BigButton
          icon={UserRoundCheck}
          label={`${counted(requests, 'demande')} à confirmer`}
          onTap={() => onTab('enseignants')}
        />
      )}
      <DirectorCachedView
        establishment={establishment}
        entry={entry}
        fetch={(api) => api.fetchDashboard({ evaluation: period })}
      >
        {(answer, reload, awaited) => (
          <Dashboard {...{ answer, reload }} awaited={awaited && { ...awaited, period }} onPeriod={setPeriod} />
        )}
      </DirectorCachedView>
    </>
  );
}

interface DashboardProps {
  answer: DirectorFetchResult<Received<DashboardAnswer>>;
  /**
   * Goes to `CoverageCard`, the one part of the dashboard that changes the answer.
   */
  reload: Reload<Received<DashboardAnswer>>;
  /**
   * What the cached view gives as its third argument, with the chosen period added; the period
   * card gets it beside the period of the answer on display, which may still be the former one.
   */
  awaited: AwaitedPeriod | undefined;
  onPeriod: (type: string) => void;
}

function Dashboard({ answer, reload, awaited, onPeriod }: DashboardProps) {
  const { clock } = useApp().platform;
  const { data } = answer;
  const { couverture, suivi_saisie = [], alertes = [], dernieres_synchronisations: received = [] } = data;
  // A missing number counts as 0 and hides the notice. The total beside it is that of the
  // available classes where known: 2 without consent, 8 available and 9 in all read "2 classes sur
  // 8".
  const withoutNames = data.nb_classes_sans_accord ?? 0;
  // What is to be done stands above figures that are all zero until then.
  const isEmpty = data.nb_classes === 0;
  // Built once and placed in one of two spots, above the figures when `nb_classes` is exactly 0
  // and below them otherwise, also when that number is missing. Without `couverture` it is
  // undefined and React draws nothing. On a copy its button is unavailable, since `offline`
  // follows this very answer.
  const coverage = couverture && (
    <CoverageCard coverage={couverture} newYear={newYearText(data)} offline={answer.fromOfflineCopy} reload={reload} />
  );
  // The follow-up of marks and the alerts vanish when their lists are empty, whereas the calendar
  // and the last data received are always placed, the latter with a sentence when nothing has
  // come.
  return (
    <>
      <FreshnessLine answer={answer} />
      {isEmpty && coverage}
      <SchoolFigures data={data} />
      {!isEmpty && coverage}
      {withoutNames > 0 && (
        <SurfaceCard>
          <p className="body-text">
            {frenchSpaces(
              `${counted(withoutNames, 'classe')} sur ${data.nb_classes_disponibles ?? data.nb_classes ?? 0} en chiffres globaux seulement : l'enseignant n'a pas accepté le partage nominatif.`,
            )}
          </p>
        </SurfaceCard>
      )}
      <LevelsCard data={data} />
      {data.periode && <PeriodCard data={data} period={data.periode} {...{ awaited, onPeriod }} />}
      {suivi_saisie.length > 0 && (
        <SectionCard title="Suivi de la saisie des notes">
          <div className={css.rows}>
            {suivi_saisie.map((entry) => (
              <MarksCompletenessCard key={entry.libelle} entry={entry} />
            ))}
          </div>
        </SectionCard>
      )}
      {alertes.length > 0 && (
        <SectionCard title={`Alertes (${alertes.length})`}>
          <ul className={css.rows}>
            {alertes.map(({ niveau, classe, texte }, index) => (
              <li key={index} className={css.alert} data-level={niveau}>
                {frenchSpaces(`${classe} : ${texte}`)}
              </li>
            ))}
          </ul>
        </SectionCard>
      )}
      <SchoolCalendarCard today={clock.today()} />
      <SectionCard title="Dernières données reçues">
        {received.length === 0 && <p className="body-text">Aucune donnée synchronisée.</p>}
        <ul className={css.rows}>
          {received.map(({ classe, niveau, le, statut }, index) => (
            <li key={index} className={css.received}>
              <span>{`${classe} (${niveau}) — ${dateTimeLabel(le)}`}</span>
              <SyncStatusChip status={statut} />
            </li>
          ))}
        </ul>
      </SectionCard>
    </>
  );
}
