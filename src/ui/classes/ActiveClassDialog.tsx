import { Lock } from 'lucide';
import { activeClassLabel, type ActiveClass } from '../../core/activeClass';
import { AnswerButton } from '../AnswerButton';
import { Dialog } from '../Dialog';
import { AppIcon } from '../icons/AppIcon';
import type { Navigator } from '../navigator';
import css from './ActiveClassDialog.module.css';

/** Tells what the active class does; ends with the screen on which the teacher wants to change it. */
export const showActiveClass = (navigator: Navigator, active: ActiveClass | undefined) =>
  navigator.show<'reglages' | 'classes'>(<ActiveClassDialog active={active} />);

const ActiveClassDialog = ({ active }: { active: ActiveClass | undefined }) => (
  <Dialog
    title={
      <span className={css.title}>
        <AppIcon icon={Lock} colour="var(--accent)" />
        Classe active
      </span>
    }
    text={active ? explain(active) : noClass}
    actions={
      <>
        <AnswerButton label="Fermer" />
        <AnswerButton label="Réglages" answer="reglages" />
        <AnswerButton label="Mes classes" answer="classes" look="filled" />
      </>
    }
  />
);

const noClass =
  "Aucune classe n'est active.\n\nChoisissez ou créez votre classe dans « Mes classes » : l'application vous proposera alors les contenus de son niveau.";

const explain = (active: ActiveClass) =>
  `Vous travaillez avec votre classe active : ${activeClassLabel(active)}${active.schoolName && ` (${active.schoolName})`}.\n\nSeuls les contenus de son niveau sont proposés. Pour une autre classe, changez votre classe active dans « Mes classes » ou dans « Réglages ».`;
