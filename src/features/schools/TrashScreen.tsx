import { Menu, Trash2 } from 'lucide';
import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';
import { loadTrash } from '../../data/client/trash';
import { IconButton } from '../../ui/IconButton';
import { useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { EmptyState } from '../../ui/states/EmptyState';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../ui/states/useLoaded';
import { LateNotice } from '../../ui/states/LateNotice';
import { OfflineNotice } from '../../ui/states/OfflineNotice';
import { SectionHeading } from '../../ui/texts/SectionHeading';
import { openMainMenu } from '../mainScreens';
import { sheetCopies } from '../sheetCopies';
import { activeSchool } from './activeSchool';
import { classHub } from './classHub';
import { TrashCard } from './TrashCard';
import css from './TrashScreen.module.css';
import { trashSections, type TrashItem } from './trashItems';

/** « Corbeille »: what was put away, each item one tap from coming back. */
export default function TrashScreen() {
  const app = useApp();
  const { api } = app;
  const { showTimedMessage } = useRoute();
  const {
    value: trash,
    failure,
    asking,
    retry,
  } = useLoaded(() => loadTrash(api), { kept: () => loadTrash(api, { fromPhone: true }) });
  /** They leave the list at once: it may be read again much later, or from a copy that still has them. */
  const [restored, setRestored] = useState<readonly string[]>([]);
  useEffect(() => void app.sync.requestSync(), [app]); // the backend may not know yet what was put away here

  /** At once: the trash is left by many ways, and « Mes classes » does not ask for what came some minutes ago. */
  const showAgain = async ({ lists }: TrashItem) => {
    if (lists === 'fiches') app.service(sheetCopies).made.value++;
    else await app.service(classHub)[lists === 'eleves' ? 'reread' : 'load']();
    if (lists === 'classes') void app.service(activeSchool).refreshActiveSchool(); // it may be the class's school again
  };
  const restore = async (item: TrashItem) => {
    try {
      await item.restore(api);
      setRestored((before) => [...before, item.id]);
      showTimedMessage(item.restored);
      void showAgain(item).catch(console.warn);
      void retry();
    } catch (failure) {
      showTimedMessage(`Échec de la restauration. ${networkErrorMessage(failure)}`);
    }
  };
  const known = trash && trashSections(trash.value, restored);
  // A phone that never had an answer cannot tell yet that the trash is empty.
  const sections = known?.length || !asking || trash?.localCopyDate ? known : undefined;
  return (
    <Page
      header={
        <PageHeader
          title="Corbeille"
          showBack
          actions={<IconButton icon={Menu} label="Menu" onTap={() => openMainMenu(app)} />}
        />
      }
      onRefresh={retry}
    >
      <LateNotice>{trash?.fromLocalCopy && !asking && <OfflineNotice receivedAt={trash.localCopyDate} />}</LateNotice>
      {!sections && (
        <LoadingOrErrorPanel
          message={failure && 'Impossible de charger la corbeille. Vérifiez la connexion au serveur.'}
          onRetry={retry}
        />
      )}
      {sections?.length === 0 && (
        <EmptyState
          icon={Trash2}
          message={
            trash?.fromLocalCopy && !asking
              ? 'Rien à restaurer sur ce téléphone.\nLa corbeille sera complète une fois connecté à Internet.'
              : 'La corbeille est vide.\nLes écoles, classes, élèves et fiches supprimés apparaîtront ici.'
          }
        />
      )}
      {sections?.map(({ title, items }) => (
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
