/*
 * Shows the subjects, their totals and the averaging base of a class for editing, and leaves the
 * editing itself to `useSubjectEditing`. The hook supplies the state, the list in view, the flags
 * and the actions; this component turns them into controls, whose changes go back through
 * `setState` or an action. While a save runs, the fieldset is disabled and the save button has no
 * handler. Changes taken up again from before are announced at the top.
 */
import { Plus, RotateCcw, Save } from 'lucide';
import { defaultAveragingBase } from '../../../core/evaluations';
import type { ClassRecord } from '../../../data/records';
import { BigButton } from '../../../ui/BigButton';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { SegmentedChoice } from '../../../ui/choices/SegmentedChoice';
import { SwitchRow } from '../../../ui/choices/SwitchRow';
import { Page } from '../../../ui/pages/Page';
import { PageFoot } from '../../../ui/pages/PageFoot';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { TextButton } from '../../../ui/TextButton';
import {
  averagingRule,
  follow,
  followsCompositions,
  hasOwnMonthlyTotals,
  totalLine,
  type EvaluationKind,
} from './editing';
import { SubjectList } from './SubjectList';
import css from './SubjectsAndTotalsScreen.module.css';
import { useSubjectEditing } from './useSubjectEditing';

export interface SubjectsAndTotalsProps {
  schoolId: string;
  schoolClass: ClassRecord;
}

/**
 * `map` would type the values as `number`; the cast keeps the 10 | 20 that the choice passes on to
 * `state.base`.
 */
const bases = [10, 20].map((base) => ({ value: base as 10 | 20, label: `Sur ${base}` }));
/**
 * The value picks the list that is shown and edited. Both lists are in one state, so switching
 * between them loses no edits.
 */
const kinds: { value: EvaluationKind; label: string }[] = [
  { value: 'compositions', label: 'Compositions' },
  { value: 'mensuelles', label: 'Compo. mensuelles' },
];

/** The subjects of a class, the total of each and the base of its averages; answers true once they are kept. */
export default function SubjectsAndTotalsScreen({ schoolId, schoolClass }: SubjectsAndTotalsProps) {
  // The whole object also goes to `SubjectList` as its `edit`, so it has to keep offering
  // `changeTotal`, `moveUp` and `remove` with an index into `list`. A rename in the hook would
  // break the rows as well as this screen.
  const editing = useSubjectEditing(schoolId, schoolClass);
  // `changed` and `saving` act on the save button separately. `!changed && text` gives the reason
  // for being unavailable, or false once there is a change; `saving` takes the handler away, so
  // that a second tap does not start a second save.
  const { level, state, setState, list, saving, changed } = editing;
  // True while the monthly evaluations take over the list of the compositions. The rows then come
  // without `edit` and the button for adding is left out, since the list in view belongs to the
  // other kind.
  const following = followsCompositions(state);

  return (
    <Page
      header={<PageHeader showBack title="Matières et barèmes" subtitle={`${schoolClass.nom ?? ''} · ${level}`} />}
      footer={
        <PageFoot>
          <BigButton
            icon={Save}
            label={saving ? 'Enregistrement…' : 'Enregistrer'}
            unavailable={!changed && "Vous n'avez rien changé."}
            onTap={saving ? undefined : editing.save}
            testId="enregistrer_baremes"
          />
        </PageFoot>
      }
    >
      {editing.isResumed && (
        <NoticeCard tone="neutre" message="Vos changements qui n'étaient pas enregistrés ont été repris." />
      )}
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
              Moyennes, rangs, résultats et bulletins de la classe sur {state.base}. Habituellement au {level}&nbsp;:
              sur {defaultAveragingBase(level)}. Aucune note n'est modifiée.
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
        <SubjectList list={list} edit={following ? undefined : editing} />
        <p className="title">{totalLine(list)}</p>
        <p className="body-text">
          {averagingRule(state)} Une composition déjà notée garde ses matières et ses totaux. Une matière ajoutée paraît
          aussi dans la dernière&nbsp;; restée sans note, elle en sort dès la première note de la suivante.
        </p>
        {!following && (
          <TextButton
            look="outlined"
            icon={Plus}
            label="Ajouter une matière"
            onTap={editing.add}
            testId="ajouter_matiere"
          />
        )}
        <TextButton
          icon={RotateCcw}
          label={`Revenir aux matières du ${level}`}
          onTap={editing.reset}
          testId="retablir_niveau"
        />
      </fieldset>
    </Page>
  );
}

/**
 * The kind is settled first, so the level matters to the compositions alone: CM2 with 'mensuelles'
 * still gives the monthly text. Levels other than CM2, an empty one included, share the last text.
 */
function evaluationsConcerned(kind: EvaluationKind, level: string): string {
  if (kind === 'mensuelles') return 'Compositions mensuelles (octobre à juin)';
  return level === 'CM2' ? 'Compositions 1 et 2, examens blancs 1 et 2' : 'Compositions 1, 2, 3 et de passage';
}
