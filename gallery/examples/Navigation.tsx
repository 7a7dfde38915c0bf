/*
 * Opens a page, a question, two sheets and a side menu through the navigator, and prints what each
 * one returns. Those promises go through a single helper that turns the result into text. The
 * timed message and the menu button bypass it and set the answer directly from their callbacks.
 */
import { Pencil, Trash } from 'lucide';
import { useState } from 'react';
import { AnswerButton } from '../../src/ui/AnswerButton';
import { confirm } from '../../src/ui/ConfirmDialog';
import { DraggableSheet } from '../../src/ui/DraggableSheet';
import { MenuButton } from '../../src/ui/MenuButton';
import { destination, useRoute } from '../../src/ui/navigator';
import { Sheet } from '../../src/ui/Sheet';
import { SideMenu } from '../../src/ui/SideMenu';
import { TextButton } from '../../src/ui/TextButton';
import { Row } from '../Row';

/**
 * The type arguments say that the page takes a title and answers with a string. The import sits in
 * a function, so the module is not loaded until that function is called.
 */
const page = destination<{ title: string }, string>(() => import('../pages/FormPage'));

export default function Navigation() {
  const { navigator, showTimedMessage } = useRoute();
  const [answer, setAnswer] = useState('');
  // Takes the promise already started by the tap. A dialog that resolves to undefined shows as
  // "undefined"; if the promise rejects, the previous answer stays.
  const tell = async (work: Promise<unknown>) => setAnswer(String(await work));
  return (
    <>
      <Row>
        <TextButton look="outlined" label="Page" onTap={() => tell(navigator.open(page, { title: 'Fiche 1' }))} />
        <TextButton look="outlined" label="Question" onTap={() => tell(confirm(navigator, question))} />
        <TextButton
          look="outlined"
          label="Feuille"
          onTap={() => tell(navigator.show(<Sheet title="Choisir une évaluation">{evaluations}</Sheet>))}
        />
        <TextButton
          look="outlined"
          label="Feuille à tirer"
          onTap={() =>
            tell(
              navigator.show(
                <DraggableSheet title="Choisir une évaluation" restsAt={[0.5, 0.95]}>
                  {evaluations}
                </DraggableSheet>,
              ),
            )
          }
        />
        <TextButton look="outlined" label="Menu latéral" onTap={() => tell(navigator.show(<ExampleMenu />))} />
        <TextButton
          look="outlined"
          label="Message"
          onTap={() =>
            showTimedMessage('Élève retiré de la classe.', { label: 'Annuler', run: () => setAnswer('remis') })
          }
        />
        <MenuButton items={options} onChoose={setAnswer} />
      </Row>
      <output className="body-text">Réponse : {answer}</output>
    </>
  );
}

/**
 * These constants stand below the component that uses them. That works because they are read
 * during render or on a tap, after the whole module has been evaluated; reading them at module
 * level above this point would throw.
 */
const question = {
  title: 'Supprimer la classe ?',
  text: 'La classe « CM1 A » et ses 62 élèves iront dans la corbeille.',
  yes: 'Supprimer',
  danger: true,
};
/**
 * The chosen value itself is stored as the answer, so "Modifier" prints "modifier". The second
 * option is disabled and has no icon.
 */
const options = [
  { value: 'modifier', label: 'Modifier', icon: Pencil },
  { value: 'exporter', label: 'Exporter', disabled: true },
  { value: 'supprimer', label: 'Supprimer', icon: Trash, danger: true },
];

/**
 * Each label serves as key, visible text and answer, so labels must be unique. Both sheets show
 * this same array.
 */
const evaluations = ['1re composition', '2e composition', '3e composition', 'Examen blanc'].map((label) => (
  <AnswerButton key={label} label={label} answer={label} />
));

/**
 * A component, unlike the array above, so it is passed to show as an element. Its label and answer
 * differ in case, which tells them apart in the output.
 */
const ExampleMenu = () => (
  <SideMenu label="Menu principal">
    <AnswerButton label="Réglages" answer="réglages" />
  </SideMenu>
);
