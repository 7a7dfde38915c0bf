/*
 * Shows search fields in three forms, with a filter button between them. The text is live, but the
 * result counts are fixed functions, so typing does not search anything.
 */
import { SlidersHorizontal } from 'lucide';
import { useState } from 'react';
import { IconButton } from '../../src/ui/IconButton';
import { FilterButton } from '../../src/ui/fields/FilterButton';
import { SearchField } from '../../src/ui/fields/SearchField';

export default function Examples() {
  // Starts filled in, so the first field shows its state with text and 3 results.
  const [text, setText] = useState('Koné');
  // Shared by the wide and compact fields, so typing in one fills the other.
  const [other, setOther] = useState('');
  const filter = <IconButton icon={SlidersHorizontal} label="Filtrer" onTap={() => {}} />;
  return (
    <>
      <SearchField value={text} onChange={setText} hint="Rechercher un élève…" found={() => 3} />
      <SearchField
        value={other}
        onChange={setOther}
        hint="Rechercher un outil, un élève, une leçon…"
        found={() => 0}
        trailing={filter}
      />
      <FilterButton label="Filtrer par discipline" active onTap={() => {}} />
      <SearchField compact value={other} onChange={setOther} hint="Rechercher une fiche…" found={() => 0} />
    </>
  );
}
