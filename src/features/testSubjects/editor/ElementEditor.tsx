/*
 * Shows the fields for one element of a question and a button that removes it. The kind in `t`
 * decides on the fields: a stepper for lines and frames, two columns for linking, one text for the
 * other kinds in `elementKinds`, and a picture for the rest. What is typed goes through
 * `editing.type`, while removal goes through `applyChange` with a message.
 */
import { AlignLeft, Calculator, Image, Link2, List, ListChecks, Rows3, Table2, Trash2 } from 'lucide';
import { memo } from 'react';
import { textLengths } from '../../../core/textLengths';
import { TextField } from '../../../ui/fields/TextField';
import { IconButton } from '../../../ui/IconButton';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { SquaredPaper } from '../../../ui/SquaredPaper';
import { elementKinds, type SubjectElement } from '../document/subjectTree';
import { useApplyChange, useEditing } from './editing';
import { LinesStepper } from './LinesStepper';
import css from './SubjectEditor.module.css';

/**
 * The keys must match the values of `elementKinds`: the menu for adding an element looks its icons
 * up here by kind.
 */
export const kindIcons = {
  texte: AlignLeft,
  liste: List,
  cases: ListChecks,
  operations: Calculator,
  tableau: Table2,
  relier: Link2,
  lignes: Rows3,
} as const;

/** One thing that the pupil sees under an instruction. */
export const ElementEditor = memo(({ element }: { element: SubjectElement }) => {
  const applyChange = useApplyChange();
  return (
    <div className={css.element}>
      <div className={css.elementFields}>
        <ElementFields element={element} />
      </div>
      <IconButton
        icon={Trash2}
        size={20}
        label="Retirer cet élément"
        onTap={() => applyChange('Élément retiré.', (change) => change.remove(element))}
      />
    </div>
  );
});

function ElementFields({ element }: { element: SubjectElement }) {
  const editing = useEditing();
  const { t, text, right, f, n } = element;
  // Called as a function, not used as a component: a component defined in here would be a new type
  // at each render, and React would mount the field afresh while someone types.
  const field = (label: string, key: 'text' | 'right', lines: number, guidance?: string) => (
    <TextField
      label={label}
      lines={lines}
      longest={textLengths.page}
      capitals="sentences"
      value={key === 'text' ? text : right}
      onChange={(typed) => editing.type(element, { [key]: typed })}
      guidance={guidance}
    />
  );
  if (t === 'lignes' || t === 'cadre')
    return (
      <LinesStepper
        label={t === 'cadre' ? 'Cadre pour dessiner, en lignes' : undefined}
        value={n}
        onChange={(lines) => editing.type(element, { n: lines })}
      />
    );
  // Must come before the lookup below: `relier` is in `elementKinds` too and would otherwise get a
  // single field, without its right column.
  if (t === 'relier')
    return (
      <>
        {field('Colonne de gauche (une par ligne)', 'text', 4)}
        {field('Colonne de droite (une par ligne)', 'right', 4)}
      </>
    );
  const kind = elementKinds.find(({ value }) => value === t);
  if (kind) return field(kind.label, 'text', t === 'texte' ? 2 : 4, t === 'operations' ? operationsHelp : undefined);
  // Only the file name is shown: "a/b/c.svg" gives "c.svg". Without a slash `lastIndexOf` gives
  // -1, so the slice starts at 0 and keeps the whole name.
  return (
    <>
      <p className={`emphasis ${css.figure}`}>
        <AppIcon icon={Image} size={20} />
        Figure de la banque : {f.slice(f.lastIndexOf('/') + 1)}
      </p>
      <SquaredPaper figure={f} />
    </>
  );
}

const operationsHelp = 'Exemple : 4528 + 739 ; 5943 ÷ 27 (à 1/100 près). Elles seront posées en colonnes.';
