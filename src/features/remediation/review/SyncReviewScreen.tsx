import { Cloud, CircleCheck, Smartphone } from 'lucide';
import { useMemo } from 'react';
import { useApp, type App } from '../../../app';
import { formatFullDate } from '../../../core/days';
import { textOf } from '../../../data/json';
import {
  acceptServerVersion,
  keepLocalVersion,
  listProblemOperations,
  type RecordToCheck,
} from '../../../data/moduleRecords/decisions';
import { remediationRecords } from '../../../data/moduleRecords/moduleRecords';
import type { PupilRecord } from '../../../data/records';
import { BigButton } from '../../../ui/BigButton';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { EmptyState } from '../../../ui/states/EmptyState';
import { pupilFullName } from '../../pupils';
import { classHub } from '../../schools';
import { confirmGivingUp } from '../../synchronisation';
import type { RecordKind } from '../module/contents';
import { tellChange } from '../module/moduleContext';
import { ModulePage } from '../module/ModulePage';
import { moduleChanges } from '../module/openModule';
import { useRecords } from '../module/useRecords';
import css from './SyncReviewScreen.module.css';

async function loadReview(app: App) {
  const [store, { entries }] = await Promise.all([
    app.service(remediationRecords).open(),
    app.service(classHub).classes(),
  ]);
  return {
    store,
    blocked: await listProblemOperations(store),
    pupils: entries.flatMap(({ record }) => record.eleves),
  };
}

/** What the backend did not take, of all classes, to be settled one by one. */
export default function SyncReviewScreen() {
  const app = useApp();
  const changed = useMemo(() => ({ changes: app.service(moduleChanges) }), [app]);
  const read = useRecords(changed, () => loadReview(app));
  return (
    <ModulePage title="Éléments à vérifier" of={read}>
      {({ store, blocked, pupils }) => {
        const decide = (decision: typeof keepLocalVersion, id: string) => async () => {
          await decision(store, id);
          tellChange(changed);
        };
        if (blocked.length === 0) return <EmptyState icon={CircleCheck} message="Rien à vérifier." />;
        return blocked.map(({ op_id, type, etat, message, withdrawn, onlyHere, ...about }) => (
          <SectionCard
            key={op_id}
            title={kindLabels[type as RecordKind] ?? type}
            subtitle={
              etat !== 'conflit'
                ? `Refusé : ${message}`
                : `${withdrawn === 'ailleurs' ? 'Retiré' : 'Modifié'} sur un autre appareil.`
            }
          >
            <p className={css.subject}>{subjectOf(pupils, about)}</p>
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

/** Which one it is: a class has many of each kind. */
function subjectOf(
  pupils: readonly PupilRecord[],
  { student_id, here = {} }: Pick<RecordToCheck, 'student_id' | 'here'>,
): string {
  const { nom, periode, titre, date, debut } = here;
  const pupil = pupils.find((each) => each.student_id === student_id);
  const name = pupil ? pupilFullName(pupil) : textOf(nom ?? periode ?? titre);
  return [name, formatFullDate(textOf(date) ?? ''), textOf(debut)].filter(Boolean).join(' · ');
}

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
