/*
 * Makes sure the teacher has accepted the conditions before a sheet is generated. The stored
 * preference is looked up first; only without it is the dialog shown, and its answer decides
 * whether the caller may go on.
 */
import { Info } from 'lucide';
import { useState } from 'react';
import type { App } from '../../../app';
import { AnswerButton } from '../../../ui/AnswerButton';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { Dialog } from '../../../ui/Dialog';
import { AppIcon } from '../../../ui/icons/AppIcon';
import css from './GenerationConditions.module.css';

/**
 * The value stored under it is the time of acceptance, but only its presence is checked. Another
 * key would have everyone asked again.
 */
const key = 'conditions_generation_acceptees_v1';

/** Asked once, before the teacher's first sheet. */
export async function acceptConditions({ platform: { clock, preferences }, navigator }: App): Promise<boolean> {
  if (preferences.getText(key) !== undefined) return true;
  // A dialog that ends without a true answer counts as a refusal. Nothing is stored then, so the
  // next attempt asks again.
  if (!(await navigator.show<boolean>(<GenerationConditions />))) return false;
  // Not awaited: the sheet does not wait for the preference to be written.
  void preferences.setText(key, clock.now().toISOString());
  return true;
}

function GenerationConditions() {
  // Starts unticked at each showing, and the accepting button stays unavailable until the box is
  // ticked.
  const [accepted, setAccepted] = useState(false);
  return (
    <Dialog
      title="Avant de générer votre première fiche"
      dismissible={false}
      actions={
        <>
          <AnswerButton label="Annuler" answer={false} />
          <AnswerButton
            look="filled"
            label="J'accepte et je continue"
            answer
            unavailable={!accepted && "Cochez d'abord la case au-dessus."}
          />
        </>
      }
    >
      <div className={css.conditions}>
        <AppIcon icon={Info} size={32} colour="var(--accent)" />
        <p className={css.first}>
          Vous êtes enseignant(e) et vous restez seul(e) responsable de ce que vous enseignez.
        </p>
        <p>
          Les fiches générées par l'application sont une aide à la préparation. Elles peuvent contenir des erreurs ou
          des imprécisions.
        </p>
        <p>
          En continuant, vous acceptez de toujours relire chaque fiche, de l'adapter à votre classe et à votre contexte,
          puis de la valider avant de l'utiliser.
        </p>
        <CheckRow label="J'ai lu et j'accepte ces conditions." checked={accepted} onChange={setAccepted} required />
      </div>
    </Dialog>
  );
}
