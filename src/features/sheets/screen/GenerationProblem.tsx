/*
 * Shows why a sheet could not be presented: either a failure with an optional retry, or a question
 * from the generation with its possible answers. Both ways on lead through onAsk: a retry passes
 * an empty choice, an answer passes one field with the chosen code. Where onBack is given, the
 * teacher can also return to the earlier selection.
 */
import { BigButton } from '../../../ui/BigButton';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { ListChecks, RefreshCw } from 'lucide';
import { listIn, textOf } from '../../../data/json';
import { cellText } from '../model/cellText';
import type { GenerationAnswer, GenerationChoices } from '../model/generation';
import { mapsOf } from '../model/sheet';
import css from './GenerationProblem.module.css';

/** Why there is no sheet to show: a failure, or a question that the generation asks first. */
export type Problem =
  | { readonly title: string; readonly text: string; readonly retries?: boolean }
  | { readonly question: GenerationAnswer };

interface GenerationProblemProps {
  problem: Problem;
  /** Back to the choices that the sheet was made from. */
  onBack?: (() => void) | undefined;
  /** With what was chosen now; with nothing to try once more. */
  onAsk: (choice: GenerationChoices) => void;
}

export function GenerationProblem({ problem, onBack, onAsk }: GenerationProblemProps) {
  // The presence of `question` tells the two forms of Problem apart; past this line TypeScript
  // knows that title and text exist.
  if ('question' in problem) return <Question answer={problem.question} onBack={onBack} onAsk={onAsk} />;
  return (
    <div className={css.panel} role="alert">
      <h2 className={css.title}>{problem.title}</h2>
      <p>{frenchSpaces(problem.text)}</p>
      {problem.retries && <BigButton icon={RefreshCw} label="Réessayer" onTap={() => onAsk({})} />}
      {onBack && <TextButton label="Modifier ma sélection" onTap={onBack} />}
    </div>
  );
}

/**
 * The fields that can be answered with a tap. Each name becomes the key of the choice sent back,
 * so it must exist in GenerationChoices.
 */
const choosable = ['sous_matiere', 'edition', 'position_id'] as const;

function Question({ answer, onBack, onAsk }: Omit<GenerationProblemProps, 'problem'> & { answer: GenerationAnswer }) {
  // For `field: "edition"` and an option with code "A", the tap calls onAsk with `{ edition: "A"
  // }`. A field outside the list gives undefined, and the options are then listed as plain text
  // without buttons.
  const field = choosable.find((name) => name === answer.data?.['field']);
  const options = answer.data?.['options'];
  const given = listIn(options);
  return (
    <div className={css.panel}>
      <p>{frenchSpaces(answer.message ?? '')}</p>
      {field
        ? mapsOf(given).map(([index, { code, libelle }]) => (
            <BigButton
              key={index}
              secondary
              icon={ListChecks}
              label={cellText(libelle)}
              onTap={() => onAsk({ [field]: textOf(code) ?? '' })}
            />
          ))
        : given.length > 0 && <p>Options : {given.map(cellText).join(', ')}</p>}
      {onBack && <TextButton label="Modifier ma sélection" onTap={onBack} />}
    </div>
  );
}
