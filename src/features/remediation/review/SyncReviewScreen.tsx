import { Cloud, CircleCheck, Smartphone } from 'lucide-react';
import { formatFullDate } from '../../../core/days';
import { textOf } from '../../../data/json';
import {
  acceptServerCopy,
  keepLocalVersion,
  operationsNeedingAttention,
  type RecordToCheck,
} from '../../../data/moduleRecords/decisions';
import type { RecordStore } from '../../../data/moduleRecords/recordStore';
import { BigButton } from '../../../ui/BigButton';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { EmptyState } from '../../../ui/states/EmptyState';
import type { RecordKind } from '../module/contents';
import { tellChange, type ModuleContext } from '../module/moduleContext';
import { ModulePage } from '../module/ModulePage';
import { useRecords } from '../module/useRecords';
import css from './SyncReviewScreen.module.css';

/** What the backend did not take, to be settled one by one. */
export default function SyncReviewScreen({ context }: { context: ModuleContext }) {
  const read = useRecords(context, ({ store }) => operationsNeedingAttention(store));
  const decide = (decision: (store: RecordStore, id: string) => Promise<void>, id: string) => async () => {
    await decision(context.store, id);
    tellChange(context);
  };
  return (
    <ModulePage title="Éléments à vérifier" of={read}>
      {(blocked) =>
        blocked.length === 0 ? (
          <EmptyState icon={CircleCheck} message="Rien à vérifier." />
        ) : (
          blocked.map(({ op_id, type, etat, message, ...about }) => (
            <SectionCard
              key={op_id}
              title={kindLabels[type as RecordKind] ?? type}
              subtitle={etat === 'conflit' ? 'Modifié sur un autre appareil.' : `Refusé : ${message}`}
            >
              <p className={css.subject}>{subjectOf(context, about)}</p>
              <div className={css.actions}>
                {etat === 'conflit' && (
                  <BigButton
                    secondary
                    icon={Smartphone}
                    label="Garder cet appareil"
                    onTap={decide(keepLocalVersion, op_id)}
                  />
                )}
                <BigButton icon={Cloud} label="Garder la version enregistrée" onTap={decide(acceptServerCopy, op_id)} />
              </div>
            </SectionCard>
          ))
        )
      }
    </ModulePage>
  );
}

/** Which one it is: a class has many of each kind. */
function subjectOf({ pupils }: ModuleContext, { student_id, here = {} }: Pick<RecordToCheck, 'student_id' | 'here'>) {
  const { nom, periode, titre, date, debut } = here;
  const name = pupils.find(({ id }) => id === student_id)?.name ?? textOf(nom ?? periode ?? titre);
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
