/*
 * Shows the sheets of a class from two sources in one list: the class's own records first, then
 * those that only the server lists. A tap opens the sheet through a source suited to where it is
 * kept, and both lists are refreshed afterwards. The server list may be absent while it loads or
 * after a failure, and the records are shown regardless.
 */
import { FolderOpen } from 'lucide';
import { useEffect } from 'react';
import { compareTexts } from '../../../core/compareTexts';
import { textOf } from '../../../data/json';
import { routes } from '../../../routes';
import { NavigationTile } from '../../../ui/cards/NavigationTile';
import { EmptyState } from '../../../ui/states/EmptyState';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { phoneSheet, storedSheet, type SheetSource } from '../../sheets';
import type { TabProps } from '../home/tabs';
import { dayText, sessionOfSheet, textIn } from '../recordTexts';

/** The lesson sheets of the class: those that the backend keeps, and those among the class's own records. */
export function SheetsTab({ home, state }: TabProps) {
  const { app } = home;
  const { section, current, records, serverSheets, sheetsFailed, busy } = state;
  // Runs again when the section or the class changes. React takes what an effect returns for its
  // cleanup function, so void keeps the result of loadSheets from being returned.
  useEffect(() => void home.loadSheets(), [home, section, current]);
  // The arguments are swapped to put the latest first. toSorted gives a new array, so the one in
  // the state keeps its order.
  const kept = records
    .filter(({ type }) => type === 'fiche')
    .toSorted((one, other) => compareTexts(other.cree_le, one.cree_le));
  // A server sheet without a readable id matches no record, so it stays in the second list.
  const isKept = (id: string | undefined) => kept.some((record) => record.id === id);
  // what the class's records hold already is read from them, with or without network
  const onlyThere = serverSheets?.filter((sheet) => !isKept(textOf(sheet['fiche_id'])));

  // Shared by both kinds of tile, which differ only in the source they pass.
  const open = (source: SheetSource) =>
    home.runBusy(async () => {
      await app.navigator.open(routes.sheet, { source });
      // Not awaited, unlike the reload of the records: the task given to runBusy does not wait for
      // the server list.
      void home.loadSheets();
      await home.reloadKindergartenRecords();
    });
  const openKept = (recordId: string) => open(phoneSheet(app, { store: state.store!, recordId, validates: true }));

  return (
    <>
      <p className="body-text">
        {frenchSpaces('Fiches de cette classe, avec leurs corrections. Elles sont aussi dans « Mes fiches ».')}
      </p>
      {/* What comes later stands below: nothing moves under the finger. */}
      {kept.map((record) => (
        <NavigationTile
          key={record.id}
          icon={FolderOpen}
          title={textIn(record, 'titre')}
          subtitle={[sessionOfSheet(record), dayText(textIn(record, 'date'))].filter(Boolean).join(' · ')}
          onTap={() => !busy && openKept(record.id)}
        />
      ))}
      {onlyThere?.map((sheet) => {
        // Without an id there is nothing to ask the server for, so the tile is shown but its tap
        // does nothing.
        const id = textOf(sheet['fiche_id']);
        const generated = textOf(sheet['date_generation']);
        return (
          <NavigationTile
            key={id}
            icon={FolderOpen}
            title={textOf(sheet['position']) ?? ''}
            subtitle={[textOf(sheet['seance']), generated && dayText(generated)].filter(Boolean).join(' · ')}
            onTap={() => id && !busy && open(storedSheet(app, id))}
          />
        );
      })}
      {sheetsFailed && (
        <p className="body-text" role="status">
          {frenchSpaces('Fiches du serveur indisponibles hors connexion : « Mes fiches » garde leurs copies PDF.')}
        </p>
      )}
      {kept.length === 0 &&
        !serverSheets?.length &&
        (serverSheets || sheetsFailed ? (
          <EmptyState icon={FolderOpen} message="Aucune fiche maternelle pour cette classe." />
        ) : (
          <LoadingOrErrorPanel />
        ))}
    </>
  );
}
