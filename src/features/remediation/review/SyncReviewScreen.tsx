/*
 * Lists the changes that the backend refused or that clash with another device, and lets the
 * teacher settle them card by card. loadReview gathers the blocked operations together with what
 * is needed to describe them: the classes, the group names and sometimes the guide. Each card
 * names the class and pupil through subjectOf and puts both versions into words with
 * recordSummary. A decision is stored first and announced afterwards through the same source of
 * changes that useRecords was given.
 */
import { Cloud, CircleCheck, Smartphone } from 'lucide';
import { useMemo } from 'react';
import { useApp, type App } from '../../../app';
import {
  acceptServerVersion,
  keepLocalVersion,
  listProblemOperations,
  type RecordToCheck,
} from '../../../data/moduleRecords/decisions';
import { textOf } from '../../../data/json';
import { remediationRecords } from '../../../data/moduleRecords/moduleRecords';
import { BigButton } from '../../../ui/BigButton';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { EmptyState } from '../../../ui/states/EmptyState';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { pupilFullName } from '../../pupils';
import { classDisplayName, classHub, type ClassEntry } from '../../schools';
import { confirmGivingUp } from '../../synchronisation';
import { remediationGuide } from '../guides/loadPnapasGuide';
import type { RecordKind } from '../module/contents';
import { tellChange } from '../module/moduleContext';
import { ModulePage } from '../module/ModulePage';
import { moduleChanges } from '../module/openModule';
import { useRecords } from '../module/useRecords';
import { recordSummary, type Surroundings } from './recordSummary';
import css from './SyncReviewScreen.module.css';
import { valueAt } from '../../../core/valueAt';

async function loadReview(app: App) {
  const [store, { entries }] = await Promise.all([
    app.service(remediationRecords).open(),
    app.service(classHub).classes(),
  ]);
  // This second round cannot join the first, because both calls need the opened store.
  const [blocked, groups] = await Promise.all([listProblemOperations(store), store.listRecordsOfType('groupe')]);
  // Only these two kinds need the guide to put a result into words, so it is loaded only when one
  // of them is blocked. If loading fails, the guide stays undefined and the review still opens;
  // the summaries then leave out the result.
  const hasResults = blocked.some(({ type }) => type === 'evaluation_aser' || type === 'observation_cp');
  const known: Surroundings = {
    guide: hasResults
      ? await app
          .service(remediationGuide)()
          .catch(() => undefined)
      : undefined,
    groupNames: new Map(groups.map(({ id, donnees }) => [id, textOf(donnees['nom']) ?? ''])),
  };
  return { store, blocked, entries, known };
}

/** What the backend did not take, of all classes, to be settled one by one. */
export default function SyncReviewScreen() {
  const app = useApp();
  // Kept in a memo so that useRecords gets the same object on each repaint, and tellChange speaks
  // to that very object.
  const changed = useMemo(() => ({ changes: app.service(moduleChanges) }), [app]);
  const read = useRecords(changed, () => loadReview(app));
  return (
    <ModulePage title="Éléments à vérifier" of={read}>
      {({ store, blocked, entries, known }) => {
        // Both decisions have the same signature, so one wrapper serves both buttons. The change
        // is told only after the decision has been stored; if storing fails, nothing is announced.
        const decide = (decision: typeof keepLocalVersion, id: string) => async () => {
          await decision(store, id);
          tellChange(changed);
        };
        if (blocked.length === 0) return <EmptyState icon={CircleCheck} message="Rien à vérifier." />;
        // A conflict offers both versions; a refusal offers only the saved one, since the backend
        // has already turned this device's version down. What is left in 'about' carries the class
        // and the pupil for subjectOf.
        return blocked.map(({ op_id, type, etat, message, withdrawn, onlyHere, here, onServer, ...about }) => (
          <SectionCard
            key={op_id}
            title={valueAt(kindLabels, type) ?? type}
            subtitle={
              etat !== 'conflit'
                ? `Refusé : ${message}`
                : `${withdrawn === 'ailleurs' ? 'Retiré' : 'Modifié'} sur un autre appareil.`
            }
          >
            <p className="emphasis">{subjectOf(entries, about)}</p>
            <p className={css.version}>
              {frenchSpaces(`Sur cet appareil : ${withdrawn === 'ici' ? 'retiré' : recordSummary(type, here, known)}`)}
            </p>
            {(etat === 'conflit' || onServer) && (
              <p className={css.version}>
                {frenchSpaces(
                  `Version enregistrée : ${withdrawn === 'ailleurs' ? 'retiré' : recordSummary(type, onServer, known)}`,
                )}
              </p>
            )}
            <div className={css.actions}>
              {etat === 'conflit' && (
                <BigButton
                  secondary
                  icon={Smartphone}
                  label="Garder cet appareil"
                  onTap={decide(keepLocalVersion, op_id)}
                />
              )}
              <BigButton
                icon={Cloud}
                label="Garder la version enregistrée"
                onTap={async () => {
                  // When accepting would lose something that exists only on this device, the
                  // teacher is asked first, and declining leaves the operation blocked. Without
                  // such data the question is skipped.
                  if (!onlyHere || (await confirmGivingUp(app, onlyHere))) await decide(acceptServerVersion, op_id)();
                }}
              />
            </div>
          </SectionCard>
        ));
      }}
    </ModulePage>
  );
}

/** The class, and the pupil where the record is about one. */
function subjectOf(
  entries: readonly ClassEntry[],
  { classroom_id, student_id }: Pick<RecordToCheck, 'classroom_id' | 'student_id'>,
): string {
  // A class that is no longer among the entries reads 'Classe retirée', and its pupil cannot be
  // named either. If only the pupil is missing, the class name stands alone without a separator.
  const entry = entries.find(({ record }) => record.classroom_id === classroom_id);
  const pupil = entry?.record.eleves.find((each) => each.student_id === student_id);
  return [entry ? classDisplayName(entry) : 'Classe retirée', pupil && pupilFullName(pupil)]
    .filter(Boolean)
    .join(' · ');
}

/**
 * The type demands a label for each RecordKind, so adding a kind without one fails to compile. A
 * kind unknown to this table is shown by its raw name on the card.
 */
const kindLabels: Readonly<Record<RecordKind, string>> = {
  config_classe: 'Configuration de la classe',
  observation_cp: 'Observation (diagnostic CP)',
  evaluation_aser: 'Évaluation ASER',
  groupe: 'Groupe',
  affectation: 'Affectation',
  seance: 'Séance',
  fiche: 'Fiche',
  observation_progression: 'Observation',
  bilan: 'Bilan',
};
