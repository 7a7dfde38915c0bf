/*
 * Shows the notices on the home screen as a card of lines that open in place. The `homeNotices`
 * service holds the list; this section asks it to build and renders whatever its notifier then
 * has. Which line is open and whether the list is shown in full are kept here and are lost when
 * the section goes. What a notice's button does is decided in `act`.
 */
import { Bell, ChevronDown, Trash2 } from 'lucide-react';
import { useEffect, useState } from 'react';
import { useApp, type App } from '../../app';
import { textOf } from '../../data/json';
import { routes } from '../../routes';
import { HomeCard } from '../../ui/cards/HomeCard';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useNotifier } from '../../ui/navigator';
import { TextButton } from '../../ui/TextButton';
import type { HomeNotice } from '../about';
import { useReturnHome } from '../home';
import { homeNotices } from './homeNotices';
import css from './NoticeSection.module.css';

const shownAtFirst = 3;

/** On the home screen: a line for each notice, which opens to its text and what to do about it. */
export function NoticeSection() {
  const service = useApp().service(homeNotices);
  const notices = useNotifier(service.notices);
  const [all, showAll] = useState(false);
  // One key for the whole list, so opening a notice closes the one that was open.
  const [open, setOpen] = useState<string>();
  useReturnHome(() => void service.build());
  // Builds at the first showing, while the hook above serves later returns to the home screen.
  // `void` matters: React takes what an effect returns for its cleanup, and a promise is none.
  useEffect(() => void service.build(), [service]);
  // Stands after the hooks, since React needs the same hooks in the same order at each render.
  if (notices.length === 0) return null;
  // With 5 notices this is 5 - 3 = 2 and the button reads « + 2 autres »; with 2 it is -1 and
  // there is no button.
  const hidden = all ? 0 : notices.length - shownAtFirst;
  const toggle = ({ key, read }: HomeNotice) => {
    // A tap on the open line closes it.
    setOpen(key === open ? undefined : key);
    // The service hears of a notice only while it is unread, so opening it again later writes
    // nothing.
    if (!read) void service.markRead(key);
  };
  return (
    <section className={css.section}>
      <h2 className={css.title}>
        <AppIcon icon={Bell} size={18} />
        Notifications
      </h2>
      <HomeCard>
        <ul>
          {notices.slice(0, all ? undefined : shownAtFirst).map((notice) => (
            <li key={notice.key} className={css.row} data-testid={`notification_${notice.key}`}>
              <Notice notice={notice} open={notice.key === open} onToggle={() => toggle(notice)} />
            </li>
          ))}
        </ul>
        {hidden > 0 && (
          <button type="button" className={`ink ${css.more}`} onClick={() => showAll(true)}>
            + {hidden} autre{hidden < 2 ? '' : 's'}
          </button>
        )}
      </HomeCard>
    </section>
  );
}

function Notice({ notice, open, onToggle }: { notice: HomeNotice; open: boolean; onToggle: () => void }) {
  const app = useApp();
  return (
    <>
      <button type="button" className={`ink ${css.head}`} aria-expanded={open} onClick={onToggle}>
        <span className={css.icon}>
          <AppIcon icon={notice.icon} size={20} />
        </span>
        <span className={css.names}>
          <span className={css.name} data-unread={!notice.read || undefined}>
            {notice.title}
          </span>
          <span className="body-text">{textOf(notice.actionData['nom'])}</span>
        </span>
        <span className={css.arrow}>
          <AppIcon icon={ChevronDown} size={20} />
        </span>
      </button>
      {open && (
        <div className={css.content}>
          <p className={css.text}>{notice.text}</p>
          <div className={css.actions}>
            <TextButton icon={Trash2} label="Supprimer" onTap={() => app.service(homeNotices).delete(notice.key)} />
            {notice.actionLabel && (
              <TextButton look="filled" label={notice.actionLabel} onTap={() => act(app, notice)} />
            )}
          </div>
        </div>
      )}
    </>
  );
}

/**
 * Compares the action's name with each known one; a name that matches none does nothing. The
 * values come from the notice's loose `actionData`, hence `textOf` before each use.
 */
async function act(app: App, { action, actionData }: HomeNotice): Promise<void> {
  const { navigator, platform } = app;
  if (action === 'telechargerMiseAJour') await app.restart();
  if (action === 'ouvrirClasse')
    void navigator.open(routes.classDetail, { classId: textOf(actionData['classroom_id']) ?? '' });
  // The message appears only if the platform reports that the link did not open, so the result has
  // to be awaited.
  if (action === 'ouvrirLien' && !(await platform.outside.openLink(textOf(actionData['lien']) ?? '')))
    navigator.showTimedMessage("Impossible d'ouvrir le lien.");
}
