/*
 * Opens the composer for a class of a primary level, and otherwise shows a page with the
 * `PrimaryClassesOnly` notice.
 */
import type { ForClass } from '../../../core/activeClass';
import { isPrimaryLevel } from '../../../core/levels';
import { Page } from '../../../ui/pages/Page';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { PrimaryClassesOnly, useSchoolClass } from '../../schools';
import { SubjectComposer } from './SubjectComposer';

/** A test put together from lessons of the programme; for a class. */
export default function SubjectProposalScreen(given: ForClass) {
  const schoolClass = useSchoolClass(given);
  const level = schoolClass?.level;
  // The key has React mount a new composer for another level: the kept choices are read only on
  // mounting and would otherwise stay those of the former level.
  if (isPrimaryLevel(level)) return <SubjectComposer key={level} schoolClass={schoolClass!} level={level} />;
  return (
    <Page header={<PageHeader showBack title="Proposition de sujet" />}>
      <PrimaryClassesOnly schoolClass={schoolClass} concerned="La proposition de sujets concerne" />
    </Page>
  );
}
