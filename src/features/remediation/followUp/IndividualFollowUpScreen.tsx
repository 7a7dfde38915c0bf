/*
 * Shows the pupils of a class with one summary line each for a discipline, and leads from a tapped
 * pupil to that pupil's own page. The summaries are read through useRecords and come as a map by
 * pupil id, so a pupil missing from it gets an undefined line.
 */
import { useMemo } from 'react';
import { useApp } from '../../../app';
import type { PupilRecord } from '../../../data/records';
import { routes } from '../../../routes';
import { followUpSummaries } from '../evaluations/summaries';
import { ModulePage, type ModuleScreenProps } from '../module/ModulePage';
import { PupilList } from '../module/PupilList';
import { useRecords } from '../module/useRecords';

/** How far each pupil has come; a tap tells more of one. */
export default function IndividualFollowUpScreen({ context, discipline }: ModuleScreenProps) {
  const { navigator } = useApp();
  const read = useRecords(context, () => followUpSummaries(context, discipline));
  const open = useMemo(
    () => (record: PupilRecord) => {
      // The list hands over a record, but the route takes the pupil of the context, found here by
      // student_id. The assertion relies on that pupil being in context.pupils.
      const pupil = context.pupils.find(({ id }) => id === record.student_id)!;
      void navigator.open(routes.remediationPupil, { context, discipline, pupil });
    },
    [navigator, context, discipline],
  );
  return (
    <ModulePage context={context} title="Suivi individuel" of={read}>
      {(summaries) => <PupilList context={context} lineOf={(id) => summaries.get(id)} onTap={open} />}
    </ModulePage>
  );
}
