/*
 * Presents what awaits the teacher before a test: how many questions, the score to reach, the time
 * if there is a limit, and the button that begins. It keeps no state; the numbers come from the
 * course and the start is left to the caller. A message from an earlier attempt appears above the
 * button and turns its label from "Commencer" to "Recommencer".
 */
import { ClipboardCheck, ListChecks, Play, Shuffle, Timer, Wifi, Award } from 'lucide';
import { BigButton } from '../../../ui/BigButton';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { AppIcon, type Icon } from '../../../ui/icons/AppIcon';
import { MedalBadge } from '../../../ui/icons/MedalBadge';
import { ErrorLine } from '../../../ui/texts/ErrorLine';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { CourseTest } from '../course/course';
import css from './TestIntroView.module.css';

/**
 * The screen fills these from the course and from the state of its test.
 */
interface TestIntroProps {
  title: string;
  test: CourseTest;
  /** Why the last attempt ended here. */
  message: string | undefined;
  /**
   * Receives `TrainingTest.start`, which turns a failed request into a new `message` here rather
   * than a rejection.
   */
  onStart: () => Promise<void>;
}

/** The rules of a test. */
export const TestIntroView = ({ title, test, message, onStart }: TestIntroProps) => (
  <>
    <header className={css.header}>
      <MedalBadge earned icon={ClipboardCheck} size={64} />
      <h2 className="heading">{title}</h2>
    </header>
    <SurfaceCard>
      <ul className={css.rules}>
        <Rule icon={Shuffle} text={`${test.questions} questions tirées au hasard dans tout le module.`} />
        <Rule
          icon={ListChecks}
          text="Certaines questions ont plusieurs bonnes réponses : elles ne sont justes que si vous les cochez toutes."
        />
        <Rule icon={Award} text={`À ${test.threshold}\u00a0% de bonnes réponses, vous gagnez la médaille du module.`} />
        {test.minutes !== undefined && (
          <Rule
            icon={Timer}
            text={`Test chronométré : ${test.minutes} minutes. À la fin du temps, vos réponses partent toutes seules.`}
          />
        )}
        <Rule icon={Wifi} text="Le test demande une connexion Internet du début à la fin." />
      </ul>
    </SurfaceCard>
    <ErrorLine message={message} testId="formation_erreur_test" />
    <BigButton
      icon={Play}
      label={message ? 'Recommencer le test' : 'Commencer le test'}
      onTap={onStart}
      testId="formation_commencer_test"
    />
  </>
);

/**
 * One line of the list. Being a `const` below its user is fine, because it is first read when the
 * view renders.
 */
const Rule = ({ icon, text }: { icon: Icon; text: string }) => (
  <li className={css.rule}>
    <AppIcon icon={icon} size={20} colour="var(--accent)" />
    <span>{frenchSpaces(text)}</span>
  </li>
);
