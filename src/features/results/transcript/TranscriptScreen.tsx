import { useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { PupilRecord } from '../../../data/records';
import { askToLeave } from '../../../ui/askToLeave';
import { Tabs } from '../../../ui/choices/Tabs';
import { MenuButton } from '../../../ui/MenuButton';
import { useLeaveGuard, useNotifier } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { runTranscriptAction, transcriptActions } from '../sharing/transcriptMenu';
import { ShownResults } from '../ShownResults';
import { useResults } from '../useResults';
import { AppreciationTab } from './AppreciationTab';
import { MonthsTab } from './MonthsTab';
import { NotesTab } from './NotesTab';
import { PupilHead } from './PupilHead';
import { defaultEvaluationType } from './transcript';

export interface TranscriptGiven {
  schoolClass: ActiveClass;
  pupil: PupilRecord;
}
const tabs = [
  { value: 'notes', label: 'Notes' },
  { value: 'mensuelles', label: 'Mensuelles' },
  { value: 'informations', label: 'Informations' },
] as const;
type Tab = (typeof tabs)[number]['value'];

const texts = { failed: 'Impossible de charger le relevé.' };
const afterMark = {
  changed: true,
  failed: "La note est enregistrée, mais le relevé n'a pas pu être actualisé.",
};

/** The results of one pupil in a school year. */
export default function TranscriptScreen({ schoolClass, pupil }: TranscriptGiven) {
  const app = useApp();
  const shown = useResults(schoolClass, { kind: 'releveEleve', student_id: pupil.student_id }, texts);
  const { results } = useNotifier(shown.view);
  const [tab, setTab] = useState<Tab>('notes');
  const [evaluation, setEvaluation] = useState<string>();
  if (results && evaluation === undefined) setEvaluation(defaultEvaluationType(results, schoolClass.level ?? ''));
  /** The appreciation as it is typed; nothing while it is the stored one. */
  const [typed, setTyped] = useState<string>();
  useLeaveGuard(typed !== undefined, () => askToLeave(app.navigator));

  return (
    <Page
      header={
        <ScreenHeader
          title="Relevé de notes"
          actions={
            <MenuButton
              items={transcriptActions}
              disabled={!results}
              onChoose={(action) => runTranscriptAction(app, schoolClass, { ...pupil, ...results?.eleve }, action)}
              testId="menu_releve"
            />
          }
        />
      }
      onRefresh={() => shown.load()}
    >
      <ShownResults of={shown}>
        {(transcript) => {
          const of = { schoolClass, transcript, pupil: { ...pupil, ...transcript.eleve } };
          return (
            <>
              <PupilHead {...of} />
              <Tabs label="Rubriques du relevé" height={34} options={tabs} value={tab} onChange={setTab} />
              {tab === 'notes' && (
                <NotesTab
                  {...of}
                  evaluation={evaluation ?? ''}
                  onEvaluation={setEvaluation}
                  onMarkChange={() => shown.load(afterMark)}
                />
              )}
              {tab === 'mensuelles' && <MonthsTab {...of} />}
              {tab === 'informations' && (
                <AppreciationTab
                  {...of}
                  typed={typed}
                  onType={setTyped}
                  onSaved={() => shown.load({ changed: true })}
                />
              )}
            </>
          );
        }}
      </ShownResults>
    </Page>
  );
}
