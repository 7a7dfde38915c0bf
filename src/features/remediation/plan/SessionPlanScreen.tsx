/*
 * Shows the plan of one discipline for the week that begins on a given Monday and lets the teacher
 * change it in place. The week is read through useRecords, and the same loaded plan feeds the
 * head, the table, the notices and the PDF button. Taps on the head and the table go to the
 * functions of planActions. When the week has no plan, the header buttons are left out and an
 * empty state names the week instead.
 */
import { CalendarRange, ClipboardCheck, Printer } from 'lucide';
import { useMemo } from 'react';
import { useApp } from '../../../app';
import { formatShortDate } from '../../../core/days';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { IconButton } from '../../../ui/IconButton';
import { EmptyState } from '../../../ui/states/EmptyState';
import { ScreenHelpButton } from '../../help';
import { HeaderActions } from '../module/HeaderActions';
import { ModulePage } from '../module/ModulePage';
import { disciplineLabel, type CeCmDiscipline } from '../module/paths';
import { useRecords } from '../module/useRecords';
import { printSessionPlan } from './document/printSessionPlan';
import { planActions, type PlannedWeek } from './planActions';
import { PlanHead } from './PlanHead';
import { PlanTable } from './PlanTable';
import { loadWeekPlan } from './weekPlan';

/** The sessions of a week as on the printed plan; each line and objective is changed where it stands. */
export default function SessionPlanScreen(given: PlannedWeek) {
  const app = useApp();
  const { context, discipline, monday } = given;
  // The plan is wrapped in an object because loadWeekPlan gives undefined for a week without
  // sessions: a finished read then still has a value, { plan: undefined }. The cast is for the
  // compiler only and checks nothing at run time.
  const read = useRecords(context, async () => ({
    plan: await loadWeekPlan(context, discipline as CeCmDiscipline, monday),
  }));
  // The three fields are listed one by one because React may pass a new `given` object on a
  // render; the actions are rebuilt only when one of these or the app changes.
  const actions = useMemo(() => planActions(app, { context, discipline, monday }), [app, context, discipline, monday]);
  // Undefined as long as nothing is read and also when the week has no session; in both cases
  // there is nothing to print, so no header button.
  const plan = read.value?.plan;
  return (
    <ModulePage
      context={context}
      title={`Plan · ${disciplineLabel(discipline)}`}
      of={read}
      actions={
        plan && (
          <HeaderActions>
            <ScreenHelpButton {...help} />
            <IconButton
              icon={Printer}
              label="PDF du plan de session"
              onTap={() => printSessionPlan(app, context, plan, monday)}
            />
          </HeaderActions>
        )
      }
    >
      {() =>
        plan ? (
          <>
            <NoticeCard tone="neutre" message={howTo} />
            {plan.hasEvaluation && <NoticeCard tone="attente" icon={ClipboardCheck} message={evaluationWeek} />}
            {plan.hasControl && <NoticeCard tone="neutre" icon={ClipboardCheck} message={controlWeek} />}
            <PlanHead context={context} plan={plan} onTap={(objectives) => actions.editObjectives(plan, objectives)} />
            <PlanTable plan={plan} actions={actions} />
            <NoticeCard tone="neutre" message={plan.notice} />
          </>
        ) : (
          <EmptyState
            icon={CalendarRange}
            message={`Aucune séance de ${disciplineLabel(discipline).toLowerCase()} programmée la semaine du ${formatShortDate(monday)}.`}
          />
        )
      }
    </ModulePage>
  );
}

const howTo =
  "Le plan se présente comme la feuille imprimée. Touchez l'objectif ou une ligne pour modifier le texte ou la durée, ou pour retirer la ligne ; vos changements passent aussi dans la fiche de la séance.";
/**
 * The group changes spoken of here are worked out when the PDF is made, from the levels recorded
 * by then, and not on this screen.
 */
const evaluationWeek = "Semaine d'évaluation : saisissez les niveaux ASER ; le PDF propose les changements de groupe.";
const controlWeek =
  "Point de contrôle du mois vendredi (5 min à l'ardoise) : notez les élèves prêts pour le groupe suivant.";
const help = {
  title: 'Plan de session',
  steps: [
    'Le plan se présente comme la feuille imprimée : objectifs, activités, matériel et durées par groupe de niveau.',
    'Touchez une durée ou un texte pour le modifier ; une ligne peut être retirée puis remise.',
    '« Enregistrer » garde vos changements ; « PDF du plan de session » produit la feuille à imprimer.',
    "Si la fiche du jour a été retouchée à la main, « Refaire la fiche » la reconstruit d'après le plan.",
  ],
};
