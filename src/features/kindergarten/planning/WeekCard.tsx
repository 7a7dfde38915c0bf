import { Circle, CircleCheck } from 'lucide';
import { counted } from '../../../core/numbers';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { ExpandableSection } from '../../../ui/cards/ExpandableSection';
import { TapArea } from '../../../ui/cards/TapArea';
import { IconButton } from '../../../ui/IconButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { KindergartenHome } from '../home/KindergartenHome';
import { sourceTitle } from '../programme/sourceText';
import { dayText, textIn } from '../recordTexts';
import css from './planning.module.css';
import { markSessionDone, removePlannedSession } from './planningActions';
import { AppIcon } from '../../../ui/icons/AppIcon';

interface WeekCardProps {
  home: KindergartenHome;
  /** Its Monday. */
  week: string;
  sessions: readonly StoredRecord[];
  done: ReadonlyMap<string, string>;
  busy: boolean;
  startExpanded: boolean;
}

export function WeekCard({ home, week, sessions, done, busy, startExpanded }: WeekCardProps) {
  const count = sessions.length;
  const doneCount = sessions.filter(({ id }) => done.has(id)).length;
  return (
    <ExpandableSection
      asCard
      title={`Semaine du ${dayText(week)}`}
      subtitle={`${counted(count, 'séance')} · ${counted(doneCount, 'réalisée')}`}
      startExpanded={startExpanded}
      testId={`semaine_${week}`}
    >
      <ul>
        {sessions.map((session) => (
          <li key={session.id} className={css.session}>
            <TapArea disabled={busy} onTap={() => removePlannedSession(home, session)}>
              <span className={css.texts}>
                <span className="emphasis">{frenchSpaces(sourceTitle(session.donnees['libelle']))}</span>
                {[textIn(session, 'lecon'), textIn(session, 'commentaire')].filter(Boolean).map((line) => (
                  <span key={line} className="body-text">
                    {frenchSpaces(line)}
                  </span>
                ))}
              </span>
            </TapArea>
            {done.has(session.id) ? (
              <span className={css.done} role="img" aria-label="Réalisée">
                <AppIcon icon={CircleCheck} size={24} />
              </span>
            ) : (
              <IconButton
                icon={Circle}
                label="Marquer comme réalisée"
                about={sourceTitle(session.donnees['libelle'])}
                onTap={busy ? undefined : () => markSessionDone(home, session)}
              />
            )}
          </li>
        ))}
      </ul>
    </ExpandableSection>
  );
}
