/*
 * Serves the marks and appreciations of a class, and saves or erases them. A write first passes
 * requirePupil; a mark then goes through keepMark, which puts it in the year of its class, counts
 * its version up by one and stores it under markKey. Erasing stores an entry whose record is null,
 * so that the version goes on counting and the total of the erased mark is remembered. Where the
 * pupil has been put away as a double, keepMark calls itself through giveToWhoStays to bring the
 * other pupil's mark along.
 */
import { evaluationNamesForLevel, subjectTotalsFor } from '../../src/core/evaluations';
import { canBeOn, evaluationTotals } from '../../src/core/evaluationTotals';
import { isKindergartenLevel } from '../../src/core/levels';
import type { Data } from '../data/data';
import type { Appreciation, AppreciationRecord, Mark, MarkRecord } from '../data/model';
import { Refusal } from '../http/refusal';
import { account, type Work } from '../http/route';
import { level, number, text, written, year } from '../http/shapes';
import { ownClass } from './classes';
import { ownPupil } from './pupils';

/**
 * These four fields make up a mark's key, except that the class's own year takes the place of the
 * one sent.
 */
export const markPlace = { student_id: text, annee_scolaire: year, type_evaluation: text, discipline: text };
export const markValue = { niveau: level, note_obtenue: number, bareme: number };
const school = { school_id: text };

export const markRoutes = [
  account('GET /classes/:class/notes', { query: { ...school, annee_scolaire: year } }, (call) =>
    marksOfClass(call, call.query.school_id, call.params.class, call.query.annee_scolaire),
  ),
  account('POST /classes/:class/notes', { body: { ...school, ...markPlace, ...markValue } }, (call) => {
    const { school_id, ...mark } = call.body;
    // The record can't be null here: saveMark hands keepMark a full record, and null stands for an
    // erased mark.
    return { note: saveMark(call, school_id, { ...mark, classroom_id: call.params.class }).record! };
  }),
  account('POST /classes/:class/notes/supprimer', { body: { ...school, ...markPlace } }, (call) => {
    const { school_id, ...place } = call.body;
    eraseMark(call, school_id, { ...place, classroom_id: call.params.class });
  }),
  account(
    'POST /classes/:class/students/:pupil/appreciation',
    { body: { ...school, annee_scolaire: year, texte: written('texte') } },
    (call) => {
      const { school_id, ...written } = call.body;
      saveAppreciation(call, school_id, call.params.class, { student_id: call.params.pupil, ...written });
    },
  ),
];

type Place = Omit<MarkRecord, 'niveau' | 'note_obtenue' | 'bareme' | 'statut'>;
/**
 * For instance "P1|2025-2026|Composition|Lecture". The class is not part of the key, so a pupil
 * who changes class within a year keeps the same entries.
 */
export const markKey = (place: Place): string =>
  [place.student_id, place.annee_scolaire, place.type_evaluation, place.discipline].join('|');
export const appreciationKey = (written: { student_id: string; annee_scolaire: string }): string =>
  `${written.student_id}|${written.annee_scolaire}`;

function marksOfClass(work: Work, schoolId: string, classroom_id: string, annee_scolaire: string) {
  // The result is not needed; the call stands first so that the class is held against the account
  // and the school before its marks are read.
  ownClass(work, classroom_id, schoolId);
  return marksInYear(work.data, classroom_id, annee_scolaire);
}

/** Under the year that was asked for: a phone may not know yet that the class's was corrected. */
export function marksInYear(data: Data, classroom_id: string, annee_scolaire: string) {
  const marks = data.marks.where((mark) => mark.classroom_id === classroom_id);
  const appreciations = data.appreciations
    .where((written) => written.classroom_id === classroom_id)
    .map((written) => ({ ...written, record: { ...written.record, annee_scolaire } }));
  // An erased mark has a null record: it is missing from `notes`, yet its version is still listed,
  // so a phone can tell that the entry moved on. The keys are rewritten to the year asked for:
  // "P1|2024-2025|…" becomes "P1|2025-2026|…". The replacement is a function because a plain
  // string would have its `$` signs read as patterns.
  return {
    classroom_id,
    annee_scolaire,
    notes: marks.flatMap(({ record }) => (record ? { ...record, annee_scolaire } : [])),
    appreciations: appreciations.map(({ record }) => record),
    versions: {
      notes: Object.fromEntries(
        marks.map((mark) => [mark.key.replace(`|${mark.annee_scolaire}|`, () => `|${annee_scolaire}|`), mark.version]),
      ),
      appreciations: Object.fromEntries(appreciations.map(({ record, version }) => [appreciationKey(record), version])),
    },
  };
}

/** A mark is in the year of its class, whichever one the phone that sends it still believes. */
export const inYearOfClass = <At extends { classroom_id: string }>(
  work: Work,
  at: At,
): At & { annee_scolaire: string } => ({
  ...at,
  annee_scolaire: ownClass(work, at.classroom_id).record.annee_scolaire,
});

type Entered = Omit<MarkRecord, 'statut'>;

/** `together`: all marks that came with it. */
export function saveMark(work: Work, schoolId: string, mark: Entered, together: readonly Entered[] = [mark]): Mark {
  requirePupil(work, schoolId, mark);
  const { niveau, type_evaluation, discipline, note_obtenue } = mark;
  const { record: classRecord } = ownClass(work, mark.classroom_id);
  // Both levels are tested, since the one sent with the mark may differ from the one the class has
  // here.
  if (isKindergartenLevel(niveau) || isKindergartenLevel(classRecord.niveau))
    throw new Refusal('Utilisez le suivi qualitatif de la maternelle.');
  if (!evaluationNamesForLevel(niveau).includes(type_evaluation))
    throw new Refusal(`Il n'y a pas d'évaluation « ${type_evaluation} » au ${niveau}.`);
  const bareme = totalOnArrival(work, mark, together);
  // Written as a negated whole so that NaN is refused too, as every comparison with it is false.
  // On a total of 10, both 0 and 10 pass and 10.5 doesn't.
  if (!(bareme > 0 && note_obtenue >= 0 && note_obtenue <= bareme))
    throw new Refusal(`Note invalide : ${note_obtenue} hors de l'intervalle [0, ${bareme}] pour ${discipline}`);
  // The total stored is the one found above, which may differ from the one sent.
  return keepMark(work, mark, { ...mark, bareme, statut: 'SAISIE' });
}

/**
 * A phone without network goes on typing on a total that another one has put right: the mark takes the one on which the class
 * is marked by now. One that was given on another total keeps it, also where it was erased and is put back, and where the
 * marks that came together are too high for the present one.
 */
function totalOnArrival(work: Work, mark: Entered, together: readonly Entered[]): number {
  const { classroom_id, type_evaluation, discipline, bareme } = mark;
  const { niveau: level, baremes_personnalises: custom } = ownClass(work, classroom_id).record;
  const before = work.data.marks.get(markKey(inYearOfClass(work, mark)));
  const present = subjectTotalsFor(level, type_evaluation, custom)?.[discipline];
  // The sent total stands if it is the class's present one, that of the stored mark or that of the
  // erased one. `bareme` is a number, so a missing value among the three can't match it.
  if ([present, before?.record?.bareme, before?.erasedTotal].includes(bareme)) return bareme;
  // Erased marks drop out here, so they have no say in the total.
  const ofClass = work.data.marks
    .where((one) => one.classroom_id === classroom_id)
    .flatMap(({ record }) => record ?? []);
  const pupils = work.data.pupils.where(({ record }) => record.active && record.classroom_id === classroom_id).length;
  const entered = new Set(ofClass.map((one) => one.type_evaluation));
  // Each single mark goes in with a count of 1.
  const inEvaluation = ofClass.flatMap((one) => (one.type_evaluation === type_evaluation ? { ...one, count: 1 } : []));
  const { totals } = evaluationTotals({ level, custom, pupils, entered }, type_evaluation, inEvaluation) ?? {};
  // Without a total for this subject the sent one is kept.
  const total = totals?.[discipline] ?? bareme;
  const isOfList = (one: Entered) =>
    one.classroom_id === classroom_id &&
    one.type_evaluation === type_evaluation &&
    one.discipline === discipline &&
    one.bareme === bareme;
  const given = together.filter(isOfList).map((one) => one.note_obtenue);
  // The mark itself is never converted. With 20 sent and 10 present, a 15 stays on 20; an 8
  // becomes 8 on 10, but only if canBeOn accepts all marks of the same list, so that one list
  // isn't split over two totals.
  return mark.note_obtenue <= total && canBeOn(total, given) ? total : bareme;
}

export function eraseMark(work: Work, schoolId: string, place: Place): Mark {
  requirePupil(work, schoolId, place);
  return keepMark(work, place, null);
}

/**
 * Null as `given` erases. The callers have checked the pupil already; this function doesn't.
 */
function keepMark(work: Work, place: Place, given: MarkRecord | null): Mark {
  const { classroom_id, annee_scolaire, ...rest } = inYearOfClass(work, place);
  const key = markKey({ classroom_id, annee_scolaire, ...rest });
  const before = work.data.marks.get(key);
  // Saved, erased and put back gives versions 1, 2 and 3: an erased entry doesn't start again at
  // 1.
  const version = (before?.version ?? 0) + 1;
  const record = given && { ...given, annee_scolaire };
  // A mark on 20 leaves 20 behind when erased, and a second erasure carries that on. Saving a
  // record drops it, as the record has its own total.
  const erasedTotal = record ? undefined : (before?.record?.bareme ?? before?.erasedTotal);
  const apart = !giveToWhoStays(work, place, given, before);
  return work.data.marks.set(key, {
    ...{ key, version, classroom_id, annee_scolaire, record, ...(apart && { apart }) },
    ...(erasedTotal !== undefined && { erasedTotal }),
  });
}

/**
 * A phone may still send marks for an entry that another one has put away as a double. Who stays gets them too, unless he has
 * another mark there than his double had until now: false, and from then on that one is his own.
 */
function giveToWhoStays(work: Work, place: Place, given: MarkRecord | null, before?: Mark): boolean {
  // Applies only to an inactive pupil whose `doublons` name another id under his own; otherwise
  // there is nothing to pass on.
  const double = work.data.pupils.get(place.student_id)?.record;
  const student_id = double?.active === false && double.doublons?.[place.student_id];
  if (!student_id) return true;
  const kept = { ...place, student_id };
  const there = work.data.marks.get(markKey(inYearOfClass(work, kept)))?.record;
  const had = before?.record;
  // Two missing marks count as the same. If both pupils had 12 on 20 and the double now gets 14,
  // both get 14; if the other one had 13, his stays and the double's entry is set `apart`.
  const isSame = there?.note_obtenue === had?.note_obtenue && there?.bareme === had?.bareme;
  if (there && (before?.apart || !isSame)) return false;
  // With nothing there and nothing given, no empty entry is made for the other pupil.
  if (there || given) keepMark(work, kept, given && { ...given, student_id });
  return true;
}

export function saveAppreciation(
  work: Work,
  schoolId: string,
  classroom_id: string,
  record: AppreciationRecord,
): Appreciation {
  requirePupil(work, schoolId, { ...record, classroom_id });
  const { annee_scolaire } = inYearOfClass(work, { classroom_id });
  const key = appreciationKey({ ...record, annee_scolaire });
  // One appreciation per pupil and year; saving again replaces it under the next version.
  const version = (work.data.appreciations.get(key)?.version ?? 0) + 1;
  return work.data.appreciations.set(key, { version, classroom_id, record: { ...record, annee_scolaire } });
}

const requirePupil = (work: Work, school: string, at: { student_id: string; classroom_id: string }) =>
  ownPupil(work, { school, class: at.classroom_id, pupil: at.student_id });
