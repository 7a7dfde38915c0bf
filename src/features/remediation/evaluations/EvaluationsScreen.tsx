/*
 * Lists a class's pupils with one line each on where they stand, and opens sheets to enter or
 * correct a result. The kind of support decides the path: CP classes get the diagnostic sheet, the
 * others the ASER sheet. Tapping a pupil goes straight to entry, while the history action first
 * shows the past records and goes on to the same entry step if one of them is chosen for
 * correction.
 */
import { History } from 'lucide';
import { useMemo } from 'react';
import type { App } from '../../../app';
import { useApp } from '../../../app';
import type { PupilRecord } from '../../../data/records';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { isCpSupport, type ClassPupil } from '../module/moduleContext';
import { ModulePage, type ModuleScreenProps } from '../module/ModulePage';
import { PupilList } from '../module/PupilList';
import { useRecords } from '../module/useRecords';
import {
  lastAcquisition,
  lastChoices,
  pupilHistory,
  type EvaluationRecord,
  type ObservationRecord,
} from './evaluations';
import { evaluationLines } from './summaries';

/** Where each pupil stands; a tap enters what a test or an observation in class has shown. */
export default function EvaluationsScreen({ context, discipline }: ModuleScreenProps) {
  const app = useApp();
  const cp = isCpSupport(context);
  const read = useRecords(context, () => evaluationLines(context, discipline).then((lineOf) => ({ lineOf })));
  // The handlers stay the same objects until the app, the context or the discipline changes.
  const { evaluate, history } = useMemo(
    () => evaluationActions(app, { context, discipline }),
    [app, context, discipline],
  );
  return (
    <ModulePage context={context} title={cp ? 'Diagnostic' : 'Évaluations ASER'} of={read}>
      {({ lineOf }) => (
        <>
          <NoticeCard tone="neutre" message={cp ? cpNotice : aserNotice} />
          <PupilList context={context} lineOf={lineOf} onTap={evaluate} action={history} />
        </>
      )}
    </ModulePage>
  );
}

const cpNotice =
  "L'observation se fait en classe, par l'enseignant. Les catégories et les indicateurs proposés n'ont pas été validés : la décision vous appartient. Il n'y a pas de niveau ASER au CP.";
const aserNotice =
  "Le test ASER se fait en classe, hors application. Saisissez le niveau que vous avez décidé et le protocole suivi ; aucun classement n'est calculé à partir de critères non arbitrés.";

/** The sheets of one pupil come at the first tap. */
function evaluationActions({ navigator }: App, given: ModuleScreenProps) {
  const { context, discipline } = given;
  // The assertion holds as long as the list shows pupils of this same context; for any other id
  // the sheets would receive an undefined pupil.
  const known = ({ student_id }: PupilRecord) => context.pupils.find(({ id }) => id === student_id)!;
  // Without `corrected` this is a new entry. The casts rest on `pupilHistory` choosing the record
  // type by the same `isCpSupport` test, so a CP history hands back observations and any other
  // history evaluations.
  const enter = async (pupil: ClassPupil, corrected?: EvaluationRecord | ObservationRecord) => {
    if (isCpSupport(context)) {
      // The sheet's code and the last choice load side by side, and the sheet opens once both are
      // there.
      const [{ DiagnosticSheet }, last] = await Promise.all([
        import('./DiagnosticSheet'),
        lastAcquisition(context, discipline),
      ]);
      await navigator.show(
        <DiagnosticSheet {...given} pupil={pupil} corrected={corrected as ObservationRecord} lastAcquisition={last} />,
      );
    } else {
      const [{ AserSheet }, last] = await Promise.all([import('./AserSheet'), lastChoices(context, discipline)]);
      await navigator.show(
        <AserSheet {...given} pupil={pupil} corrected={corrected as EvaluationRecord} last={last} />,
      );
    }
  };
  return {
    evaluate: (record: PupilRecord) => enter(known(record)),
    history: {
      icon: History,
      label: 'Historique',
      async onTap(record: PupilRecord) {
        const pupil = known(record);
        const [{ HistorySheet }, records] = await Promise.all([
          import('./HistorySheet'),
          pupilHistory(context, pupil.id, discipline),
        ]);
        const corrected = await navigator.show<EvaluationRecord | ObservationRecord>(
          <HistorySheet context={context} pupil={pupil} records={records} />,
        );
        // A history closed without a choice yields no record, and then no entry sheet follows.
        if (corrected) await enter(pupil, corrected);
      },
    },
  };
}
