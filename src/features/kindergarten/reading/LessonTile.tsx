/*
 * Shows one lesson as a section that opens: what is expected of the pupils, then its sessions,
 * each with a button that starts preparing a sheet. Sessions and expectations are derived from the
 * programme at each render, so the tile keeps no state of its own. A tap on the button writes the
 * choice into the shared home state and moves to the tab where sheets are prepared.
 */
import { FilePenLine } from 'lucide';
import { ExpandableSection } from '../../../ui/cards/ExpandableSection';
import { IconButton } from '../../../ui/IconButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { KindergartenHome } from '../home/KindergartenHome';
import type { TabProps } from '../home/tabs';
import { changeSheet, chooseSession } from '../preparing/prepareKindergartenSheet';
import { lessonLabel } from '../programme/lessonLabel';
import { sessionsOfLesson } from '../programme/sessionsOfLesson';
import type { Lesson } from '../programme/programme';
import { sourceTitle } from '../programme/sourceText';
import { lessonExpectations, sessionCountText } from './programmeTexts';
import css from './reading.module.css';

/**
 * `asCard` goes straight to the section's look: ProgrammeTab sets it for lessons that stand at the
 * outer level, not for those inside a competence.
 */
interface LessonTileProps extends TabProps {
  lesson: Lesson;
  asCard: boolean;
}

/** What the children learn in a lesson, and its sessions. */
export function LessonTile({ home, state, lesson, asCard }: LessonTileProps) {
  const { programme, section, discipline, busy } = state;
  // One list feeds both the count in the subtitle and the rows below, so the two agree. It also
  // holds sessions that are tied to the lesson as candidates or through a proposed sheet.
  const sessions = sessionsOfLesson(programme, section, discipline, lesson.id);
  // `as const` keeps each pair a tuple, so `name` and `items` have their own types below; a pair
  // without items gets no paragraph.
  const expected = [
    ['Habiletés', lessonExpectations(lesson, 'habiletes_source')],
    ['Contenus', lessonExpectations(lesson, 'contenus_source')],
  ] as const;
  return (
    <ExpandableSection
      asCard={asCard}
      title={lessonLabel(lesson)}
      subtitle={sessionCountText(sessions.length, lesson.nombre_seances_programme)}
      testId={lesson.id}
    >
      {expected.map(
        ([name, items]) =>
          items.length > 0 && (
            <p key={name} className="body-text">
              {frenchSpaces(`${name} : ${items.join(' ; ')}`)}
            </p>
          ),
      )}
      <ul>
        {sessions.map((session) => (
          <li key={session.id} className={css.session}>
            <span className="emphasis">{frenchSpaces(sourceTitle(session.libelle_source))}</span>
            <IconButton
              icon={FilePenLine}
              label="Préparer cette séance"
              about={sourceTitle(session.libelle_source)}
              onTap={busy ? undefined : () => prepareThisSession(home, lesson, session.id)}
            />
          </li>
        ))}
      </ul>
      {sessions.length === 0 && <p className="body-text">Aucune séance pour cette leçon dans le programme.</p>}
    </ExpandableSection>
  );
}

/**
 * The lesson goes into the home state first, since the two later calls are given `home` but not
 * the lesson. The sheet's number is then set to undefined before the session is chosen.
 */
function prepareThisSession(home: KindergartenHome, { id }: Lesson, sessionId: string): void {
  home.change({ lessonId: id, tab: 'preparer' });
  changeSheet(home, { number: undefined });
  chooseSession(home, sessionId);
}
