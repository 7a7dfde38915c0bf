/*
 * Puts the kindergarten module on screen around one KindergartenHome, which holds the state that
 * the header, filters, tab bar and tab content share. On opening, it loads what the phone has,
 * then exchanges records with the backend. Until the programme is read, a loading or error panel
 * takes the place of the content. After that, failures appear above the filters and the tab stays
 * usable.
 */
import { Library, RefreshCw } from 'lucide';
import { useEffect, useRef, useState } from 'react';
import { useApp } from '../../../app';
import type { ForClass } from '../../../core/activeClass';
import type { KindergartenLevel } from '../../../core/levels';
import { kindergartenRecords } from '../../../data/moduleRecords/moduleRecords';
import { NoteBox } from '../../../ui/cards/NoteBox';
import { IconButton } from '../../../ui/IconButton';
import { useNotifier, useRoute } from '../../../ui/navigator';
import { ModuleTabBar } from '../../../ui/pages/ModuleTabBar';
import { Page } from '../../../ui/pages/Page';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { ProgressBar } from '../../../ui/states/ProgressBar';
import { TextButton } from '../../../ui/TextButton';
import type { ClassLesson } from '../../timetable';
import { ProgrammeDocuments } from '../reading/ProgrammeDocuments';
import { PendingSendsButton } from '../sending/PendingSendsButton';
import { HomeFilters } from './HomeFilters';
import { KindergartenHome } from './KindergartenHome';
import css from './KindergartenScreen.module.css';
import { tabs, type KindergartenTab } from './tabs';

interface KindergartenScreenProps extends ForClass {
  section?: KindergartenLevel;
  tab?: KindergartenTab;
  discipline?: string | undefined;
  /** The lesson of the timetable that a sheet is prepared for. */
  taughtIn?: ClassLesson | undefined;
}

/** A kindergarten class: what it learns, and how each pupil does, without marks. */
export default function KindergartenScreen(opened: KindergartenScreenProps) {
  const app = useApp();
  const { id } = useRoute();
  // The initialiser runs once per mounted screen, so choices survive each redraw; later changes of
  // the props do not reach this home.
  const [home] = useState(() => new KindergartenHome(app, opened, () => app.navigator.isOpen(id)));
  const state = useNotifier(home.state);
  const index = tabs.findIndex(({ key }) => key === state.tab);
  // `load` comes first because `receive` does nothing without an open store. The exchange itself
  // updates only the count of problems: the subscription is what shows the records that arrived.
  // Its return value goes to React as the cleanup.
  useEffect(() => {
    const begin = async () => {
      await home.load();
      await home.receive();
    };
    begin().catch(console.warn); // what the phone has is shown
    // another phone's records come whenever the account is taken here
    return app
      .service(kindergartenRecords)
      .exchanges.subscribe(() => void home.reloadKindergartenRecords().catch(console.warn));
  }, [app, home]);
  // The `!` relies on `state.tab` being the key of an entry in `tabs`, as the tab bar ensures by
  // turning the chosen index back into a key.
  const { subtitle, content: Content, allDisciplines } = tabs[index]!;
  // The retry under an error passes the section shown, so it does not jump back to the one the
  // screen was opened for. Messages are keyed by `told`, which grows with each one: the same text
  // told twice mounts a new Outcome and scrolls again. The buttons stand above the content while
  // `problems` is over 0, and below it otherwise.
  const { programme, store, section, recordsRead, problems, busy, error, info, told } = state;
  // Hardly anyone needs them, but for what is to be settled.
  const buttons = programme && (
    <div className={css.buttons}>
      <TextButton
        icon={Library}
        label="Documents du programme"
        testId="documents_programme"
        onTap={() => app.navigator.show(<ProgrammeDocuments programme={programme} />)}
      />
      {store && <PendingSendsButton home={home} busy={busy} />}
    </div>
  );
  return (
    <Page
      contentKey={state.tab}
      header={
        <PageHeader
          showBack
          title={`Maternelle · ${section}`}
          subtitle={subtitle}
          actions={
            <IconButton
              icon={RefreshCw}
              label="Synchroniser la maternelle"
              testId="synchroniser_maternelle"
              onTap={store && home.synchronise}
            />
          }
        />
      }
      footer={
        <ModuleTabBar items={tabs} selectedIndex={index} onSelect={(chosen) => home.showTab(tabs[chosen]!.key)} />
      }
    >
      {!programme ? (
        <LoadingOrErrorPanel {...(error !== undefined && { message: error })} onRetry={() => void home.load()} />
      ) : (
        <>
          <div className={css.progress}>{(busy || (!recordsRead && !error)) && <ProgressBar />}</div>
          {error && <Outcome key={error} text={error} failed />}
          {error && !recordsRead && <TextButton icon={RefreshCw} label="Réessayer" onTap={() => home.load(section)} />}
          {info && <Outcome key={told} text={info} />}
          <HomeFilters home={home} state={{ ...state, programme }} withDiscipline={!allDisciplines} />
          {problems > 0 && buttons}
          <Content home={home} state={{ ...state, programme }} />
          {problems === 0 && buttons}
        </>
      )}
    </Page>
  );
}

/** How an action ended: brought into sight, for its button may stand far below. */
function Outcome({ text, failed = false }: { text: string; failed?: boolean }) {
  // Scrolls on mounting only, so a caller that wants a new message brought into sight must give it
  // a new key. A failure gets the role `alert`, which screen readers announce more urgently than
  // `status`.
  const place = useRef<HTMLDivElement>(null);
  useEffect(() => {
    place.current?.scrollIntoView({ block: 'center' }); // not returned: some browsers answer a promise
  }, []);
  return (
    <div ref={place} role={failed ? 'alert' : 'status'}>
      <NoteBox warning={failed} text={text} />
    </div>
  );
}
