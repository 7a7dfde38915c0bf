/*
 * Shows a single notice in full, with a button for its action and two ways to delete it. The
 * notice is handed over by the route and not read from the service, so this screen doesn't follow
 * later changes to it. Deleting and acting are left to helpers shared with the other notification
 * code.
 */
import { Trash2 } from 'lucide';
import { useApp } from '../../app';
import { textOf } from '../../data/json';
import { NoteBox } from '../../ui/cards/NoteBox';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { IconButton } from '../../ui/IconButton';
import { useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { TextButton } from '../../ui/TextButton';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import type { HomeNotice } from './announcements';
import { deleteNotices } from './deleteNotices';
import { noticeCategoryLabel, normaliseNoticeTitle } from './noticeTexts';
import css from './NotificationDetailScreen.module.css';
import { runNotificationAction } from './runNotificationAction';

/** One notification and what to do about it. */
export default function NotificationDetailScreen({ notice }: { notice: HomeNotice }) {
  const app = useApp();
  const screen = useRoute();
  // The action decides what stands below the card: `ouvrirClasse` adds a reminder of the number
  // format, and `aucune` is the one value without a button. A notice without its own label gets «
  // Ouvrir ».
  const { actionData, action } = notice;
  const remove = () => {
    // The screen closes right after, without waiting, since it would otherwise go on showing a
    // notice that has been deleted.
    deleteNotices(app, [notice.key]);
    screen.close();
  };
  // Missing and blank names both drop out, so a class « CM1 A » with a blank school reads just «
  // CM1 A », without a dot behind it.
  const about = [textOf(actionData['nom']), textOf(actionData['nom_ecole'])].filter((name) => name?.trim());
  return (
    <Page
      header={
        <PageHeader
          title={noticeCategoryLabel(notice)}
          showBack
          actions={
            <IconButton
              icon={Trash2}
              label="Supprimer cette notification"
              onTap={remove}
              testId="notification_corbeille"
            />
          }
        />
      }
    >
      <SurfaceCard padding="18px 16px">
        <article className={css.notice}>
          <h2 className={css.title} data-testid="notification_titre">
            {frenchSpaces(normaliseNoticeTitle(notice.title))}
          </h2>
          {about.length > 0 && <p className={css.about}>{about.join(' · ')}</p>}
          <p className={css.text}>{frenchSpaces(notice.text)}</p>
        </article>
      </SurfaceCard>
      {action === 'ouvrirClasse' && (
        <NoteBox text={'Numéro attendu : 10 chiffres (ex. 07\u00a001\u00a002\u00a003\u00a004)'} />
      )}
      {action !== 'aucune' && (
        <TextButton
          look="filled"
          label={notice.actionLabel ?? 'Ouvrir'}
          onTap={() => runNotificationAction(app, screen, notice)}
        />
      )}
      <TextButton icon={Trash2} label="Supprimer cette notification" onTap={remove} testId="notification_supprimer" />
    </Page>
  );
}
