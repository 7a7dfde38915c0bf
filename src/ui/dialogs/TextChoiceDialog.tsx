/*
 * Lets the user settle, place by place, which of two differing texts is kept. Each tapped row
 * records a side under the key of its place, and the confirming button answers with that whole
 * record once no place is left open. The texts themselves are not in the answer, so the caller
 * looks them up by key and side.
 */
import { useState } from 'react';
import { frenchSpaces } from '../texts/frenchSpaces';
import { RadioRows } from '../choices/RadioRows';
import { Dialog } from '../Dialog';
import { DialogButtons } from '../DialogButtons';
import type { Navigator } from '../navigator';
import css from './TextChoiceDialog.module.css';

/** Something that was written here and elsewhere, each otherwise. */
export interface DisputedText {
  /**
   * Has to be unique in the list: it identifies the section, its test id and its entry in the
   * answer, so two places with one key would share a choice.
   */
  readonly key: string;
  /** Where it stands. */
  readonly label: string;
  readonly here: string;
  readonly there: string;
}
export type TextChoice = 'here' | 'there';

/** The teacher chooses, with both texts before her, what holds; nothing where she goes back. */
export const chooseTexts = (navigator: Navigator, disputed: readonly DisputedText[]) =>
  navigator.show<Readonly<Record<string, TextChoice>>>(<TextChoiceDialog disputed={disputed} />);

function TextChoiceDialog({ disputed }: { disputed: readonly DisputedText[] }) {
  // Starts without any side chosen, so that neither text wins by default. A later tap on the same
  // place replaces its entry and leaves the others.
  const [chosen, setChosen] = useState<Readonly<Record<string, TextChoice>>>({});
  // With two places and one chosen this is false, and the button gives its reason instead of
  // answering. An empty list counts as whole.
  const isWhole = disputed.every(({ key }) => key in chosen);
  return (
    <Dialog
      title="Quel texte garder ?"
      text="Un autre téléphone a écrit autre chose au même endroit."
      actions={
        <DialogButtons
          label="Garder ce choix"
          answer={chosen}
          unavailable={!isWhole && 'Choisissez un texte à chaque endroit.'}
          testId="garder_textes"
        />
      }
    >
      {disputed.map(({ key, label, here, there }) => (
        <section key={key} className={css.place} data-testid={`choix_${key}`}>
          <h3 className={css.label}>{frenchSpaces(label)}</h3>
          <RadioRows<TextChoice>
            label={label}
            options={[
              { value: 'here', label: 'Sur ce téléphone', description: here || '(vide)' },
              { value: 'there', label: "Sur l'autre téléphone", description: there || '(vide)' },
            ]}
            value={chosen[key]}
            onChange={(choice) => setChosen((before) => ({ ...before, [key]: choice }))}
          />
        </section>
      ))}
    </Dialog>
  );
}
