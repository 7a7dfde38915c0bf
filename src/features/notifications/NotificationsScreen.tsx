/*
 * Lists the notices and lets the teacher open them, mark them read or delete several at once. The
 * `homeNotices` service owns the list and tells through notifiers whether it is building or
 * incomplete; the screen itself holds only the selection. That one state switches header, footer,
 * the line above the list and the meaning of a tap together. The number of unread notices comes
 * from `unreadNotices`.
 */
import { Bell, CloudOff, Trash2, X } from 'lucide';
import { useCallback, useEffect, useState, type ReactNode } from 'react';
import { useApp } from '../../app';
import { counted } from '../../core/numbers';
import { routes } from '../../routes';
import { BigButton } from '../../ui/BigButton';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { IconButton } from '../../ui/IconButton';
import { useLeaveGuard, useNotifier } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageFoot } from '../../ui/pages/PageFoot';
import { PageHeader } from '../../ui/pages/PageHeader';
import { ProgressRing } from '../../ui/ProgressRing';
import { EmptyState } from '../../ui/states/EmptyState';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { TextButton } from '../../ui/TextButton';
import { useTextEnlarged } from '../../ui/useAppearance';
import type { HomeNotice } from './announcements';
import { deleteNotices } from './deleteNotices';
import { homeNotices } from './homeNotices';
import { NotificationRow } from './NotificationRow';
import css from './NotificationsScreen.module.css';
import { unreadNotices } from './unreadNotices';

/** « Notifications »: what the application and its makers have to tell the teacher. */
export default function NotificationsScreen() {
  const app = useApp();
  const service = app.service(homeNotices);
  const notices = useNotifier(service.notices);
  const building = useNotifier(service.building);
  const incomplete = useNotifier(service.incomplete);
  const enlarged = useTextEnlarged(); // beside the title there is no room then
  // Undefined means that no selection is going on; an empty set means that the mode is on with
  // nothing chosen yet. Test for undefined or truthiness, not for size.
  const [selection, setSelection] = useState<ReadonlySet<string>>();
  // Serves both the leave guard and the cross in the header. The empty dependency list keeps it
  // the same function from render to render.
  const endSelection = useCallback(() => {
    setSelection(undefined);
    return false;
  }, []);
  // The guard is on for an empty selection as well.
  useLeaveGuard(selection !== undefined, endSelection);
  // The promise is dropped with `void`, as React would take it for the effect's cleanup.
  useEffect(() => void service.buildHomeNotices(), [service]);

  // One that has gone meanwhile is no longer selected.
  const selected = notices.flatMap(({ key }) => (selection?.has(key) ? [key] : []));
  const deleteSelected = () => {
    // Clearing first loses nothing: `selected` was worked out in this render and keeps its keys.
    // It holds only notices still in the list, in the list's order.
    setSelection(undefined);
    deleteNotices(app, selected);
  };
  const toggle = (key: string) => {
    // Starts from `selected` and not from the state, so keys of vanished notices are dropped at
    // the next tap. A new set is needed because React sees no change in one that was altered in
    // place.
    const next = new Set(selected);
    // `delete` answers false when the key wasn't there, and only then is it added: from a and b, a
    // tap on b leaves a, and a tap on c gives a, b and c.
    if (!next.delete(key)) next.add(key);
    // Taking away the last key leaves an empty set, so the mode stays on until it is ended.
    setSelection(next);
  };
  const open = (notice: HomeNotice) => {
    // Not awaited, so the notice opens without delay.
    void service.markNoticeRead(notice.key);
    void app.navigator.open(routes.notification, { notice });
  };

  // False for an empty list, which React renders as nothing. With enlarged text the button moves
  // from the header to the summary line.
  const select = notices.length > 0 && (
    <TextButton label="Sélectionner" onTap={() => setSelection(new Set())} testId="notifications_selectionner" />
  );
  // While building, the loading panel appears only if there are no notices; a list already shown
  // stays, with a small ring beside the count. When 3 of 3 are selected, the button above the list
  // offers to deselect them, which leaves an empty set and so keeps the mode on.
  return (
    <Page
      header={
        selection ? (
          <PageHeader
            title={selectionText(selected.length)}
            actions={<IconButton icon={X} label="Annuler la sélection" onTap={endSelection} />}
          />
        ) : (
          <PageHeader title="Notifications" showBack actions={!enlarged && select} />
        )
      }
      footer={
        selection && (
          <PageFoot>
            <BigButton
              icon={Trash2}
              label={selected.length > 0 ? `Supprimer (${selected.length})` : 'Supprimer'}
              unavailable={selected.length === 0 && 'Touchez les notifications à supprimer.'}
              onTap={deleteSelected}
              testId="notifications_supprimer"
            />
          </PageFoot>
        )
      }
      onRefresh={service.buildHomeNotices}
    >
      {notices.length === 0 &&
        (building ? (
          <LoadingOrErrorPanel />
        ) : (
          <EmptyState
            icon={Bell}
            message={
              "Aucune notification\n\nVous serez prévenu ici d'une nouvelle version, des élèves sans numéro de parent et des messages de l'équipe."
            }
          />
        ))}
      {notices.length > 0 && (
        <>
          {selection ? (
            <div className={css.line}>
              <TextButton
                label={selected.length === notices.length ? 'Tout désélectionner' : 'Tout sélectionner'}
                onTap={() => setSelection(new Set(selected.length === notices.length ? [] : notices.map(keyOf)))}
              />
            </div>
          ) : (
            <Summary building={building}>{enlarged && select}</Summary>
          )}
          <SurfaceCard padding={0}>
            <ul className={css.list}>
              {notices.map((notice) => (
                <NotificationRow
                  key={notice.key}
                  notice={notice}
                  selection={selection && new Set(selected)}
                  onTap={() => (selection ? toggle(notice.key) : open(notice))}
                  onLongPress={() => setSelection(new Set([notice.key]))}
                />
              ))}
            </ul>
          </SurfaceCard>
          {!selection && (
            <p className="body-text">
              Touchez un titre pour lire la notification. Appui long ou «&nbsp;Sélectionner&nbsp;» pour en supprimer
              plusieurs.
            </p>
          )}
        </>
      )}
      {/* Known late: above the list it would move what is under the finger. */}
      {incomplete && !selection && (
        <NoticeCard
          tone="neutre"
          icon={CloudOff}
          message="Les messages de l'équipe s'afficheront au retour du réseau."
        />
      )}
    </Page>
  );
}

/** How many are unread, and what can be done with all of them. */
function Summary({ building, children }: { building: boolean; children: ReactNode }) {
  const app = useApp();
  // Follows the unread count by itself; at 0 the text changes to « Tout est lu » and the button
  // for marking goes.
  const { count } = useNotifier(app.service(unreadNotices));
  return (
    <div className={css.line}>
      <p className={css.count}>
        {count === 0 ? 'Tout est lu' : counted(count, 'non lue', 'non lues')}
        {building && <ProgressRing size={14} stroke={2} />}
      </p>
      {count > 0 && (
        <TextButton
          label="Tout marquer comme lu"
          onTap={() => app.service(homeNotices).markAllNoticesRead()}
          testId="notifications_tout_lu"
        />
      )}
      {children}
    </div>
  );
}

const keyOf = ({ key }: HomeNotice): string => key;

/**
 * At 0 the title asks for a choice instead of giving a number; 3 reads « 3 sélectionnées ».
 */
const selectionText = (count: number): string => (count === 0 ? 'Sélectionnez' : counted(count, 'sélectionnée'));
