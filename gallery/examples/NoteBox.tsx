/*
 * Shows a note box in its plain form and its warning form.
 */
import { NoteBox } from '../../src/ui/cards/NoteBox';

export default () => (
  <>
    <NoteBox text="Seuls les contenus du niveau de votre classe sont proposés." />
    <NoteBox warning text="Deux jours de classe n'ont pas encore d'appel." />
  </>
);
