/*
 * Shows the classes of the report and lets the director add, remove and mark them. The list is
 * read from the shared report through `useReport`, and each edit goes back through
 * `editing.change`, which redraws the section. A new class is first asked for in a sheet and then
 * merged by `withClass`.
 */
import { Plus, Presentation } from 'lucide';
import { ThemedChip } from '../../../ui/choices/ThemedChip';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { useRemoval } from '../../../ui/lists/useRemoval';
import { withClass } from '../content/proposals';
import { textFrom, type ClassLine } from '../content/reportContent';
import css from './editor.module.css';
import { askLine } from './LineSheet';
import { useReport, useReportForm } from './ReportForm';
import { ListedLine, ReportSection } from './ReportSection';

/**
 * Keys of a class line with their labels, in the order the sheet asks for them.
 */
const fields = [
  ['nom', 'Nom de la classe'],
  ['niveau', 'Niveau'],
  ['effectif', 'Effectif'],
] as const;
/**
 * Each chip flips its own key: missing or false becomes true, true becomes false. The profiles are
 * independent, so a class can have several.
 */
const profiles = [
  ['jumelee', 'J'],
  ['double_vacation', 'DV'],
  ['double_flux', 'DF'],
] as const;

export function ClassesSection() {
  const { editing, disabled } = useReportForm();
  const { navigator } = useRoute();
  const classes = useReport((content) => content.classes);
  // The edit receives the classes as they are when it is applied, not those of the last drawing.
  // That matters for `add`, which waits for an answer before it edits.
  const set = (edit: (classes: readonly ClassLine[]) => readonly ClassLine[]) =>
    editing.change((content) => ({ ...content, classes: edit(content.classes) }));
  const remove = useRemoval(set);
  const add = async () => {
    const line = await askLine<ClassLine>(navigator, { title: 'Ajouter une classe', fields });
    // Closing the sheet or leaving the name empty adds nothing. Otherwise the level is put in
    // capitals, "cm1" becoming "CM1", and a missing one is stored as an empty text.
    if (!line?.nom) return;
    set((known) => withClass(known, { ...line, niveau: line.niveau?.toUpperCase() ?? '' }));
  };
  // Rows are known by their position, which removal and chips use as well. A class size of 0 is
  // shown as 0; just a missing one reads "À renseigner".
  return (
    <ReportSection
      letter="b3"
      icon={Presentation}
      title="B3. Profil des classes"
      subtitle="Jumelée (J), double vacation (DV), double flux (DF)"
    >
      {classes.map((line, index) => (
        <ListedLine
          key={index}
          title={`${textFrom(line.nom)} · ${textFrom(line.niveau)} · effectif ${line.effectif ?? 'À renseigner'}`}
          onRemove={() => remove(line, index)}
        >
          <div className={css.chips}>
            {profiles.map(([key, label]) => (
              <ThemedChip
                key={key}
                {...{ compact: true, label, disabled }}
                selected={line[key] === true}
                onSelect={() => set((known) => known.with(index, { ...line, [key]: line[key] !== true }))}
                testId={`rm_classe_${index}_${key}`}
              />
            ))}
          </div>
        </ListedLine>
      ))}
      {!disabled && <TextButton icon={Plus} label="Ajouter une classe" onTap={add} />}
    </ReportSection>
  );
}
