import { ClipboardList, SquarePen } from 'lucide';
import { formatFullDate } from '../../../core/days';
import { liveRecords } from '../../../data/moduleRecords/liveRecords';
import { BorderedCard } from '../../../ui/cards/BorderedCard';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { EmptyState } from '../../../ui/states/EmptyState';
import { TextButton } from '../../../ui/TextButton';
import { findCpAcquisition, protocolsOf } from '../guides/lookups';
import { evaluationPhases } from '../module/contents';
import type { ClassPupil, ModuleContext } from '../module/moduleContext';
import { aserLevelName, stateLabel, type EvaluationRecord, type ObservationRecord } from './evaluations';
import css from './HistorySheet.module.css';

type HistoryRecord = EvaluationRecord | ObservationRecord;
interface HistorySheetProps {
  context: ModuleContext;
  pupil: ClassPupil;
  records: readonly HistoryRecord[];
}

/** All that was entered of a pupil in one discipline; answers the record to correct. */
export function HistorySheet({ context, pupil, records }: HistorySheetProps) {
  const { close } = useRoute();
  const live = new Set(liveRecords<HistoryRecord>(records));
  return (
    <Sheet title={`Historique · ${pupil.name}`}>
      {records.length === 0 ? (
        <EmptyState icon={ClipboardList} message="Aucune saisie." />
      ) : (
        <ul className={css.records}>
          {records.map((record) => (
            <li key={record.id}>
              <BorderedCard>
                <p className={css.result} data-corrected={!live.has(record) || undefined}>
                  {resultOf(context, record)}
                </p>
                <p className={css.detail}>
                  {[
                    formatFullDate(record.donnees.date ?? ''),
                    protocolOf(context, record),
                    record.remplace_id !== null && 'correction',
                    !live.has(record) && 'corrigée',
                  ]
                    .filter(Boolean)
                    .join(' · ')}
                </p>
                {remarksOf(record).map((remark) => (
                  <p key={remark} className={css.remark}>
                    {remark}
                  </p>
                ))}
                {live.has(record) && <TextButton icon={SquarePen} label="Corriger" onTap={() => close(record)} />}
              </BorderedCard>
            </li>
          ))}
        </ul>
      )}
    </Sheet>
  );
}

const isObservation = (record: HistoryRecord): record is ObservationRecord => record.type === 'observation_cp';

function resultOf(context: ModuleContext, record: HistoryRecord): string {
  if (!isObservation(record)) {
    const { niveau_id, phase } = record.donnees;
    return `${aserLevelName(context, niveau_id, 'Non évalué')} · ${phase ? (evaluationPhases[phase] ?? phase) : ''}`;
  }
  const { acquisition_id, etat = '' } = record.donnees;
  return `${findCpAcquisition(context.guide, acquisition_id)?.libelle ?? ''} : ${stateLabel(context, etat)}`;
}

/** What the teacher noted beside the result. */
function remarksOf(record: HistoryRecord): readonly string[] {
  if (!isObservation(record)) {
    const { cas_litigieux, observation } = record.donnees;
    return [cas_litigieux ? 'Cas litigieux' : '', observation ?? ''].filter(Boolean);
  }
  const { elements_proposes, elements_reussis, aide } = record.donnees;
  const counts =
    typeof elements_reussis === 'number'
      ? `${elements_reussis} réussi(s) sur ${elements_proposes ?? '?'} proposé(s)`
      : typeof elements_proposes === 'number'
        ? `${elements_proposes} élément(s) proposé(s)`
        : '';
  return [counts, aide ?? ''].filter(Boolean);
}

function protocolOf({ guide }: ModuleContext, record: HistoryRecord): string | undefined {
  if (isObservation(record)) return undefined;
  const { discipline = '', protocole_id } = record.donnees;
  return protocolsOf(guide, discipline).find(({ id }) => id === protocole_id)?.libelle;
}
