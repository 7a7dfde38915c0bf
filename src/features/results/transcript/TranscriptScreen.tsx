/*
 * Loads one pupil's transcript and shows it under three tabs, with a menu of actions on the whole
 * document. The chosen evaluation and the typed appreciation are held here, above the tabs, so
 * that they outlast a change of tab. A changed mark and a saved appreciation both lead back to
 * `shown.retry`, which brings the transcript up to date. Menu actions first have the typed text
 * saved.
 */
import { useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { PupilRecord } from '../../../data/records';
import { Tabs } from '../../../ui/choices/Tabs';
import { MenuButton } from '../../../ui/MenuButton';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { evaluationToMark } from '../../marks';
import { runTranscriptAction, transcriptActions, type TranscriptAction } from '../sharing/transcriptMenu';
import { ShownResults } from '../ShownResults';
import { useResults } from '../useResults';
import { AppreciationTab } from './AppreciationTab';
import { MonthsTab } from './MonthsTab';
import { NotesTab } from './NotesTab';
import { PupilHead } from './PupilHead';
import { latestComposition } from './transcript';
import { useAppreciation } from './useAppreciation';

export interface TranscriptGiven {
  schoolClass: ActiveClass;
  pupil: PupilRecord;
}
/**
 * `as const` keeps the values literal, so `Tab` is the union of these three and a misspelt value
 * in the comparisons below does not compile.
 */
const tabs = [
  { value: 'notes', label: 'Notes' },
  { value: 'mensuelles', label: 'Mensuelles' },
  { value: 'informations', label: 'Informations' },
] as const;
type Tab = (typeof tabs)[number]['value'];

/**
 * Told for failures other than `NoLocalCopy`: `withReason` is left out, so a reason from the
 * backend is not shown.
 */
const texts = { failed: 'Impossible de charger le relevé.' };
/**
 * The mark is already stored when this reload begins, so its failure must not read as if the mark
 * were lost.
 */
const afterMark = {
  changed: true,
  failed: "La note est enregistrée, mais le relevé n'a pas pu être actualisé.",
};

/** The results of one pupil in a school year. */
export default function TranscriptScreen({ schoolClass, pupil }: TranscriptGiven) {
  const app = useApp();
  const shown = useResults(schoolClass, { kind: 'releveEleve', student_id: pupil.student_id }, texts);
  const { results } = shown;
  const [evaluation, setEvaluation] = useState<string>();
  // Set while rendering, so React renders again before it draws the children. It happens only
  // until an evaluation is chosen: a later reload does not move the teacher's choice.
  if (results && evaluation === undefined) {
    const latest = latestComposition(results, schoolClass.level ?? '');
    setEvaluation(evaluationToMark(app, schoolClass, { latest }));
  }
  // Hands back the promise of the reload: `useAppreciation` drops the typed text only when that
  // resolves, so the field does not fall back to the older text meanwhile.
  const appreciation = useAppreciation(schoolClass, pupil.student_id, () => shown.retry({ changed: true }));
  // What the phone ended the application over is seen again.
  const [tab, setTab] = useState<Tab>(appreciation.typed === undefined ? 'notes' : 'informations');
  const runAction = async (action: TranscriptAction) => {
    // True also where nothing was unsaved. After a failed save the action does not run, since its
    // document would lack the text in the field.
    if (await appreciation.saveTyped())
      await runTranscriptAction(app, schoolClass, { ...pupil, ...results?.eleve }, action);
  };

  return (
    <Page
      header={
        <ScreenHeader
          title="Relevé de notes"
          actions={
            <MenuButton items={transcriptActions} disabled={!results} onChoose={runAction} testId="menu_releve" />
          }
        />
      }
      onRefresh={shown.retry}
    >
      <ShownResults of={shown}>
        {(transcript) => {
          // Fields of `transcript.eleve` win over the record that was passed in, which fills those
          // the transcript leaves out. `lacksMarks` is true for any value given, not only for
          // `'all'`.
          const of = {
            ...{ schoolClass, transcript, pupil: { ...pupil, ...transcript.eleve } },
            lacksMarks: shown.from?.lacksMarks !== undefined,
          };
          return (
            <>
              <PupilHead {...of} />
              <Tabs label="Rubriques du relevé" height={34} options={tabs} value={tab} onChange={setTab} />
              {tab === 'notes' && (
                <NotesTab
                  {...of}
                  evaluation={evaluation ?? ''}
                  onEvaluation={setEvaluation}
                  onMarkChange={() => shown.retry(afterMark)}
                />
              )}
              {tab === 'mensuelles' && <MonthsTab {...of} />}
              {tab === 'informations' && <AppreciationTab {...of} entry={appreciation} onAction={runAction} />}
            </>
          );
        }}
      </ShownResults>
    </Page>
  );
}
