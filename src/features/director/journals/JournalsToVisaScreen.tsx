import type { Received } from '../../../api/answerForm';
import type { ClassJournal, WeekOfJournals } from '../../../core/directorAnswers';
import { BookOpen } from 'lucide';
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { TapArea } from '../../../ui/cards/TapArea';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import type { DirectorTabProps } from '../home/tabs';
import { DirectorCachedView, DirectorNotice, FreshnessLine } from '../../direction';
import { sharedName, weekCounts, weekTitle, withStatus } from './journalTexts';
import css from './journals.module.css';
import { JournalStatusChip } from './JournalStatusChip';

/** The weekly journals of the attached classes, to be read and visaed. */
export function JournalsToVisaScreen({ establishment, onCounted }: DirectorTabProps) {
  const { navigator } = useApp();
  return (
    <DirectorCachedView establishment={establishment} entry="journaux" fetch={(api) => api.fetchJournals()}>
      {(answer, reload) => {
        const weeks = answer.data.semaines ?? [];
        const read = async (journal: Received<ClassJournal>) => {
          const { journal_id, rattachement_id, classe } = journal;
          const decided = await navigator.open(routes.journalToVisa, {
            ...{ establishment, journal: String(journal_id), attachment: String(rattachement_id) },
            name: classe ?? 'Classe',
          });
          if (!decided) return;
          void reload(decided.statut ? { semaines: withStatus(weeks, journal, decided.statut) } : undefined);
          void onCounted();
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

const Week = ({
  week,
  onRead,
}: {
  week: Received<WeekOfJournals>;
  onRead: (journal: Received<ClassJournal>) => Promise<void>;
}) => (
  <SectionCard title={weekTitle(week)} subtitle={weekCounts(week)}>
    {(week.classes ?? []).map((journal) => (
      <TapArea
        key={journal.rattachement_id}
        {...(journal.journal_id != null && { onTap: () => onRead(journal) })}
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
