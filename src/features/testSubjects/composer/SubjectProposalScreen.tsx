import { useState } from 'react';
import { useApp } from '../../../app';
import { isPrimaryLevel } from '../../../core/levels';
import { Page } from '../../../ui/pages/Page';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { activeClass, NoActiveClass } from '../../schools';
import { SubjectComposer } from './SubjectComposer';

/** A test put together from lessons of the programme; without a level, for the active class. */
export default function SubjectProposalScreen({ level: given }: { level?: string }) {
  const app = useApp();
  const [level] = useState(() => given ?? app.service(activeClass).activeClassNotifier.value?.level);
  if (isPrimaryLevel(level)) return <SubjectComposer level={level} />;
  const refusal =
    level &&
    `La proposition de sujets concerne le CP1 au CM2. Votre classe active (${level}) n'en a pas. Pour une autre classe, changez votre classe active.`;
  return (
    <Page header={<PageHeader showBack title="Proposition de sujet" />}>
      <NoActiveClass message={refusal} />
    </Page>
  );
}
