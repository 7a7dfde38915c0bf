/*
 * Shows one week of the class journal for correction and hands it on to a PDF or Word document and
 * to the direction. The draft is held twice, in React state for drawing and in a ref for callbacks
 * that run between renders. Typing and dates go through edit, which also notes the week as begun;
 * texts received from the direction and new proposals go through change, which does not. A
 * finished document or a sending closes the begun state through end.
 */
import { dequal } from 'dequal/lite';
import { BookOpen, RefreshCw, RotateCcw } from 'lucide';
import { useCallback, useEffect, useRef, useState, type ReactNode } from 'react';
import { useApp } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { PrimaryLevel } from '../../core/levels';
import { remediationRecords } from '../../data/moduleRecords/moduleRecords';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { AppIcon } from '../../ui/icons/AppIcon';
import { askToDropTexts } from '../../ui/askToLeave';
import { confirm } from '../../ui/ConfirmDialog';
import { useLeaveGuard, useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageFoot } from '../../ui/pages/PageFoot';
import { PdfWordButtons } from '../../ui/pages/PdfWordButtons';
import { EmptyState } from '../../ui/states/EmptyState';
import { ResumedTexts } from '../../ui/states/ResumedTexts';
import { ProgressBar } from '../../ui/states/ProgressBar';
import { TextButton } from '../../ui/TextButton';
import { useBegunWork } from '../../ui/useBegunWork';
import { account } from '../account';
import { DayCard } from './DayCard';
import { DirectionCard } from './direction/DirectionCard';
import { MissingDirection } from './direction/MissingDirection';
import { OtherYearWeek, useOtherYear } from './direction/OtherYearWeek';
import { receivedWeek } from './direction/submission';
import { useDirection } from './direction/useDirection';
import { printJournal } from './document/printJournal';
import {
  hasOwnTexts,
  isAsProposed,
  joinReceived,
  ownTexts,
  withCell,
  withMonday,
  withoutOwnTexts,
  withProposal,
  type JournalDraft,
} from './draft';
import css from './JournalEditor.module.css';
import type { LevelJournal } from './journalTemplates';
import { openedWeek, type OpenedWeek } from './openedWeek';
import { proposedWeek } from './proposedWeek';
import { WeekCard } from './WeekCard';
import { keepBegunWeek } from './weekTexts';

interface JournalEditorProps {
  header: ReactNode;
  schoolClass: ActiveClass;
  level: PrimaryLevel;
  journal: LevelJournal;
  first: OpenedWeek | undefined;
  /** The teacher has typed in this week, and no document has it yet. */
  isResumed: boolean;
}

export function JournalEditor({ header, schoolClass, level, journal, first, isResumed }: JournalEditorProps) {
  const app = useApp();
  const route = useRoute();
  // The prop is just the starting value. A later change of it is not taken over, as openWeek and
  // change replace the week from then on.
  const [opened, setOpened] = useState(first);
  const [busy, setBusy] = useState(false);
  const draft = opened?.draft;
  const hasOtherPhones = app.service(account).hasOtherPhones();
  /** As it stands at any moment, also between two drawings. */
  const current = useRef(first);
  // The ref is set before React draws again, so two changes in a row build on each other. Starting
  // from the last render, the second would undo the first.
  const open = useCallback((next: OpenedWeek) => setOpened((current.current = next)), []);
  const change = useCallback(
    (changed: (before: JournalDraft) => JournalDraft) => {
      const before = current.current!;
      const next = changed(before.draft);
      // A function that returns the same draft object causes no new render. The draft is returned
      // either way, because edit reads from it whether own texts are left.
      if (next !== before.draft) open({ ...before, draft: next });
      return next;
    },
    [open],
  );

  const own = draft && hasOwnTexts(draft) ? ownTexts(draft) : undefined;
  // Own texts alone do not make a week begun: after printing they are still in the draft, but a
  // document holds them, so the leave guard stays off until the next edit.
  const [isBegun, setIsBegun] = useState(isResumed);
  useBegunWork(opened?.kept, own);
  const keepNow = async () => !own || (await opened!.kept.keep(JSON.stringify(own)));
  // Nothing is asked: only what a full phone can't keep would be lost.
  const leave = async () => (await keepNow()) || askToDropTexts(app.navigator);
  useLeaveGuard(isBegun && !!own, leave);
  const edit = useCallback(
    (changed: (before: JournalDraft) => JournalDraft) => {
      const next = change(changed);
      // The flag comes from the draft after the edit, so an edit that takes away the last own text
      // also takes back the note.
      keepBegunWeek(app, schoolClass, next.template.week, hasOwnTexts(next));
      setIsBegun(hasOwnTexts(next));
    },
    [app, schoolClass, change],
  );
  const type = useCallback((key: string, text: string) => edit((before) => withCell(before, key, text)), [edit]);
  /** A document, or the direction, has the week as it was then. */
  const end = (made: JournalDraft) => {
    // Making a document takes time. If a cell was changed meanwhile, the texts differ from those
    // that went out, and the week stays begun so that the newer words are still guarded.
    if (!dequal(current.current?.draft.texts, made.texts)) return;
    keepBegunWeek(app, schoolClass, made.template.week, false);
    setIsBegun(false);
  };

  // The week last asked for, which runs ahead of the shown one while openedWeek is loading.
  const asked = useRef(first?.draft.template.week);
  const otherYear = useOtherYear(schoolClass, draft?.template.week);
  const direction = useDirection({
    schoolClass,
    week: otherYear ? undefined : draft?.template.week,
    // This uses change and not edit: words that come from the direction are not work begun on this
    // phone and must not switch on the leave guard.
    onReceived(sent) {
      const received = receivedWeek(sent);
      if (received) change((before) => joinReceived(before, received).draft);
    },
  });

  const openWeek = async (week: number) => {
    // The ref moves on after leave has agreed. Set earlier, a refusal would leave it on a week
    // that never opened, and choosing that week again would do nothing.
    if (week === asked.current || !(await leave())) return;
    asked.current = week;
    const next = await openedWeek(app, journal, { schoolClass, level }, week);
    // When week 5 and then week 6 are chosen quickly, a late answer for 5 is dropped, since the
    // ref already says 6.
    if (next && week === asked.current) open(next);
  };
  const propose = useCallback(async () => {
    const week = asked.current;
    if (!week) return;
    const shown = current.current!.draft;
    // Another week that is just being opened has its own Monday.
    const monday = shown.template.week === week ? (shown.monday ?? null) : undefined;
    // Here null says that the shown week stands without a date, while undefined passes on no
    // choice at all. The answer is joined to the draft as it is on arrival, not to the older copy
    // in shown, so words typed meanwhile count.
    const template = await proposedWeek(app, journal, { schoolClass, level }, week, monday);
    if (template) change((before) => withProposal(before, template));
  }, [app, journal, schoolClass, level, change]);
  // The days off are those of the Monday that stands above the week.
  const isProposed = draft?.monday === draft?.template.monday;
  // A second date chosen before the first proposal has arrived runs this again, because the Monday
  // is among the dependencies.
  useEffect(() => {
    if (!isProposed) void propose().catch(console.warn);
  }, [draft?.monday, isProposed, propose]);
  // The remediation that was noted on another phone comes a moment later.
  useEffect(() => {
    // The cleanup sets this to false, so records that arrive after the screen has closed or the
    // class has changed start no proposal.
    let isOpen = true;
    const { schoolId: school_id, classId: classroom_id } = schoolClass;
    const receive = async () => {
      const isHere = await app.service(remediationRecords).bringUpToDate([{ school_id, classroom_id }], 30);
      if (isHere && isOpen) await propose();
    };
    void receive().catch(console.warn);
    return () => void (isOpen = false);
  }, [app, schoolClass, propose]);
  const takeProposed = async () => {
    const question = { title: 'Reprendre le texte proposé ?', text: proposedText, yes: 'Reprendre', danger: true };
    if (await confirm(app.navigator, question)) edit(withoutOwnTexts);
  };
  // There is no handler while the chosen Monday and the proposal disagree, so no document carries
  // the days off of another Monday. The draft is captured here, and onKept gives the same one to
  // end for its comparison.
  const make = (format: 'pdf' | 'docx') =>
    draft && isProposed
      ? () =>
          printJournal(app, route, {
            ...{ draft, schoolClass, level, format, sent: direction.sent, onBusy: setBusy },
            onKept: () => end(draft),
          })
      : undefined;
  return (
    <Page
      header={header}
      footer={
        <PageFoot>
          {busy && <ProgressBar label="Création du document" />}
          <PdfWordButtons pdfLabel="Générer le PDF" busy={busy} onPdf={make('pdf')} onWord={make('docx')} />
        </PageFoot>
      }
    >
      {isResumed && <ResumedTexts />}
      <WeekCard
        schoolClass={schoolClass}
        weeks={journal.weeks}
        week={draft?.template.week}
        monday={draft?.monday}
        onWeek={openWeek}
        onMonday={(monday) => edit((before) => withMonday(before, monday))}
      />
      {otherYear ? (
        <OtherYearWeek schoolClass={schoolClass} year={otherYear} sends={!!direction.attached} />
      ) : direction.attached && draft ? (
        <DirectionCard
          direction={direction}
          attached={direction.attached}
          draft={draft}
          schoolClass={schoolClass}
          level={level}
          onChange={change}
          onSent={end}
          onWeek={openWeek}
        />
      ) : (
        <MissingDirection direction={direction} schoolClass={schoolClass} />
      )}
      {draft?.template.revision && <NoticeCard tone="neutre" icon={RefreshCw} message={revisionText} />}
      {draft ? (
        <>
          <header className={css.heading}>
            <AppIcon icon={BookOpen} size={24} colour="var(--accent)" />
            <div className={css.texts}>
              <h2 className="title">Contenu de la semaine</h2>
              <p className="body-text">
                Une ligne par séance. Modifiez les textes avant la génération.
                {!direction.attached && hasOtherPhones && ' Ce que vous écrivez reste sur ce téléphone.'}
              </p>
            </div>
          </header>
          {draft.template.days.map((_, day) => (
            <DayCard key={day} draft={draft} day={day} onType={type} />
          ))}
          {!isAsProposed(draft) && (
            <TextButton icon={RotateCcw} label="Reprendre le texte proposé" onTap={takeProposed} />
          )}
        </>
      ) : (
        <EmptyState icon={BookOpen} message="Aucune donnée pour ce niveau." />
      )}
    </Page>
  );
}

const proposedText = 'Ce que vous avez écrit dans cette semaine sera remplacé.';
const revisionText = 'Semaine de révision : précisez dans les cases ce que votre classe revoit.';
