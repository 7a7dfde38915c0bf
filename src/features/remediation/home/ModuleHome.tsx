/*
 * Shows the home of the module for one class, with a choice of discipline, a notice on the state
 * of its records, and tiles that lead to the other screens. The records and the guide load
 * independently, so the tiles can be shown before the guide is read. One `useModuleSync` state is
 * shared by the header button and the notice, which keeps both in step with the same run. The
 * guide is joined to the class context only when a tile is tapped.
 */
import { CloudUpload, RefreshCw } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { counted } from '../../../core/numbers';
import { routes } from '../../../routes';
import { NavigationTile } from '../../../ui/cards/NavigationTile';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { SegmentedChoice } from '../../../ui/choices/SegmentedChoice';
import { IconButton } from '../../../ui/IconButton';
import { Page } from '../../../ui/pages/Page';
import { LateNotice } from '../../../ui/states/LateNotice';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { ProgressRing } from '../../../ui/ProgressRing';
import { TextButton } from '../../../ui/TextButton';
import { ScreenHelpButton } from '../../help';
import { HeaderActions } from '../module/HeaderActions';
import { ModuleHeader } from '../module/ModulePage';
import { isCpSupport, type ModuleClass } from '../module/moduleContext';
import { disciplineLabel, disciplinesOfPath } from '../module/paths';
import { useRecords } from '../module/useRecords';
import { remediationGuide } from '../guides/loadPnapasGuide';
import css from './ModuleHome.module.css';
import { moduleTiles, type ModuleTile } from './moduleTiles';
import { useModuleSync, type ModuleSync } from './useModuleSync';
import { useGuide } from './useOpenedModule';

/** The module of one class: which discipline, how its records stand, and what can be done. */
export function ModuleHome({ context, wanted }: { context: ModuleClass; wanted: string | undefined }) {
  const app = useApp();
  const { value: guide, failure, retry } = useGuide();
  const sync = useModuleSync(context);
  const disciplines = disciplinesOfPath[context.path];
  // `wanted` counts only if the path of the class has that discipline; otherwise the first one is
  // taken. It sets the initial choice only, so a later change of the prop does not move the
  // selection. Each path needs at least one discipline for the fallback to hold.
  const [discipline, setDiscipline] = useState(disciplines.find((each) => each === wanted) ?? disciplines[0]!);
  const cp = isCpSupport(context);
  // Asks the service for the guide at the tap instead of using the value from `useGuide`, so a tap
  // made before the guide has loaded waits for it. If reading fails, nothing opens.
  const open = async (to: ModuleTile['to']) => {
    const read = await app
      .service(remediationGuide)()
      .catch(() => undefined); // the page says why not
    // Adding the guide turns the `ModuleClass` into the `ModuleContext` that every screen of the
    // module expects.
    if (read) await app.navigator.open(to, { context: { ...context, guide: read }, discipline });
  };
  // Below the discipline choice, a guide failure comes first and replaces the tiles, even for CP2
  // mathematics. Without a failure, CP2 mathematics gets a notice in place of tiles, and its
  // reason is added once the guide is read.
  return (
    <Page
      header={
        <ModuleHeader
          context={context}
          title={cp ? 'Soutien PNAPAS' : 'Remédiation PNAPAS'}
          actions={<HomeActions sync={sync} />}
        />
      }
    >
      <p className="body-text">{cp ? cpText : courseText}</p>
      <LateNotice>
        <SyncNotice context={context} sync={sync} />
      </LateNotice>
      <SegmentedChoice
        label="Discipline"
        options={disciplines.map((value) => ({ value, label: disciplineLabel(value) }))}
        value={discipline}
        onChange={setDiscipline}
      />
      {failure ? (
        <LoadingOrErrorPanel message={failure} onRetry={retry} />
      ) : context.level === 'CP2' && discipline === 'mathematiques' ? (
        <NoticeCard
          tone="alerte"
          message={`Mathématiques CP2 : aucune ressource de soutien documentée n'est disponible. Le programme de CP1 n'est pas transposé au CP2. ${guide?.soutien.maths_cp2.raison ?? ''}`}
        />
      ) : (
        <div className={css.tiles}>
          {moduleTiles(context.path).map(({ to, main, ...tile }) => (
            <NavigationTile key={tile.title} {...tile} {...(main && { warm: true })} onTap={() => open(to)} />
          ))}
        </div>
      )}
    </Page>
  );
}

const cpText = 'Parcours CP1–CP2 : diagnostic des acquisitions, groupes de besoins, activités et jeux de soutien.';
const courseText = "Parcours CE1–CM2 : évaluations ASER saisies par l'enseignant, groupes, programmation et fiches.";

/** What waits for the teacher comes first, then what waits for the network, then how the last exchange ended. */
function SyncNotice({ context, sync }: { context: ModuleClass; sync: ModuleSync }) {
  const { navigator } = useApp();
  const { value: counts } = useRecords(context, ({ store }) => store.countOperations());
  // The new exchange waits until the promise of the review screen has settled, so it does not
  // start as that screen opens. It goes through `synchronise`, which asks for a retry.
  const review = async () => {
    await navigator.open(routes.remediationReview);
    void sync.synchronise();
  };
  // Nothing is shown until the operations have been counted, so no notice claims a state that is
  // not yet known.
  if (!counts) return null;
  const { problems, pending } = counts;
  // Only one notice appears at a time: with 2 problems and 5 pending entries, the teacher sees the
  // 2 problems, and the 5 show once no problem is left.
  if (problems > 0)
    return (
      <NoticeCard
        tone="alerte"
        message={`${counted(problems, 'élément PNAPAS modifié ailleurs ou refusé', 'éléments PNAPAS modifiés ailleurs ou refusés')} : à vérifier.`}
        action={<TextButton label="Voir" onTap={review} />}
      />
    );
  if (pending > 0)
    return (
      <NoticeCard
        tone="attente"
        icon={CloudUpload}
        message={`${counted(pending, 'saisie enregistrée')} sur cet appareil, en attente de synchronisation.`}
      />
    );
  // There from the start: the outcome then moves nothing under the finger.
  return <NoticeCard tone="neutre" message={sync.message ?? 'Synchronisation en cours…'} />;
}

/**
 * During a run a status ring takes the place of the button, so a second run cannot be asked for
 * here.
 */
function HomeActions({ sync: { syncing, synchronise } }: { sync: ModuleSync }) {
  return (
    <HeaderActions>
      <ScreenHelpButton {...help} />
      {syncing ? (
        <span className={css.syncing} role="status" aria-label="Synchronisation en cours">
          <ProgressRing size={20} stroke={2.5} />
        </span>
      ) : (
        <IconButton icon={RefreshCw} label="Synchroniser" onTap={synchronise} />
      )}
    </HeaderActions>
  );
}

const help = {
  title: 'Module PNAPAS',
  steps: [
    'Commencez par le diagnostic (CP) ou la saisie des évaluations ASER (CE1-CE2) de chaque élève.',
    'Les groupes de besoins sont proposés à partir des résultats ; vous pouvez les ajuster.',
    "Dans « Programmation et fiches », choisissez la séance : la fiche de remédiation est construite sur l'appareil, même sans connexion.",
    'Suivez les progrès de chaque élève dans « Suivi individuel » et « Bilans et historiques ».',
  ],
  note: "Les fiches PNAPAS apparaissent aussi dans « Mes fiches », avec l'étiquette « Remédiation PNAPAS ».",
};
