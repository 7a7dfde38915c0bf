/*
 * Shows the classes of the teacher, one of them active, with the tools for it. The screen opens
 * the class hub when it appears and draws from its state: a panel while nothing is known, then the
 * classes, with a notice above them if the last loading failed. `Classes` chooses between no
 * school, no class and the active class, and hands that one entry to the card, the tiles and the
 * programme below.
 */
import { GraduationCap, Plus, RefreshCw, School } from 'lucide';
import { useEffect } from 'react';
import { useApp } from '../../app';
import { classLevelOf, ofLevel } from '../../core/levels';
import { counted } from '../../core/numbers';
import { preparedSchoolYear } from '../../core/schoolYears';
import { routes } from '../../routes';
import { BigButton } from '../../ui/BigButton';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { useLikelyScreens, useNotifier } from '../../ui/navigator';
import { DrawnNext } from '../../ui/pages/DrawnNext';
import { Page } from '../../ui/pages/Page';
import { EmptyState } from '../../ui/states/EmptyState';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { LateNotice } from '../../ui/states/LateNotice';
import { OfflineNotice } from '../../ui/states/OfflineNotice';
import { TextButton } from '../../ui/TextButton';
import { BottomTabBar } from '../mainScreens';
import {
  activeClass,
  activeClassOf,
  addClass,
  addSchool,
  classDisplayName,
  classForms,
  classHub,
  findClassEntryById,
  hubCountsLine,
  classesInUse,
  manageClasses,
  pupilCountOf,
  twinsAmong,
  twinsOf,
  type ClassEntry,
  type TeacherClasses,
} from '../schools';
import { SyncStatusRow } from '../synchronisation';
import { ClassCard } from './ClassCard';
import { ClassHubHeader } from './ClassHubHeader';
import { ClassSwitcher } from './ClassSwitcher';
import { DailyTiles, ResourcesCard } from './ClassTools';
import { NextCourseBanner } from './NextCourseBanner';
import { ProgrammeSection } from './programme/ProgrammeSection';

/**
 * Declared outside the component, so that the hook is given the same list at each drawing.
 */
const likelyScreens = [routes.classDetail, classForms];

/** « Mes classes »: the class that the teacher works with, out of all schools, and what is done with it. */
export default function ClassHubScreen() {
  const app = useApp();
  const hub = app.service(classHub);
  const { classes, failure } = useNotifier(hub.state);
  // `void` drops what `open` returns, because React would take a returned value for the effect's
  // clean-up.
  useEffect(() => void hub.open(), [hub]);
  useLikelyScreens(likelyScreens);
  // The account has classes perhaps, as on a phone that has just joined it: who is told of none adds them a second time.
  const isUntold = failure && classes?.entries.length === 0 && !classes.offline;
  // A failure does not take away classes that are already known: they stay under a notice with «
  // Réessayer ». The panel fills the page only where there are none to show yet. The offline
  // notice gives way to the failure, so the two do not appear together.
  return (
    <Page header={<ClassHubHeader />} footer={<BottomTabBar current="mesClasses" />} onRefresh={hub.load}>
      <LateNotice>{classes?.offline && !failure && <OfflineNotice {...classes.offline} />}</LateNotice>
      {classes && <SyncStatusRow />}
      {classes && failure && (
        <NoticeCard
          tone="alerte"
          message={failure}
          action={<TextButton look="outlined" icon={RefreshCw} label="Réessayer" onTap={hub.load} />}
        />
      )}
      {classes ? (
        !isUntold && <Classes {...classes} />
      ) : (
        <LoadingOrErrorPanel message={failure} onRetry={() => void hub.load()} />
      )}
    </Page>
  );
}

/** Two phones that are joined may both have made the class: marks would go into one or the other by chance. */
function TwinsNotice({ entries }: { entries: readonly ClassEntry[] }) {
  const app = useApp();
  // One pair is told of at a time; once it is settled, the next drawing finds another if there is
  // one.
  const [one] = twinsAmong(entries);
  if (!one) return null;
  const name = classDisplayName(one);
  // Lists what each of the twins holds, so that the teacher can tell them apart although they bear
  // the same name. Where no contents are given, the number of pupils stands in.
  const contents = [one, ...twinsOf(one, entries)]
    .map((twin) => twin.contents ?? counted(pupilCountOf(twin), 'élève'))
    .join(' ; ');
  return (
    <NoticeCard
      tone="alerte"
      title={`« ${name} » est là deux fois`}
      message={`${contents}. Supprimez celle qui ne sert pas, ou donnez-lui un autre nom.`}
      action={<TextButton look="outlined" label="Choisir" onTap={() => manageClasses(app)} />}
    />
  );
}

/**
 * The order of the checks matters: a class needs a school, so the missing school is told of first.
 */
function Classes({ schools, entries }: TeacherClasses) {
  const app = useApp();
  const active = useNotifier(app.service(activeClass).activeClassNotifier);
  const today = app.platform.clock.today();
  // Nothing may have been chosen yet, and the id is then undefined. The school year being prepared
  // for today's date goes into the search as well.
  const entry = findClassEntryById(entries, active?.classId, preparedSchoolYear(today));
  if (schools.length === 0)
    return (
      <EmptyState
        icon={School}
        message={'Aucune école enregistrée.\nAjoutez votre école pour créer vos classes.'}
        action={<BigButton icon={Plus} label="Ajouter une école" onTap={() => addSchool(app)} />}
      />
    );
  // Made before the next check because both outcomes show it, with an active class or without.
  const counts = <p className="body-text">{hubCountsLine(classesInUse(entries, today))}</p>;
  // No entry was found to show, so the first class is asked for in place of the tools.
  if (!entry)
    return (
      <>
        {counts}
        <EmptyState
          icon={GraduationCap}
          message={"Aucune classe pour l'instant.\nAjoutez votre première classe."}
          action={<BigButton icon={Plus} label="Ajouter une classe" onTap={() => addClass(app)} />}
        />
      </>
    );
  // May be unknown, and the resources are then titled with the class's name. It is also the key of
  // the course banner: going to a class of another level starts the banner afresh, while between
  // two classes of one level it is kept and given the new class.
  const level = classLevelOf(entry.record);
  // The switcher, and the class's name in the title of the daily tiles, appear from the second
  // class on; with a single one there is nothing to tell apart.
  return (
    <>
      {counts}
      <TwinsNotice entries={entries} />
      {entries.length > 1 && <ClassSwitcher entries={entries} current={entry} />}
      <ClassCard entry={entry} />
      <NextCourseBanner key={level} schoolClass={activeClassOf(entry)} />
      <DrawnNext>
        <DailyTiles entry={entry} title={`Au quotidien${entries.length > 1 ? ` · ${classDisplayName(entry)}` : ''}`} />
        <ResourcesCard entry={entry} title={`Ressources ${ofLevel(level ?? classDisplayName(entry))}`} />
        <ProgrammeSection schoolClass={activeClassOf(entry)} />
      </DrawnNext>
    </>
  );
}
