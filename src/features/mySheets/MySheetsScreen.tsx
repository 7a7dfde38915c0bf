/*
 * Shows the teacher's sheets with their search, filters and selection, and decides which panel
 * stands for loading, failure, lack of network or an empty list. Sheets from the list service and
 * those kept on the phone are joined, narrowed by one filter and handed to the cards. Filter and
 * selection are held here because the header, the filter bar and the cards share them. Selected
 * ids are checked against the loaded sheets before use, and the children get the checked
 * selection.
 */
import { FilePlus, Files, RefreshCw } from 'lucide';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { useApp } from '../../app';
import type { ForClass } from '../../core/activeClass';
import { formatDateWithTime } from '../../core/days';
import { isPrimaryLevel } from '../../core/levels';
import { routes } from '../../routes';
import { BigButton } from '../../ui/BigButton';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { useBackCloses } from '../../ui/fields/useBackCloses';
import { useNotifier, useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { EmptyState } from '../../ui/states/EmptyState';
import { LateNotice } from '../../ui/states/LateNotice';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { TextButton } from '../../ui/TextButton';
import { BottomTabBar } from '../mainScreens';
import { ratingOffer } from '../reviews';
import { useSchoolClass } from '../schools';
import { MySheetsHeader } from './MySheetsHeader';
import { SelectionHeader } from './SelectionHeader';
import { SheetCards } from './SheetCards';
import { SheetFilters } from './SheetFilters';
import { filterSheets, showsWholeLevel, type SheetFilter } from './list/filterSheets';
import { sheetList } from '../sheetCopies';

/** « Mes fiches »: every lesson sheet of the teacher, those of remediation included. */
export default function MySheetsScreen({ search = '', ...given }: ForClass & { search?: string }) {
  const app = useApp();
  const screen = useRoute();
  const list = app.service(sheetList);
  const { sheets, phoneSheets, offlineSince, failed } = useNotifier(list.state);
  const loading = useNotifier(list.loading);
  const schoolClass = useSchoolClass(given);
  const activeLevel = schoolClass?.level;
  // `search` only seeds the first state: a later change of the prop does not reach the field. The
  // active level is left out of this state because it follows the class.
  const [chosen, setChosen] = useState<Omit<SheetFilter, 'activeLevel'>>({
    search,
    favouritesOnly: false,
    sortOrder: 'recentes',
  });
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set());
  useEffect(() => void list.load(), [list]);
  useEffect(() => {
    // Runs again when the class changes; without a class, or outside the primary levels, nothing
    // is asked for.
    if (schoolClass && isPrimaryLevel(schoolClass.level)) void list.receiveOf(schoolClass);
  }, [list, schoolClass]);
  useEffect(() => void app.service(ratingOffer)(screen.id), [app, screen.id]);

  // The filter bar hands back the whole filter, `activeLevel` included, so the current level is
  // written after `chosen` and replaces a stale one. With a class active `chosenLevel` is blanked
  // too; without one the last spread adds nothing, and a level chosen by hand stays.
  const filter = useMemo(
    () => ({ ...chosen, activeLevel, ...(activeLevel && { chosenLevel: undefined }) }),
    [chosen, activeLevel],
  );
  // `sheets` is undefined until there is an answer; until then the phone's sheets stand alone.
  const all = useMemo(() => [...(sheets ?? []), ...phoneSheets], [sheets, phoneSheets]);
  // A sheet may just have been made: « aucune fiche » is said only once the answer is there.
  const waiting = all.length === 0 && (loading || (!sheets && !failed));
  const shown = useMemo(() => filterSheets(all, filter), [all, filter]);
  // Only ids of the loaded sheets count, so a sheet that leaves the list drops out of the
  // selection with no further step: with a and b selected and b gone, the selection is a alone.
  // Ids of `phoneSheets` are not looked up here.
  const known = new Set(sheets?.flatMap(({ id }) => id ?? []));
  const selection = [...selected].filter((id) => known.has(id));
  const endSelection = () => setSelected(new Set());
  useBackCloses(selection.length > 0, endSelection);
  // The list is loaded again only once the navigator's promise has resolved, so that it can hold a
  // sheet made meanwhile. The callback is memoised because the cards build their own memoised
  // commands on it.
  const prepare = useCallback(async () => {
    await app.navigator.open(routes.sheetPreparation, { schoolClass });
    void list.load();
  }, [app, list, schoolClass]);

  // « Tout sélectionner » reaches just what the filter shows, leaving out sheets that have no id
  // or live on the phone.
  const selectable = shown.flatMap(({ id, onPhone }) => (id && !onPhone ? [id] : []));
  const newSheet = <BigButton icon={FilePlus} label="Nouvelle fiche" onTap={prepare} />;
  return (
    <Page
      header={
        selection.length > 0 ? (
          <SelectionHeader
            selection={selection}
            selectable={selectable}
            onSelect={(ids) => setSelected(new Set(ids))}
          />
        ) : (
          <MySheetsHeader schoolClass={schoolClass} sheets={all} filter={filter} onFilter={setChosen} onNew={prepare} />
        )
      }
      footer={<BottomTabBar current="mesFiches" />}
      onRefresh={list.load}
    >
      {waiting && <LoadingOrErrorPanel />}
      <LateNotice>
        {failed && !waiting && (
          <NoticeCard
            tone="alerte"
            message="Impossible de charger vos fiches. Vérifiez votre connexion."
            action={<TextButton look="outlined" icon={RefreshCw} label="Réessayer" onTap={list.load} />}
          />
        )}
        {offlineSince && (
          <NoticeCard
            tone="attente"
            message={`Hors ligne — dernière mise à jour le ${formatDateWithTime(offlineSince)}`}
          />
        )}
      </LateNotice>
      {sheets && all.length === 0 && !waiting && (
        <EmptyState
          icon={Files}
          message={"Aucune fiche enregistrée pour l'instant.\nVotre première fiche apparaîtra ici."}
          action={newSheet}
        />
      )}
      {all.length > 0 && (
        <>
          <SheetFilters sheets={all} shown={shown.length} filter={filter} onFilter={setChosen} />
          {shown.length === 0 && activeLevel && showsWholeLevel(filter) ? (
            <EmptyState icon={Files} message={`Aucune fiche de ${activeLevel} pour l'instant.`} action={newSheet} />
          ) : (
            <SheetCards sheets={shown} selected={new Set(selection)} onSelect={setSelected} onPrepare={prepare} />
          )}
        </>
      )}
    </Page>
  );
}
