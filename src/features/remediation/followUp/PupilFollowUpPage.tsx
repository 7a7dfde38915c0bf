/*
 * Shows one pupil's summary, results and observations in a discipline, and lets the teacher add,
 * correct or withdraw an observation. What is shown comes from loadPupilFollowUp. The three kinds
 * of change, and the undoing of a withdrawal, go through save, which adds a record and names the
 * one it replaces. A tap on an observation opens a sheet, and the value with which that sheet
 * closes decides what follows.
 */
import { BegunWork } from '../../../data/begunWork';
import { CircleMinus, NotebookPen, SquarePen } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { textLengths } from '../../../core/textLengths';
import { BigButton } from '../../../ui/BigButton';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { TapArea } from '../../../ui/cards/TapArea';
import { askText } from '../../../ui/dialogs/TextInputDialog';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';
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
  // The initialiser runs on mount and not on later renders, so each opening of the dialog gets the
  // same object. Its key holds discipline and pupil, which keeps begun texts of different pupils
  // apart.
  const [begun] = useState(() => new BegunWork(platform, `progression_commencee_${discipline}_${pupil.id}`));
  const about = { discipline, pupilId: pupil.id };
  // Without `replaces` the text is a new observation; with it, the new record takes over from the
  // one of that id. An empty text with `replaces` is a withdrawal. The day is read when saving,
  // not when the page opens.
  const save = (text: string, replaces?: string) =>
    editRecords(context, (editing) =>
      saveProgressObservation(editing, { ...about, text, replaces, today: platform.clock.today() }),
    );
  const ask = {
    label: 'Observation',
    confirm: 'Enregistrer',
    hint: 'Fait observé, aide, réussite…',
    lines: 4,
    longest: textLengths.remark,
  };
  const observe = async () => {
    const text = await askText(navigator, { ...ask, title: 'Observation de progression', begun });
    // An empty or missing answer saves nothing: an empty text is kept for withdrawals.
    if (text) await save(text);
  };
  const change = async ({ id, text, detail }: FollowUpEntry) => {
    const chosen = await navigator.show<'correct' | 'withdraw'>(<ObservationSheet date={detail} />);
    if (chosen === 'correct') {
      const corrected = await askText(navigator, { ...ask, title: "Corriger l'observation", initial: text });
      // Text left as it was adds no record, so opening the dialog and confirming has no effect.
      if (corrected && corrected !== text) await save(corrected, id);
    }
    if (chosen !== 'withdraw') return;
    // The record that is returned matters for undoing. If observation A is withdrawn by W,
    // "Annuler" saves the old text as a replacement of W, not of A, so the records stay one chain:
    // A, W, then the text again.
    const withdrawal = await save('', id);
    navigator.showTimedMessage('Observation retirée.', { label: 'Annuler', run: () => save(text, withdrawal.id) });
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
          <Entries title="Observations" of={observations} none="Aucune observation." onTap={change} />
        </>
      )}
    </ModulePage>
  );
}

interface EntriesProps {
  title: string;
  /**
   * Shown in the order given; sorting is done by loadPupilFollowUp.
   */
  of: readonly FollowUpEntry[];
  none: string;
  /**
   * Left out for results, which can't be edited here: the rows then get no tap handler and the
   * hint below the list is not shown.
   */
  onTap?: (entry: FollowUpEntry) => Promise<void>;
}
const Entries = ({ title, of, none, onTap }: EntriesProps) => (
  <section>
    <SectionTitle text={title} />
    <SurfaceCard>
      {of.length === 0 ? (
        <p className="body-text">{none}</p>
      ) : (
        <ul className={css.entries} aria-label={title}>
          {of.map((entry) => (
            <li key={entry.id}>
              <TapArea onTap={onTap && (() => onTap(entry))}>
                <span className={css.text}>{entry.text}</span>
                <span className="body-text">{entry.detail}</span>
              </TapArea>
            </li>
          ))}
        </ul>
      )}
      {onTap && of.length > 0 && <p className={css.hint}>Touchez une observation pour la corriger ou la retirer.</p>}
    </SurfaceCard>
  </section>
);

/**
 * `date` is the entry's detail, already formatted for reading. The buttons close the sheet with
 * the two values that `change` tests for.
 */
function ObservationSheet({ date }: { date: string }) {
  const { close } = useRoute();
  return (
    <Sheet title={`Observation du ${date}`}>
      <SheetAction icon={SquarePen} label="Corriger" onTap={() => close('correct')} />
      <SheetAction icon={CircleMinus} label="Retirer cette observation" danger onTap={() => close('withdraw')} />
    </Sheet>
  );
}
