import { FileText, Save, Share2 } from 'lucide-react';
import type { Dispatch, SetStateAction } from 'react';
import { useApp } from '../../../app';
import { networkErrorMessage } from '../../../core/failureMessages';
import { saveComment } from '../../../data/client/markEdits';
import { BigButton } from '../../../ui/BigButton';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { TextField } from '../../../ui/fields/TextField';
import { parentShareHint } from '../sharing/parentNumbers';
import { runTranscriptAction, type TranscriptAction } from '../sharing/transcriptMenu';
import css from './AppreciationTab.module.css';
import type { TranscriptOf } from './transcriptOf';

interface AppreciationTabProps extends TranscriptOf {
  /** Not saved yet; nothing where the field shows the stored text. */
  typed: string | undefined;
  onType: Dispatch<SetStateAction<string | undefined>>;
  onSaved: () => Promise<void>;
}

/** What the teacher says of the pupil's year. */
export function AppreciationTab({ schoolClass, transcript, pupil, typed, onType, onSaved }: AppreciationTabProps) {
  const app = useApp();
  const stored = transcript.appreciation;
  const save = async () => {
    const { schoolId, classId, schoolYear } = schoolClass;
    const texte = typed ?? stored;
    try {
      await saveComment(app.api, {
        school_id: schoolId,
        classroom_id: classId,
        student_id: pupil.student_id,
        annee_scolaire: schoolYear,
        texte,
      });
    } catch (failure) {
      app.navigator.showTimedMessage(`Échec. ${networkErrorMessage(failure)}`);
      return;
    }
    await onSaved();
    onType((now) => (now === texte ? undefined : now)); // typing may have gone on
    app.navigator.showTimedMessage('Appréciation enregistrée.');
  };
  const run = (action: TranscriptAction) => () => runTranscriptAction(app, schoolClass, pupil, action);
  return (
    <SectionCard title="Appréciation générale">
      <TextField
        value={typed ?? stored}
        onChange={(text) => onType(text === stored ? undefined : text)}
        hint="Ex. Élève sérieuse et travailleuse. De bons résultats sur l'ensemble des matières."
        capitals="sentences"
        lines={4}
      />
      <div className={css.save}>
        <BigButton icon={Save} label="Enregistrer" onTap={save} />
        <div className={css.pair}>
          <BigButton secondary icon={FileText} label="Générer le PDF" onTap={run('pdf')} />
          <BigButton secondary icon={Share2} label="Partager" onTap={run('partager')} />
        </div>
        <p className={css.hint}>{frenchSpaces(parentShareHint(pupil.contacts))}</p>
      </div>
    </SectionCard>
  );
}
