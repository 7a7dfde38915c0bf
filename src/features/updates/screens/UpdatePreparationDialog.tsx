import { AnswerButton } from '../../../ui/AnswerButton';
import { Dialog } from '../../../ui/Dialog';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './Gate.module.css';

const steps = '1. Appuyez sur « Autoriser ».\n2. Activez « Autoriser cette source ».\n3. Revenez en arrière.';

/** Asked once: with this permission later updates are a matter of one tap. Answers whether to ask Android for it. */
export const UpdatePreparationDialog = () => (
  <Dialog
    title="Préparer les mises à jour"
    text="Pour que les prochaines mises à jour s'installent presque toutes seules, Android doit autoriser le Marelune à les installer. C'est à faire une seule fois."
    dismissible={false}
    actions={
      <>
        <AnswerButton label="Plus tard" />
        <AnswerButton label="Autoriser" answer look="filled" />
      </>
    }
  >
    <p className={css.steps} data-testid="carte_preparation_maj">
      {frenchSpaces(steps)}
    </p>
  </Dialog>
);
