/*
 * Opens each kind of dialog from a button and prints what it resolves to as JSON. Dialog contents
 * are React elements built during render and handed to navigator.show, whereas the text question
 * and the choice between texts go through helper functions that take the navigator. The actions
 * sheet is the exception: its result is not stored.
 */
import { Building, PencilLine, School, Trash2 } from 'lucide';
import { useState } from 'react';
import { TextField } from '../../src/ui/fields/TextField';
import { useRoute } from '../../src/ui/navigator';
import { TextButton } from '../../src/ui/TextButton';
import { ChoiceSheet } from '../../src/ui/dialogs/ChoiceSheet';
import { FormDialogFrame } from '../../src/ui/dialogs/FormDialogFrame';
import { LongChoiceSheet } from '../../src/ui/dialogs/LongChoiceSheet';
import { chooseTexts } from '../../src/ui/dialogs/TextChoiceDialog';
import { askText } from '../../src/ui/dialogs/TextInputDialog';
import { Sheet } from '../../src/ui/Sheet';
import { SheetAction } from '../../src/ui/SheetAction';

/**
 * The values are what the sheet's current prop refers to: "a" designates the first school.
 */
const schools = [
  { value: 'a', label: 'EPP Les Rôniers 1', description: '2026-2027' },
  { value: 'b', label: 'Groupe scolaire du Plateau', description: '2026-2027' },
];

/**
 * Two versions of the same entry, passed as a one-item array since chooseTexts takes a list. The
 * line break in here makes that version two lines long against one for there.
 */
const disputed = {
  key: 'maths',
  label: 'Mardi · Mathématiques',
  here: 'Calcul : Le boulier\nRemédiation',
  there: 'Calcul : La monnaie',
};

export default function Examples() {
  const { navigator } = useRoute();
  // Typed unknown because the dialogs resolve to different shapes. While it is undefined,
  // JSON.stringify also returns undefined and the output stays empty; a text answer appears in
  // quotes.
  const [answer, setAnswer] = useState<unknown>();
  // Settings for the text question: three lines and a maximum of 500, with wording specific to a
  // refusal.
  const comment = {
    title: 'Motif du refus',
    label: 'Motif (obligatoire)',
    confirm: 'Envoyer',
    lines: 3,
    maxLength: 500,
  };
  const choice = (
    <ChoiceSheet
      icon={Building}
      title="Établissement actif"
      subtitle="Son nom figure sur vos documents."
      options={schools}
      current="a"
      note="Vous pouvez ajouter une école dans « Mes classes »."
    />
  );
  // Index 0 becomes value "1" and label "Semaine 1", and index 31 gives "32". Values are strings,
  // so the current week must be passed as "12", not as a number.
  const weeks = Array.from({ length: 32 }, (_, week) => ({ value: `${week + 1}`, label: `Semaine ${week + 1}` }));
  // current and opensAt are separate props; both name week 12 here, which is far enough down the
  // list to need scrolling on a small screen.
  const longChoice = <LongChoiceSheet title="Semaine de classe" options={weeks} current="12" opensAt="12" />;
  // Unlike the choice sheets, this one is made of separate actions with their own onTap handlers,
  // empty here.
  const actions = (
    <Sheet title="KONÉ Awa">
      <SheetAction icon={PencilLine} label="Modifier" onTap={() => {}} />
      <SheetAction danger icon={Trash2} label="Supprimer" detail="Restaurable depuis la Corbeille" onTap={() => {}} />
    </Sheet>
  );
  return (
    <>
      <TextButton look="outlined" label="Un texte" onTap={async () => setAnswer(await askText(navigator, comment))} />
      <TextButton look="outlined" label="Un choix" onTap={async () => setAnswer(await navigator.show(choice))} />
      <TextButton
        look="outlined"
        label="Un choix dans une longue liste"
        onTap={async () => setAnswer(await navigator.show(longChoice))}
      />
      <TextButton
        look="outlined"
        label="Un choix entre deux textes"
        onTap={async () => setAnswer(await chooseTexts(navigator, [disputed]))}
      />
      <TextButton look="outlined" label="Des actions" onTap={() => navigator.show(actions)} />
      <TextButton look="outlined" label="Un ajout" onTap={async () => setAnswer(await navigator.show(<AddSchool />))} />
      <output>{JSON.stringify(answer)}</output>
    </>
  );
}

/**
 * Form content for the "Un ajout" button. It owns the typed name, so each newly mounted dialog
 * starts with an empty field.
 */
function AddSchool() {
  // Kept as typed and trimmed only when used. Two spaces trim to nothing, so unavailable is the
  // message; " EPP " makes unavailable false and the answer "EPP".
  const [name, setName] = useState('');
  return (
    <FormDialogFrame
      icon={School}
      title="Ajouter une école"
      subtitle="Renseignez votre établissement."
      unavailable={name.trim() === '' && "Indiquez le nom de l'école."}
      answer={name.trim()}
    >
      <TextField
        required
        label="Nom de l'école"
        icon={School}
        value={name}
        onChange={setName}
        hint="Ex. EPP Les Rôniers 1"
      />
    </FormDialogFrame>
  );
}
