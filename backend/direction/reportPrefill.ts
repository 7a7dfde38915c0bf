import type { YearMonth } from '../../src/core/days';
import { levels } from '../../src/core/levels';
import { counted } from '../../src/core/numbers';
import { followingLists, isSameClass } from '../../src/features/monthlyReport/content/followedLists';
import { schoolYearOfMonth } from '../../src/features/monthlyReport/content/months';
import { carriedOver } from '../../src/features/monthlyReport/content/proposals';
import {
  defaultReportContent,
  normalizeReportContent,
  type ClassLine,
  type MonthlyReportContent,
  type SchoolLists,
  type StaffLine,
} from '../../src/features/monthlyReport/content/reportContent';
import { sexOf } from '../../src/features/pupils/pupilRecord';
import type { Establishment } from '../data/direction';
import type { PupilRecord } from '../data/model';
import type { Work } from '../http/route';
import { attachedClasses, hasYears, headcount, type AttachedClass } from './attachedClasses';
import { reportedStaff } from './staff';

interface Proposal {
  readonly contenu: MonthlyReportContent;
  /** What the director should look at in it. */
  readonly alertes: readonly string[];
}

/**
 * What is known of a school for a month: alone, and in a report that the director has begun. `earlier`: the reports before
 * it, the latest first.
 */
export function reportPrefill(
  work: Work,
  directed: Establishment,
  mois: YearMonth,
  earlier: readonly MonthlyReportContent[],
): { readonly proposed: Proposal; begun(content: MonthlyReportContent): Proposal } {
  const school: Establishment = { ...directed, annee_scolaire: schoolYearOfMonth(mois) };
  const { nom: etablissement, code_officiel: code_ecole, drena, iepp, localite, role } = school;
  const identity = { drena, iepp, localite, etablissement, code_ecole, directeur: role.nom };
  const attached = attachedClasses(work, school).filter(({ reason }) => reason !== 'ANNEE_DIFFERENTE');
  const lists = listsOf(work, school, attached);
  const inLine = (content: MonthlyReportContent): Proposal => {
    const contenu = normalizeReportContent(followingLists(content, lists));
    return { contenu, alertes: [...listAlerts(attached, lists), ...lineAlerts(contenu, lists, earlier[0])] };
  };
  return { proposed: inLine(carriedOver(defaultReportContent(mois, identity), earlier)), begun: inLine };
}

function listsOf(work: Work, school: Establishment, attached: readonly AttachedClass[]): SchoolLists {
  const known = attached.filter(({ reason }) => !reason);
  return {
    calcule_le: known.length > 0 ? work.now().toISOString() : '',
    directeur: school.role.nom,
    classes_declarees: school.classes_declarees,
    niveaux: levels.flatMap((niveau) => {
      const pupils = known.filter(({ record }) => record?.niveau === niveau).flatMap((one) => one.pupils);
      if (pupils.length === 0) return [];
      const { garcons, filles, redoublants } = headcount(pupils);
      return [
        {
          niveau,
          ...(pupils.every(hasSex) ? { garcons, filles } : { garcons: null, filles: null }),
          redoublants: pupils.every(hasYears) ? redoublants : null,
        },
      ];
    }),
    personnel: reportedStaff(work, school, attached),
    classes: known.map(({ attachment, record, pupils }) => ({
      ...{ ref: attachment.classroom_id, nom: record?.nom ?? '', niveau: record?.niveau ?? '' },
      ...{ effectif: pupils.length, jumelee: false, double_vacation: false, double_flux: false },
    })),
  };
}

function listAlerts(attached: readonly AttachedClass[], { classes_declarees, classes }: SchoolLists): string[] {
  const missing = (classes_declarees ?? 0) - classes.length;
  return [
    ...(missing > 0
      ? [
          `${counted(missing, 'classe non rattachée', 'classes non rattachées')} : complétez les effectifs de leur niveau.`,
        ]
      : []),
    ...attached.flatMap(({ label, pupils, reason }) =>
      reason
        ? [`${label || 'Une classe'} : effectifs indisponibles, à saisir.`]
        : [
            ...uncounted(label, pupils, hasSex, 'sans genre, garçons et filles à saisir.'),
            ...uncounted(label, pupils, hasYears, 'sans scolarité en classe, redoublants à saisir.'),
          ],
    ),
  ];
}

/** Who or what stands in the report since the month before, or was in a list, and is in none now. */
function lineAlerts(
  { personnel, classes }: MonthlyReportContent,
  lists: SchoolLists,
  last: MonthlyReportContent | undefined,
): string[] {
  const isListed = (listed: readonly { readonly ref?: string }[], ref?: string) =>
    ref !== undefined && listed.some((one) => one.ref === ref);
  const unlisted = <Line extends ClassLine | StaffLine>(lines: readonly Line[], listed: readonly Line[]) =>
    listed.length > 0 ? lines.filter(({ ref }) => !isListed(listed, ref)) : [];
  const [left, entered] = partition(unlisted(classes, lists.classes));
  const [gone, others] = partition(unlisted(personnel.lignes, lists.personnel));
  const names = (lines: readonly StaffLine[]) => lines.map(({ nom }) => nom).join(', ');
  const carried = others.filter(({ nom }) => last?.personnel.lignes.some((one) => one.nom === nom));
  return [
    ...left.map(({ nom }) => `${nom} : n'est plus rattachée, à vérifier.`),
    ...entered
      .filter((line) => last?.classes.some((one) => isSameClass(one, line)))
      .map(({ nom }) => `${nom} : repris du rapport précédent, à vérifier.`),
    ...(gone.length > 0 ? [`Personnel qui n'est plus rattaché, à vérifier : ${names(gone)}.`] : []),
    ...(carried.length > 0 ? [`Personnel repris du rapport précédent, à vérifier : ${names(carried)}.`] : []),
  ];
}
/** Those that were in a list once, and those that the director entered. */
const partition = <Line extends { readonly ref?: string }>(lines: readonly Line[]) =>
  [lines.filter(({ ref }) => ref !== undefined), lines.filter(({ ref }) => ref === undefined)] as const;

// Where some pupils lack what a count is made of, the director counts: a sum without them would be reported as the whole.
const hasSex = (pupil: PupilRecord) => sexOf(pupil) !== undefined;

function uncounted(
  label: string,
  pupils: readonly PupilRecord[],
  has: (pupil: PupilRecord) => boolean,
  what: string,
): string[] {
  const count = pupils.filter((pupil) => !has(pupil)).length;
  return count > 0 ? [`${label} : ${counted(count, 'élève')} ${what}`] : [];
}
