/*
 * Opens the bureau of one committee and year and shows it in one of two steps. The screen owns the
 * opened bureau; the steps receive its current value and send back edits, and the notifier redraws
 * them with the result. Switching steps replaces the content of the same page, so the scroll
 * position of each step is remembered here.
 */
import { useCallback, useMemo, useRef, useState } from 'react';
import { useApp } from '../../../app';
import { committees, type CommitteeKind } from '../../../core/committees';
import { networkErrorMessage } from '../../../core/failureMessages';
import { SegmentedChoice } from '../../../ui/choices/SegmentedChoice';
import { useNotifier, useRoute } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import type { Bureau } from '../bureau/bureau';
import { committeeBureaus } from '../bureau/committeeBureaus';
import css from './BureauScreen.module.css';
import { FunctionsStep } from './FunctionsStep';
import { MembersStep } from './MembersStep';

interface BureauScreenProps {
  committee: CommitteeKind;
  year: string;
  startsWithMembers: boolean;
}
/** What both steps work with. */
export interface BureauStepProps {
  committee: CommitteeKind;
  year: string;
  bureau: Bureau;
  /**
   * Takes a function from the bureau before to the bureau after, not a finished bureau. This
   * screen catches a failed change and shows a message, so a step that awaits it carries on in
   * that case too.
   */
  change: (edit: (bureau: Bureau) => Bureau) => Promise<void>;
  /** To the other step. */
  onOther: () => void;
}

/** First which functions a bureau has, then who holds them. Each change is kept at once. */
export default function BureauScreen({ committee, year, startsWithMembers }: BureauScreenProps) {
  const app = useApp();
  const { showTimedMessage } = useRoute();
  // Kept between renders so that edits go to the same opened bureau; another committee or year
  // opens another one.
  const opened = useMemo(() => committeeBureaus(app, committee).open(year), [app, committee, year]);
  const bureau = useNotifier(opened.current);
  // startsWithMembers decides only the first step shown; later the choice belongs to the header
  // and the steps' own buttons.
  const [step, setStep] = useState<Step>(startsWithMembers ? 'membres' : 'fonctions');
  // The capital letter matters: JSX takes a lowercase name for an HTML tag.
  const ShownStep = step === 'fonctions' ? FunctionsStep : MembersStep;
  return (
    <Page
      contentKey={step}
      scroller={useOwnPlace(step)}
      header={
        <>
          <ScreenHeader title={`Bureau · ${committees[committee].label}`} />
          <div className={css.head}>
            <p className="body-text">{`Année scolaire ${year}`}</p>
            <SegmentedChoice label="Étape" options={steps} value={step} onChange={setStep} />
          </div>
        </>
      }
    >
      <ShownStep
        committee={committee}
        year={year}
        bureau={bureau}
        change={(edit) =>
          opened.change(edit).catch((failure: unknown) => showTimedMessage(networkErrorMessage(failure)))
        }
        onOther={() => setStep(step === 'fonctions' ? 'membres' : 'fonctions')}
      />
    </Page>
  );
}

type Step = 'fonctions' | 'membres';

/** Each step is shown again where it was left. */
function useOwnPlace(step: Step) {
  // A ref, because remembering a position must not cause a render.
  const places = useRef({ fonctions: 0, membres: 0 });
  // The callback changes with the step, and the function it returns writes to the step it was made
  // for. Leaving "fonctions" at 300 stores 300 there, and coming back sets scrollTop to 300 again;
  // a step not yet seen starts at 0.
  return useCallback(
    (scroller: HTMLDivElement) => {
      const kept = places.current;
      scroller.scrollTop = kept[step];
      return () => void (kept[step] = scroller.scrollTop);
    },
    [step],
  );
}

/**
 * "as const" keeps the values as the two literal steps, which is what setStep accepts.
 */
const steps = [
  { value: 'fonctions', label: '1. Fonctions' },
  { value: 'membres', label: '2. Membres' },
] as const;
