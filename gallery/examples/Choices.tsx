/*
 * Demonstrates the choice controls with live values. Several controls deliberately read and write
 * the same state, so a tap on one moves its siblings and their selected looks can be compared. The
 * option lists are built once at module level, and some controls take a slice or an extended copy
 * of them.
 */
import { BookOpen, Folder, Users } from 'lucide';
import { useState } from 'react';
import { CheckRow } from '../../src/ui/choices/CheckRow';
import { ChoiceChips } from '../../src/ui/choices/ChoiceChips';
import { ChoiceTiles } from '../../src/ui/choices/ChoiceTiles';
import { RadioRows } from '../../src/ui/choices/RadioRows';
import { SectionTabs } from '../../src/ui/choices/SectionTabs';
import { SegmentedChoice } from '../../src/ui/choices/SegmentedChoice';
import { Stepper } from '../../src/ui/choices/Stepper';
import { SwitchRow } from '../../src/ui/choices/SwitchRow';
import { Tabs } from '../../src/ui/choices/Tabs';
import { ThemedChip } from '../../src/ui/choices/ThemedChip';

/**
 * Value and label are the same string, so the state holds exactly what is displayed.
 */
const levels = ['CP1', 'CP2', 'CE1', 'CE2', 'CM1', 'CM2'].map((value) => ({ value, label: value }));
const sections = ['Programme', 'Préparer', 'Organiser', 'Suivi', 'Mes fiches'].map((value) => ({
  value,
  label: value,
  icon: BookOpen,
}));
/**
 * Keeps the first two sections, "Programme" and "Préparer", and copies them with a description,
 * leaving the original objects unchanged.
 */
const described = sections.slice(0, 2).map((section) => ({ ...section, description: 'complémentaire' }));
const sides = [
  { value: 'eleves', label: 'Élèves', icon: Users },
  { value: 'outils', label: 'Outils', icon: BookOpen },
  { value: 'documents', label: 'Documents', icon: Folder },
];

export default function Examples() {
  // Shared by four controls. The segmented one gets levels.slice(1, 4), which is CP2, CE1 and CE2,
  // so the starting CE1 is among its options; picking CM2 in the chips gives it a value it does
  // not list.
  const [level, setLevel] = useState('CE1');
  // Used by the stepper alone, which is given 20 as its most.
  const [count, setCount] = useState(5);
  // Drives five controls. The chip, the first check row and the first switch show it directly; the
  // second check row and second switch show its opposite and invert what they report, so ticking
  // "Lieu de naissance" sets it to false and clears the first row.
  const [on, setOn] = useState(true);
  // Shared by the section tabs and the two described tiles. Choosing "Suivi" in the tabs leaves
  // the tiles with a value outside their options.
  const [section, setSection] = useState('Préparer');
  // Shared by the tabs and the radio rows, which use the same three options; the radio rows add a
  // description to a copy of each.
  const [side, setSide] = useState('eleves');
  return (
    <>
      <SegmentedChoice label="Période" options={levels.slice(1, 4)} value={level} onChange={setLevel} />
      <SegmentedChoice
        label="Vue"
        options={[
          { value: 'a', label: 'Composition de passage' },
          { value: 'b', label: 'Mois' },
        ]}
        value="a"
        onChange={() => {}}
      />
      <Tabs label="Parties de la classe" options={sides} value={side} onChange={setSide} />
      <SectionTabs label="Rubriques" options={sections} value={section} onChange={setSection} />
      <ChoiceChips label="Niveau" options={levels} value={level} onChange={setLevel} />
      <ChoiceChips compact label="Niveau" options={levels} value={level} onChange={setLevel} />
      <ThemedChip label="Jeux" selected={on} onSelect={() => setOn(!on)} />
      <ChoiceTiles label="Niveau" columns={3} options={levels} value={level} onChange={setLevel} />
      <ChoiceTiles label="Rubrique" narrowest={110} options={described} value={section} onChange={setSection} />
      <Stepper label="Exercices" most={20} value={count} onChange={setCount} />
      <CheckRow label="Joindre le registre" subtitle="Taux de présence de la semaine" checked={on} onChange={setOn} />
      <CheckRow label="Lieu de naissance" checked={!on} onChange={(checked) => setOn(!checked)} />
      <SwitchRow label="Mêmes matières que les compositions" checked={on} onChange={setOn} />
      <SwitchRow
        label="Séparateur"
        subtitle="Pour une pause ou une récréation"
        checked={!on}
        onChange={(checked) => setOn(!checked)}
      />
      <RadioRows
        label="Activité"
        options={sides.map((option) => ({ ...option, description: 'Bientôt disponible' }))}
        value={side}
        onChange={setSide}
      />
    </>
  );
}
