/*
 * Edits the text that belongs to a test: its title, body and source, and the words underlined in
 * it. The marks are part of the body itself, so typing them by hand and tapping words in
 * UnderlineSheet both end in the same function and the same stored string.
 */
import { Trash2, Underline } from 'lucide';
import { counted } from '../../../core/numbers';
import { textLengths } from '../../../core/textLengths';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import type { SubjectTest, SubjectText } from '../document/subjectTree';
import { tokenizeUnderlines } from '../document/underlines';
import { useApplyChange, useEditing } from './editing';
import css from './SubjectEditor.module.css';
import { UnderlineSheet } from './UnderlineSheet';

/** The text that a test is about. */
export function TextBlock({ test, text }: { test: SubjectTest; text: SubjectText }) {
  const editing = useEditing();
  const applyChange = useApplyChange();
  const { navigator } = useRoute();
  // The test holds the text as one object, so the fields that were not typed are copied along: a
  // new titre is sent with the present texte and source. The last argument names the field, here
  // 'titre', since for the test all three are changes of texte.
  const type = (fields: Partial<SubjectText>) =>
    editing.type(test, { texte: { ...text, ...fields } }, Object.keys(fields).join());
  // Taken from the marks at each drawing, so there is no separate count to keep in step with the
  // body.
  const underlined = tokenizeUnderlines(text.texte).filter((token) => token.underlined).length;
  return (
    <section className={css.block}>
      <h3 className="title">Texte</h3>
      <TextField label="Titre du texte" capitals="sentences" value={text.titre} onChange={(titre) => type({ titre })} />
      <TextField
        labelAbove
        label="Texte (les mots soulignés sont entre __ et __)"
        lines={10}
        longest={textLengths.page}
        capitals="sentences"
        value={text.texte}
        onChange={(texte) => type({ texte })}
      />
      <TextField
        label="Source (facultatif)"
        capitals="sentences"
        value={text.source}
        onChange={(source) => type({ source })}
      />
      <div className={css.actions}>
        <p className="body-text">{counted(underlined, 'mot souligné')}</p>
        <TextButton
          icon={Underline}
          label="Souligner des mots"
          onTap={() => navigator.show(<UnderlineSheet initial={text.texte} onChange={(texte) => type({ texte })} />)}
        />
        <TextButton
          icon={Trash2}
          label="Retirer le texte"
          onTap={() => applyChange('Texte retiré.', (change) => change.restructure(test, () => ({ texte: null })))}
        />
      </div>
    </section>
  );
}
