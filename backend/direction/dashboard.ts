import { sumOf } from '../../src/core/numbers';
import type { Consolidated, DashboardAnswer, MarksCompleteness } from '../../src/core/directorAnswers';
import { dayOf } from '../../src/core/clock';
import { preparedSchoolYear } from '../../src/core/schoolYears';
import { levels } from '../../src/core/levels';
import type { Establishment } from '../data/direction';
import type { Work } from '../http/route';
import { attachmentsTo, yearOfClass } from '../routes/directorAccess';
import { attachedClasses, headcount, type AttachedClass } from './attachedClasses';
import { periodFigures } from './classFigures';
import { annual, averagesOf, enteredEvaluations, periodLabel, sortedPeriods, successOf, tooFew } from './periods';

/** The whole school, from the classes attached to it; `asked` is a period, the latest one where nothing is asked. */
export function dashboard(work: Work, establishment: Establishment, asked: string | undefined): DashboardAnswer {
  const attached = attachedClasses(work, establishment).filter(({ reason }) => reason !== 'ANNEE_DIFFERENTE');
  const classes = attached.filter(({ reason }) => !reason);
  const entered = enteredEvaluations(classes);
  const type = asked ?? entered.at(-1);
  const byLevel = levels.flatMap((niveau) => {
    const ofLevel = classes.filter(({ record }) => record!.niveau === niveau);
    return ofLevel.length > 0 ? [{ niveau, ofLevel }] : [];
  });
  return {
    nb_classes: attached.length,
    nb_classes_disponibles: classes.length,
    nb_classes_sans_accord: classes.filter(({ named }) => !named).length,
    nb_enseignants: new Set(attached.map(({ attachment }) => attachment.account)).size,
    effectifs: headcount(classes.flatMap(({ pupils }) => pupils)),
    resultats_consolides: together(classes, annual),
    par_niveau: byLevel.map(({ niveau, ofLevel }) => ({
      ...{ niveau, classes: ofLevel.length, ...headcount(ofLevel.flatMap(({ pupils }) => pupils)) },
      taux_reussite: together(ofLevel, annual).taux_reussite,
    })),
    periode:
      type === undefined
        ? undefined
        : {
            ...{ type_evaluation: type, libelle: periodLabel(type), ...together(classes, type) },
            par_niveau: byLevel.map(({ niveau, ofLevel }) => ({ niveau, ...together(ofLevel, type) })),
          },
    periodes_disponibles: sortedPeriods(entered).map((period) => ({
      ...period,
      taux_reussite: together(classes, period.type_evaluation).taux_reussite,
    })),
    couverture: { classes_declarees: establishment.classes_declarees, classes_rattachees: classes.length },
    annees: yearsOf(work, establishment),
    suivi_saisie: entered
      .slice(-3)
      .toReversed()
      .map((evaluation) => completeness(classes, evaluation)),
    alertes: classes.flatMap((one) => alerts(one)),
    dernieres_synchronisations: attached.flatMap(({ record, label, lastContact, synchronised }) =>
      record ? [{ classe: label, niveau: record.niveau, le: lastContact, statut: synchronised }] : [],
    ),
  };
}

const yearsOf = ({ data, now }: Work, { id }: Establishment): string[] => {
  const attached = attachmentsTo(data, id).filter(({ statut }) => statut === 'ACTIF');
  const years = new Set([preparedSchoolYear(dayOf(now())), ...attached.map((one) => yearOfClass(data, one))]);
  return [...years].toSorted().toReversed();
};

/**
 * Several classes as one. Where the teacher of a small class shares no names, and what the others show would tell the
 * rest, the total is hidden too.
 */
function together(classes: readonly AttachedClass[], type: string): Consolidated {
  const results = classes.flatMap((one) => {
    const result = averagesOf(one, type);
    return result && result.averages.length > 0 ? [{ ...result, named: one.named }] : [];
  });
  const hidden = results
    .filter(({ named, averages }) => !named && tooFew(averages.length))
    .reduce((sum, { averages }) => sum + averages.length, 0);
  const masque = tooFew(hidden);
  const base = results[0]?.base ?? 20;
  const all = results.flatMap((result) =>
    result.averages.map((pupil) => ({ ...pupil, average: (pupil.average / result.base) * base })),
  );
  const mean = all.reduce((sum, { average }) => sum + average, 0) / all.length;
  return {
    ...{ base, effectif_avec_moyenne: all.length, masque },
    moyenne: masque || all.length === 0 ? null : mean,
    taux_reussite: masque ? null : successOf(all, base),
  };
}

/** How far the marks of an evaluation are entered. */
function completeness(classes: readonly AttachedClass[], type: string): MarksCompleteness {
  const concerned = classes.flatMap(({ label, calculator, pupils }) => {
    const results = calculator?.evaluation(type);
    if (!results || pupils.length === 0) return [];
    const marks = results.eleves.map(({ notes }) => Object.keys(notes).length).filter((count) => count > 0);
    const entered = sumOf(marks);
    // Who missed the evaluation has no mark to enter; where many have none yet, they are still to come.
    const absent = pupils.length - marks.length;
    const present = absent <= Math.max(1, pupils.length / 5) ? Math.max(1, marks.length) : pupils.length;
    return [{ classe: label, avancement: entered / (results.matieres.length * present) }];
  });
  return {
    ...{ type_evaluation: type, libelle: periodLabel(type), classes_concernees: concerned.length },
    completes: concerned.filter(({ avancement }) => avancement >= 1).length,
    incompletes: concerned.filter(({ avancement }) => avancement > 0 && avancement < 1),
    sans_note: concerned.filter(({ avancement }) => avancement === 0).map(({ classe }) => ({ classe })),
  };
}

function alerts(one: AttachedClass): DashboardAnswer['alertes'] {
  const classe = one.label;
  const [latest] = enteredEvaluations([one]).toReversed();
  const rate = latest && periodFigures(one, latest)?.taux_reussite;
  return [
    ...(typeof rate === 'number' && rate < 0.5
      ? [
          {
            ...{ niveau: rate < 0.25 ? 'danger' : 'attention', classe },
            texte: `${Math.round(rate * 100)} % des élèves ont la moyenne (${periodLabel(latest!)}).`,
          },
        ]
      : []),
    ...(one.synchronised === 'ANCIENNE'
      ? [{ niveau: 'attention', classe, texte: 'aucune nouvelle depuis plus de deux semaines.' }]
      : []),
  ];
}
