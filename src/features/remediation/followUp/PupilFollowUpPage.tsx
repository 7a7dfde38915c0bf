import { BegunWork } from '../../../data/begunWork';
import { NotebookPen } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { BigButton } from '../../../ui/BigButton';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { askText } from '../../../ui/dialogs/TextInputDialog';
import { SectionTitle } from '../../../ui/texts/SectionTitle';
import { editRecords, isCpSupport, type ClassPupil } from '../module/moduleContext';
import { ModulePage, type ModuleScreenProps } from '../module/ModulePage';
import { useRecords } from '../module/useRecords';
import { loadPupilFollowUp, saveProgressObservation, type FollowUpEntry } from './followUp';
import css from './PupilFollowUpPage.module.css';

/** What was evaluated and observed of one pupil, where the teacher notes what they see. */
export default function PupilFollowUpPage({ context, discipline, pupil }: ModuleScreenProps & { pupil: ClassPupil }) {
  const { navigator, platform } = useApp();
  const read = useRecords(context, () => loadPupilFollowUp(context, discipline, pupil.id));
  const [begun] = useState(() => new BegunWork(platform, `progression_commencee_${pupil.id}`));
  const observe = async () => {
    const text = await askText(navigator, {
      ...{ title: 'Observation de progression', label: 'Observation', confirm: 'Enregistrer' },
      ...{ hint: 'Fait observé, aide, réussite…', lines: 4, begun },
    });
    if (!text) return;
    const observation = { discipline, pupilId: pupil.id, text, today: platform.clock.today() };
    await editRecords(context, (editing) => saveProgressObservation(editing, observation));
  };
  return (
    <ModulePage context={context} title={pupil.name} of={read}>
      {({ summary, results, observations }) => (
        <>
          <p className="emphasis">{summary}</p>
          <BigButton icon={NotebookPen} label="Observation" onTap={observe} />
          <Entries
            title={isCpSupport(context) ? 'Acquisitions observées' : 'Évaluations'}
            of={results}
            none={isCpSupport(context) ? 'Aucune acquisition observée.' : 'Aucune évaluation.'}
          />
          <Entries title="Observations" of={observations} none="Aucune observation." />
        </>
      )}
    </ModulePage>
  );
}

const Entries = ({ title, of, none }: { title: string; of: readonly FollowUpEntry[]; none: string }) => (
  <section>
    <SectionTitle text={title} />
    <SurfaceCard>
      {of.length === 0 ? (
        <p className="body-text">{none}</p>
      ) : (
        <ul className={css.entries} aria-label={title}>
          {of.map(({ id, text, detail }) => (
            <li key={id}>
              <p className={css.text}>{text}</p>
              <p className="body-text">{detail}</p>
            </li>
          ))}
        </ul>
      )}
    </SurfaceCard>
  </section>
);
