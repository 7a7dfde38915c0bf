/*
 * Computes the documents that show a class's results from one snapshot of its marks: an
 * evaluation, a month, a pupil's year and the class statistics. classCalculator drops marks of
 * other classes or years and refuses what cannot be computed; the class then groups the rest by
 * pupil and evaluation. Each document draws its averages, ranks and subject totals from private
 * methods, several of which keep their answers in maps. Those maps are not emptied, so changed
 * marks need a new calculator. The arithmetic comes from the averages module, while the choice of
 * marks and pupils is made here.
 */
import {
  availableEvaluations,
  averageBase,
  compositionNamesForLevel,
  currentMonthName,
  evaluationLabel,
  evaluationNamesForLevel,
  isMonthly,
  monthlyPrefix,
  schoolMonths,
  subjectTotalsFor,
  type SchoolMonth,
  type SubjectTotals,
} from '../../../core/evaluations';
import { evaluationTotals, lacksMark, subjectsMarked, type EvaluationTotals } from '../../../core/evaluationTotals';
import { isPrimaryLevel } from '../../../core/levels';
import {
  annualSummaryOf,
  classAverages,
  formerTotals,
  marksBySubject,
  mean,
  mentionFor,
  pupilAnnualSummary,
  pupilEvaluationResult,
  rankByValue,
  reaches,
  type ClassRules,
} from './averages';
import type {
  AnnualSummary,
  ClassSnapshot,
  ClassStatistics,
  EvaluationAverage,
  EvaluationResults,
  Mark,
  MonthlyResults,
  PupilEvaluationRow,
  Rank,
  ResultsDocuments,
  ResultsKind,
  ResultsRequest,
  SubjectTotal,
  Transcript,
} from '../../../core/classResults';

/**
 * The results of one class and year, computed on the phone. Nothing where the phone cannot: marks are missing, the
 * level has no numbers, or one mark is impossible; the backend's answer serves then.
 */
export function classCalculator(snapshot: ClassSnapshot, today: string): ClassCalculator | undefined {
  if (!snapshot.notes_completes || !isPrimaryLevel(snapshot.niveau)) return undefined;
  // A mark that names no class or year counts as one of the snapshot's. Filtering comes before the
  // check, so an impossible mark from elsewhere does not block this class.
  const marks = snapshot.notes.filter(
    (mark) =>
      (mark.classroom_id ?? snapshot.classroom_id) === snapshot.classroom_id &&
      (mark.annee_scolaire ?? snapshot.annee_scolaire) === snapshot.annee_scolaire,
  );
  // A class without marks passes, since `every` holds for an empty list; its averages are then
  // null.
  return marks.every(isPossible) ? new ClassCalculator(snapshot, marks, today) : undefined;
}

/**
 * Averages divide by the total, so it must be above zero even when the mark is null. Zero and the
 * full total are both possible marks.
 */
const isPossible = ({ note_obtenue: value, bareme: total }: Mark) =>
  Number.isFinite(total) && total > 0 && (value === null || (Number.isFinite(value) && value >= 0 && value <= total));

/** One document; nothing where the phone cannot compute it. */
export const computeClassResults = <K extends ResultsKind>(
  snapshot: ClassSnapshot,
  request: ResultsRequest<K>,
  today: string,
): ResultsDocuments[K] | undefined => classCalculator(snapshot, today)?.compute(request);

/** Marks are sorted by pupil and evaluation once, and each ranking is made once for the whole class. */
class ClassCalculator {
  readonly #snapshot: ClassSnapshot;
  readonly #rules: ClassRules;
  readonly #today: string;
  readonly #marks: readonly Mark[];
  /**
   * Keyed by the marks and not by the list of pupils: who has no mark has no entry.
   */
  readonly #byPupil: ReadonlyMap<string, readonly Mark[]>;
  /** Evaluation → pupil → marks. */
  readonly #byEvaluation = new Map<string, Map<string, Mark[]>>();
  readonly #summaries = new Map<string, AnnualSummary>();
  readonly #evaluations = new Map<string, ReadonlyMap<string, EvaluationAverage>>();
  /**
   * Besides evaluation names it holds the key 'MGA' for the ranking of the year, so no evaluation
   * may have that name.
   */
  readonly #ranks = new Map<string, ReadonlyMap<string, Rank>>();
  /** Evaluation → those with marks. */
  readonly #subjects = new Map<string, ReadonlySet<string>>();
  readonly #totals = new Map<string, EvaluationTotals>();

  constructor(snapshot: ClassSnapshot, marks: readonly Mark[], today: string) {
    this.#snapshot = snapshot;
    this.#rules = {
      level: snapshot.niveau,
      custom: snapshot.baremes_personnalises,
      // Called later, not here: #byEvaluation is still empty at this point, and #totalsIn would
      // remember totals made from no marks.
      totalsIn: (evaluation) => this.#totalsIn(evaluation).totals,
    };
    this.#today = today;
    this.#marks = marks;
    const byPupil = new Map<string, Mark[]>();
    for (const mark of marks) {
      // Both groupings hold the same mark objects, in the order of the snapshot and including
      // marks not entered.
      remembered(byPupil, mark.student_id, () => []).push(mark);
      const inEvaluation = remembered(this.#byEvaluation, mark.type_evaluation, () => new Map<string, Mark[]>());
      remembered(inEvaluation, mark.student_id, () => []).push(mark);
    }
    this.#byPupil = byPupil;
  }

  compute<K extends ResultsKind>(request: ResultsRequest<K>): ResultsDocuments[K] | undefined {
    // The entries are functions, so the requested document alone is computed. The mapped type
    // makes a kind without an entry a compile error.
    const documents: { [kind in ResultsKind]: () => ResultsDocuments[kind] | undefined } = {
      releveEleve: () => this.transcript(request.student_id),
      resultatsEvaluation: () => this.evaluation(request.type_evaluation),
      statistiquesClasse: () => this.statistics(),
      compositionMensuelle: () => this.month(request.mois),
    };
    return documents[request.kind]();
  }

  evaluation(evaluation: string | undefined): EvaluationResults | undefined {
    const { niveau: level, eleves: pupils } = this.#snapshot;
    // Names that the level does not have stop here, before #present and #totalsIn, whose non-null
    // assertions take a known evaluation for granted.
    if (!evaluation || !evaluationNamesForLevel(level).includes(evaluation)) return undefined;
    const base = averageBase(level, this.#rules.custom);
    const entered = this.#entered();
    const { totals, apart } = this.#totalsIn(evaluation);
    // Listed pupils are ranked among themselves. Those without an average go in as null, get no
    // rank and do not count in its effectif_classe.
    const ranks = rankByValue(
      new Map(pupils.map(({ student_id }) => [student_id, this.#result(student_id, evaluation).valeur])),
    );
    // `?? []` drops null but keeps 0, so a pupil who averages 0 still weighs in the class figures.
    const averages = pupils.flatMap(({ student_id }) => this.#result(student_id, evaluation).valeur ?? []);
    // matieres_a_part and anciens_baremes are left out when empty, so readers must expect them to
    // be absent. The rang of a subject set apart is its index, from 0, among the present subjects
    // of the class.
    return {
      base_moyenne: base,
      type_evaluation: evaluation,
      libelle: evaluationLabel(evaluation),
      mensuelle: isMonthly(evaluation),
      evaluations_disponibles: availableEvaluations(level),
      evaluations_saisies: evaluationNamesForLevel(level).filter((name) => entered.has(name)),
      matieres: listed(totals),
      ...(hasAny(apart) && {
        matieres_a_part: listed(this.#present(evaluation)).flatMap((subject, rang) =>
          Object.hasOwn(apart, subject.discipline) ? { ...subject, rang } : [],
        ),
      }),
      eleves: pupils.map((pupil): PupilEvaluationRow => {
        const moyenne = this.#result(pupil.student_id, evaluation);
        const marks = this.#in(pupil.student_id, evaluation);
        // Holds the total a mark was given on where it differs: a mark out of 10 in a subject that
        // counts 20 gives 10 here.
        const anciens_baremes = formerTotals(marks, this.#rules, evaluation);
        return {
          student_id: pupil.student_id,
          nom: pupil.nom ?? '',
          prenoms: pupil.prenoms ?? '',
          sexe: pupil.sexe ?? null,
          contacts: pupil.contacts ?? null,
          notes: marksBySubject(marks, this.#rules, evaluation),
          ...(hasAny(anciens_baremes) && { anciens_baremes }),
          total: moyenne.total_points,
          total_bareme: moyenne.total_bareme,
          moyenne,
          observation: mentionFor(moyenne.valeur, this.#rules),
          rang: ranks.get(pupil.student_id) ?? null,
        };
      }),
      statistiques: {
        effectif: pupils.length,
        effectif_classe: averages.length,
        moyenne_classe: mean(averages),
        plus_forte: averages.length > 0 ? Math.max(...averages) : null,
        plus_faible: averages.length > 0 ? Math.min(...averages) : null,
        nb_moyenne: averages.filter((average) => reaches(average, base / 2)).length,
      },
    };
  }

  month(asked: string | undefined): MonthlyResults | undefined {
    // An asked month is checked against the same list as the current one. A name outside it gives
    // undefined, which both && below pass on.
    const mois = schoolMonths.find((month) => month === (asked ?? currentMonthName(this.#today)));
    const results = mois && this.evaluation(monthlyPrefix + mois);
    return results && { ...results, mois, mois_disponibles: schoolMonths, mois_saisis: monthsIn(this.#entered()) };
  }

  transcript(pupil: string | undefined): Transcript | undefined {
    // Marks alone are not enough: a pupil who is not in the list has no transcript.
    const eleve = this.#snapshot.eleves.find(({ student_id }) => student_id === pupil);
    if (!eleve) return undefined;
    const id = eleve.student_id;
    const marks = this.#of(id);
    // `notes` shows every mark of the pupil, also those not entered or in subjects that no longer
    // count, while the averages skip both.
    return {
      base_moyenne: averageBase(this.#rules.level, this.#rules.custom),
      eleve: { ...eleve },
      notes: marks.map(({ type_evaluation, discipline, note_obtenue, bareme }) => ({
        type_evaluation,
        discipline,
        note_obtenue,
        bareme,
        statut: note_obtenue === null ? 'NON_SAISI' : 'SAISIE',
      })),
      resultats: this.#summary(id),
      rang: this.#annualRanks().get(id) ?? null,
      appreciation: this.#snapshot.appreciations[id] ?? '',
      compositions_mensuelles: monthsIn(enteredIn(marks)).map((mois) => {
        // The months come from this pupil's own entered marks, so a month in which others alone
        // were marked makes no row.
        const evaluation = monthlyPrefix + mois;
        const moyenne = this.#result(id, evaluation);
        return {
          mois,
          notes: marksBySubject(this.#in(id, evaluation), this.#rules, evaluation),
          moyenne,
          rang: this.#rankIn(id, evaluation),
          observation: mentionFor(moyenne.valeur, this.#rules),
        };
      }),
      rangs_evaluations: Object.fromEntries(
        compositionNamesForLevel(this.#rules.level).map((name) => [name, this.#rankIn(id, name)]),
      ),
      notes_manquantes: compositionNamesForLevel(this.#rules.level).filter((name) => this.#lacksMark(id, name)),
      matieres: this.#subjectsOfYear(),
      baremes: Object.fromEntries(
        compositionNamesForLevel(this.#rules.level).map((name) => {
          // Subjects set apart have a total here too, though they do not count in the composition.
          const { totals, apart } = this.#totalsIn(name);
          return [name, { ...totals, ...apart }];
        }),
      ),
    };
  }

  statistics(): ClassStatistics {
    const pupils = this.#snapshot.eleves.map(({ student_id }) => student_id);
    // Pupils without an annual average stay in as null: they count in effectif, but not in the
    // mean or the ranking.
    const annual = new Map(pupils.map((id) => [id, this.#summary(id).mga.valeur]));
    const averages = [...annual.values()].filter((value) => value !== null);
    // The summary of all marks taken together supplies names, statuses and points by evaluation;
    // classAverages then replaces each valeur with the mean over the pupils.
    return {
      base_moyenne: averageBase(this.#rules.level, this.#rules.custom),
      effectif: pupils.length,
      effectif_avec_moyenne: averages.length,
      moyenne_generale: mean(averages),
      meilleure_note: averages.length > 0 ? Math.max(...averages) : null,
      evolution_par_evaluation: classAverages(
        pupilAnnualSummary(this.#marks, this.#rules).evaluations,
        pupils.map((id) => this.#summary(id)),
      ),
      resultats_par_eleve: Object.fromEntries(pupils.map((id) => [id, this.#summary(id)])),
      classement: Object.fromEntries(rankByValue(annual)),
    };
  }

  #entered(): ReadonlySet<string> {
    // A list that comes with the snapshot wins, even an empty one.
    return new Set(this.#snapshot.evaluations_saisies ?? enteredIn(this.#marks));
  }

  #of(pupil: string): readonly Mark[] {
    return this.#byPupil.get(pupil) ?? [];
  }

  #in(pupil: string, evaluation: string): readonly Mark[] {
    return this.#byEvaluation.get(evaluation)?.get(pupil) ?? [];
  }

  /** Subjects and totals as the class has them now. */
  #present(evaluation: string): SubjectTotals {
    return subjectTotalsFor(this.#rules.level, evaluation, this.#rules.custom)!;
  }

  /** As the class has them now, and those that were taken out since a composition that counts them. */
  #subjectsOfYear(): readonly SubjectTotal[] {
    const marked = compositionNamesForLevel(this.#rules.level).map((name) => this.#totalsIn(name).totals);
    const now = this.#present('Composition 1');
    // `now` is spread twice: first to fix the order, last so that its totals win. With A 10 and B
    // 20 now, and A 20 and C 10 in a composition, the result is A 10, B 20, C 10. A removed
    // subject takes its total from the last composition that counts it.
    return listed({ ...now, ...Object.assign({}, ...marked), ...now });
  }

  #totalsIn(evaluation: string): EvaluationTotals {
    const { level, custom } = this.#rules;
    // The marks are taken raw on purpose: marksBySubject asks the rules for the totals, which
    // would lead back here without end. As a function, this runs just when the totals are not yet
    // remembered.
    const marks = () =>
      [...(this.#byEvaluation.get(evaluation)?.values() ?? [])]
        .flat()
        .flatMap(({ note_obtenue, ...mark }) => (note_obtenue === null ? [] : { ...mark, count: 1 }));
    return remembered(this.#totals, evaluation, () =>
      evaluationTotals(
        { level, custom, pupils: this.#snapshot.eleves.length, entered: this.#entered() },
        evaluation,
        marks(),
      )!,
    );
  }

  #result(pupil: string, evaluation: string): EvaluationAverage {
    // A pupil without a single mark is not in the map. The fallback gives a null average that
    // still carries the full total of the evaluation.
    return this.#resultsIn(evaluation).get(pupil) ?? pupilEvaluationResult([], this.#rules, evaluation);
  }

  #resultsIn(evaluation: string): ReadonlyMap<string, EvaluationAverage> {
    // One pass covers all pupils with a mark somewhere in the year, so those absent from this
    // evaluation get a null average.
    return remembered(
      this.#evaluations,
      evaluation,
      () =>
        new Map(
          [...this.#byPupil.keys()].map((id) => [
            id,
            pupilEvaluationResult(this.#in(id, evaluation), this.#rules, evaluation),
          ]),
        ),
    );
  }

  #lacksMark(pupil: string, evaluation: string): boolean {
    const bySubject = (marks: readonly Mark[]) => marksBySubject(marks, this.#rules, evaluation);
    // The subjects marked are gathered once from the whole class, then each pupil's own marks are
    // held against them.
    const marked = remembered(this.#subjects, evaluation, () =>
      subjectsMarked([...(this.#byEvaluation.get(evaluation)?.values() ?? [])].map(bySubject)),
    );
    return lacksMark(bySubject(this.#in(pupil, evaluation)), marked);
  }

  #rankIn(pupil: string, evaluation: string): Rank | null {
    const ranks = remembered(this.#ranks, evaluation, () =>
      rankByValue(new Map([...this.#resultsIn(evaluation)].map(([id, { valeur }]) => [id, valeur]))),
    );
    // Who has no average in the evaluation is left out of the ranking and gets null, not the last
    // rank.
    return ranks.get(pupil) ?? null;
  }

  #summary(pupil: string): AnnualSummary {
    // Going through #result reuses the averages already made for each evaluation.
    return remembered(this.#summaries, pupil, () =>
      annualSummaryOf(this.#rules.level, (composition) => this.#result(pupil, composition)),
    );
  }

  #annualRanks(): ReadonlyMap<string, Rank> {
    return remembered(this.#ranks, 'MGA', () =>
      rankByValue(new Map([...this.#byPupil.keys()].map((id) => [id, this.#summary(id).mga.valeur]))),
    );
  }
}

const hasAny = (table: object): boolean => Object.keys(table).length > 0;
const listed = (totals: SubjectTotals): readonly SubjectTotal[] =>
  Object.entries(totals).map(([discipline, bareme]) => ({ discipline, bareme }));

/**
 * An evaluation counts as soon as one mark in it is not null; rows without a mark do not open it.
 */
function enteredIn(marks: readonly Mark[]): ReadonlySet<string> {
  const evaluations = new Set<string>();
  for (const { type_evaluation, note_obtenue } of marks) if (note_obtenue !== null) evaluations.add(type_evaluation);
  return evaluations;
}
/**
 * The result follows the order of schoolMonths, whatever the order of the marks.
 */
const monthsIn = (evaluations: ReadonlySet<string>): readonly SchoolMonth[] =>
  schoolMonths.filter((month) => evaluations.has(monthlyPrefix + month));

/**
 * Returns the stored object itself, which lets the constructor push into it. `make` must not ask
 * the same map for the same key: nothing is stored until it returns, so it would call itself
 * endlessly.
 */
function remembered<K, V>(known: Map<K, V>, key: K, make: () => V): V {
  if (!known.has(key)) known.set(key, make());
  return known.get(key)!;
}
