import type {
  ClassEntry,
  ClassFigures,
  ClassResultsAnswer,
  ComparedClass,
  RankedPupil,
  SuccessBySex,
} from '../../src/core/directorAnswers';
import { textOf } from '../../src/data/json';
import { comparePupilsByName } from '../../src/data/pupilOrder';
import type { Work } from '../http/route';
import { observationsShared, sharedTeacher } from '../routes/directorAccess';
import { headcount, isKindergarten, observationsOf, repeats, type AttachedClass } from './attachedClasses';
import {
  annual,
  averagesOf,
  enteredEvaluations,
  fewest,
  meanOf,
  newestFirst,
  periodLabel,
  successOf,
  tooFew,
  type PupilAverage,
} from './periods';

/** A class in the director's list. */
export function listedClass(work: Work, one: AttachedClass): ClassEntry {
  const { attachment, record, reason } = one;
  const common = {
    ...{ rattachement_id: attachment.id, disponible: !reason, statut: attachment.statut },
    nominatif_autorise: one.named,
    ...{ niveau: record?.niveau ?? '?', statut_synchro: one.synchronised, dernier_contact: one.lastContact },
  };
  if (reason === 'INDISPONIBLE') return { ...common, raison: reason };
  const named = { ...common, nom: record!.nom, annee_scolaire: record!.annee_scolaire, ...sharedTeacher(attachment) };
  if (reason) return { ...named, raison: reason };
  const counted = { ...named, ...headcount(one.pupils) };
  if (isKindergarten(one)) {
    const nombre_observations = observationsOf(work, one).length;
    return { ...counted, resultats_annuels: { nature: 'qualitatif', nombre_observations } };
  }
  const [latest] = enteredEvaluations([one]).toReversed();
  const year = periodFigures(one, annual);
  return {
    ...counted,
    resultats_annuels: { moyenne_classe: year?.moyenne ?? null, taux_reussite: year?.taux_reussite ?? null },
    derniere_periode: latest
      ? { type_evaluation: latest, libelle: periodLabel(latest), ...periodFigures(one, latest) }
      : null,
  };
}

/** A class beside the others in one period. */
export function comparedClass(one: AttachedClass, type: string): ComparedClass {
  const { label: classe, record } = one;
  const niveau = record?.niveau ?? '';
  const figures = periodFigures(one, type);
  if (!figures) return { classe, niveau, donnees_disponibles: false, statistiques: undefined, par_sexe: undefined };
  const { moyenne, base, taux_reussite } = figures;
  return {
    ...{ classe, niveau, donnees_disponibles: true },
    ...{ statistiques: { moyenne, base, taux_reussite }, par_sexe: bySex(one, type) },
  };
}

/** Of observations, newest first: more than a class writes in a year, and not too much for the director's phone to draw. */
const mostLetters = 2_000_000;

/** What the director may see of a class in one period: its pupils only where the teacher agreed. */
export function classResults(work: Work, one: AttachedClass, type: string): ClassResultsAnswer {
  const { named, lastContact, pupils } = one;
  const common = { nominatif: named, derniere_synchro: lastContact };
  if (isKindergarten(one)) {
    const observations = observationsOf(work, one);
    let room = mostLetters;
    const latest = observations.filter(({ donnees }) => (room -= JSON.stringify(donnees).length) > 0);
    const known = new Map(pupils.map((pupil) => [pupil.student_id, pupil]));
    return {
      ...{ ...common, nature: 'qualitatif', nombre_observations: observations.length },
      observations: observationsShared(one.attachment)
        ? latest.map(({ student_id, donnees }) => {
            const { nom, prenoms } = known.get(student_id ?? '') ?? {};
            const text = (field: string) => textOf(donnees[field]);
            const seen = { critere: text('critere'), fait_observe: text('fait_observe') };
            return {
              eleve: { nom, prenoms },
              eleve_ref: student_id ?? '',
              donnees: { date: text('date'), ...seen, appreciation: text('appreciation') },
            };
          })
        : undefined,
    };
  }
  const evaluations_disponibles = newestFirst(enteredEvaluations([one]));
  const figures = periodFigures(one, type);
  if (!figures) return { ...common, evaluations_disponibles, donnees_disponibles: false };
  const par_sexe = bySex(one, type);
  return {
    ...{ ...common, evaluations_disponibles, donnees_disponibles: true, statistiques: figures, par_sexe },
    chiffres_masques: !named && (tooFew(figures.avec_moyenne) || par_sexe.masque),
    ...(named ? pupilRows(one, type) : { eleves: undefined, matieres: undefined }),
  };
}

/** Nothing where the class has no average in the period. */
export function periodFigures(one: AttachedClass, type: string): ClassFigures | undefined {
  const result = averagesOf(one, type);
  if (!result || result.averages.length === 0) return undefined;
  const { base, averages } = result;
  const counted = { base, avec_moyenne: averages.length, effectif: one.pupils.length };
  const values = averages.map(({ average }) => average);
  if (!one.named && values.length < fewest)
    return { ...counted, moyenne: null, taux_reussite: null, plus_forte: null, plus_faible: null };
  return {
    ...{ ...counted, moyenne: meanOf(averages), taux_reussite: successOf(averages, base) },
    ...{ plus_forte: Math.max(...values), plus_faible: Math.min(...values) },
  };
}

/** Both are hidden where one is too small: the other would tell it. */
function bySex(one: AttachedClass, type: string): SuccessBySex {
  const { base, averages } = averagesOf(one, type) ?? { base: 20, averages: [] as PupilAverage[] };
  const girls = averages.filter(({ sexe }) => sexe === 'F');
  const boys = averages.filter(({ sexe }) => sexe === 'M');
  const masque = !one.named && (tooFew(girls.length) || tooFew(boys.length));
  const rate = (pupils: readonly PupilAverage[]) => ({ taux_reussite: masque ? null : successOf(pupils, base) });
  return { filles: rate(girls), garcons: rate(boys), masque };
}

/** The pupils by rank, the unranked ones last. */
function pupilRows({ calculator, pupils }: AttachedClass, type: string) {
  const year = type === annual ? calculator!.statistics() : undefined;
  const evaluation = year ? undefined : calculator!.evaluation(type)!;
  const results = new Map(evaluation?.eleves.map((row) => [row.student_id, row]));
  const rows = pupils.map((pupil): RankedPupil => {
    const { student_id, nom = '', prenoms = '' } = pupil;
    const result = results.get(student_id);
    const rank = (year ? year.classement[student_id] : result?.rang)?.rang;
    return {
      ...{ eleve: { nom, prenoms }, redoublant: repeats(pupil), rang: rank ? { rang: String(rank) } : null },
      moyenne: year ? year.resultats_par_eleve[student_id]?.mga.valeur : result?.moyenne.valeur,
      observation: result?.observation,
      notes: result?.notes,
      anciens_baremes: result?.anciens_baremes,
      total: result?.total,
      total_bareme: result?.total_bareme,
    };
  });
  const place = ({ rang }: (typeof rows)[number]) => Number(rang?.rang ?? Infinity);
  const matieres = evaluation?.matieres ?? [];
  return { eleves: rows.toSorted((a, b) => place(a) - place(b) || comparePupilsByName(a.eleve, b.eleve)), matieres };
}
