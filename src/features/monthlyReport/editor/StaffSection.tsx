/*
 * Lists the staff of the school and lets a person be added, changed or removed, with a free text
 * below for the movements of the month. Adding and changing both wait for the line sheet, and the
 * content may move on during that wait. Edits are therefore functions applied to the lines as they
 * stand when the answer comes.
 */
import { IdCard, UserPlus } from 'lucide';
import { valueAt } from '../../../core/valueAt';
import { counted } from '../../../core/numbers';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { useRemoval } from '../../../ui/lists/useRemoval';
import { textFrom, type StaffLine } from '../content/reportContent';
import { askLine } from './LineSheet';
import { ReportTextField, useReport, useReportForm } from './ReportForm';
import { ListedLine, ReportSection } from './ReportSection';

/**
 * The name comes first because the sheet requires the first field.
 */
const fields = [
  ['nom', 'Nom et prénoms'],
  ['matricule', 'Matricule'],
  ['corps', 'Corps (emploi)'],
  ['grade', 'Grade'],
  ['cours', 'Cours tenu'],
  ['fonction', 'Fonction'],
  ['contact', 'Contact'],
] as const;

export function StaffSection() {
  const { editing, disabled } = useReportForm();
  const { navigator } = useRoute();
  const lines = useReport(({ personnel }) => personnel.lignes);
  // Passes the current lines of the content to the edit, not those of the last drawing, and copies
  // only the staff part.
  const set = (edit: (lignes: readonly StaffLine[]) => readonly StaffLine[]) =>
    editing.change((content) => ({
      ...content,
      personnel: { ...content.personnel, lignes: edit(content.personnel.lignes) },
    }));
  const remove = useRemoval(set);
  const add = async () => {
    const line = await askLine<StaffLine>(navigator, { title: 'Ajouter une personne', fields, staff: true });
    if (line?.nom) set((known) => [...known, line]);
  };
  const change = async (initial: StaffLine) => {
    const line = await askLine<StaffLine>(navigator, { title: 'Modifier', fields, initial, staff: true });
    // Members of the person that the sheet does not ask for are kept from the initial line; those
    // it asks for win, even when they were emptied.
    if (line?.nom) set((known) => withChanged(known, initial, { ...initial, ...line }));
  };
  return (
    <ReportSection
      letter="b2"
      icon={IdCard}
      title="B2. Personnel enseignant"
      subtitle={counted(lines.length, 'personne')}
    >
      {lines.map((line, index) => (
        <ListedLine
          key={index}
          title={`${index + 1}. ${textFrom(line.nom)}`}
          subtitle={staffSubtitle(line)}
          onEdit={() => void change(line)}
          onRemove={() => remove(line, index)}
          testId={`rm_personnel_${index}`}
        />
      ))}
      {!disabled && (
        <TextButton icon={UserPlus} label="Ajouter une personne" onTap={add} testId="rm_personnel_ajouter" />
      )}
      <ReportTextField
        part="personnel"
        name="mouvements"
        lines={3}
        label="Modifications de personnel pendant le mois (arrivées, départs…)"
      />
    </ReportSection>
  );
}

/** A newer report may have come while the person was written: another one may stand in that place now. */
function withChanged(known: readonly StaffLine[], initial: StaffLine, line: StaffLine): readonly StaffLine[] {
  // Compared by content, since a newer report holds other objects for the same people. The members
  // must also be in the same order for two texts to be equal.
  const before = JSON.stringify(initial);
  const place = known.findIndex((one) => JSON.stringify(one) === before);
  // Of several identical lines the first is replaced. If the person is no longer found as they
  // were, the changed line goes to the end, so that nobody else is overwritten: with three other
  // people it becomes the fourth.
  return place < 0 ? [...known, line] : known.with(place, line);
}

function staffSubtitle({ sexe, statut, matricule, corps, grade, cours, fonction }: StaffLine): string {
  // 'titulaire' is left out on purpose of the lookup: it falls through to the matricule. With
  // '123' that reads 'mle 123', while a 'benevole' reads 'bénévole' even with a matricule.
  const known = { benevole: 'bénévole', autre: 'autre personnel' } satisfies Readonly<Record<string, string>>;
  const situation = valueAt(known, statut ?? '') ?? (matricule ? `mle ${matricule}` : 'matricule à renseigner');
  // Empty members are dropped before joining, so no separator stands alone: 'F', 'benevole' and
  // the class 'CP1' give 'F · bénévole · CP1'.
  return [sexe, situation, corps, grade, cours, fonction].filter(Boolean).join(' · ');
}
