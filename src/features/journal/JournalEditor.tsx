import { BookOpen, RefreshCw } from 'lucide';
import { useCallback, useEffect, useRef, useState, type ReactNode } from 'react';
import { useApp } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { PrimaryLevel } from '../../core/levels';
import type { BegunWork } from '../../data/begunWork';
import { remediationRecords } from '../../data/moduleRecords/moduleRecords';
import { NoticeCard } from '../../ui/cards/NoticeCard';
import { AppIcon } from '../../ui/icons/AppIcon';
import { askToDropTexts } from '../../ui/askToLeave';
import { useLeaveGuard, useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageFoot } from '../../ui/pages/PageFoot';
import { PdfWordButtons } from '../../ui/pages/PdfWordButtons';
import { EmptyState } from '../../ui/states/EmptyState';
import { ResumedTexts } from '../../ui/states/ResumedTexts';
import { ProgressBar } from '../../ui/states/ProgressBar';
import { useBegunWork } from '../../ui/useBegunWork';
import { DayCard } from './DayCard';
import { DirectionCard } from './direction/DirectionCard';
import { MissingDirection } from './direction/MissingDirection';
import { OtherYearWeek, useOtherYear } from './direction/OtherYearWeek';
import { receivedWeek } from './direction/submission';
import { useDirection } from './direction/useDirection';
import { printJournal } from './document/printJournal';
import {
  begunDraft,
  draftOf,
  hasOwnTexts,
  resumeDraft,
  withCell,
  withMonday,
  withProposal,
  withReceived,
  type JournalDraft,
} from './draft';
import css from './JournalEditor.module.css';
import type { JournalTemplate, LevelJournal } from './journalTemplates';
import { proposedWeek } from './proposedWeek';
import { WeekCard } from './WeekCard';

interface JournalEditorProps {
  header: ReactNode;
  schoolClass: ActiveClass;
  level: PrimaryLevel;
  journal: LevelJournal;
  first: JournalTemplate | undefined;
  /** What an earlier opening could not finish. */
  begun: BegunWork;
}

export function JournalEditor({ header, schoolClass, level, journal, first, begun }: JournalEditorProps) {
  const app = useApp();
  const route = useRoute();
  const [draft, setDraft] = useState(() => first && resumeDraft(draftOf(first, journal.columns), begun.read()));
  const [isResumed] = useState(() => !!draft && hasOwnTexts(draft));
  const [busy, setBusy] = useState(false);
  /** As they were last printed or sent. */
  const [kept, setKept] = useState<JournalDraft['texts']>();
  const unsaved = !!draft && draft.texts !== kept && hasOwnTexts(draft);
  useBegunWork(begun, unsaved && begunDraft(draft));
  useLeaveGuard(unsaved, () => askToDropTexts(app.navigator, begun));
  const asked = useRef(first?.week);
  const change = useCallback(
    (changed: (before: JournalDraft) => JournalDraft) => setDraft((before) => before && changed(before)),
    [],
  );
  const otherYear = useOtherYear(schoolClass, draft?.template.week);
  const direction = useDirection({
    schoolClass,
    week: otherYear ? undefined : draft?.template.week,
    onReceived(sent) {
      const received = receivedWeek(sent);
      if (received) change((before) => withReceived(before, received));
    },
  });

  const openWeek = async (week: number) => {
    if (week === asked.current || (unsaved && !(await askToDropTexts(app.navigator)))) return;
    asked.current = week;
    const template = await proposedWeek(app, journal, { schoolClass, level }, week);
    if (template && week === asked.current) setDraft(draftOf(template, journal.columns));
  };
  // The remediation that was noted on another phone comes a moment later.
  useEffect(() => {
    let isOpen = true;
    const { schoolId: school_id, classId: classroom_id } = schoolClass;
    const receive = async () => {
      const isHere = await app.service(remediationRecords).bringUpToDate([{ school_id, classroom_id }], 30);
      const template =
        isHere && asked.current && (await proposedWeek(app, journal, { schoolClass, level }, asked.current));
      if (template && isOpen) change((before) => withProposal(before, template));
    };
    void receive().catch(console.warn);
    return () => void (isOpen = false);
  }, [app, journal, schoolClass, level, change]);
  const type = useCallback((key: string, text: string) => change((before) => withCell(before, key, text)), [change]);
  const make = (format: 'pdf' | 'docx') =>
    draft &&
    (() =>
      printJournal(app, route, {
        ...{ draft, schoolClass, level, format, sent: direction.sent, onBusy: setBusy },
        onKept: () => setKept(draft.texts),
      }));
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
        onMonday={(monday) => change((before) => withMonday(before, monday))}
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
          onSent={() => setKept(draft.texts)}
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
              <p className="body-text">Une ligne par séance. Modifiez les textes avant la génération.</p>
            </div>
          </header>
          {draft.template.days.map((_, day) => (
            <DayCard key={day} draft={draft} day={day} onType={type} />
          ))}
        </>
      ) : (
        <EmptyState icon={BookOpen} message="Aucune donnée pour ce niveau." />
      )}
    </Page>
  );
}

const revisionText = 'Semaine de révision : les cases sont laissées vides pour que vous les remplissiez.';
