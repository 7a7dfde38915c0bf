/*
 * Shows a pupil's past results in the order received, with the remarks noted beside them, and lets
 * the teacher pick one to correct. It writes nothing itself: the chosen record goes back through
 * the route's `close` to whoever opened the sheet. Results that were corrected later stay visible
 * but are marked and offer no button, so a correction always starts from a record that still
 * holds.
 */
import { ClipboardList, SquarePen } from 'lucide';
import { formatFullDate } from '../../../core/days';
import { liveRecords } from '../../../data/moduleRecords/liveRecords';
import { BorderedCard } from '../../../ui/cards/BorderedCard';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { EmptyState } from '../../../ui/states/EmptyState';
import { TextButton } from '../../../ui/TextButton';
import { protocolsOf } from '../guides/lookups';
import type { ClassPupil, ModuleContext } from '../module/moduleContext';
import type { EvaluationRecord, ObservationRecord } from './evaluations';
import css from './HistorySheet.module.css';
import { aserRemarks, aserResult, observedRemarks, observedResult } from './resultTexts';

type HistoryRecord = EvaluationRecord | ObservationRecord;
interface HistorySheetProps {
  context: ModuleContext;
  pupil: ClassPupil;
  records: readonly HistoryRecord[];
}

/** All that was entered of a pupil in one discipline; answers the record to correct. */
export function HistorySheet({ context, pupil, records }: HistorySheetProps) {
  const { close } = useRoute();
  // Membership is tested by object identity, so `liveRecords` has to hand back the very objects it
  // was given; copies would make every record look corrected.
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
                  {isObservation(record)
                    ? observedResult(context.guide, record.donnees)
                    : aserResult(context.guide, record.donnees)}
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
                {(isObservation(record) ? observedRemarks(record.donnees) : aserRemarks(record.donnees)).map(
                  (remark) => (
                    <p key={remark} className={css.remark}>
                      {remark}
                    </p>
                  ),
                )}
                {live.has(record) && <TextButton icon={SquarePen} label="Corriger" onTap={() => close(record)} />}
              </BorderedCard>
            </li>
          ))}
        </ul>
      )}
    </Sheet>
  );
}

/**
 * The record's `type` tells the two shapes of `donnees` apart, and the predicate lets the compiler
 * pick the matching text functions.
 */
const isObservation = (record: HistoryRecord): record is ObservationRecord => record.type === 'observation_cp';

function protocolOf({ guide }: ModuleContext, record: HistoryRecord): string | undefined {
  // An observation has no protocol. Undefined is dropped by the `filter(Boolean)` of the detail
  // line, so no stray separator appears; the same happens when the guide does not know the
  // protocol's id.
  if (isObservation(record)) return undefined;
  const { discipline = '', protocole_id } = record.donnees;
  return protocolsOf(guide, discipline).find(({ id }) => id === protocole_id)?.libelle;
}
