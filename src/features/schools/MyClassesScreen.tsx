/*
 * Shows the classes of the teacher, school by school, as the shared class hub knows them. The
 * screen asks the hub to load when it opens and draws again whenever the hub's state changes, so
 * it keeps no list of its own. Classes already known stay on screen when a load fails, with the
 * failure above them; the full panel is for when there are none to show.
 */
import { FolderOpen, GraduationCap, Plus, RefreshCw, School } from 'lucide-react';
import { useEffect } from 'react';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { BigButton } from '../../ui/BigButton';
import { NavigationTile } from '../../ui/cards/NavigationTile';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { useNotifier } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { EmptyState } from '../../ui/states/EmptyState';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { OfflineNotice } from '../../ui/states/OfflineNotice';
import { TextButton } from '../../ui/TextButton';
import { SectionHeading } from '../../ui/texts/SectionHeading';
import { MainTabs } from '../home';
import { SyncStatusRow } from '../synchronisation';
import { addClass, addSchool, openClass } from './actions';
import { classDisplayName, hubCountsLine, pupilCountOf, pupilCountText, type ClassEntry } from './classEntries';
import { classHub, type TeacherClasses } from './classHub';
import { ClassHubBar } from './ClassHubBar';
import css from './MyClassesScreen.module.css';

/** « Mes classes »: every class of the teacher, to open, add, change or put away. */
export default function MyClassesScreen() {
  const app = useApp();
  // `hub.load` is passed on below as a bare function, so it must not rely on `this`.
  const hub = app.service(classHub);
  // The two are independent: both can be set, after a failed reload, or neither, while the first
  // load runs.
  const { classes, failure } = useNotifier(hub.state);
  // `void` matters: React takes what an effect returns for its cleanup, which a promise can't be.
  useEffect(() => void hub.load(), [hub]);
  return (
    <Page header={<ClassHubBar />} footer={<MainTabs current="mesClasses" />} onRefresh={hub.load}>
      {classes?.offline && !failure && <OfflineNotice {...classes.offline} />}
      {classes && <SyncStatusRow />}
      {classes && failure && (
        <NoticeCard
          tone="alerte"
          message={failure}
          action={<TextButton look="outlined" icon={RefreshCw} label="Réessayer" onTap={hub.load} />}
        />
      )}
      {classes ? (
        <Classes {...classes} />
      ) : (
        <LoadingOrErrorPanel
          message={failure}
          offline={!app.platform.network.connected}
          onRetry={() => void hub.load()}
        />
      )}
      <NavigationTile
        icon={FolderOpen}
        title="Mes documents"
        subtitle="Créés sur ce téléphone, gardés 30 jours"
        onTap={() => void app.navigator.open(routes.myDocuments)}
      />
    </Page>
  );
}

/**
 * Schools are checked before classes, since a class needs a school to belong to: a new teacher is
 * led first to add the one, then the other.
 */
function Classes({ schools, entries }: TeacherClasses) {
  const app = useApp();
  if (schools.length === 0)
    return (
      <EmptyState
        icon={School}
        message={'Aucune école enregistrée.\nAjoutez votre école pour créer vos classes.'}
        action={<BigButton icon={Plus} label="Ajouter une école" onTap={() => addSchool(app)} />}
      />
    );
  if (entries.length === 0)
    return (
      <EmptyState
        icon={GraduationCap}
        message={"Aucune classe pour l'instant.\nAjoutez votre première classe."}
        action={<BigButton icon={Plus} label="Ajouter une classe" onTap={() => addClass(app)} />}
      />
    );
  return (
    <>
      <p className="body-text">{hubCountsLine(entries)}</p>
      {schools.map(({ school_id, nom }) => {
        // Sections follow the order of `schools`, and tiles that of `entries`. A school without
        // classes gets no heading, though it is still there to add a class to.
        const ofSchool = entries.filter(({ schoolId }) => schoolId === school_id);
        // The comparison gives false, which React leaves out; a bare length of 0 would be printed.
        return (
          ofSchool.length > 0 && (
            <section key={school_id} className={css.school}>
              <SectionHeading text={nom ?? ''} />
              {ofSchool.map((entry) => (
                <ClassTile key={entry.record.classroom_id} entry={entry} />
              ))}
            </section>
          )
        );
      })}
    </>
  );
}

/**
 * A class without a school year shows its pupil count alone, with no separator before it.
 */
function ClassTile({ entry }: { entry: ClassEntry }) {
  const app = useApp();
  return (
    <NavigationTile
      icon={GraduationCap}
      title={classDisplayName(entry)}
      subtitle={[entry.schoolYear, pupilCountText(pupilCountOf(entry))].filter(Boolean).join(' · ')}
      onTap={() => void openClass(app, entry)}
    />
  );
}
