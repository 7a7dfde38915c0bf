/*
 * Shows a sheet of actions for one pupil's result in one evaluation, then carries out the action
 * chosen. The sheet only closes with a choice; the sending, sharing or opening happens in
 * offerEvaluationResult after it has gone. Both ways of giving out the result use the same
 * request, so the parent and the share get the same document.
 */
import { Send, Share2, UsersRound } from 'lucide';
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { PupilRecord } from '../../../data/records';
import { routes } from '../../../routes';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';
import { pupilFullName } from '../../pupils';
import { parentNumberProblem } from './parentNumbers';
import { sendResultsToParent, shareResults } from './resultDocuments';

type Choice = 'parent' | 'partager' | 'classe';

/** What can be done with the result of a pupil in one evaluation. */
export async function offerEvaluationResult(
  app: App,
  schoolClass: ActiveClass,
  pupil: PupilRecord,
  evaluation: string,
): Promise<void> {
  // The contacts are checked before the sheet opens, so that it can say at once why a parent
  // cannot be reached.
  const { contacts, student_id: pupilId } = pupil;
  const choice = await app.navigator.show<Choice>(
    <SendSheet name={pupilFullName(pupil)} problem={parentNumberProblem(contacts)} />,
  );
  const wanted = { kind: 'resultatEleve', evaluation, pupilId } as const;
  // Reached even when the sheet showed a problem, since that action stays available. A result that
  // matches none of the three choices does nothing.
  if (choice === 'parent') await sendResultsToParent(app, schoolClass, wanted, pupil);
  if (choice === 'partager') await shareResults(app, schoolClass, wanted, 'PDF');
  if (choice === 'classe') await app.navigator.open(routes.evaluationResults, { schoolClass, evaluation });
}

/** `problem`: why nothing can be sent to the parent yet. */
function SendSheet({ name, problem }: { name: string; problem: string | undefined }) {
  const { close } = useRoute();
  // Returns the handler instead of closing right away; otherwise the sheet would close while it is
  // being drawn.
  const choose = (choice: Choice) => () => close(choice);
  return (
    <Sheet title={name}>
      <SheetAction
        icon={Send}
        label="Envoyer au parent"
        detail={problem ?? 'PDF du résultat par WhatsApp'}
        onTap={choose('parent')}
      />
      <SheetAction icon={Share2} label="Partager le PDF" onTap={choose('partager')} />
      <SheetAction
        icon={UsersRound}
        label="Voir toute la classe"
        detail="Moyennes, rangs, export du tableau"
        onTap={choose('classe')}
      />
    </Sheet>
  );
}
