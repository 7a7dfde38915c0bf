/*
 * Holds one editing state for both lists of a class, compositions and monthly, together with the
 * base of its averages, and sends the changes to the backend when the teacher saves. The functions
 * of `./editing` turn the state into the list in view and build a new state for a change; the
 * dialogs just answer a value or a yes. `opened`, the state at the start, is the measure of
 * whether there is something to save. Until `save` runs, the changes live in this component alone.
 */
import { Plus, RotateCcw, Save } from 'lucide-react';
import { useState } from 'react';
import { useApp } from '../../../app';
import { defaultAverageBase, subjectDisplayName } from '../../../core/evaluations';
import { networkErrorMessage } from '../../../core/failureMessages';
import { classLevelOf } from '../../../core/levels';
import { updateClass } from '../../../data/client/schoolEdits';
import type { ClassRecord } from '../../../data/records';
import { askToLeave } from '../../../ui/askToLeave';
import { BigButton } from '../../../ui/BigButton';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { SegmentedChoice } from '../../../ui/choices/SegmentedChoice';
import { SwitchRow } from '../../../ui/choices/SwitchRow';
import { confirm } from '../../../ui/ConfirmDialog';
import { useBackAnswer, useLeaveGuard, useRoute } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { TextButton } from '../../../ui/TextButton';
import { NewSubjectDialog, TotalDialog } from './dialogs';
import {
  averagingRule,
  backToLevel,
  changeSetOf,
  editedList,
  follow,
  followsCompositions,
  hasOwnMonthlyTotals,
  maxSubjects,
  moveUp,
  proposedTotal,
  startEditing,
  totalLine,
  withList,
  type EvaluationKind,
  type SubjectTotal,
} from './editing';
import { SubjectList } from './SubjectList';
import css from './SubjectTotalsScreen.module.css';

export interface SubjectTotalsProps {
  schoolId: string;
  schoolClass: ClassRecord;
}

/**
 * TypeScript reads `[10, 20]` as `number[]`; the cast narrows a value back to 10 | 20, so that the
 * choice hands on one of these two.
 */
const bases = [10, 20].map((base) => ({ value: base as 10 | 20, label: `Sur ${base}` }));
const kinds: { value: EvaluationKind; label: string }[] = [
  { value: 'compositions', label: 'Compositions' },
  { value: 'mensuelles', label: 'Compo. mensuelles' },
];

/** The subjects of a class, the total of each and the base of its averages; answers true once they are kept. */
export default function SubjectTotalsScreen({ schoolId, schoolClass }: SubjectTotalsProps) {
  const app = useApp();
  const { navigator, close, showTimedMessage } = useRoute();
  // A class whose level is not found goes on with an empty level, which `evaluationsConcerned`
  // treats like a level other than CM2.
  const level = classLevelOf(schoolClass) ?? '';
  // The initializer runs on the first render alone, so `opened` stays the same object while
  // `state` moves on. Worked out again from the props, it could shift the measure under the
  // teacher's changes.
  const [opened] = useState(() => startEditing(level, schoolClass.baremes_personnalises));
  const [state, setState] = useState(opened);
  const [saving, setSaving] = useState(false);
  const list = editedList(state);
  // While the monthly evaluations follow, `list` is the one of the compositions, so the rows get
  // no `edit` and no subject can be added from there.
  const following = followsCompositions(state);
  // The kind is just the view that is open, so it is set back before comparing: a look at the
  // monthly list leaves `changed` false. Texts are compared, so the order of the subjects counts,
  // and so does the order of the state's fields: a helper that rebuilt the state with its fields
  // in another order would make it look changed.
  const changed = JSON.stringify({ ...state, kind: opened.kind }) !== JSON.stringify(opened);
  // Off while saving, so that `close(true)` in `save` does not meet the question about unsaved
  // changes; a failed save lowers `saving` and the guard is back.
  useLeaveGuard(changed && !saving, () => askToLeave(navigator));
  useBackAnswer(false);

  // An undefined answer leaves the state as it is. The new list is built from the `state` and
  // `list` of the render in which the tap fell, so a change made while the dialog is open would be
  // overwritten; `remove`, `add` and `reset` rest on the same.
  const changeTotal = async (index: number) => {
    const total = await navigator.show<number>(<TotalDialog {...list[index]!} />);
    if (total !== undefined) setState(withList(state, list.with(index, { ...list[index]!, total })));
  };
  // The last subject is refused before the question is put. `toSpliced` copies: of 4 subjects,
  // removing index 2 leaves 0, 1 and 3 in a new array, and `list` itself is untouched.
  const remove = async (index: number) => {
    if (list.length === 1) return showTimedMessage('Il faut garder au moins une matière.');
    const agreed = await confirm(navigator, {
      title: `Retirer ${subjectDisplayName(list[index]!.subject)} ?`,
      text: 'Les notes déjà saisies restent enregistrées, mais elles ne comptent plus dans les moyennes. Si vous remettez la matière, ses notes reviennent.',
      yes: 'Retirer',
    });
    if (agreed) setState(withList(state, list.toSpliced(index, 1)));
  };
  // The limit is tested before the dialog opens, so that nobody fills it in for nothing. A new
  // subject goes to the end of the list, from where `moveUp` can lift it.
  const add = async () => {
    if (list.length >= maxSubjects) return showTimedMessage(`Au plus ${maxSubjects} matières.`);
    const added = await navigator.show<SubjectTotal>(
      <NewSubjectDialog list={list} usualTotal={proposedTotal(level)} />,
    );
    if (added) setState(withList(state, [...list, added]));
  };
  // Reaches both lists, whichever is in view. It is still an edit like the others: the backend
  // learns of it with the next save.
  const reset = async () => {
    const agreed = await confirm(navigator, {
      title: 'Revenir aux matières du niveau ?',
      text: `Les matières et les totaux du ${level} seront remis, pour les compositions et les compositions mensuelles. Les notes déjà saisies restent enregistrées.`,
      yes: 'Rétablir',
    });
    if (agreed) setState(backToLevel(state));
  };
  // `saving` goes up before the request and turns off the fields and the button, against a second
  // save. After a success it stays up, as the screen closes; after a failure it must come down or
  // the screen would stay locked, and the edits are still in `state` for another try.
  const save = async () => {
    setSaving(true);
    try {
      const place = { schoolId, classId: schoolClass.classroom_id };
      // Sends what differs from the level, not the whole state: a CM1 left as usual gives `{
      // base_moyenne: null }`.
      await updateClass(app.api, place, { baremes_personnalises: changeSetOf(state) });
      close(true);
    } catch (failure) {
      setSaving(false);
      showTimedMessage(`Échec de l'enregistrement. ${networkErrorMessage(failure)}`);
    }
  };

  return (
    <Page
      header={<PageHeader showBack title="Matières et barèmes" subtitle={`${schoolClass.nom ?? ''} · ${level}`} />}
      footer={
        <div className={css.footer}>
          <BigButton
            icon={Save}
            label={saving ? 'Enregistrement…' : 'Enregistrer'}
            onTap={changed && !saving ? save : undefined}
            testId="enregistrer_baremes"
          />
        </div>
      }
    >
      <fieldset className={css.controls} disabled={saving}>
        <SectionCard title="Moyenne de la classe" testId="choix_base_moyenne">
          <div className={css.base}>
            <SegmentedChoice
              label="Moyenne de la classe"
              options={bases}
              value={state.base}
              onChange={(base) => setState({ ...state, base })}
            />
            <p className="body-text">
              Moyennes, rangs, résultats et bulletins de la classe sur {state.base}. Habituellement au {level} : sur{' '}
              {defaultAverageBase(level)}. Aucune note n'est modifiée.
            </p>
          </div>
        </SectionCard>
        <SegmentedChoice
          label="Évaluations"
          options={kinds}
          value={state.kind}
          onChange={(kind) => setState({ ...state, kind })}
        />
        <p className="body-text">{evaluationsConcerned(state.kind, level)}</p>
        {state.kind === 'mensuelles' && !hasOwnMonthlyTotals(level) && (
          <SwitchRow
            label="Mêmes matières que les compositions"
            checked={state.followCompositions}
            onChange={(checked) => setState(follow(state, checked))}
            testId="suivre_compositions"
          />
        )}
        <SubjectList
          list={list}
          edit={following ? undefined : { changeTotal, remove, moveUp: (index) => setState(moveUp(state, index)) }}
        />
        <p className="title">{totalLine(list)}</p>
        <p className="body-text">
          {averagingRule(state)} Les notes déjà saisies gardent leur total d'origine. Une matière retirée ne compte plus
          dans les moyennes ; ses notes reviennent si vous la remettez.
        </p>
        {!following && (
          <TextButton look="outlined" icon={Plus} label="Ajouter une matière" onTap={add} testId="ajouter_matiere" />
        )}
        <TextButton
          icon={RotateCcw}
          label={`Revenir aux matières du ${level}`}
          onTap={reset}
          testId="retablir_niveau"
        />
      </fieldset>
    </Page>
  );
}

/**
 * The monthly text is the same whatever the level, so that kind is settled first. CM2 then has its
 * own text, and the rest share the other.
 */
function evaluationsConcerned(kind: EvaluationKind, level: string): string {
  if (kind === 'mensuelles') return 'Compositions mensuelles (octobre à juin)';
  return level === 'CM2' ? 'Compositions 1 et 2, examens blancs 1 et 2' : 'Compositions 1, 2, 3 et de passage';
}
