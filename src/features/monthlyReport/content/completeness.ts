/*
 * Judges a monthly report in three independent ways: what blocks its finalising, which pupil
 * counts disagree with the class lists, and what share of it is filled. The first two return
 * French texts ready to show, an empty list meaning nothing to report; the last returns a ratio.
 * None of them changes the content. They share one idea of "filled", in which a zero or a « Non »
 * is an answer and blank text is not.
 */
import { classLevelOf } from '../../../core/levels';
import { counted, sumOf } from '../../../core/numbers';
import { enrolmentLineTotal, impossibleCounts, isCorrectedByHand, manualCorrectionLevels } from './enrolment';
import { reportFieldLabels } from './fieldLabels';
import { levelCounts, textFrom, type ClassLine, type LevelLine, type MonthlyReportContent } from './reportContent';

const requiredIdentification = ['drena', 'iepp', 'etablissement', 'annee_scolaire', 'directeur'] as const;
const countWords = { garcons: 'garçons', filles: 'filles', redoublants: 'redoublants', abandons: 'abandons' } as const;

/** What must still be filled or put right before the report can be finalised, one text each. */
export function missingRequiredItems(content: MonthlyReportContent): string[] {
  const { identification, effectifs, personnel, conclusion } = content;
  const corrected = manualCorrectionLevels(content);
  const levels = effectifs.lignes.flatMap((line) => {
    // The gaps of a level are joined into one text, while each impossible count gets its own; a
    // level with no gap gives an empty string, dropped below.
    const missing = levelCounts.filter((count) => !isFilled(line[count])).map((count) => countWords[count]);
    const wrong = impossibleCounts(line).map((what) => `${what}, à corriger`);
    return [missing.join(', '), ...wrong].flatMap((what) => (what ? `Effectifs ${line.niveau} : ${what}` : []));
  });
  return [
    ...requiredIdentification
      .filter((key) => !isFilled(identification[key]))
      .map((key) => `Identification : ${reportFieldLabels[key]}`),
    ...levels,
    ...(corrected.length > 0 && !isFilled(effectifs.justification)
      ? [`Effectifs : justification des corrections manuelles (${corrected.join(', ')})`]
      : []),
    ...(personnel.lignes.length === 0 ? ['Personnel enseignant : au moins une personne'] : []),
    ...(isFilled(conclusion.bilan) ? [] : ['Conclusion : bilan général du mois']),
  ];
}

/** Where the counts of the pupils are not those of the school's classes, one text each. */
export function countsToVerify({ effectifs, classes, listes }: MonthlyReportContent): string[] {
  // Without the school's lists there is nothing to compare with.
  if (!listes) return [];
  // An unknown number of declared classes counts as 0, so it can't give a positive gap; the
  // negative case checks for null itself. With 6 declared and 4 entered, the text says that 2 of
  // the 6 are lacking.
  const missing = (listes.classes_declarees ?? 0) - classes.length;
  return [
    ...effectifs.lignes.flatMap((line) => {
      const ofLevel = classes.filter((one) => classLevelOf(one) === line.niveau);
      // A class is listed only if its `ref` is among the school's classes and not among those in
      // `partis`; one typed by hand without a `ref` is not.
      const isListed = ({ ref }: ClassLine) =>
        ref !== undefined && listes.classes.some((one) => one.ref === ref) && !listes.partis?.includes(ref);
      return (
        levelToVerify(
          line,
          ofLevel.filter(isListed),
          ofLevel.filter((one) => !isListed(one)),
        ) ?? []
      );
    }),
    ...(missing > 0 ? [`B3 sans ${missing} des ${listes.classes_declarees} classes de l'école`] : []),
    ...(missing < 0 && listes.classes_declarees !== null
      ? [`B3 avec ${classes.length} classes, et l'école en a ${listes.classes_declarees}`]
      : []),
  ];
}

function levelToVerify(line: LevelLine, listed: readonly ClassLine[], others: readonly ClassLine[]) {
  const { niveau, calcul } = line;
  // With a class outside the lists, their sum can't be set against the level's total. Only a line
  // that still holds computed counts is reported, as lacking those pupils; a typed or corrected
  // one is left alone.
  if (others.length > 0)
    return calcul && !isCorrectedByHand(line)
      ? `${niveau} sans les élèves de ${others.map(({ nom }) => nom).join(', ')}`
      : undefined;
  // the counts were typed before the classes were attached
  const [typed, known] = [enrolmentLineTotal(line), sumOf(listed.map(({ effectif }) => effectif ?? 0))];
  // Typed counts of 20 boys and 22 girls against lists summing to 40 give « 42 élèves au lieu de
  // 40 ». A line lacking either count has no total and is not reported.
  return !calcul && listed.length > 0 && typed !== undefined && typed !== known
    ? `${niveau} : ${counted(typed, 'élève')} au lieu de ${known} dans les listes`
    : undefined;
}

/** How much of the report is filled, from 0 to 1; texts that a month may do without don't count. */
export function reportCompleteness(content: MonthlyReportContent): number {
  const { identification, effectifs, personnel, ecole, fonctionnement, conclusion } = content;
  // Each value weighs the same. The staff counts as one value, with null when there is none,
  // because `false` would pass for a « Non » and count as filled. The fixed entries keep the list
  // from being empty, so the division holds.
  const values: readonly unknown[] = [
    ...Object.values(identification),
    ...effectifs.lignes.flatMap((line) => levelCounts.map((count) => line[count])),
    personnel.lignes.length > 0 || null,
    ...Object.values(ecole),
    ...[fonctionnement.gardien, fonctionnement.cantine, fonctionnement.jours_fonctionnement],
    ...[fonctionnement.classes_fonctionnement, conclusion.bilan, conclusion.lieu, conclusion.date_signature],
  ];
  return values.filter(isFilled).length / values.length;
}

/** Also `0` and « Non ». */
const isFilled = (value: unknown): boolean => textFrom(value).trim() !== '';
