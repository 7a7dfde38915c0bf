/*
 * Shows the documents kept on this phone, narrowed by type, and runs what a card asks for: open,
 * share, print or delete. Loading fills `documents`; the chips and the rows are worked out from it
 * on each render, so no filtered copy has to be kept in step. A new revision of the store loads
 * the list again, and refreshing or retrying goes through the same `load`. A failed load stays on
 * the page as a panel, while a failed action passes as a timed message.
 */
import { FolderOpen } from 'lucide';
import { useCallback, useEffect, useState } from 'react';
import { useApp } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';
import type { DocumentIndexEntry } from '../../documents/documentIndex';
import { myDocuments } from '../../documents/myDocuments';
import { NoteBox } from '../../ui/cards/NoteBox';
import { ChoiceChips } from '../../ui/choices/ChoiceChips';
import { confirm } from '../../ui/ConfirmDialog';
import { WindowedList } from '../../ui/lists/WindowedList';
import { useNotifier } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { EmptyState } from '../../ui/states/EmptyState';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { DocumentCard, type DocumentAction } from './DocumentCard';
import { openDocument, printDocument, shareDocument } from './handOver';

const all = 'Tous';

export default function MyDocumentsScreen() {
  const app = useApp();
  const store = app.service(myDocuments);
  const revision = useNotifier(store.myDocumentsRevision);
  // Undefined until a first load succeeds. That tells "not loaded yet" from "loaded and empty":
  // the empty state needs an array of length zero.
  const [documents, setDocuments] = useState<readonly DocumentIndexEntry[]>();
  const [failure, setFailure] = useState<string>();
  const [category, setCategory] = useState(all);

  const load = useCallback(
    () =>
      store.listMyDocuments().then(
        (listed) => {
          setDocuments(listed);
          setFailure(undefined);
          // When the last document of the chosen type is gone, its chip goes too, so the choice
          // falls back to `all`. The updater form reads the choice as it stands when the list
          // arrives, not when loading began.
          setCategory((chosen) => (listed.some(({ type }) => type === chosen) ? chosen : all));
        },
        (error: unknown) => setFailure(networkErrorMessage(error)),
      ),
    [store],
  );
  // `revision` is not read by the effect; it is listed so that a change of it runs `load` again.
  useEffect(() => void load(), [load, revision]);

  const act = async (document: DocumentIndexEntry, action: DocumentAction) => {
    // Deleting needs no bytes, so it branches off before the file is read.
    if (action === 'delete') return deleteDocument(document);
    try {
      const file = await store.read(document);
      // An entry can outlive its file. Loading again brings the page back in line with the store.
      if (!file) {
        app.navigator.showTimedMessage("Ce document n'est plus sur le téléphone.");
        return await load();
      }
      if (action === 'open') await openDocument(app, file);
      if (action === 'share') await shareDocument(app, file, document.type);
      if (action === 'print') await printDocument(app, file);
    } catch (error) {
      app.navigator.showTimedMessage(networkErrorMessage(error));
    }
  };
  const deleteDocument = async (document: DocumentIndexEntry) => {
    const copy = ' La copie de Téléchargements/Marelune/Mes documents reste sur le téléphone.';
    const agreed = await confirm(app.navigator, {
      title: 'Supprimer ce document ?',
      text: `Il sera retiré de « Mes documents ».${document.telechargements === undefined ? '' : copy}`,
      yes: 'Supprimer',
      danger: true,
    });
    if (!agreed) return;
    try {
      await store.deleteMyDocument(document);
      app.navigator.showTimedMessage('Document supprimé de « Mes documents ».');
    } catch (error) {
      app.navigator.showTimedMessage(networkErrorMessage(error));
    }
  };

  // Taken from all documents, not the shown ones, so the other chips stay while one is chosen.
  // Types B, A, B give A, B; a single type shows no chips.
  const categories = [...new Set(documents?.map(({ type }) => type))].toSorted();
  const shown = documents?.filter(({ type }) => category === all || type === category);
  return (
    <Page
      header={
        <PageHeader title="Mes documents" subtitle="Documents créés sur ce téléphone, gardés 30 jours." showBack />
      }
      onRefresh={load}
    >
      {documents?.some(({ telechargements }) => telechargements !== undefined) && (
        <NoteBox text="Une copie est aussi enregistrée dans Téléchargements/Marelune/Mes documents." />
      )}
      {categories.length > 1 && (
        <ChoiceChips
          label="Catégorie"
          options={[all, ...categories].map((title) => ({ value: title, label: title }))}
          value={category}
          onChange={setCategory}
        />
      )}
      {shown && shown.length > 0 && (
        <WindowedList items={shown} keyOf={({ fichier }) => fichier} rowHeight={120} gap={12} label="Documents">
          {(document) => <DocumentCard document={document} onAction={(action) => act(document, action)} />}
        </WindowedList>
      )}
      {shown?.length === 0 && (
        <EmptyState
          icon={FolderOpen}
          message="Aucun document pour l'instant. Les documents que vous créez (répartition, relevés, listes, résultats…) apparaîtront ici."
        />
      )}
      {(!documents || failure) && <LoadingOrErrorPanel message={failure} onRetry={() => void load()} />}
    </Page>
  );
}
