import type { ForClass } from '../../../core/activeClass';
import { isPrimaryLevel } from '../../../core/levels';
import { Page } from '../../../ui/pages/Page';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { NoActiveClass, useSchoolClass } from '../../schools';
import { SubjectComposer } from './SubjectComposer';

/** A test put together from lessons of the programme; for a class. */
export default function SubjectProposalScreen(given: ForClass) {
  const schoolClass = useSchoolClass(given);
  const level = schoolClass?.level;
  if (isPrimaryLevel(level)) return <SubjectComposer schoolClass={schoolClass!} level={level} />;
  const refusal =
    level &&
    `La proposition de sujets concerne le CP1 au CM2. Votre classe active (${level}) n'en a pas. Pour une autre classe, changez votre classe active.`;
  return (
    <Page header={<PageHeader showBack title="Proposition de sujet" />}>
      <NoActiveClass message={refusal} />
    </Page>
  );
}
