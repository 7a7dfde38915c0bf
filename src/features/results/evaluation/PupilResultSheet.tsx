/*
 * Opens a sheet with the marks, total, average and rank of one pupil in an evaluation, then
 * carries out what was tapped. The sheet sends nothing itself: its buttons close it with a
 * `Choice`, which `show` hands back to `openPupilResultSheet`, and that function shares or sends
 * the document. What is displayed comes from the row and the results passed in, so the sheet makes
 * no request of its own.
 */
import { FileText, Send, Share2 } from 'lucide';
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { subjectDisplayName } from '../../../core/evaluations';
import { MarksList } from '../../../ui/lists/MarksList';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { EvaluationResults, PupilEvaluationRow } from '../../marks';
import { pupilFullName } from '../../pupils';
import { formatDecimalComma, formatMarkShort } from '../../reportCards';
import { rankOnScreen } from '../averages';
import { parentNumberProblem } from '../sharing/parentNumbers';
import { sendResultsToParent, shareResults } from '../sharing/resultDocuments';
import { awaitsAverage } from './evaluationResults';
import css from './PupilResultSheet.module.css';

interface PupilResultSheetProps {
  results: EvaluationResults;
  pupil: PupilEvaluationRow;
  /**
   * What the average is out of, already worked out by the caller, so that the sheet and the
   * figures of the class agree.
   */
  base: number;
}
/**
 * `word` and `partager` share the same result, as DOCX and as PDF; `parent` sends it to the
 * parent.
 */
type Choice = 'word' | 'partager' | 'parent';

/** Shows the result of one pupil, and does what the teacher wants with it. */
export async function openPupilResultSheet(
  app: App,
  schoolClass: ActiveClass,
  given: PupilResultSheetProps,
): Promise<void> {
  const { results, pupil } = given;
  // Nothing goes on until the sheet is closed. An answer that is none of the three choices passes
  // all the tests below, and nothing is shared.
  const choice = await app.navigator.show<Choice>(<PupilResultSheet {...given} />);
  // The evaluation is read from the results themselves, so the document is about the one the sheet
  // was showing.
  const wanted = {
    kind: 'resultatEleve',
    evaluation: results.type_evaluation,
    pupilId: pupil.student_id,
  } as const;
  if (choice === 'word') await shareResults(app, schoolClass, wanted, 'DOCX');
  if (choice === 'partager') await shareResults(app, schoolClass, wanted, 'PDF');
  if (choice === 'parent') await sendResultsToParent(app, schoolClass, wanted, pupil);
}

function PupilResultSheet({ results, pupil, base }: PupilResultSheetProps) {
  // An entry in `former` takes the place of the present `bareme` beside a mark: a 7 with a former
  // total of 10 reads `7 / 10` even if the subject is now out of 20. A subject whose mark is
  // `undefined` gets a dash without any total.
  const { notes, anciens_baremes: former, moyenne, total, total_bareme, observation, rang, sexe } = pupil;
  const { close } = useRoute();
  // Returns a handler: calling it while rendering closes nothing, only the tap does.
  const leaveFor = (choice: Choice) => () => close(choice);
  // Keeps `(incomplète)` away from an average that does not exist; 0 is a number and counts as
  // known.
  const known = typeof moyenne.valeur === 'number';
  // Without a rank, the wording is feminine for `F` and masculine for anything else, a missing
  // `sexe` included.
  const rank = rankOnScreen(rang, sexe) ?? (sexe === 'F' ? 'Non classée' : 'Non classé');
  // While the average waits to be recalculated, one sentence replaces both average and rank; the
  // total in the list of marks stays as the row gives it, with a dash for `null`. The hint at the
  // bottom tells what is wrong with the parent's number, and explains the sending only when there
  // is no such problem.
  return (
    <Sheet label={pupilFullName(pupil)}>
      <div className={css.sheet}>
        <header>
          <h2 className={css.name}>{pupilFullName(pupil)}</h2>
          <p className="body-text">{results.libelle ?? results.type_evaluation}</p>
        </header>
        <MarksList
          marks={results.matieres.map(({ discipline, bareme }) => ({
            subject: subjectDisplayName(discipline),
            mark:
              notes[discipline] === undefined
                ? '–'
                : `${formatMarkShort(notes[discipline])} / ${formatMarkShort(former?.[discipline] ?? bareme)}`,
          }))}
          total={total === null ? '–' : `${formatMarkShort(total)} / ${formatMarkShort(total_bareme)}`}
        />
        <p className={css.summary}>
          {awaitsAverage(pupil) ? (
            'Moyenne, total et rang seront recalculés après la synchronisation.'
          ) : (
            <>
              <span>
                Moyenne&nbsp;: {formatDecimalComma(moyenne.valeur, '–')} / {base}
                {known && moyenne.statut !== 'COMPLETE' && ' (incomplète)'}
              </span>
              {'   ·   '}
              <span>Rang&nbsp;: {rank}</span>
            </>
          )}
        </p>
        {observation && <p>Observation : {observation}</p>}
        <div className={css.buttons}>
          <TextButton look="outlined" icon={FileText} label="Partager le Word" onTap={leaveFor('word')} />
          <TextButton look="outlined" icon={Share2} label="Partager" onTap={leaveFor('partager')} />
          <TextButton look="filled" icon={Send} label="Au parent" onTap={leaveFor('parent')} />
        </div>
        <p className={css.hint}>
          {frenchSpaces(
            parentNumberProblem(pupil.contacts) ??
              '« Au parent » envoie le PDF par WhatsApp au numéro de « Contacts ».',
          )}
        </p>
      </div>
    </Sheet>
  );
}
