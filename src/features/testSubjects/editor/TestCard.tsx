/*
 * Shows one test of the subject as a card that folds, with its title, part count and points in the
 * header. Opening it mounts the content, where the title is typed, the text and the parts are
 * drawn by their own components, and parts or a text can be added. Typing goes to editing.type,
 * while adding and removing go through applyChange, so that they come with a message to take them
 * back.
 */
import { ArrowDownUp, ChevronDown, FilePlus2, Plus, Trash2 } from 'lucide';
import { memo, useId, useState } from 'react';
import { counted } from '../../../core/numbers';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { confirm } from '../../../ui/ConfirmDialog';
import { TextField } from '../../../ui/fields/TextField';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { formatSubjectPoints, partPointsMismatch, testTotal } from '../document/points';
import { newPart, type SubjectTest } from '../document/subjectTree';
import { useApplyChange, useEditing } from './editing';
import { OrderSheet } from './OrderSheet';
import { PartCard } from './PartCard';
import css from './SubjectEditor.module.css';
import { TextBlock } from './TextBlock';

/** One test of the subject; only what is open is drawn. */
export const TestCard = memo(({ test, startsOpen }: { test: SubjectTest; startsOpen: boolean }) => {
  const { level } = useEditing();
  // startsOpen counts at the first drawing alone. Afterwards taps decide, so a card that is moved
  // from first to second place stays as it was.
  const [open, setOpen] = useState(startsOpen);
  // Names the outer div, which is there even while the card is closed, so that aria-controls has
  // an element to point to.
  const content = useId();
  const { parts, titre } = test;
  // One part whose points do not match is enough, and the header tells it while the card is closed
  // too.
  const wrong = parts.some(partPointsMismatch) ? ' · points à revoir' : '';
  return (
    <SurfaceCard padding={0}>
      <h2>
        <button
          type="button"
          className={css.testHeader}
          aria-expanded={open}
          aria-controls={content}
          onClick={() => setOpen(!open)}
        >
          <span className={css.texts}>
            <span className="title">{`${titre} ${level}`.trim()}</span>
            <span className="body-text">
              {counted(parts.length, 'partie')} · noté sur {formatSubjectPoints(testTotal(test))}
              {wrong}
            </span>
          </span>
          <span className={css.arrow}>
            <AppIcon icon={ChevronDown} size={22} />
          </span>
        </button>
      </h2>
      <div id={content} hidden={!open}>
        {open && <TestContent test={test} />}
      </div>
    </SurfaceCard>
  );
});

/**
 * Mounted while the card is open and dropped when it closes. Nothing typed is lost by that, as the
 * texts live in the editing object.
 */
function TestContent({ test }: { test: SubjectTest }) {
  const editing = useEditing();
  const applyChange = useApplyChange();
  const { navigator } = useRoute();
  // A text can be added where there is none yet and page is null; with any other page the button
  // is left out.
  const { parts, texte, page_eleve: page, titre } = test;
  // Asks first and can be undone after: the test goes with all its parts, and nothing happens
  // unless the teacher confirms.
  const remove = async () => {
    const question = { title: "Retirer l'épreuve ?", text: `« ${titre} » ne sera pas imprimée.`, yes: 'Retirer' };
    if (await confirm(navigator, { ...question, danger: true }))
      applyChange('Épreuve retirée.', (change) => change.remove(test));
  };
  // Appends to the parts that restructure hands in, not to those of this drawing, so two parts
  // become three even if the list was changed since. The new part takes its ids from the same
  // editing object.
  const addPart = () =>
    applyChange('Partie ajoutée.', ({ newId, restructure }) =>
      restructure(test, (before) => ({ parts: [...before.parts, newPart(newId)] })),
    );
  // Empty strings and not null: the presence of the object is what draws TextBlock and hides this
  // button, and « Retirer le texte » sets it back to null.
  const addText = () =>
    applyChange('Texte ajouté.', ({ restructure }) =>
      restructure(test, () => ({ texte: { titre: '', texte: '', source: '' } })),
    );
  return (
    <div className={css.testContent}>
      <TextField
        label="Titre de l'épreuve"
        capitals="sentences"
        value={titre}
        onChange={(typed) => editing.type(test, { titre: typed })}
      />
      {page === 'lignes' && (
        <p className="body-text">
          Le texte de la dictée s'écrit dans le corrigé : l'élève reçoit une page à lignes pointillées.
        </p>
      )}
      {texte && <TextBlock test={test} text={texte} />}
      {parts.map((part) => (
        <PartCard key={part.id} part={part} alone={parts.length === 1} />
      ))}
      <div className={css.actions}>
        <TextButton look="outlined" icon={Plus} label="Ajouter une partie" onTap={addPart} />
        {parts.length > 1 && (
          <TextButton
            look="outlined"
            icon={ArrowDownUp}
            label="Ordre des parties"
            onTap={() => navigator.show(<OrderSheet editing={editing} testId={test.id} />)}
          />
        )}
        {!texte && page === null && (
          <TextButton look="outlined" icon={FilePlus2} label="Ajouter un texte" onTap={addText} />
        )}
        <TextButton icon={Trash2} label="Retirer l'épreuve" onTap={remove} />
      </div>
    </div>
  );
}
