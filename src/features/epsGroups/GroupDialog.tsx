/*
 * Asks for a name and a colour in one dialog that serves groups and teams alike, and words the
 * question before a deletion. The dialog edits its own copy of the two values and saves nothing
 * itself: it closes with the answer, and the caller applies it. Closing it otherwise leaves the
 * caller with undefined.
 */
import { Check } from 'lucide';
import { useState } from 'react';
import { ChoiceGroup } from '../../ui/choices/ChoiceGroup';
import { confirm } from '../../ui/ConfirmDialog';
import { Dialog } from '../../ui/Dialog';
import { DialogButtons } from '../../ui/DialogButtons';
import { TextField } from '../../ui/fields/TextField';
import { cssColour, luminance } from '../../ui/icons/ColourDot';
import { useRoute, type Navigator } from '../../ui/navigator';
import css from './GroupDialog.module.css';
import { epsGroupPalette, type EpsTeam } from './epsGroup';
import { AppIcon } from '../../ui/icons/AppIcon';

type NameAndColour = Pick<EpsTeam, 'name' | 'colour'>;
interface GroupQuestion {
  title: string;
  /** Of the field for the name. */
  label: string;
  initial: NameAndColour;
}

/** Asks for the name and the colour of a group or a team. */
export const showEpsGroupDialog = (navigator: Navigator, question: GroupQuestion): Promise<NameAndColour | undefined> =>
  navigator.show<NameAndColour>(<GroupDialog {...question} />);

/**
 * Typed for a team but reads only the name, so a group can be passed as well. What else is lost
 * differs between the two, hence the text from the caller.
 */
export const confirmDeletion = (navigator: Navigator, { name }: EpsTeam, text: string): Promise<boolean> =>
  confirm(navigator, { title: `Supprimer « ${name} » ?`, text, yes: 'Supprimer', danger: true });

/**
 * The colour itself is the value of the choice, so an initial colour outside the palette would
 * leave no label to show under the swatches.
 */
const colours = epsGroupPalette.map(({ colour, name }) => ({ value: colour, label: name }));

function GroupDialog({ title, label, initial }: GroupQuestion) {
  const { close } = useRoute();
  const [name, setName] = useState(initial.name);
  const [colour, setColour] = useState(initial.colour);
  // False once there is a name, otherwise the reason shown. The same value blocks the button and
  // takes `onSubmit` off the field, so a name of spaces only can't get through by the keyboard
  // either.
  const missing = !name.trim() && 'Indiquez un nom.';
  // Trimmed here and not while typing, where it would swallow the space between two words.
  const answer = () => close({ name: name.trim(), colour });
  return (
    <Dialog title={title} actions={<DialogButtons label="Enregistrer" unavailable={missing} onTap={answer} />}>
      <TextField
        label={label}
        value={name}
        onChange={setName}
        capitals="sentences"
        takesFocus
        required
        onSubmit={missing ? undefined : answer}
      />
      <p className={css.label}>Couleur</p>
      <ChoiceGroup
        label="Couleur"
        options={colours}
        value={colour}
        onChange={setColour}
        className={css.palette}
        optionClassName={css.option}
      >
        {(option, selected) => (
          <span
            className={css.swatch}
            data-pale={luminance(option.value) > 0.8 || undefined}
            style={{ background: cssColour(option.value), color: luminance(option.value) > 0.5 ? '#000' : '#fff' }}
            title={option.label}
          >
            <span className="spoken">{option.label}</span>
            {selected && <AppIcon icon={Check} size={22} />}
          </span>
        )}
      </ChoiceGroup>
      <p className="body-text">{colours.find(({ value }) => value === colour)?.label}</p>
    </Dialog>
  );
}
