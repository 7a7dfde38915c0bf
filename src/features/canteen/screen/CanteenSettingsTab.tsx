/*
 * The report's header, its rations and prices, the cycle of dishes and the example month are
 * edited here. Each field shows a value from the report and sends its change to the book as a
 * function of the report known at that moment. The new report then comes back through the props.
 * Which months a parameter applies to is settled by parametersOf when reading and withParameters
 * when writing, so the two must stay in step.
 */
import { FolderOpen, Trash2 } from 'lucide';
import { useApp } from '../../../app';
import { frenchMonthName } from '../../../core/days';
import { capitalizeFirst } from '../../../core/names';
import { teacherProfile } from '../../../data/teacherProfile';
import { BigButton } from '../../../ui/BigButton';
import { useNotifier } from '../../../ui/navigator';
import { Select } from '../../../ui/fields/Select';
import { FormCaption } from '../../../ui/texts/FormCaption';
import { positionIn } from '../report/canteenMonth';
import {
  defaultHeader,
  fundingSources,
  hasEntries,
  headerWith,
  type CanteenParameters,
  type CanteenReportHeader,
} from '../report/canteenReport';
import { exampleCanteenReport, exampleMonth } from '../report/exampleReport';
import { parametersOf, withParameters, withoutExample } from '../report/months';
import type { CanteenTabProps } from './canteenBook';
import { KeptText } from '../../../ui/fields/KeptText';
import { NumberField } from '../../../ui/fields/NumberField';
import { Note, CanteenSection } from './CanteenSection';
import css from './CanteenSettingsTab.module.css';

/**
 * The first word of each pair is the header's key and also the end of the test id; "as const"
 * keeps it a literal, so that header[key] is checked by the compiler.
 */
const headerFields = [
  ['drena', 'DRENAET'],
  ['mrpc', 'MR/PC'],
  ['iepp', 'IEPP'],
  ['ecole', 'École'],
] as const;
/**
 * The third word is the end of the test id. The label does more than name the field: one that ends
 * in "(kg)" makes a point count as a decimal sign, so rewording it changes how numbers are read.
 */
const parameterFields = [
  ['prix', 'Prix du repas (FCFA)', 'prix'],
  ['taux', 'Taux de contribution (%)', 'taux'],
  ['riz', 'Ration riz (kg)', 'ration_riz'],
  ['huile', 'Ration huile (kg)', 'ration_huile'],
  ['poisson', 'Ration poisson (kg)', 'ration_poisson'],
  ['haricot', 'Ration haricot (kg)', 'ration_haricot'],
] as const;

/** « Réglages »: the head of the report, rations and prices, and the order of the dishes. */
export function CanteenSettingsTab({ book, report, month, result, onEnter }: CanteenTabProps) {
  const app = useApp();
  const { header, months } = report;
  // Used only for the hints in the empty fields. The profile's words are not written into the
  // report, so a later change of profile still shows through.
  const ofProfile = headerWith(defaultHeader, useNotifier(app.service(teacherProfile).currentTeacherProfile));
  const parameters = parametersOf(report, report.current);
  // Open months without entries are left out, as the note that uses this list only matters when
  // several months with figures share the settings.
  const open = Object.keys(months)
    .filter((key) => !months[key]!.clos && hasEntries(months[key]!))
    .toSorted();
  // Merges into the report known at the moment of the change rather than the one last drawn, so
  // two quick edits do not undo each other.
  const setHeader = (changes: Partial<CanteenReportHeader>) =>
    book.change((known) => ({ ...known, header: { ...known.header, ...changes } }));
  const setParameter = (changes: Partial<CanteenParameters>) => book.change((known) => withParameters(known, changes));
  // Overwrites whatever is stored for the example's month. That costs no typed figures only
  // because the button is offered when that month is absent or has no entries.
  const openExample = () => {
    const example = exampleCanteenReport().months[exampleMonth]!;
    book.change((known) => ({ ...known, months: { ...known.months, [exampleMonth]: example }, current: exampleMonth }));
    onEnter();
  };
  const removeExample = () => book.change((known) => withoutExample(known, app.platform.clock.today(), book.isDayOff));
  // The last section offers at most one button: removal when the month holds the example, opening
  // when it is absent or empty, and neither when it has figures of the user's own. A ration or
  // price left blank counts as 0. The two notes on parameters exclude each other, one speaking for
  // a closed month and the other for several open ones.
  return (
    <>
      <CanteenSection title="En-tête du rapport" subtitle="Repris de « Mon profil » tant que rien n'est écrit ici.">
        {headerFields.map(([key, label]) => (
          <KeptText
            maxLength={160}
            key={key}
            label={label}
            hint={ofProfile[key]}
            value={header[key]}
            onChange={(text) => setHeader({ [key]: text })}
            testId={`cantine_${key}`}
          />
        ))}
        <Select
          outlined
          label="Source de financement"
          options={fundingSources.map((source) => ({ value: source, label: source }))}
          value={header.source}
          onChange={(source) => setHeader({ source })}
          testId="cantine_source"
        />
      </CanteenSection>
      <CanteenSection title="Paramètres" subtitle="Rations en kg par rationnaire et par jour.">
        {month.clos && (
          <Note
            text={`${capitalizeFirst(frenchMonthName(report.current))} est clôturé : ces réglages et le cycle des plats ne valent que pour son rapport.`}
          />
        )}
        {!month.clos && open.length > 1 && (
          <Note
            text={`Valent pour tous les mois qui ne sont pas clôturés : ${open.map(frenchMonthName).join(', ')}.`}
          />
        )}
        <div className={css.pairs}>
          {parameterFields.map(([key, label, name]) => (
            <NumberField
              key={key}
              label={label}
              value={parameters[key]}
              empty={0}
              least={0}
              decimalPoint={label.endsWith('(kg)')}
              onChange={(value) => setParameter({ [key]: value })}
              testId={`cantine_${name}`}
            />
          ))}
        </div>
        <NumberField
          labelAbove
          label="Poids d'une boîte de poisson (kg)"
          value={parameters.boite}
          empty={0}
          least={0}
          decimalPoint
          onChange={(boite) => setParameter({ boite })}
          testId="cantine_boite"
        />
        <Note text="Contribution par repas = prix × taux ÷ 100." />
      </CanteenSection>
      <CanteenSection
        title="Cycle des plats"
        subtitle="Suite répétée sur les jours de cantine ouverts : haricot d'abord, puis poisson."
      >
        <div className={css.pairs}>
          {cycleFields.map(([key, label, testId]) => (
            <NumberField
              key={key}
              whole
              maxLength={2}
              label={label}
              value={parameters[key]}
              empty={0}
              onChange={(value) => setParameter({ [key]: value })}
              testId={testId}
            />
          ))}
        </div>
        <CyclePosition book={book} month={month} result={result} monthKey={report.current} />
        <Note text="Quand le stock de poisson ne suffit plus pour une journée, ce jour passe au haricot." />
      </CanteenSection>
      <CanteenSection title="Données">
        <Note text="Les saisies restent enregistrées sur cet appareil, mois par mois. Une mise à jour de l'application ne les efface pas." />
        {months[exampleMonth]?.exemple && (
          <BigButton secondary icon={Trash2} label="Retirer l'exemple" onTap={removeExample} />
        )}
        {(!months[exampleMonth] || !(hasEntries(months[exampleMonth]) || months[exampleMonth].exemple)) && (
          <BigButton
            secondary
            icon={FolderOpen}
            label="Ouvrir l'exemple de novembre 2026"
            onTap={openExample}
            testId="cantine_exemple"
          />
        )}
      </CanteenSection>
    </>
  );
}

/**
 * Each of these fields takes whole numbers of at most two digits, so the longest cycle that can be
 * typed is 99 + 99 = 198 days.
 */
const cycleFields = [
  ['cycH', 'Jours de haricot', 'cantine_cyc_h'],
  ['cycP', 'Jours de poisson', 'cantine_cyc_p'],
] as const;

interface CyclePositionProps extends Pick<CanteenTabProps, 'book' | 'month' | 'result'> {
  monthKey: string;
}

/**
 * Positions are stored from 0 and shown from 1, with the bean days first. For two bean days and
 * three fish days the choices run from value 0, "1 · haricot", through value 2, "3 · poisson", to
 * value 4, "5 · poisson".
 */
function CyclePosition({ book, month, result, monthKey }: CyclePositionProps) {
  const label = 'Position au premier jour de cantine de ce mois';
  const { cycleLength, beanDaysPerCycle } = result;
  // a damaged number would ask for millions of them
  const positions = Array.from({ length: Math.min(cycleLength, 198) }, (_, value) => ({
    value,
    label: `${value + 1} · ${value < beanDaysPerCycle ? 'haricot' : 'poisson'}`,
  }));
  // A cycle of length 0 has no positions, so a single dash with value 0 stands in the disabled
  // select. The stored start goes through positionIn because the cycle may have been shortened
  // since it was chosen. The key includes month and length, so the select is built anew when its
  // choices change.
  return (
    <div>
      <FormCaption text={label} />
      <Select
        key={`${monthKey}_${cycleLength}`}
        outlined
        name={label}
        disabled={cycleLength === 0 || month.exemple}
        options={cycleLength === 0 ? [{ value: 0, label: '—' }] : positions}
        value={positionIn(cycleLength, month.cycleStart)}
        onChange={(cycleStart) => book.changeMonth(() => ({ cycleStart }))}
        testId={`cantine_position_${monthKey}_${cycleLength}`}
      />
    </div>
  );
}
