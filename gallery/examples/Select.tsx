/*
 * Shows the select in three situations: nothing chosen yet, outlined with a fixed value, and
 * without options but with a guidance text.
 */
import { School } from 'lucide';
import { useState } from 'react';
import { Select } from '../../src/ui/fields/Select';

/**
 * Values are numbers, matching the state's type. The last school has no description.
 */
const schools = [
  { value: 1, label: 'EPP Les Rôniers 1', description: '2026-2027' },
  { value: 2, label: 'Groupe scolaire du Plateau, écoles A et B', description: '2026-2027' },
  { value: 3, label: 'EPP Treichville' },
];

export default function Examples() {
  // Undefined means no school is chosen. The outlined select also writes here but keeps value 2,
  // so choosing in it changes the first one.
  const [school, setSchool] = useState<number>();
  return (
    <>
      <Select
        label="École"
        icon={School}
        hint="Choisir l'école"
        options={schools}
        value={school}
        onChange={setSchool}
        testId="choix"
      />
      <Select name="École" outlined options={schools} value={2} onChange={setSchool} />
      <Select
        label="Groupe"
        options={[]}
        value={undefined}
        onChange={setSchool}
        guidance="Aucun groupe pour l'instant."
      />
    </>
  );
}
