/*
 * Checks the French sentences built for the director's screens, and a few rules behind them such
 * as grouping, matching of requests and the completeness of a proof. The functions are called
 * directly with small, often partial answers; nothing is rendered and no backend is asked. Much of
 * it pins down what stands in for missing data: a dash, a sentence of its own, or no line at all.
 */
import type { Received } from '../../api/answerForm';
import type { ClassEntry } from '../../core/directorAnswers';
import { formatWholePercent } from '../../core/numbers';
import { expect, test } from 'vitest';
import { isThereAlready } from './attachments/attachmentRequests';
import { classLine, classTitle } from './classes/classTexts';
import { comparisonLine } from './classes/ClassComparisonList';
import { completenessLines, coverageText, evolutionLines, newYearText, periodNote } from './dashboard/dashboardTexts';
import { establishmentLine } from './home/EstablishmentCard';
import { registerLines } from './journals/WeeklyRegisterCard';
import { requestStatusText } from './role/DirectorRoleCard';
import { byChild } from './results/ObservedClass';
import { emptyProof, roleProofPayload } from './role/roleProof';
import { dateTimeLabel } from '../direction';

/**
 * No-break spaces look like ordinary ones in an expectation, so they are replaced before
 * comparing. No other character is touched.
 */
const plain = (text: string) => text.replaceAll('\u00A0', ' ');

// The text names no time zone and the Date is built from local parts, where month 2 is March; both
// keep their hours. An hour has no leading zero, minutes have two digits, and an absent or
// unreadable moment reads "jamais".
test.each([
  ['2026-11-05T08:07:00', '05/11/26 à 8 h 07'],
  [new Date(2026, 2, 5, 9, 7), '05/03/26 à 9 h 07'],
  [undefined, 'jamais'],
  ['bientôt', 'jamais'],
])('the moment %s reads %s', (value, label) => expect(plain(dateTimeLabel(value))).toBe(label));

// The input is a fraction: 0.853 becomes 85 %. A true 0 stays 0 %. As map also passes the index, a
// second parameter added to formatWholePercent would be filled in here.
test('a missing figure is a dash, never a zero', () => {
  expect([0.853, 0, null, undefined].map(formatWholePercent)).toEqual(['85 %', '0 %', '–', '–']);
});

/**
 * Common base of the available classes; the cases spread it and override what they are about. 22
 * and 18 make up the 40, so nobody is left uncounted until a case clears both.
 */
const known = { rattachement_id: 1, disponible: true, nom: 'CM1 A', effectif: 40, filles: 22, garcons: 18 };
test.each<[Received<ClassEntry>, string]>([
  [
    { ...known, enseignant: 'KONAN Yao', civilite_enseignant: 'M.', resultats_annuels: { moyenne_classe: 12.5 } },
    'M. KONAN Yao · 40 élèves (22 F, 18 G) · moyenne 12,50 · réussite –',
  ],
  [
    { ...known, enseignant: null, civilite_enseignant: 'M.' },
    'Enseignant (nom non partagé) · 40 élèves (22 F, 18 G) · aucune note saisie',
  ],
  [
    { ...known, derniere_periode: { libelle: 'Composition 1', moyenne: 12.5, base: 20, taux_reussite: 0.5 } },
    'Enseignant (nom non partagé) · 40 élèves (22 F, 18 G) · Composition 1 : moyenne 12,50 / 20, réussite 50 %',
  ],
  [
    {
      ...known,
      filles: null,
      garcons: null,
      sans_genre: 4,
      resultats_annuels: { nature: 'qualitatif' },
      derniere_periode: {},
    },
    'Enseignant (nom non partagé) · 40 élèves (– F, – G, 4 élèves sans genre) · 0 observation',
  ],
  [
    { rattachement_id: 1, nom: 'CM1 A' },
    "Données absentes, archivées ou changées de propriétaire : aucun chiffre n'est affiché.",
  ],
])('the line of class %# is "%s"', (entry, line) => expect(plain(classLine(entry))).toBe(line));

test('an unavailable class tells its name only where it is of another year', () => {
  // The same name and year serve both calls, so raison alone decides whether the name is told.
  const entry = { rattachement_id: 1, nom: 'CM1 A', annee_scolaire: '2025-2026' };
  expect(classTitle({ ...entry, raison: 'ANNEE_DIFFERENTE' })).toBe('CM1 A (2025-2026)');
  expect(classTitle({ ...entry, raison: 'INDISPONIBLE' })).toBe('Classe indisponible');
});

test('observations are read child by child, the latest first, also of namesakes', () => {
  const seen = (eleve_ref: string, nom: string, date: string) => ({ eleve_ref, eleve: { nom }, donnees: { date } });
  // Refs b and c share the name YAO: getting three groups, not two, shows that children are told
  // apart by eleve_ref. AKA comes first although b leads the input, and b's two dates are turned
  // round.
  const children = byChild([
    seen('b', 'YAO', '2026-10-05'),
    seen('a', 'AKA', '2026-10-05'),
    seen('b', 'YAO', '2026-11-02'),
    seen('c', 'YAO', '2026-09-30'),
  ]);
  // The dates are enough to recognise each group, as no two groups have the same list.
  expect(children.map((own) => own.map(({ donnees }) => donnees?.date))).toEqual([
    ['2026-10-05'],
    ['2026-11-02', '2026-10-05'],
    ['2026-09-30'],
  ]);
});

// The second call gives no base, hence "/ 20", and no rates, each of which keeps its place with a
// dash.
test('a comparison without marks says so; the usual base is 20', () => {
  expect(comparisonLine({ donnees_disponibles: false })).toBe('Aucune note synchronisée pour cette période.');
  expect(comparisonLine({ donnees_disponibles: true, statistiques: { moyenne: 12.5 } })).toBe(
    'Moyenne 12,50 / 20 · réussite – · filles – · garçons –',
  );
});

// One case for each way the counts can compare: fewer, equal, more, and no declared number. Four
// attached out of three declared cannot be full coverage, so that text asks for a check.
test.each([
  [
    { classes_declarees: 12, classes_rattachees: 8 },
    "8 classes rattachées sur 12 : ces chiffres ne couvrent pas tout l'établissement.",
  ],
  [
    { classes_declarees: 12, classes_rattachees: 12 },
    "12 classes rattachées sur 12 : tout l'établissement est couvert.",
  ],
  [
    { classes_declarees: 3, classes_rattachees: 4 },
    '4 classes rattachées sur 3 : une classe compte deux fois, ou ce nombre est à corriger. Vérifiez dans « Enseignants ».',
  ],
  [
    { classes_rattachees: 3 },
    "3 classes rattachées. Indiquez le nombre total de classes pour savoir si ces chiffres couvrent tout l'établissement.",
  ],
])('the coverage %j', (coverage, text) => expect(coverageText(coverage)).toBe(text));

test('a new school year says what is to be done until every class is there again', () => {
  // Eight classes are declared in each call; only the attached ones and the known years vary.
  const shown = (classes_rattachees: number, annees: string[]) =>
    newYearText({ couverture: { classes_declarees: 8, classes_rattachees }, annees });
  const years = ['2027-2028', '2026-2027'];
  // One class of eight has moved, and the text names the newer of the two years.
  expect(shown(1, years)).toContain('leur classe 2027-2028 avec le code');
  // Neither call has anything to say: in the first all eight classes are there, in the second no
  // earlier year is known.
  expect([shown(8, years), shown(1, ['2026-2027'])]).toEqual([undefined, undefined]);
  // Without a single class the advice begins with handing out the code, although only one year is
  // known.
  expect(newYearText({ nb_classes: 0, annees: ['2026-2027'] })).toMatch(/^Donnez le code/);
});

test('a teacher who asks again from a new account has a class of that name already', () => {
  const entry = { statut: 'ACTIF', annee_scolaire: '2026-2027', classe: 'CM1 A', nom_enseignant: 'KONE Issa' } as const;
  // Differs from entry in the spacing of the class, in capitals and by an added first name, and
  // still has to match it.
  const asked = { ...entry, statut: 'DEMANDE', classe: 'CM1A', nom_enseignant: 'Kone Issa Serge' } as const;
  expect(isThereAlready(asked, [entry, asked])).toBe(true);
  // Each change breaks one condition alone: the year, the teacher, the active status. The request
  // itself stays in the list, so one that matched itself would fail here.
  for (const other of [{ annee_scolaire: '2025-2026' }, { nom_enseignant: 'YAO Luc' }, { statut: 'REVOQUE' } as const])
    expect(isThereAlready(asked, [{ ...entry, ...other }, asked])).toBe(false);
});

test('the evolution needs two evaluations; the year is none', () => {
  const period = (type_evaluation: string, taux_reussite: number | null) => ({
    type_evaluation,
    libelle: type_evaluation,
    taux_reussite,
  });
  // Composition 2 has no rate and ANNUEL stands for the year, which leaves a single usable
  // evaluation and therefore no lines.
  const periodes_disponibles = [period('Composition 1', 0.5), period('Composition 2', null), period('ANNUEL', 0.6)];
  expect(evolutionLines({ periodes_disponibles })).toEqual([]);
  // Composition 3 makes a second one, and the year's 0.6 still stays out.
  expect(evolutionLines({ periodes_disponibles: [...periodes_disponibles, period('Composition 3', 0.75)] })).toEqual([
    'Composition 1 : 50 %',
    'Composition 3 : 75 %',
  ]);
  // A level with masque set must be mentioned in the note.
  expect(periodNote({ ...period('Composition 1', 1), par_niveau: [{ niveau: 'CM1', masque: true }] })).toMatch(
    /masqués/,
  );
});

test('missing lists of the follow-up leave its first line alone', () => {
  const entry = { libelle: 'Composition 1', completes: 1, classes_concernees: 3 };
  // Both lists are absent here, and neither may add an empty line.
  expect(completenessLines(entry)).toEqual(['Composition 1 : 1 classe complète sur 3']);
  // 319 / 320 is about 99.7 %; rounding up would show 100 % for a class that is still incomplete,
  // so 99 % is expected. The first line, checked above, is cut off.
  expect(
    completenessLines({
      ...entry,
      incompletes: [
        { classe: 'CP1', avancement: 0.4 },
        { classe: 'CM1', avancement: 319 / 320 },
      ],
      sans_note: [{ classe: 'CM2' }],
    }).slice(1),
  ).toEqual(['Incomplètes : CP1 (40 %), CM1 (99 %)', 'Sans note : CM2']);
});

test('a register without names lists no pupil; without rates by sex it has no such line', () => {
  expect(registerLines({})).toEqual([
    'Taux de présence de la classe : –',
    "0 jour renseigné sur 0. Un jour sans appel enregistré n'entre pas dans le calcul.",
    "L'enseignant n'a pas accepté le partage nominatif : aucun élève n'est listé.",
  ]);
  // Register rates run from 0 to 100, unlike the fractions above: 93.46 reads 93,5 %. One sex's
  // rate is enough for that line. An empty a_surveiller reads "Aucun.", whereas the missing one
  // above means that names are not shared.
  expect(registerLines({ taux_classe: 93.46, taux_garcons: 90, seuil: 80, a_surveiller: [] })).toEqual([
    'Taux de présence de la classe : 93,5 %',
    'Garçons : 90,0 % · Filles : –',
    expect.any(String),
    "Élèves sous 80,0 % d'assiduité",
    'Aucun.',
  ]);
});

test('the head of the school leaves out what it does not have', () => {
  // The empty code_officiel must add nothing to the line. The expected year holds a no-break
  // hyphen, escaped because it looks like an ordinary one.
  const etablissement = { id: 1, nom: 'EPP 1', annee_scolaire: '2026-2027', code_officiel: '' };
  expect(establishmentLine({ etablissement, role: { nom: 'KOUASSI Aya' } })).toBe(
    'Direction : KOUASSI Aya · Année 2026\u20112027',
  );
});

test('a refusal tells its reason where there is one', () => {
  expect(requestStatusText({ statut: 'REFUSEE' })).toBe('Demande refusée.');
  expect(requestStatusText({ statut: 'REFUSEE', motif: 'avis illisible' })).toBe('Demande refusée : avis illisible.');
});

/**
 * The bytes 1, 2, 3 are "AQID" in Base64, the piece expected below.
 */
const photo = { name: 'avis.jpg', bytes: new Uint8Array([1, 2, 3]), address: '' };
// An undefined payload means an incomplete proof. The first number is only trimmed at its ends;
// 07-01-02.3, with its 7 digits, is refused, and so is a name made of blanks. For avisNomination
// an adviser's details do not replace the photo.
test.each([
  [
    { adviserName: 'KONE Ali', adviserPhone: ' +225 07 01 02 ' },
    { preuve_type: 'CONSEILLER', cp_nom: 'KONE Ali', cp_contact: '+225 07 01 02' },
  ],
  [{ adviserName: 'KONE Ali', adviserPhone: '07-01-02.3' }, undefined],
  [{ adviserName: ' ', adviserPhone: '0701020304' }, undefined],
  [{ kind: 'avisNomination' as const, adviserName: 'KONE Ali', adviserPhone: '0701020304' }, undefined],
  [
    { kind: 'avisNomination' as const, photo },
    { preuve_type: 'AVIS_NOMINATION', piece: 'AQID' },
  ],
])('the proof %j', (entry, payload) => {
  // Later spreads win, so the kind is 'conseiller' unless a case brings its own.
  expect(roleProofPayload({ ...emptyProof, kind: 'conseiller', ...entry })).toEqual(payload);
});
