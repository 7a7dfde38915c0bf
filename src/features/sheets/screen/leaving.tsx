import { AnswerButton } from '../../../ui/AnswerButton';
import { confirm } from '../../../ui/ConfirmDialog';
import { Dialog } from '../../../ui/Dialog';
import type { Navigator } from '../../../ui/navigator';
import { runWithProgress } from '../../../ui/ProgressDialog';
import type { SheetWork } from './SheetWork';

type Answer = 'rester' | 'quitter' | 'enregistrer';

/** Asked before a sheet with unsaved corrections is left; false keeps it open, also where saving failed. */
export async function askToLeaveSheet(navigator: Navigator, work: SheetWork): Promise<boolean> {
  if (!work.isSavable)
    return confirm(navigator, {
      title: 'Corrections non validées',
      text: "Vos corrections n'ont pas été validées et seront perdues. Quitter quand même ?",
      yes: 'Quitter',
      no: 'Rester',
      danger: true,
    });
  const answer = await navigator.show<Answer>(<UnsavedDialog />);
  if (answer === 'enregistrer') {
    const save = () => runWithProgress(navigator, work.saveCorrectionsIfNeeded, { title: 'Enregistrement…' });
    return (await saveFromTrash(navigator, work, save)) || keepForLater(navigator, work);
  }
  if (answer === 'quitter') work.forgetTyped();
  return answer === 'quitter';
}

/** Runs what saves the sheet. Where that was deleted meanwhile, it is restored first, if the teacher wants it. */
export async function saveFromTrash<T>(navigator: Navigator, work: SheetWork, save: () => Promise<T>): Promise<T> {
  const saved = await save();
  if (!work.isDeleted) return saved;
  const agreed = await confirm(navigator, {
    title: 'Cette fiche a été supprimée',
    text: "Elle est dans la corbeille, et vos corrections n'y sont pas enregistrées. La restaurer pour les enregistrer ?",
    yes: 'Restaurer',
  });
  return agreed && (await work.restoreFromTrash()) ? save() : saved;
}

/** Without network nothing can be saved, and the teacher has other things to do: the phone keeps it meanwhile. */
async function keepForLater(navigator: Navigator, work: SheetWork): Promise<boolean> {
  const leave = await confirm(navigator, {
    title: 'Garder vos corrections sur ce téléphone ?',
    text: `${work.error.value ?? ''} Vos corrections seront reprises à la prochaine ouverture de cette fiche.`.trim(),
    yes: 'Garder et quitter',
    no: 'Rester',
  });
  return leave && work.keepTyped();
}

const UnsavedDialog = () => (
  <Dialog
    title="Modifications non enregistrées"
    text="Enregistrer vos corrections sur cette fiche avant de quitter ?"
    actions={
      <>
        <AnswerButton label="Rester" answer="rester" />
        <AnswerButton label="Quitter sans enregistrer" answer="quitter" />
        <AnswerButton label="Enregistrer" answer="enregistrer" look="filled" />
      </>
    }
  />
);
