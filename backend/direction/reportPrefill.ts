import { dayOf } from '../../src/core/clock';
import { monthOfDay, type YearMonth } from '../../src/core/days';
import { uncountedTexts } from '../../src/core/headcount';
import { levels } from '../../src/core/levels';
import { counted } from '../../src/core/numbers';
import { onceForEach } from '../../src/core/onceForEach';
import { isSameClass } from '../../src/features/monthlyReport/content/following';
import { standingReports } from '../../src/features/monthlyReport/content/standingReports';
import { schoolYearOfMonth } from '../../src/features/monthlyReport/content/months';
import {
  type ClassLine,
  type MonthlyReportContent,
  type SchoolLists,
  type StaffLine,
} from '../../src/features/monthlyReport/content/reportContent';
import { isFinalVersion } from '../../src/features/monthlyReport/content/reportRecord';
import type { Establishment, MonthlyReport } from '../data/direction';
import type { Work } from '../http/route';
import { attachedClasses, headcount, type AttachedClass } from './attachedClasses';
import { reportedStaff } from './staff';

/** The reports of a school as they stand today, with what the director should look at; `reports`: the newest month first. */
export function reportsToday(work: Work, directed: Establishment, reports: readonly MonthlyReport[]) {
  const known = onceForEach<ReturnType<typeof schoolOfYear>>();
  const schoolOf = (year: string) => known(year, () => schoolOfYear(work, directed, year));
  const isClosed = (report: MonthlyReport) => isFinalVersion(report) || correctsPast(work, report);
  const { earlierThan, proposed, today } = standingReports({
    reports: reports.filter(({ statut }) => statut !== 'REMPLACE'),
    ...{ schoolOf, isClosed },
  });
  const looked = (mois: YearMonth, contenu: MonthlyReportContent) => {
    const { attached, lists } = schoolOf(schoolYearOfMonth(mois));
    return { contenu, alertes: [...listAlerts(attached, lists), ...lineAlerts(contenu, lists, earlierThan(mois)[0])] };
  };
  return {
    proposed: (month: YearMonth) => looked(month, proposed(month)),
    today: (report: MonthlyReport) =>
      isClosed(report) ? { contenu: report.contenu, alertes: [] } : looked(report.mois, today(report)),
  };
}

/** Whoever corrects a word in the report of a month that is over would else report the pupils and the staff of today. */
const correctsPast = ({ now }: Work, { mois, motif_correction }: MonthlyReport) =>
  motif_correction !== null && mois < monthOfDay(dayOf(now()));

function schoolOfYear(work: Work, directed: Establishment, annee_scolaire: string) {
  const school: Establishment = { ...directed, annee_scolaire };
  const { nom: etablissement, code_officiel: code_ecole, drena, iepp, localite, role } = school;
  const identity = { drena, iepp, localite, etablissement, code_ecole, directeur: role.nom };
  const attached = attachedClasses(work, school).filter(({ reason }) => reason !== 'ANNEE_DIFFERENTE');
  return { attached, identity, lists: listsOf(work, school, attached) };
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
      return [{ niveau, garcons, filles, redoublants }];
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
        : uncountedTexts(headcount(pupils)).map(
            (text) => `${label} : ${text}, ${text.endsWith('genre') ? 'garçons et filles' : 'redoublants'} à saisir.`,
          ),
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
    // who came back from a new account has two of one name
    ...left.map(({ nom, effectif }) => `${nom}, effectif ${effectif ?? '?'} : n'est plus rattachée, à vérifier.`),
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
