import type { YearMonth } from '../../src/core/days';
import { isSamePerson } from '../../src/core/labels';
import { isKindergartenLevel, levels } from '../../src/core/levels';
import { counted } from '../../src/core/numbers';
import {
  carriedOver,
  defaultReportContent,
  isSameClass,
  normalizeReportContent,
  textFrom,
  type ClassLine,
  type MonthlyReportContent,
  type StaffLine,
} from '../../src/features/monthlyReport/content/reportContent';
import { schoolYearOfMonth } from '../../src/features/monthlyReport/content/months';
import { sexOf } from '../../src/features/pupils/pupilRecord';
import type { Establishment } from '../data/direction';
import type { ClassRecord, PupilRecord } from '../data/model';
import type { Work } from '../http/route';
import { attachedClasses, hasYears, headcount, type AttachedClass } from './attachedClasses';
import { sentTo } from './senders';

/** What is known of a school for a month that nobody has reported yet, and what the director should look at in it. */
export function reportPrefill(
  work: Work,
  directed: Establishment,
  mois: YearMonth,
  earlier: MonthlyReportContent | undefined,
): { contenu: MonthlyReportContent; alertes: string[] } {
  const school: Establishment = { ...directed, annee_scolaire: schoolYearOfMonth(mois) };
  const { nom: etablissement, code_officiel: code_ecole, drena, iepp, localite, role, classes_declarees } = school;
  const identity = { drena, iepp, localite, etablissement, code_ecole, directeur: role.nom };
  const empty = defaultReportContent(mois, identity);
  const begun = earlier ? carriedOver(empty, earlier) : empty;
  const attached = attachedClasses(work, school).filter(({ reason }) => reason !== 'ANNEE_DIFFERENTE');
  const known = attached.filter(({ reason }) => !reason);
  const sent = staffOf(work, school, attached);
  const { staff, classes } = joinedWith(begun, sent, known.map(classLine));
  // who has left the school since is among them
  const keptStaff = sent.length > 0 ? staff.filter(({ nom }) => !sent.some((one) => isSamePerson(one.nom, nom))) : [];
  const kept = classes.filter((line) => !known.some(({ record }) => isSameClass(line, record)));
  const missing = (classes_declarees ?? 0) - known.length;
  return {
    contenu: normalizeReportContent({
      ...begun,
      effectifs: {
        maternelle: earlier?.effectifs.maternelle || known.some(({ record }) => isKindergartenLevel(record?.niveau)),
        lignes: levels.flatMap((niveau) => {
          const pupils = known.filter(({ record }) => record?.niveau === niveau).flatMap((one) => one.pupils);
          if (pupils.length === 0) return [];
          const { garcons, filles, redoublants } = headcount(pupils);
          const calcul = {
            ...(pupils.every(hasSex) ? { garcons, filles } : { garcons: null, filles: null }),
            redoublants: pupils.every(hasYears) ? redoublants : null,
          };
          return [{ niveau, ...calcul, calcul }];
        }),
        calcule_le: known.length > 0 ? work.now().toISOString() : '',
      },
      personnel: { lignes: staff },
      classes,
    }),
    alertes: [
      ...(missing > 0
        ? [
            `${counted(missing, 'classe non rattachée', 'classes non rattachées')} : complétez les effectifs de leur niveau.`,
          ]
        : []),
      ...attached
        .filter(({ reason }) => reason)
        .map(({ record }) => `${record?.nom ?? 'Une classe'} : effectifs indisponibles, à saisir.`),
      ...(known.length > 0 ? kept : []).map(({ nom }) => `${nom} : repris du rapport précédent, à vérifier.`),
      ...(keptStaff.length > 0
        ? [`Personnel repris du rapport précédent, à vérifier : ${keptStaff.map(({ nom }) => nom).join(', ')}.`]
        : []),
      ...known.flatMap(({ record, pupils }) => [
        ...uncounted(record, pupils, hasSex, 'sans genre, garçons et filles à saisir.'),
        ...uncounted(record, pupils, hasYears, 'sans scolarité en classe, redoublants à saisir.'),
      ]),
    ],
  };
}

// Where some pupils lack what a count is made of, the director counts: a sum without them would be reported as the whole.
const hasSex = (pupil: PupilRecord) => sexOf(pupil) !== undefined;

function uncounted(
  record: ClassRecord | undefined,
  pupils: readonly PupilRecord[],
  has: (pupil: PupilRecord) => boolean,
  what: string,
): string[] {
  const count = pupils.filter((pupil) => !has(pupil)).length;
  return count > 0 ? [`${record?.nom ?? ''} : ${counted(count, 'élève')} ${what}`] : [];
}

const classLine = ({ record, pupils }: AttachedClass): ClassLine => ({
  ...{ nom: record?.nom ?? '', niveau: record?.niveau ?? '', effectif: pupils.length },
});

/**
 * The staff and the classes of the report before, with what teachers have sent since: whoever uses no phone was entered by
 * the director, and so was what no sheet tells.
 */
function joinedWith(
  { personnel, classes }: MonthlyReportContent,
  sent: readonly StaffLine[],
  attached: readonly ClassLine[],
) {
  const known = personnel.lignes.map((line) => ({ line, sent: sent.find((one) => isSamePerson(one.nom, line.nom)) }));
  const told = (line: StaffLine) => Object.fromEntries(Object.entries(line).filter(([, value]) => value !== ''));
  const staff = [
    ...known.map(({ line, sent: own }) => ({
      ...line,
      ...(own && { ...told(own), nom: line.nom, cours: line.cours || own.cours }),
    })),
    ...sent.filter((one) => !known.some((line) => line.sent === one)),
  ].map((line) => ({ ...line, statut: line.statut ?? 'titulaire' }));
  const flags = { jumelee: false, double_vacation: false, double_flux: false };
  const order = ({ niveau }: ClassLine) => levels.indexOf(niveau as never) + 1 || levels.length + 1;
  return {
    staff,
    classes: [
      ...attached.map((line) => ({ ...flags, ...classes.find((one) => isSameClass(one, line)), ...line })),
      ...classes.filter((line) => !attached.some((one) => isSameClass(line, one))),
    ].toSorted((one, other) => order(one) - order(other)),
  };
}

/** Those who sent their personnel sheet, and the teachers of the attached classes as far as they share their names. */
function staffOf({ data }: Work, school: Establishment, attached: readonly AttachedClass[]): readonly StaffLine[] {
  const lines = new Map<string, StaffLine>();
  for (const { attachment, named, record } of attached) {
    const sexe = attachment.civilite === 'M.' ? 'M' : attachment.civilite ? 'F' : '';
    if (named)
      lines.set(attachment.account, {
        ...{ nom: attachment.nom_enseignant, sexe, matricule: '', corps: '', grade: '' },
        ...{ cours: record?.niveau ?? '', fonction: '', contact: '' },
      });
  }
  for (const { account, contenu } of sentTo(data, school, 'FICHE_PERSONNEL', school.annee_scolaire)) {
    const [nom, sexe, matricule, corps, grade, fonction, contact] = [
      ...['nom', 'genre', 'matricule', 'emploi', 'classe_grade', 'fonction', 'contact1'],
    ].map((key) => textFrom(contenu[key]));
    const cours = lines.get(account)?.cours ?? '';
    if (nom) lines.set(account, { nom, sexe, matricule, corps, grade, cours, fonction, contact });
  }
  return [...lines.values()];
}
