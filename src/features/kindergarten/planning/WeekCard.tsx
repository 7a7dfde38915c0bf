/*
 * Draws one week of the plan as a card that folds, with the number of sessions and of those done
 * in its subtitle. In each row, a tap on the text prepares the sheet, the bin takes the session
 * out of the plan, and the circle switches between planned and done. The card keeps no state of
 * its own: it looks up each record's identifier in `done` and `held`, and passes taps on to the
 * planning actions.
 */
import { Circle, CircleCheck, Trash2 } from 'lucide';
import { counted } from '../../../core/numbers';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { ExpandableSection } from '../../../ui/cards/ExpandableSection';
import { TapArea } from '../../../ui/cards/TapArea';
import { IconButton } from '../../../ui/IconButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { ClassLesson } from '../../timetable';
import type { KindergartenHome } from '../home/KindergartenHome';
import { sourceTitle } from '../programme/sourceText';
import { dayText, textIn } from '../recordTexts';
import css from './planning.module.css';
import { servedDays } from './heldLessons';
import { markSessionDone, markSessionPlanned, prepareSession, removePlannedSession } from './planningActions';

interface WeekCardProps {
  /**
   * Not read here, only handed to the actions.
   */
  home: KindergartenHome;
  /** Its Monday. */
  week: string;
  /**
   * Already narrowed down to this week and discipline by the caller; the card shows them all, in
   * the given order.
   */
  sessions: readonly StoredRecord[];
  /**
   * From the identifier of a planned record to the day on which it was done. Being a key is what
   * makes a session done, which is why the `done.get(...)!` below always follows a check with
   * `done.has`. It covers the whole plan, not just this week.
   */
  done: ReadonlyMap<string, string>;
  /** The lessons in which each session is held, by the record's identifier; nothing until the timetable is read. */
  held: ReadonlyMap<string, readonly ClassLesson[]> | undefined;
  /** That of the school calendar, where it has one. */
  number: number | undefined;
  /**
   * While true, the text area is disabled and the icon buttons get no `onTap`, so that no second
   * change starts from this card during the first.
   */
  busy: boolean;
  /**
   * True for one card of the screen at most: the week of today, the last one before it, or else
   * the first.
   */
  startExpanded: boolean;
}

/**
 * Under its title, a row lists the lesson, the days on which it is held, the day it was done and
 * the remark, in that order. Empty texts are filtered out, so a session without a remark gets no
 * blank line.
 */
export function WeekCard({ home, week, sessions, done, held, number, busy, startExpanded }: WeekCardProps) {
  const count = sessions.length;
  // Counts the sessions of this week only, although `done` may hold many more: with 3 sessions
  // here and 1 of them in the map, it is 1.
  const doneCount = sessions.filter(({ id }) => done.has(id)).length;
  return (
    <ExpandableSection
      asCard
      title={`Semaine ${number ? `${number} · ` : ''}du ${dayText(week)}`}
      subtitle={`${counted(count, 'séance')} · ${counted(doneCount, 'réalisée')}`}
      startExpanded={startExpanded}
      testId={`semaine_${week}`}
    >
      <ul>
        {sessions.map((session) => (
          <li key={session.id} className={css.session}>
            <TapArea
              disabled={busy}
              label={`Préparer la fiche : ${sourceTitle(session.donnees['libelle'])}`}
              onTap={() => prepareSession(home, session)}
            >
              <span className={css.texts}>
                <span className="emphasis">{frenchSpaces(sourceTitle(session.donnees['libelle']))}</span>
                {[
                  textIn(session, 'lecon'),
                  servedDays(held?.get(session.id)),
                  done.has(session.id) ? `Réalisée le ${dayText(done.get(session.id)!)}` : '',
                  textIn(session, 'commentaire'),
                ]
                  .filter(Boolean)
                  .map((line) => (
                    <span key={line} className="body-text">
                      {frenchSpaces(line)}
                    </span>
                  ))}
              </span>
            </TapArea>
            <IconButton
              icon={Trash2}
              size={20}
              label="Retirer de la répartition"
              about={sourceTitle(session.donnees['libelle'])}
              onTap={busy ? undefined : () => removePlannedSession(home, session)}
            />
            {done.has(session.id) ? (
              <span className={css.done}>
                <IconButton
                  icon={CircleCheck}
                  label="Remettre en « prévue »"
                  about={sourceTitle(session.donnees['libelle'])}
                  onTap={busy ? undefined : () => markSessionPlanned(home, session, done.get(session.id)!)}
                />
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
