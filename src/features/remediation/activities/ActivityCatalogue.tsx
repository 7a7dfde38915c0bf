/*
 * Shows the activities of one discipline as a searchable list and opens the page of the one that
 * is tapped. A single filter object is the only state: the search field and the chips each change
 * a part of it, and the list is worked out again from it at each render. Which chips appear
 * depends on the class: CP support gets two on/off filters, the others a choice of level. The
 * count, the empty state and the cards read the same filtered list, so they agree with each other.
 */
import { BookOpenText } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { counted } from '../../../core/numbers';
import { routes } from '../../../routes';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { ChoiceChips } from '../../../ui/choices/ChoiceChips';
import { ThemedChip } from '../../../ui/choices/ThemedChip';
import { SearchField } from '../../../ui/fields/SearchField';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { EmptyState } from '../../../ui/states/EmptyState';
import { ToneBadge } from '../../../ui/texts/ToneBadge';
import type { Activity } from '../guides/guide';
import { aserLevelsOf } from '../guides/lookups';
import { isCpSupport } from '../module/moduleContext';
import type { ModuleScreenProps } from '../module/ModulePage';
import { disciplineLabel } from '../module/paths';
import { provenanceLabel } from '../sessions/sheetTexts';
import { filteredActivities, type ActivityFilter } from './catalogue';
import css from './ActivityCatalogue.module.css';

/** The activities of the guide for a discipline: a tap opens one. */
export default function ActivityCatalogue({ context, discipline }: ModuleScreenProps) {
  const { navigator } = useApp();
  // No level is chosen at first, and in CP support the activities in reserve stay hidden until
  // their chip is selected.
  const [filter, setFilter] = useState<ActivityFilter>({
    ...{ search: '', levelId: undefined, gamesOnly: false, showReserve: false },
  });
  // Merges over the `filter` of the current render, so the parts that are not named keep their
  // value. Two calls in the same event would start from the same `filter` and the second would
  // undo the first: change several parts in one call.
  const change = (changed: Partial<ActivityFilter>) => setFilter({ ...filter, ...changed });
  const activities = filteredActivities(context, discipline, filter);
  return (
    <Page header={<ScreenHeader title={`Catalogue · ${disciplineLabel(discipline)}`} />}>
      <SearchField
        hint="Rechercher une activité"
        found={() => activities.length}
        value={filter.search}
        onChange={(search) => change({ search })}
      />
      {isCpSupport(context) ? (
        <div className={css.filters}>
          <ThemedChip
            label="Jeux"
            selected={filter.gamesOnly}
            onSelect={() => change({ gamesOnly: !filter.gamesOnly })}
          />
          <ThemedChip
            label="Activités en réserve (à valider)"
            selected={filter.showReserve}
            onSelect={() => change({ showReserve: !filter.showReserve })}
          />
        </div>
      ) : (
        <ChoiceChips
          label="Niveau"
          scrolls
          options={[
            { value: '', label: 'Tous niveaux' },
            ...aserLevelsOf(context.guide, discipline).map(({ id, nom }) => ({ value: id, label: nom })),
          ]}
          value={filter.levelId ?? ''}
          onChange={(levelId) => change({ levelId: levelId || undefined })}
        />
      )}
      <p className="body-text" role="status">
        {counted(activities.length, 'activité')}
      </p>
      {activities.length === 0 && <EmptyState icon={BookOpenText} message="Aucune activité ne correspond." />}
      {activities.map((activity) => (
        <ActivityCard
          key={activity.id}
          activity={activity}
          onTap={() => navigator.open(routes.remediationActivity, { context, discipline, activity })}
        />
      ))}
    </Page>
  );
}

/**
 * In CP support the second badge shows up only after the teacher has asked for the reserve,
 * because `filteredActivities` drops those activities before they get here.
 */
const ActivityCard = ({ activity, onTap }: { activity: Activity; onTap: () => unknown }) => (
  <SurfaceCard compact onTap={onTap}>
    <span className={css.activity}>
      <span className="title">{activity.intitule}</span>
      <span className={css.filters}>
        <ToneBadge tone="neutre" text={provenanceLabel(activity.provenance)} />
        {activity.en_reserve && <ToneBadge tone="attente" text="Proposition à valider" />}
      </span>
    </span>
  </SurfaceCard>
);
