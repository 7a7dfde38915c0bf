import { Menu, Trash2 } from 'lucide';
import { useCallback, useEffect, useState } from 'react';
import { useApp } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';
import type { LoadResult } from '../../data/client/apiClient';
import { loadTrash, type TrashContents } from '../../data/client/trash';
import { IconButton } from '../../ui/IconButton';
import { useBackAnswer, useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { EmptyState } from '../../ui/states/EmptyState';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { OfflineNotice } from '../../ui/states/OfflineNotice';
import { SectionHeading } from '../../ui/texts/SectionHeading';
import { openMainMenu } from '../mainScreens';
import { TrashCard } from './TrashCard';
import css from './TrashScreen.module.css';
import { trashSections, type TrashItem } from './trashItems';

/** « Corbeille »: what was put away, each item one tap from coming back. Answers whether the lists elsewhere changed. */
export default function TrashScreen() {
  const app = useApp();
  const { api } = app;
  const { showTimedMessage } = useRoute();
  const [trash, setTrash] = useState<LoadResult<TrashContents>>();
  const [failed, setFailed] = useState(false);
  const [changed, setChanged] = useState(false);
  /** They leave the list at once: it may be read again much later, or from a copy that still has them. */
  const [restored, setRestored] = useState<readonly string[]>([]);
  useBackAnswer(changed);

  const load = useCallback(
    () =>
      loadTrash(api).then(
        (loaded) => {
          setTrash(loaded);
          setFailed(false);
        },
        () => setFailed(true),
      ),
    [api],
  );
  useEffect(() => void load(), [load]);

  const restore = async (item: TrashItem) => {
    try {
      await item.restore(api);
      if (item.changesLists) setChanged(true);
      setRestored((before) => [...before, item.id]);
      showTimedMessage(item.restored);
      await load();
    } catch (failure) {
      showTimedMessage(`Échec de la restauration. ${networkErrorMessage(failure)}`);
    }
  };
  const retry = () => {
    setFailed(false);
    void load();
  };

  const sections = trash && trashSections(trash.value, restored);
  return (
    <Page
      header={
        <PageHeader
          title="Corbeille"
          showBack
          actions={<IconButton icon={Menu} label="Menu" onTap={() => openMainMenu(app)} />}
        />
      }
      onRefresh={load}
    >
      {trash?.fromLocalCopy && <OfflineNotice receivedAt={trash.localCopyDate} />}
      {failed ? (
        <LoadingOrErrorPanel
          message="Impossible de charger la corbeille. Vérifiez la connexion au serveur."
          onRetry={retry}
        />
      ) : (
        !sections && <LoadingOrErrorPanel />
      )}
      {!failed && sections?.length === 0 && (
        <EmptyState
          icon={Trash2}
          message={'La corbeille est vide.\nLes écoles, classes, élèves et fiches supprimés apparaîtront ici.'}
        />
      )}
      {!failed &&
        sections?.map(({ title, items }) => (
          <section key={title} className={css.section}>
            <SectionHeading text={title} />
            {items.map((item) => (
              <TrashCard key={item.id} item={item} onRestore={() => restore(item)} />
            ))}
          </section>
        ))}
    </Page>
  );
}
