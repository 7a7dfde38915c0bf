/*
 * Lets a teacher put together a test for one class and level, ask for it and see the result. What
 * the teacher chose is in `made`, and until there is something in it the defaults drawn from the
 * loaded lessons apply. The request is derived from these choices at each draw and goes to
 * `compose` of `useSubjectComposer`, which also supplies the subject, the proposal, the busy state
 * and the error. The page shows either the lessons of one open section or the result with the
 * form, above the same footer.
 */
import { ArrowLeftRight, FileCheck2, PencilLine, Sparkles } from 'lucide';
import { useCallback, useMemo, useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { PrimaryLevel } from '../../../core/levels';
import { BegunWork } from '../../../data/begunWork';
import { BigButton } from '../../../ui/BigButton';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { StepCard } from '../../../ui/cards/StepCard';
import { useBackCloses } from '../../../ui/fields/useBackCloses';
import { MenuButton } from '../../../ui/MenuButton';
import { Page } from '../../../ui/pages/Page';
import { PageFoot } from '../../../ui/pages/PageFoot';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { TextButton } from '../../../ui/TextButton';
import { ErrorLine } from '../../../ui/texts/ErrorLine';
import { useBegunWork } from '../../../ui/useBegunWork';
import { programmeWeekOf, useSchoolYear } from '../../calendar';
import { SchoolClassChip } from '../../schools';
import { buildCompositionRequest, firstChoices, readChoices, type ChangeChoices } from './composition';
import { ComposerForm } from './ComposerForm';
import { MonthlyCard } from './MonthlyCard';
import { OpenSection } from './OpenSection';
import { ProposalResult } from './ProposalResult';
import { useLessonChoice } from './useLessonChoice';
import { useSubjectComposer } from './useSubjectComposer';
import { useTakeOut } from './useTakeOut';

export function SubjectComposer({ schoolClass, level }: { schoolClass: ActiveClass; level: PrimaryLevel }) {
  const lessons = useLessonChoice(level);
  const { platform } = useApp();
  const { schoolYear } = schoolClass;
  // Made once per mounting, by the initialiser. The level is part of the key, so the choices of
  // one level do not overwrite those of another.
  const [begun] = useState(() => new BegunWork(platform, `choix_sujet_${level}`));
  // Undefined when nothing is kept or when it was kept in another school year; the defaults then
  // apply. The selection is a Set here but is kept as a list, beside the school year that
  // `readChoices` compares.
  const [made, setMade] = useState(() => readChoices(begun.read(), schoolYear));
  // another version of the test is made of the same lessons, weeks later
  useBegunWork(begun, made && { ...made, selection: [...made.selection], schoolYear });
  // Undefined while the form is shown.
  const [section, setSection] = useState<string>();
  // Lives here rather than in `OpenSection`, which is unmounted each time a section is closed.
  const [fromStart, setFromStart] = useState(false);
  const today = platform.clock.today();
  const week = programmeWeekOf(useSchoolYear(today), today);
  const { subject, proposal, returns, busy, error, edit, resume, compose, openMonthly } = useSubjectComposer(
    schoolClass,
    level,
  );
  const closeSection = () => setSection(undefined);
  const endSection = useBackCloses(section !== undefined, closeSection);

  const choice = lessons.value;
  // Undefined until the lessons are loaded. It is memoised because `change` depends on it: a new
  // object at each draw would make a new `change`, and every lesson row would be drawn again.
  const first = useMemo(() => choice && firstChoices(level, choice), [level, choice]);
  // Resetting sets `made` to undefined, which brings the defaults back.
  const choices = made ?? first;
  // The first change starts from the defaults and turns them into choices of the teacher's own.
  // Working from `before` lets several changes in a row build on each other. Before the lessons
  // are loaded, with nothing kept, a change has no effect.
  const change: ChangeChoices = useCallback(
    (update) => setMade((before) => (before ?? first) && update((before ?? first)!)),
    [first],
  );
  const takeOut = useTakeOut(change);
  // Undefined both while lessons are loading and when the choices leave nothing to ask for. The
  // footer tells the two apart: it asks for a lesson only once `choices` exist.
  const request = choice && choices && buildCompositionRequest(level, choice, choices);
  // Is given to the button only when there is a request, which is what `request!` below relies on.
  const start = () => {
    // the card of the subject is not seen from there, and a question above it would close with it
    endSection();
    closeSection();
    return compose(request!);
  };
  // what is typed while another test is on its way would stand beside it as it was before
  const actions = (look: 'filled' | 'plain') => (
    <>
      {subject && (
        <TextButton look={look} icon={PencilLine} label="Modifier le sujet" onTap={busy ? undefined : edit} />
      )}
      {resume && (
        <TextButton icon={ArrowLeftRight} label="Reprendre le sujet précédent" onTap={busy ? undefined : resume} />
      )}
    </>
  );
  // Being busy decides first, whether or not a proposal is there. Once there is one, the same
  // button asks for another draw with the choices as they now stand.
  const mainLabel = busy ? 'Composition en cours…' : proposal ? 'Nouveau tirage' : 'Générer le sujet';

  // The content key is the name of the open section, or else the request id together with
  // `returns`. It therefore changes when a section opens or closes and when a proposal with
  // another id arrives.
  return (
    <Page
      // the card of the subject stands on top
      contentKey={section ?? `${proposal?.requestId} ${returns}`}
      header={
        <PageHeader
          showBack
          onBack={section === undefined ? undefined : closeSection}
          title="Proposition de sujet"
          subtitle={section === undefined ? 'Composez votre évaluation.' : undefined}
          actions={
            section === undefined && (
              <MenuButton
                items={[{ value: 'reset', label: 'Réinitialiser les choix' }]}
                onChoose={() => setMade(undefined)}
                disabled={busy}
              />
            )
          }
        />
      }
      footer={
        <PageFoot>
          <ErrorLine message={error} />
          <BigButton
            icon={Sparkles}
            label={mainLabel}
            busy={busy}
            unavailable={choices && !request && 'Choisissez au moins une leçon.'}
            onTap={request && start}
            testId="generer_sujet"
          />
        </PageFoot>
      }
    >
      {section !== undefined && choice && choices ? (
        <OpenSection
          {...{ level, section, choice, choices, week, fromStart }}
          onFromStart={setFromStart}
          onChange={change}
          onClose={closeSection}
        />
      ) : (
        <>
          {proposal && <ProposalResult level={level} proposal={proposal} actions={actions('plain')} />}
          {subject && !proposal && (
            <NoticeCard
              tone="succes"
              icon={FileCheck2}
              title={`Sujet composé · ${level}`}
              message="Il n'est pas encore imprimé. Il reste ici, avec vos modifications."
              action={actions('filled')}
            />
          )}
          <StepCard step={1} title="Niveau">
            <SchoolClassChip schoolClass={schoolClass} />
          </StepCard>
          <MonthlyCard level={level} onOpen={busy ? undefined : openMonthly} />
          {choice && choices ? (
            <ComposerForm
              {...{ level, choice, choices, week }}
              onChange={change}
              onTakeOut={takeOut}
              onOpen={setSection}
            />
          ) : (
            <LoadingOrErrorPanel message={lessons.failure} onRetry={lessons.retry} />
          )}
        </>
      )}
    </Page>
  );
}
