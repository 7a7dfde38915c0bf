/*
 * Lists the needs of the school by category, each with its own button to add one. A new need is
 * written in the line sheet, and additions and removals both go through the same set function into
 * the report's content.
 */
import { PackageOpen, Plus } from 'lucide';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { useRemoval } from '../../../ui/lists/useRemoval';
import { reportFieldLabels } from '../content/fieldLabels';
import { isCount, needCategories, textFrom, type NeedCategory, type NeedLine } from '../content/reportContent';
import { askLine } from './LineSheet';
import { useReport, useReportForm } from './ReportForm';
import { ListedLine, ReportSection, SubHeading } from './ReportSection';

/**
 * The first field is the one the sheet requires, so the order matters.
 */
const fields = [
  ['nature', 'Nature du besoin'],
  ['quantite', 'Quantité (facultatif)'],
  ['observations', 'Observations'],
] as const;

export const NeedsSection = () => (
  <ReportSection letter="e" icon={PackageOpen} title="E. Besoins de l'école">
    {needCategories.map((category) => (
      <Needs key={category} category={category} />
    ))}
  </ReportSection>
);

function Needs({ category }: { category: NeedCategory }) {
  const { editing, disabled } = useReportForm();
  const { navigator } = useRoute();
  const needs = useReport(({ besoins }) => besoins[category]);
  const title = reportFieldLabels[category];
  // The edit receives the list as it is in the content when the change is made, not the one last
  // drawn. A need added after a long wait on the sheet therefore does not undo what changed
  // meanwhile.
  const set = (edit: (needs: readonly NeedLine[]) => readonly NeedLine[]) =>
    editing.change((content) => ({
      ...content,
      besoins: { ...content.besoins, [category]: edit(content.besoins[category]) },
    }));
  const remove = useRemoval(set);
  const add = async () => {
    const need = await askLine<NeedLine>(navigator, { title, fields });
    // A sheet that was left gives undefined, and nothing is added.
    if (need?.nature) set((known) => [...known, need]);
  };
  return (
    <>
      <SubHeading text={title} />
      {needs.map((need, index) => (
        <ListedLine
          key={index}
          title={textFrom(need.nature) + (isCount(need.quantite) ? ` (${need.quantite})` : '')}
          subtitle={textFrom(need.observations)}
          onRemove={() => remove(need, index)}
        />
      ))}
      {!disabled && (
        <TextButton icon={Plus} label="Ajouter un besoin" onTap={add} testId={`rm_besoin_ajouter_${category}`} />
      )}
    </>
  );
}
