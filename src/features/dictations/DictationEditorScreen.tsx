/*
 * Lets a teacher rewrite one dictation, save it, copy it or go back to the proposed text. Three
 * texts are in play: the proposed one received as a prop, the kept one last saved, and the typed
 * one in the field. A normalised version of the typed text decides whether there is anything to
 * save and whether it fits. Unsaved typing is also handed to a `BegunWork`, from which the screen
 * resumes when it opens again.
 */
import { Copy, RotateCcw, Save } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import { textLengths } from '../../core/textLengths';
import { BegunWork } from '../../data/begunWork';
import { textOf } from '../../data/json';
import { askToLeave } from '../../ui/askToLeave';
import { BigButton } from '../../ui/BigButton';
import { NoteBox } from '../../ui/cards/NoteBox';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { confirm } from '../../ui/ConfirmDialog';
import { TextField } from '../../ui/fields/TextField';
import { useLeaveGuard, useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageFoot } from '../../ui/pages/PageFoot';
import { PageHeader } from '../../ui/pages/PageHeader';
import { TextButton } from '../../ui/TextButton';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { useBegunWork } from '../../ui/useBegunWork';
import css from './DictationEditorScreen.module.css';
import { countDictationWords, describeDictation, normalizeDictationText, type DictationText } from './dictationTexts';
import { loadEditedDictationTexts, saveDictationText } from './editedTexts';

/**
 * In characters, counted on the normalised text rather than on what stands in the field.
 */
const longest = 1500;

/** One dictation, which the teacher may rewrite for the lesson sheets to come. */
export default function DictationEditorScreen({ text }: { text: DictationText }) {
  const { platform } = useApp();
  const { clipboard, preferences } = platform;
  const { navigator, showTimedMessage } = useRoute();
  // The teacher's saved version if there is one, otherwise the proposed text.
  const [kept, setKept] = useState(() => loadEditedDictationTexts(preferences).get(text.id) ?? text.texte);
  // The key contains the id of the text, so the drafts of two dictations do not mix. Held in state
  // to keep one instance through the renders.
  const [begun] = useState(() => new BegunWork(platform, `dictee_commencee_${text.id}`));
  // A draft left unfinished goes before the saved text; without one, the field starts from `kept`.
  const [typed, setTyped] = useState(() => textOf(begun.read()?.['texte']) ?? kept);
  const version = normalizeDictationText(typed);
  const tooLong = version.length > longest;
  // Both sides are normalised, so a difference that normalising removes neither counts as a change
  // nor holds back the user on leaving.
  const unsaved = version !== normalizeDictationText(kept);
  // Receives false when there is nothing to save, and otherwise the text exactly as typed, so that
  // resuming gives back what was in the field.
  useBegunWork(begun, unsaved && { texte: typed });
  useLeaveGuard(unsaved, () => askToLeave(navigator, begun));

  // Shared by saving and restoring. State changes only after the write has succeeded: if it
  // rejects, the typed text stays, still counts as unsaved, and no message is shown. Afterwards
  // `kept` and `typed` are equal, so the guard no longer asks anything.
  const keep = async (chosen: string, message: string) => {
    await saveDictationText(preferences, text, chosen);
    setKept(chosen);
    setTyped(chosen);
    showTimedMessage(message);
  };
  // Saves the normalised version, which then replaces the typed text in the field.
  const save = () => keep(version, 'Texte enregistré. Il sera repris sur vos prochaines fiches.');
  const restore = async () => {
    const question = { title: 'Rétablir le texte proposé ?', text: 'Votre texte sera perdu.', yes: 'Rétablir' };
    // Asks first because both the saved version and the current typing are replaced.
    if (await confirm(navigator, { ...question, danger: true })) await keep(text.texte, 'Texte proposé rétabli.');
  };
  // Copies the field as it stands, saved or not.
  const copy = async () =>
    showTimedMessage((await clipboard.copy(typed)) ? 'Texte copié.' : "La copie n'a pas abouti.");

  return (
    <Page
      header={<PageHeader showBack title={frenchSpaces(text.titre)} subtitle={describeDictation(text)} />}
      footer={
        <PageFoot>
          <BigButton
            icon={Save}
            label="Enregistrer"
            unavailable={version ? tooLong && 'Ce texte est trop long.' : 'Écrivez le texte de la dictée.'}
            onTap={save}
          />
        </PageFoot>
      }
    >
      <div className={css.field}>
        <TextField
          label="Texte de la dictée"
          required
          lines={7}
          longest={textLengths.page}
          capitals="sentences"
          value={typed}
          onChange={setTyped}
          error={tooLong ? 'Ce texte est trop long.' : undefined}
          testId="texte_dictee"
        />
      </div>
      <p className="body-text">
        {countDictationWords(typed)} mots.
        {text.id.startsWith('dictee_CM') && ' Le module DPFC prévoit 30 à 40 mots au CM.'}
      </p>
      <div className={css.actions}>
        <TextButton look="outlined" icon={Copy} label="Copier" onTap={copy} />
        <TextButton
          look="outlined"
          icon={RotateCcw}
          label="Texte proposé"
          unavailable={version === text.texte && "C'est déjà le texte proposé."}
          onTap={restore}
          testId="restaurer_texte"
        />
      </div>
      <SurfaceCard>
        <div className={css.details}>
          {detailsOf(text).map(([label, value]) => (
            <p key={label} className="emphasis">
              <b>{label}</b>
              {frenchSpaces(` : ${value}`)}
            </p>
          ))}
        </div>
      </SurfaceCard>
      <NoteBox text={closingNote} />
    </Page>
  );
}

/**
 * The labels serve as React keys, so they must differ. The last entry is left out when the
 * dictation is not taken up in any test, rather than shown empty. Being a constant below the
 * component is no trouble, as it is read only at render.
 */
const detailsOf = (text: DictationText): readonly (readonly [label: string, value: string])[] => [
  ['Orthographe', text.notion_orthographe],
  ['Conjugaison', text.notion_conjugaison],
  ['Lectures de la semaine', text.lectures_de_la_semaine],
  ['Mots à surveiller', text.mots_a_surveiller.join(' ; ')],
  ...(text.repris_en_controle.length > 0
    ? [['Repris en contrôle', `Semaine ${text.repris_en_controle.join(', ')}`] as const]
    : []),
];

const closingNote =
  'Votre texte sera repris sur les fiches créées ensuite, contrôle compris. Les fiches déjà créées ne changent pas. Les questions de la préparation portent sur le texte proposé : adaptez-les sur la fiche si vous changez les mots étudiés.';
