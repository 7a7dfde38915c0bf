/*
 * Lets the teacher write the general appreciation of a pupil, save it, and make or share the
 * transcript from the same place. What is typed lives in `entry`, which the caller owns; this tab
 * only reports changes to it and asks it to save. The two document buttons go through `onAction`
 * with the values of the transcript menu.
 */
import { FileText, Save, Share2 } from 'lucide';
import { textLengths } from '../../../core/textLengths';
import { BigButton } from '../../../ui/BigButton';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { TextField } from '../../../ui/fields/TextField';
import { parentShareHint } from '../sharing/parentNumbers';
import type { TranscriptAction } from '../sharing/transcriptMenu';
import css from './AppreciationTab.module.css';
import type { TranscriptOf } from './transcriptOf';
import type { AppreciationEntry } from './useAppreciation';

interface AppreciationTabProps extends TranscriptOf {
  /**
   * Its `typed` wins over the stored text through `??`, so a field the teacher has emptied stays
   * empty instead of showing the stored text again.
   */
  entry: AppreciationEntry;
  onAction: (action: TranscriptAction) => Promise<void>;
}

/** What the teacher says of the pupil's year. */
export function AppreciationTab({ transcript, pupil, lacksMarks, entry, onAction }: AppreciationTabProps) {
  const stored = transcript.appreciation;
  // It comes with the marks of the class.
  const isUnknown = lacksMarks && !stored;
  return (
    <SectionCard title="Appréciation générale">
      {isUnknown && (
        <p className={css.unknown}>
          Si vous en avez déjà écrit une, elle n'est pas encore sur ce téléphone&nbsp;: elle s'affichera avec les notes.
        </p>
      )}
      <TextField
        name="Appréciation générale"
        value={entry.typed ?? stored}
        onChange={(changed) => entry.type(changed, isUnknown ? undefined : stored)}
        hint="Ex. Élève sérieuse et travailleuse. De bons résultats sur l'ensemble des matières."
        capitals="sentences"
        lines={4}
        longest={textLengths.texte}
      />
      <div className={css.save}>
        <BigButton
          icon={Save}
          label="Enregistrer"
          unavailable={!entry.isUnsaved && "Vous n'avez rien changé."}
          onTap={entry.saveTyped}
        />
        <div className={css.pair}>
          <BigButton secondary icon={FileText} label="Générer le PDF" onTap={() => onAction('pdf')} />
          <BigButton secondary icon={Share2} label="Partager" onTap={() => onAction('partager')} />
        </div>
        <p className={css.hint}>{frenchSpaces(parentShareHint(pupil.contacts))}</p>
      </div>
    </SectionCard>
  );
}
