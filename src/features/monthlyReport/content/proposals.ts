import { isSamePerson } from '../../../core/labels';
import { readSchoolYear } from '../../../core/schoolYears';
import { isJsonMap } from '../../../data/json';
import { isSameClass } from './following';
import { normalizeReportContent, type ClassLine, type MonthlyReportContent } from './reportContent';

/**
 * Takes over from earlier months, the latest first, what hardly changes: the staff and the classes as they stood last, and
 * the premises, where each answer is that of the last month that has it.
 */
export function carriedOver(
  begun: MonthlyReportContent,
  earlier: readonly MonthlyReportContent[],
): MonthlyReportContent {
  const [last] = earlier;
  if (!last) return begun;
  const answers = earlier.map((report) => answersFrom(begun, report)).reduce(filledFrom);
  return normalizeReportContent({ ...begun, ...answers, ...linesFrom(begun, last) });
}

/** Who directs the school now signs, whoever did before. */
function answersFrom(begun: MonthlyReportContent, { identification, listes, ecole, ...earlier }: MonthlyReportContent) {
  const { gardien, cantine, rationnaires, classes_autorisees } = earlier.fonctionnement;
  const { annee_scolaire, directeur } = begun.identification;
  const isSameDirector = !directeur || isSamePerson(directeur, listes?.directeur ?? identification.directeur);
  const known = Object.entries(identification).filter(
    ([key, value]) => value !== '' && (isSameDirector || !key.includes('directeur')),
  );
  return {
    identification: { ...begun.identification, ...Object.fromEntries(known), annee_scolaire },
    ecole,
    fonctionnement: { ...begun.fonctionnement, gardien, cantine, rationnaires, classes_autorisees },
  };
}

/** A new school year has classes of its own, and nobody knows yet who holds which. */
function linesFrom(begun: MonthlyReportContent, { identification, listes, ...last }: MonthlyReportContent) {
  const isSameYear =
    readSchoolYear(identification.annee_scolaire) === readSchoolYear(begun.identification.annee_scolaire);
  const ofYear = <Line extends object>(staff: readonly Line[]) =>
    isSameYear ? staff : staff.map((line) => ({ ...line, cours: '' }));
  return {
    effectifs: { ...begun.effectifs, maternelle: last.effectifs.maternelle },
    classes: isSameYear ? last.classes : [],
    personnel: { ...begun.personnel, lignes: ofYear(last.personnel.lignes) },
    listes: listes && { ...listes, personnel: ofYear(listes.personnel), classes: isSameYear ? listes.classes : [] },
  };
}

/** With a class that the director entered; one entered in the month before is only brought up to date. */
export function withClass(classes: readonly ClassLine[], line: ClassLine): readonly ClassLine[] {
  // an attached class is counted by itself: another one may bear its name
  const place = classes.findIndex((one) => one.ref === undefined && isSameClass(line, one));
  const known = classes[place];
  if (!known) return [...classes, { ...line, jumelee: false, double_vacation: false, double_flux: false }];
  const { niveau, effectif } = known;
  return classes.with(place, { ...known, niveau: line.niveau || niveau, effectif: line.effectif ?? effectif });
}

const filledFrom = <Value>(own: Value, earlier: unknown): Value =>
  (isJsonMap(own) && isJsonMap(earlier)
    ? Object.fromEntries(Object.entries(own).map(([key, value]) => [key, filledFrom(value, earlier[key])]))
    : isMissing(own)
      ? earlier
      : own) as Value;
const isMissing = (value: unknown): boolean => value === undefined || value === '' || value === null;
