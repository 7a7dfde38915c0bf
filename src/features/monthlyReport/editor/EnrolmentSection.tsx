/*
 * Edits the numbers of pupils per level and shows the totals that follow from them. `Enrolment`
 * reads the whole enrolment part and draws a row for each level; a row writes its counts back
 * through `editing.change`, and totals, warnings and the request for a justification are worked
 * out again from the new content. Nothing derived is stored by these components.
 */
import { PencilLine, UsersRound } from 'lucide';
import { memo, useRef } from 'react';
import { primaryLevels } from '../../../core/levels';
import { counted } from '../../../core/numbers';
import { SwitchRow } from '../../../ui/choices/SwitchRow';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { ErrorLine } from '../../../ui/texts/ErrorLine';
import {
  enrolmentLineNonRepeaters,
  enrolmentLineTotal,
  enrolmentTotals,
  impossibleCounts,
  isCorrectedByHand,
  manualCorrectionLevels,
} from '../content/enrolment';
import { isCount, normalizeReportContent, type LevelCount, type LevelLine } from '../content/reportContent';
import { reportDateText } from '../document/reportTexts';
import css from './editor.module.css';
import { CountField, ReportTextField, useReport, useReportForm } from './ReportForm';
import { ReportSection } from './ReportSection';

/**
 * The content is a component of its own, so its subscription to the report redraws it without this
 * frame.
 */
export const EnrolmentSection = () => (
  <ReportSection
    letter="b1"
    icon={UsersRound}
    title="B1. Effectifs des élèves"
    subtitle="Garçons, filles, redoublants, abandons"
  >
    <Enrolment />
  </ReportSection>
);

function Enrolment() {
  const { editing, disabled } = useReportForm();
  const effectifs = useReport((content) => content.effectifs);
  const { maternelle, lignes, calcule_le } = effectifs;
  // Levels whose typed counts differ from the computed ones, such as 5 boys against 4. As long as
  // there are any, the field for the justification is shown and names them.
  const corrected = manualCorrectionLevels({ effectifs });
  /** One tap takes a dozen counts away: the next one brings them back. */
  const taken = useRef<readonly LevelLine[]>([]);
  // Switching off hands the lines to `normalizeReportContent` with the new flag. Switching on puts
  // the remembered lines before the current ones; primary levels then come twice, and normalizing
  // has to settle that.
  const switchKindergarten = (on: boolean) => {
    // Must happen before the change, while the kindergarten lines are still there. The memory
    // lasts as long as this component is mounted; before the first switching off it is empty and
    // adds nothing.
    if (!on) taken.current = lignes;
    editing.change((content) => {
      const { lignes: kept } = content.effectifs;
      const lines = on ? [...taken.current, ...kept] : kept;
      return normalizeReportContent({
        ...content,
        effectifs: { ...content.effectifs, maternelle: on, lignes: lines },
      });
    });
  };
  return (
    <>
      {calcule_le && (
        <p className="body-text">
          {`Valeurs proposées depuis les listes de classe rattachées (${reportDateText(calcule_le)}). Corrigez-les si les listes ne sont pas à jour ; les abandons ne sont pas déduits des inscrits.`}
        </p>
      )}
      <SwitchRow
        label="L'école a une section maternelle (PS, MS, GS)"
        checked={maternelle}
        onChange={switchKindergarten}
        disabled={disabled}
        testId="rm_maternelle"
      />
      {lignes.map((line) => (
        <LevelRow key={line.niveau} line={line} />
      ))}
      <PrimaryTotals />
      {corrected.length > 0 && (
        <ReportTextField
          part="effectifs"
          name="justification"
          lines={3}
          label={`Justification des corrections (${corrected.join(', ')}) — obligatoire`}
        />
      )}
    </>
  );
}

/**
 * Order of the fields in a row, with labels short enough for four side by side.
 */
const counts: readonly (readonly [LevelCount, string])[] = [
  ['garcons', 'Garçons'],
  ['filles', 'Filles'],
  ['redoublants', 'Redoubl.'],
  ['abandons', 'Abandons'],
];

/**
 * An edit makes a new object for the edited level and keeps those of the others, so `memo` can
 * skip the rows that didn't change.
 */
const LevelRow = memo(({ line }: { line: LevelLine }) => {
  const { editing, disabled } = useReportForm();
  const { niveau, calcul } = line;
  // Takes the count first and the value later, giving each field its own handler. The line is
  // found by its level and not by position, and null stands for a count without a value.
  const set = (count: LevelCount) => (value: number | null) =>
    editing.change(({ effectifs, ...content }) => ({
      ...content,
      effectifs: {
        ...effectifs,
        lignes: effectifs.lignes.map((one) => (one.niveau === niveau ? { ...one, [count]: value } : one)),
      },
    }));
  // `??` keeps a total of 0 as a number; just a total that can't be worked out reads "À
  // renseigner".
  const total = enrolmentLineTotal(line) ?? toFill;
  // Impossible counts are named below the fields but stay as typed, so the director can correct
  // them one after the other.
  const wrong = impossibleCounts(line);
  const nonRepeaters = enrolmentLineNonRepeaters(line) ?? toFill;
  return (
    <section className={css.level} aria-label={niveau}>
      <p className={css.levelHead}>
        <strong>{niveau}</strong>
        <span className="body-text">{frenchSpaces(`Total : ${total} · Non-redoublants : ${nonRepeaters}`)}</span>
        {isCorrectedByHand(line) && <AppIcon icon={PencilLine} size={16} colour="var(--accent)" />}
      </p>
      <div className={css.counts}>
        {counts.map(([count, label]) => (
          <CountField
            key={count}
            {...{ label, disabled }}
            value={line[count]}
            onChange={set(count)}
            testId={`rm_eff_${niveau}_${count}`}
          />
        ))}
      </div>
      <ErrorLine message={wrong.length > 0 ? `${wrong.join(', ')} : à corriger.` : undefined} />
      {calcul && <p className="body-text">{frenchSpaces(computedText(calcul))}</p>}
    </section>
  );
});
/**
 * Declared below `LevelRow`, which works because it is read when a row is drawn, after the whole
 * module has run.
 */
const toFill = 'À renseigner';

/** Also why a count is left to the director. */
function computedText({ garcons, filles, redoublants }: NonNullable<LevelLine['calcul']>): string {
  // Both are needed: with 4 boys computed but no count of girls, the text asks for both instead of
  // showing half a result.
  const bySex =
    isCount(garcons) && isCount(filles)
      ? `${garcons} G, ${filles} F`
      : 'garçons et filles à saisir (élèves sans genre)';
  // Judged apart from the sexes, so one half of the sentence can give numbers while the other asks
  // for them.
  const repeaters = isCount(redoublants)
    ? counted(redoublants, 'redoublant')
    : 'redoublants à saisir (années dans la classe non indiquées)';
  return `Calculé depuis les classes : ${bySex}, ${repeaters}`;
}

/**
 * Adds up the primary levels alone, as the general total of the document does: 33 kindergarten
 * pupils beside 252 in primary leave it at 252.
 */
function PrimaryTotals() {
  const effectifs = useReport((content) => content.effectifs);
  // The defaults apply to undefined, so a sum of 0 stays 0. `total` has none because `counted`
  // needs a number, and its absence is handled in the text.
  const {
    total,
    garcons = '?',
    filles = '?',
    redoublants = '?',
    abandons = '?',
  } = enrolmentTotals({ effectifs }, primaryLevels);
  return (
    <p className={css.strong}>
      {frenchSpaces(
        `Total général (primaire) : ${total === undefined ? toFill : counted(total, 'élève')} · ${garcons} G / ${filles} F · redoublants ${redoublants} · abandons ${abandons}`,
      )}
    </p>
  );
}
