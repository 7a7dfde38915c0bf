/*
 * Opens a dialog that explains which class the content on screen depends on. `showActiveClass`
 * passes both classes to the dialog, which picks one of three texts; its buttons answer
 * `reglages`, `classes` or nothing, and going to that screen is left to the caller.
 */
import { Lock } from 'lucide';
import { activeClassLabel, type ActiveClass } from '../../core/activeClass';
import { AnswerButton } from '../AnswerButton';
import { Dialog } from '../Dialog';
import { AppIcon } from '../icons/AppIcon';
import type { Navigator } from '../navigator';
import css from './ActiveClassDialog.module.css';

/**
 * Tells what the active class does, and of `shown`, where the screen works for another one; ends with the screen on which
 * the teacher wants to change it.
 */
export const showActiveClass = (navigator: Navigator, active: ActiveClass | undefined, shown = active) =>
  navigator.show<'reglages' | 'classes'>(<ActiveClassDialog active={active} shown={shown} />);

/**
 * Both may be undefined; a caller that leaves `shown` out gets `active` in its place.
 */
interface Given {
  active: ActiveClass | undefined;
  shown: ActiveClass | undefined;
}
/**
 * The classes are compared by `classId`, not by object. A differing `shown` is looked at first, so
 * it is explained even when no class is active.
 */
const ActiveClassDialog = ({ active, shown }: Given) => (
  <Dialog
    title={
      <span className={css.title}>
        <AppIcon icon={Lock} colour="var(--accent)" />
        Classe active
      </span>
    }
    text={shown && shown.classId !== active?.classId ? explainOther(shown, active) : active ? explain(active) : noClass}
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

/**
 * The sentence about the active class drops out when there is none.
 */
const explainOther = (shown: ActiveClass, active: ActiveClass | undefined) =>
  `Cet écran est ouvert pour la classe ${activeClassLabel(shown)}${shown.schoolName && ` (${shown.schoolName})`}.${active ? ` Votre classe active est ${activeClassLabel(active)}.` : ''}\n\nPour une autre classe, ouvrez-la dans « Mes classes ».`;

/**
 * An empty `schoolName` leaves out the brackets too, since `&&` then yields the empty string.
 */
const explain = (active: ActiveClass) =>
  `Vous travaillez avec votre classe active : ${activeClassLabel(active)}${active.schoolName && ` (${active.schoolName})`}.\n\nSeuls les contenus de son niveau sont proposés. Pour une autre classe, changez votre classe active dans « Mes classes » ou dans « Réglages ».`;
