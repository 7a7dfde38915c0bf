/*
 * Asks the two questions of the profile form through the navigator and hands back the teacher's
 * answer. A dialog about the school that ends without an answer makes `saveProfileForm` save
 * nothing.
 */
import type { App } from '../../app';
import type { BegunWork } from '../../data/begunWork';
import { AnswerButton } from '../../ui/AnswerButton';
import { confirm } from '../../ui/ConfirmDialog';
import { Dialog } from '../../ui/Dialog';

/**
 * True where the teacher leaves; the caller does the closing.
 */
export async function confirmLeaveProfile(app: App, begun: BegunWork): Promise<boolean> {
  const leaves = await confirm(app.navigator, {
    title: 'Modifications non enregistrées',
    text: 'Quitter sans enregistrer vos modifications ?',
    no: 'Rester',
    yes: 'Quitter',
    danger: true,
  });
  // Forgotten only on a yes. After `Rester` the begun text must remain, or it would be lost if the
  // phone ended the application.
  if (leaves) begun.forget();
  return leaves;
}

/** Another school than the active one was typed. */
export const confirmProfileSchool = (app: App, active: string, typed: string, mayRename: boolean) =>
  app.navigator.show<'autre' | 'renommer'>(
    <Dialog
      title="École"
      text={`Votre école active est « ${active} ». Que voulez-vous faire ?`}
      actions={
        <>
          <AnswerButton label="Annuler" />
          <AnswerButton label={`Utiliser l'école « ${typed} »`} answer="autre" testId="ecole_autre" />
          {mayRename && <AnswerButton label={`Renommer « ${active} »`} answer="renommer" testId="ecole_renommer" />}
        </>
      }
    />,
  );
