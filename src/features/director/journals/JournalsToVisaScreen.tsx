/*
 * Lists the weeks of the attached classes, opens a journal and carries out the decision with which
 * that screen closes. The received weeks are overlaid with the decisions noted on the phone, so
 * the counts follow at once. A request for correction has been sent by then and is just noted; a
 * visa is handed to `heldDecisions` together with the function that sends it. After either has
 * reached the server, the kept answer is changed and the list and the tab's count are read again.
 */
import type { Received } from '../../../api/answerForm';
import type { ClassJournal, WeekOfJournals } from '../../../core/directorAnswers';
import { BookOpen } from 'lucide';
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { TapArea } from '../../../ui/cards/TapArea';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { useNotifier } from '../../../ui/navigator';
import type { DirectorTabProps } from '../home/tabs';
import { DirectorCachedView, DirectorNotice, directorStatus, FreshnessLine } from '../../direction';
import { heldDecisions } from '../shared/heldDecisions';
import { sharedName, weekCounts, weekTitle, withDecisions } from './journalTexts';
import css from './journals.module.css';
import { JournalStatusChip } from './JournalStatusChip';

/** The weekly journals of the attached classes, to be read and visaed. */
export function JournalsToVisaScreen({ direction, establishment, onCounted }: DirectorTabProps) {
  const app = useApp();
  const status = app.service(directorStatus);
  const decisions = app.service(heldDecisions);
  // Draws the list again when a decision is noted or taken back.
  const made = useNotifier(decisions.made);
  return (
    <DirectorCachedView establishment={establishment} entry="journaux" fetch={(api) => api.fetchJournals()}>
      {(answer, reload) => {
        const { semaines = [] } = answer.data;
        const weeks = withDecisions(semaines, made);
        // Takes the decisions of this moment. `made` belongs to the render in which the journal
        // was opened and lacks what has been decided since.
        const readAgain = () => {
          void reload({ semaines: withDecisions(semaines, decisions.made.value) });
          void onCounted();
        };
        // Waits until the journal's screen closes. Leaving it without a decision gives no result,
        // and nothing changes.
        const read = async (journal: Received<ClassJournal>, week: Received<WeekOfJournals>) => {
          const { journal_id, rattachement_id, classe = 'Classe' } = journal;
          const place = { journal: String(journal_id), attachment: String(rattachement_id) };
          const answered = await app.navigator.open(routes.journalToVisa, { establishment, ...place, name: classe });
          if (!answered) return;
          const { id, ...given } = answered;
          // A sending was under way or had failed, so the server may or may not know the decision:
          // it is asked, and nothing is noted.
          if (id === undefined) return readAgain();
          // `statusLine` needs a time and a name to tell who visaed the week, so the phone
          // supplies both until the server's own are read.
          const decide_le = app.platform.clock.now().toISOString();
          const decision = { ...given, decide_le, visa_nom: direction.role?.nom };
          // The key holds the id from the list, as the journal's screen was opened with it, even
          // where the decision was made for a newer id.
          const keep = () => {
            void status.changeKeptAnswer(establishment, `journal|${place.attachment}|${place.journal}`, decision);
            readAgain();
          };
          if (given.statut !== 'VISE') {
            decisions.note(id, decision);
            return keep();
          }
          const name = `Semaine ${week.semaine} de ${classe}`;
          // Runs once the time for taking the visa back is over. On failure the list and count are
          // read from the server, which may have the visa after all, and the error is thrown on so
          // that the `failed` text is told.
          const send = async () => {
            try {
              await status.api.decideJournal(id, true, null);
            } catch (failure) {
              // the answer alone may have been lost, or the teacher has sent another text
              void reload();
              void onCounted();
              throw failure;
            }
            keep();
          };
          // The visa shows in the list from here on, before anything is sent.
          decisions.hold(id, decision, { told: `${name} visée.`, failed: `${name} : visa non envoyé.`, send });
        };
        return (
          <>
            <FreshnessLine answer={answer} />
            {weeks.length === 0 && <DirectorNotice icon={BookOpen} text={nothingSent} />}
            {weeks.map((week) => (
              <Week key={`${week.semaine} ${week.lundi}`} week={week} onRead={read} />
            ))}
          </>
        );
      }}
    </DirectorCachedView>
  );
}

const nothingSent =
  "Aucun journal reçu pour l'instant. Les enseignants rattachés envoient leur semaine depuis leur Journal de classe.";

/**
 * A class that sent nothing has no `journal_id`: its row gets neither a tap nor a chevron. The
 * week goes along with the tapped journal because its number is needed for the message.
 */
const Week = ({
  week,
  onRead,
}: {
  week: Received<WeekOfJournals>;
  onRead: (journal: Received<ClassJournal>, week: Received<WeekOfJournals>) => Promise<void>;
}) => (
  <SectionCard title={weekTitle(week)} subtitle={weekCounts(week)}>
    {(week.classes ?? []).map((journal) => (
      <TapArea
        key={journal.rattachement_id}
        {...(journal.journal_id != null && { onTap: () => onRead(journal, week) })}
        testId={`journal_${week.semaine}_${journal.rattachement_id}`}
      >
        <span className={css.row}>
          <span className={css.class}>
            <span className={css.name}>{[journal.classe, sharedName(journal)].filter(Boolean).join(' · ')}</span>
            <JournalStatusChip status={journal.statut} />
          </span>
          {journal.journal_id != null && <ChevronIcon />}
        </span>
      </TapArea>
    ))}
  </SectionCard>
);
