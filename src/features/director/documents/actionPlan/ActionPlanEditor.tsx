/*
 * Shows one school year's spending plan for a school's committee and lets a director edit it. The
 * store from `actionPlans` holds the plans; the screen holds which year is shown and redraws when
 * that year's notifier changes. Edits go through `change`, which hands the store a function from
 * the plan as it stands to the parts that differ. Lines are edited in the dialog of `askPlanLine`,
 * and its answer is turned into a new list here. `PlanSummary` takes the subsidy, shows the totals
 * and exports the plan.
 */
import { CalendarDays, History, Plus, RotateCcw } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../../app';
import { networkErrorMessage } from '../../../../core/failureMessages';
import { schoolYearOf, yearsLater } from '../../../../core/schoolYears';
import { BigButton } from '../../../../ui/BigButton';
import { NoticeCard } from '../../../../ui/cards/NoticeCard';
import { SectionCard } from '../../../../ui/cards/SectionCard';
import { TapArea } from '../../../../ui/cards/TapArea';
import { confirm } from '../../../../ui/ConfirmDialog';
import { NumberField } from '../../../../ui/fields/NumberField';
import { IconButton } from '../../../../ui/IconButton';
import { useRemoval } from '../../../../ui/lists/useRemoval';
import { useNotifier, useRoute } from '../../../../ui/navigator';
import { Page } from '../../../../ui/pages/Page';
import { ScreenHeader } from '../../../../ui/pages/ScreenHeader';
import { TextButton } from '../../../../ui/TextButton';
import { frenchSpaces } from '../../../../ui/texts/frenchSpaces';
import type { Establishment } from '../../../direction';
import css from '../documents.module.css';
import { ExportFormatButtons } from '../ExportFormatButtons';
import { useSchoolExport, type ExportFormat } from '../useSchoolExport';
import { costOf, formatAmount, lineCost, linesByRubric, planTotals, withLine, type PlanLine } from './actionPlan';
import { actionPlans, type PlanOfYear } from './keptPlan';
import { askPlanLine } from './PlanLineDialog';
import { defaultActionPlan, modelYear } from './defaultActionPlan';

/** How the school's committee spends its subsidy. Every change is kept at once. */
export default function ActionPlanEditor({ school }: { school: Establishment }) {
  const store = useApp().service(actionPlans);
  const { navigator, showTimedMessage } = useRoute();
  // Years are texts such as 2026-2027, so the plain `<` further down puts them in order of time.
  const thisYear = schoolYearOf(school.annee_scolaire);
  // Opens at the latest plan that was kept. With this year 2028-2029 and a plan kept only for
  // 2026-2027, the screen starts at 2026-2027 and offers to begin the new one; with none kept at
  // all it starts at this year, on the template.
  const [year, setYear] = useState(() => store.lastKept(thisYear) ?? thisYear);
  const plan = useNotifier(store.plan(year));
  // The search starts one year below the shown one, so pressing the button again and again walks
  // back through the kept plans. It is undefined at the oldest, and the button is then left out.
  const yearBefore = store.lastKept(yearsLater(year, -1));
  // Writes to the year on screen, which may be an earlier one. A save that fails is told in a
  // timed message, as nothing here waits for the promise.
  const change = (edit: (plan: PlanOfYear) => Partial<PlanOfYear>) =>
    void store.change(year, edit).catch((failure: unknown) => showTimedMessage(networkErrorMessage(failure)));
  const remove = useRemoval<PlanLine>((edit) => change(({ lignes }) => ({ lignes: edit(lignes) })));
  // Without a line this adds one. Deleting is offered only for an existing line, which is why
  // `line!` holds there. The position is looked up by identity after the dialog has closed, in the
  // store's list as it is then and not in the one that was drawn.
  const edit = async (line?: PlanLine) => {
    const answer = await askPlanLine(navigator, line);
    if (answer === 'supprimer') remove(line!, store.plan(year).value.lignes.indexOf(line!));
    else if (answer) change(({ lignes }) => ({ lignes: withLine(lignes, answer, line) }));
  };
  // Serves both labels of the notice. The empty edit alters nothing in the plan but has it saved,
  // so that `lastKept` finds this year from then on; a plan that this year already has stays as it
  // is.
  const begin = () => {
    void store.change(thisYear, () => ({})); // from the model, and kept from now on
    setYear(thisYear);
  };
  // Replaces the lines of the shown year, changed and added ones included; the subsidy stays.
  // Nothing happens unless the question is answered with yes.
  const beginAnew = async () => {
    const title = `Remplacer toutes les lignes par celles du modèle ${modelYear} ?`;
    if (await confirm(navigator, { title, yes: 'Remplacer', danger: true }))
      change(() => ({ lignes: defaultActionPlan }));
  };
  // Rubrics without lines get no card, since `linesByRubric` leaves them out. The summary is keyed
  // by year, so going to another year mounts it anew instead of carrying over the state of its
  // field and its export.
  return (
    <Page
      header={
        <ScreenHeader
          title="PACC"
          actions={<IconButton icon={RotateCcw} label="Revenir au modèle" onTap={beginAnew} />}
        />
      }
    >
      {yearBefore && <TextButton icon={History} label={`Plan de ${yearBefore}`} onTap={() => setYear(yearBefore)} />}
      {year < thisYear && (
        <NoticeCard
          tone="neutre"
          icon={CalendarDays}
          message={`Ce plan est celui de ${year}.`}
          action={
            <TextButton
              look="filled"
              label={`${store.lastKept(thisYear) === thisYear ? 'Revenir à' : 'Commencer'} celui de ${thisYear}`}
              onTap={begin}
            />
          }
        />
      )}
      <PlanSummary key={year} school={school} plan={plan} onSubsidy={(subvention) => change(() => ({ subvention }))} />
      {linesByRubric(plan.lignes).map(([rubric, lines]) => (
        <SectionCard key={rubric} title={`${rubric} · ${formatAmount(costOf(lines))}`}>
          {lines.map((line, index) => (
            <TapArea key={index} onTap={() => edit(line)}>
              <span className={css.planLine}>
                <span className="text-column">
                  <span className="emphasis">{line.resultat}</span>
                  <span className="body-text">{detailOf(line)}</span>
                </span>
                <span className="title">{formatAmount(lineCost(line))}</span>
              </span>
            </TapArea>
          ))}
        </SectionCard>
      ))}
      <div className={css.floating}>
        <BigButton natural icon={Plus} label="Ligne" onTap={() => edit()} />
      </div>
    </Page>
  );
}

/**
 * Drops the currency from the unit price, as the line's full cost beside it has one. The space
 * before the F is a non-breaking one, which `\s` matches too: 1600 and 96 give "1 600 × 96 ·
 * Trésorier adjoint".
 */
const detailOf = ({ prix_unitaire, quantite, responsable }: PlanLine): string =>
  `${formatAmount(prix_unitaire).replace(/\sF$/, '')} × ${quantite} · ${responsable}`;

interface PlanSummaryProps {
  school: Establishment;
  plan: PlanOfYear;
  /**
   * Gets 0 when the field is emptied, and a subsidy of 0 is shown as an empty field in turn.
   */
  onSubsidy: (subsidy: number) => void;
}

function PlanSummary({ school, plan, onSubsidy }: PlanSummaryProps) {
  const { run, running } = useSchoolExport(school);
  // `office` is already part of `expenses`. A subsidy of 1 500 000 with the template gives 150 000
  // for the office, 1 122 700 in all and 377 300 left; below zero, what is left gets a style of
  // its own.
  const { office, expenses, left } = planTotals(plan);
  const exportPlan = (format: ExportFormat) =>
    run({
      document: 'pacc',
      format,
      // The plan lives on the phone, so its subsidy and lines travel with the request. The year is
      // not among them, hence the condition on the buttons below.
      fetch: (api) =>
        api.exportDocument('pacc', format, { pacc: { subvention: plan.subvention, lignes: plan.lignes } }),
    });
  return (
    <SectionCard title="Plan d'action du COGES">
      <NumberField
        label="Subvention reçue (F CFA)"
        whole
        value={plan.subvention || null}
        empty={null}
        onChange={(subsidy) => onSubsidy(subsidy ?? 0)}
      />
      <div className={css.amounts}>
        <p>{frenchSpaces(`Fonctionnement bureau COGES (10 % de la subvention) : ${formatAmount(office)}`)}</p>
        <p className="title">{frenchSpaces(`Total des dépenses : ${formatAmount(expenses)}`)}</p>
        <p className={`title ${left < 0 ? css.missing : ''}`}>
          {frenchSpaces(`Reste disponible : ${formatAmount(left)}`)}
        </p>
        <p className="body-text">
          Coût global = prix unitaire × quantité ; sous-totaux par rubrique et total calculés automatiquement.
        </p>
      </div>
      {/* The backend writes the school's present year on it. */}
      {plan.year === schoolYearOf(school.annee_scolaire) && (
        <ExportFormatButtons document="pacc" formats={['PDF', 'DOCX']} running={running} onExport={exportPlan} />
      )}
    </SectionCard>
  );
}
