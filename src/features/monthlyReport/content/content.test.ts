/*
 * Checks the monthly report's content rules on plain data: months and school years, repair of
 * stored content, gaps and sums, comparison, file names, and what passes from one report to the
 * next. Most cases start from one shared filled report and change only the lines or fields they
 * are about, so an expected text or number can be traced to that change. The texts are compared
 * whole and in order, so a change of wording or order in the code fails here.
 */
import { expect, test } from 'vitest';
import { filledReport } from '../../../../testing/directorWithReports';
import { monthAndYear } from '../../../core/days';
import { missingRequiredItems, reportCompleteness } from './completeness';
import { enrolmentTotals, manualCorrectionLevels } from './enrolment';
import { reportableMonths, schoolYearOfMonth } from './months';
import { carriedOver, withClass } from './proposals';
import { defaultReportContent, normalizeReportContent, sameReport, type LevelLine } from './reportContent';
import { reportFileName } from './reportRecord';

// The two months lie on either side of the change of school year: August still belongs to the one
// that began the year before.
test.each([
  ['2026-08', 'août 2026', '2025-2026'],
  ['2026-09', 'septembre 2026', '2026-2027'],
])('%s is %s of %s', (month, label, year) => {
  expect([monthAndYear(month), schoolYearOfMonth(month)]).toEqual([label, year]);
});

test('a report may be opened from the next month back to a year ago', () => {
  const months = reportableMonths('2026-12');
  // January 2027, the twelve months of 2026 and December 2025 make 14, newest first.
  expect([months.length, months[0], months[1], months.at(-1)]).toEqual([14, '2027-01', '2026-12', '2025-12']);
});

test('whatever was stored becomes a whole content', () => {
  const { effectifs, ecole, fonctionnement, classes } = normalizeReportContent({
    effectifs: {
      maternelle: 'oui',
      lignes: [
        { niveau: 'PS', garcons: 5 },
        { niveau: 'CE1', garcons: 1 },
        { niveau: 'CE1', garcons: 2, note: 'x' },
        7,
      ],
    },
    ecole: { nb_classes: '6', tables_bancs: 12.5, armoires: 3 },
    fonctionnement: { gardien: 'oui', cantine: false, remarques: 12 },
    classes: 'CM1',
  });
  // `'oui'` is not `true`, so the nursery levels stay off and the PS line is dropped; the six
  // primary levels are there even when nothing was stored for them.
  expect(effectifs.lignes.map(({ niveau }) => niveau)).toEqual(['CP1', 'CP2', 'CE1', 'CE2', 'CM1', 'CM2']);
  // Of two lines for the same level the later one wins, and counts it lacks become null.
  expect(effectifs.lignes[2]).toMatchObject({ garcons: 2, filles: null, note: 'x' });
  // A number stored as text and a fraction are both refused as counts rather than converted or
  // rounded.
  expect([ecole.nb_classes, ecole.tables_bancs, ecole.armoires]).toEqual([null, null, 3]);
  // A text is no yes or no and becomes null, whereas `false` is kept as an answer; a number in a
  // text field is turned into text.
  expect([fonctionnement.gardien, fonctionnement.cantine, fonctionnement.remarques, classes]).toEqual([
    null,
    false,
    '12',
    [],
  ]);
  // With a real `true`, three nursery lines join the six.
  expect(normalizeReportContent({ effectifs: { maternelle: true } }).effectifs.lignes).toHaveLength(9);
});

const report = filledReport();
/**
 * Copies the lines before changing them, so the shared report stays as it was for the other tests.
 * The justification is emptied unless one is given, which lets a corrected level show up as
 * unjustified.
 */
const withLines = (change: (line: LevelLine) => Partial<LevelLine>, justification = '') => ({
  ...report,
  effectifs: {
    ...report.effectifs,
    justification,
    lignes: report.effectifs.lignes.map((line) => ({ ...line, ...change(line) })),
  },
});

test('what is missing is named in order; a zero is no gap', () => {
  expect(missingRequiredItems(report)).toEqual([]);
  // A null in `calcul` means nothing was computed for that count, so the emptied `filles` is a gap
  // but no correction; CE1 counts as corrected through its other computed counts.
  const corrected = withLines(({ niveau }) =>
    niveau === 'CE1' ? { filles: null, abandons: null, calcul: { garcons: 20, filles: null, redoublants: 4 } } : {},
  );
  expect(manualCorrectionLevels(corrected)).toEqual(['CE1']);
  expect(
    missingRequiredItems({
      ...corrected,
      identification: { ...report.identification, iepp: ' ' },
      personnel: { lignes: [], mouvements: '' },
      conclusion: { ...report.conclusion, bilan: '' },
    }),
  ).toEqual([
    'Identification : IEPP',
    'Effectifs CE1 : filles, abandons',
    'Effectifs : justification des corrections manuelles (CE1)',
    'Personnel enseignant : au moins une personne',
    'Conclusion : bilan général du mois',
  ]);
});

test('more repeaters or drop-outs than pupils are put right before the report is final', () => {
  // Each count is held against the 42 pupils of the level on its own, and only a count above the
  // total is impossible: 42 itself would pass.
  const slip = withLines(({ niveau }) => (niveau === 'CP2' ? { redoublants: 50, abandons: 43 } : {}));
  expect(missingRequiredItems(slip)).toEqual([
    'Effectifs CP2 : 50 redoublants pour 42 élèves, à corriger',
    'Effectifs CP2 : 43 abandons pour 42 élèves, à corriger',
  ]);
});

test('a sum is missing where one of its levels is; the completeness counts answers, not their worth', () => {
  // One missing count undoes only the sums that need it: girls, total and non-repeaters are lost,
  // while boys, repeaters and drop-outs still add up.
  const gap = withLines(({ niveau }) => (niveau === 'CP1' ? { filles: null } : {}));
  expect(enrolmentTotals(gap, ['CP1', 'CP2'])).toEqual({
    ...{ garcons: 40, filles: undefined, total: undefined, redoublants: 6, non_redoublants: undefined, abandons: 0 },
  });
  // No line for the level gives no sum at all, rather than a 0 that would read as a real count.
  expect(enrolmentTotals(report, ['GS']).total).toBeUndefined();
  // An untouched report must give exactly 0, so no default may pass for an answer. The 56 below is
  // 9 identification fields, 24 counts, 1 for the staff, 15 school fields, 3 on how the school
  // runs and the last 4 texts and values.
  expect(reportCompleteness(normalizeReportContent({}))).toBe(0);
  // 6 of 9 identification fields, 24 counts, the staff and the conclusion's first text
  expect(reportCompleteness(report)).toBe(32 / 56);
});

test('two reports are the same whatever the backend counted and however their members are ordered', () => {
  // The same staff with the members of each line in reverse order, which a plain comparison of
  // JSON texts would take for a change.
  const staff = report.personnel.lignes.map((line) => Object.fromEntries(Object.entries(line).toReversed()));
  const counted = withLines(() => ({ calcul: { garcons: 20 } }));
  expect(sameReport(report, { ...counted, personnel: { lignes: staff } })).toBe(true);
  expect(sameReport(report, filledReport('Autre bilan'))).toBe(false);
});

// Accents are removed and each run of other characters becomes one underscore, so the closing
// bracket leaves the second one before the month. An empty name leaves two underscores as well; «
// ecole » is used only when there is no content.
test.each([
  [
    { identification: { etablissement: 'École Sainte-Marie (Nord)' } },
    'Rapport_mensuel_Ecole_Sainte_Marie_Nord__2026-03_v2.docx',
  ],
  [{ identification: { etablissement: '' } }, 'Rapport_mensuel__2026-03_v2.docx'],
  [undefined, 'Rapport_mensuel_ecole_2026-03_v2.docx'],
])('the file of %o is %s', (contenu, name) => {
  expect(reportFileName({ mois: '2026-03', version: 2, contenu }, 'docx')).toBe(name);
});

// June 2027 is in the same school year as May, so classes and each person's `cours` carry over.
// October begins another one: the people stay, but without classes or `cours`. The movements of
// May are left behind in both cases.
test.each([
  ['2027-06', 'CE1 A', 'CE1'],
  ['2027-10', undefined, ''],
])('a report of %s begins with the class %s of a report of May', (month, schoolClass, cours) => {
  const filled = filledReport('Mai', '2027-05');
  const lignes = [{ nom: 'KONAN Yao', cours: 'CE1', matricule: '123456A' }];
  const may = { ...filled, classes: [{ nom: 'CE1 A' }], personnel: { lignes, mouvements: 'Un départ' } };
  const { classes, personnel } = carriedOver(defaultReportContent(month, {}), [may]);
  expect(classes[0]?.nom).toBe(schoolClass);
  expect(personnel).toEqual({ lignes: [{ ...lignes[0], cours }], mouvements: '' });
});

test('a class that is entered again is brought up to date, and keeps its profile', () => {
  const known = [{ nom: 'CP2 A', niveau: 'CP2', effectif: 38, double_vacation: true }];
  // « cp2a » is recognised as « CP2 A » despite case and spacing. The empty level does not erase
  // the known one, the count goes from 38 to 39, and `double_vacation` and the name as first
  // written stay.
  expect(withClass(known, { nom: 'cp2a', niveau: '', effectif: 39 })).toEqual([{ ...known[0], effectif: 39 }]);
  expect(withClass(known, { nom: 'CP2 B', niveau: 'CP2', effectif: 40 })).toHaveLength(2);
});
