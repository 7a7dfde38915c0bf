import { dequal } from 'dequal/lite';
import { isSamePerson } from '../../../core/labels';
import { readSchoolYear } from '../../../core/schoolYears';
import { isJsonMap } from '../../../data/json';
import { followingLists, isSameClass } from './followedLists';
import { normalizeReportContent, type ClassLine, type MonthlyReportContent } from './reportContent';

/**
 * Takes over from earlier months, the latest first, what hardly changes: the premises, the staff and the classes. Each answer
 * is that of the last month that has it.
 */
export function carriedOver(
  begun: MonthlyReportContent,
  earlier: readonly MonthlyReportContent[],
): MonthlyReportContent {
  const [last, ...others] = earlier.map((report) => carriedFrom(begun, report));
  return last ? normalizeReportContent(others.reduce((known, one) => filledFrom(known, one, known), last)) : begun;
}

/**
 * A new school year has classes of its own, and nobody knows yet who holds which. Who directs the school now signs, whoever
 * did before.
 */
function carriedFrom(begun: MonthlyReportContent, earlier: MonthlyReportContent): MonthlyReportContent {
  const { gardien, cantine, rationnaires, classes_autorisees } = earlier.fonctionnement;
  const { annee_scolaire, directeur } = begun.identification;
  const isSameDirector = !directeur || isSamePerson(directeur, earlier.identification.directeur);
  const known = Object.entries(earlier.identification).filter(
    ([key, value]) => value !== '' && (isSameDirector || !key.includes('directeur')),
  );
  const sameYear = readSchoolYear(earlier.identification.annee_scolaire) === readSchoolYear(annee_scolaire);
  const { listes } = earlier;
  const ofYear = <Line extends object>(staff: readonly Line[]) =>
    sameYear ? staff : staff.map((line) => ({ ...line, cours: '' }));
  return {
    ...begun,
    identification: { ...begun.identification, ...Object.fromEntries(known), annee_scolaire },
    effectifs: { ...begun.effectifs, maternelle: earlier.effectifs.maternelle },
    ecole: earlier.ecole,
    fonctionnement: { ...begun.fonctionnement, gardien, cantine, rationnaires, classes_autorisees },
    classes: sameYear ? earlier.classes : [],
    personnel: { ...begun.personnel, lignes: ofYear(earlier.personnel.lignes) },
    ...(listes && {
      listes: { ...listes, personnel: ofYear(listes.personnel), classes: sameYear ? listes.classes : [] },
    }),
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

/**
 * A report that was begun from an earlier proposal, with what is proposed now: that alone while nobody has written, else
 * only what is still missing is filled from it. What was emptied stays empty.
 */
export function withProposals(
  own: MonthlyReportContent,
  proposed: MonthlyReportContent,
  begunFrom: MonthlyReportContent,
): MonthlyReportContent {
  if (dequal(own, begunFrom)) return proposed;
  return filledFrom(proposed.listes ? followingLists(own, proposed.listes) : own, proposed, begunFrom);
}
const filledFrom = <Value>(own: Value, proposed: unknown, begunFrom: unknown): Value =>
  (isJsonMap(own) && isJsonMap(proposed) && isJsonMap(begunFrom)
    ? Object.fromEntries(
        Object.entries(own).map(([key, value]) => [key, filledFrom(value, proposed[key], begunFrom[key])]),
      )
    : isMissing(own) && isMissing(begunFrom)
      ? proposed
      : own) as Value;
const isMissing = (value: unknown): boolean =>
  value === undefined || value === '' || value === null || (Array.isArray(value) && value.length === 0);

/** Whether nothing stands in a report but what is proposed without it: then nobody has written it. */
export function saysNothing(own: MonthlyReportContent, proposed: MonthlyReportContent): boolean {
  const isProposed = (value: unknown, known: unknown): boolean =>
    isMissing(value) ||
    dequal(value, known) ||
    (isJsonMap(value) && isJsonMap(known) && Object.entries(value).every(([key, one]) => isProposed(one, known[key])));
  const written = (content: MonthlyReportContent) => ({
    ...content,
    listes: undefined,
    effectifs: { ...content.effectifs, calcule_le: '' },
  });
  return isProposed(written(own), written(proposed));
}
