/*
 * A form for the result of one pupil's ASER test, either new or corrected. `corrected` decides
 * which: its data fills the fields, while a new entry takes its phase and protocol from `last`.
 * What is entered goes through `useBegunForm`, tied to a `BegunWork` with a key of its own. Saving
 * turns it into an entry that `recordAserEvaluation` records within `editRecords`, and the sheet
 * closes after that.
 */
import { Check } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { textLengths } from '../../../core/textLengths';
import { BegunWork } from '../../../data/begunWork';
import { BigButton } from '../../../ui/BigButton';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { ChoiceChips } from '../../../ui/choices/ChoiceChips';
import { RadioRows } from '../../../ui/choices/RadioRows';
import { Select } from '../../../ui/fields/Select';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { useBegunForm } from '../../../ui/useBegunForm';
import { aserLevelsOf, protocolsOf } from '../guides/lookups';
import { evaluationPhases } from '../module/contents';
import { editRecords, type ClassPupil } from '../module/moduleContext';
import type { ModuleScreenProps } from '../module/ModulePage';
import { recordAserEvaluation, resultOfDay, type AserEntry, type EvaluationRecord } from './evaluations';
import form from '../module/form.module.css';
import css from './entrySheets.module.css';

interface AserSheetProps extends ModuleScreenProps {
  pupil: ClassPupil;
  corrected: EvaluationRecord | undefined;
  /** A new evaluation begins as the last one of the class: the pupils are tested one after the other. */
  last: Pick<EvaluationRecord['donnees'], 'phase' | 'protocole_id'>;
}
const phases = Object.entries(evaluationPhases).map(([value, label]) => ({ value, label }));

/**
 * What the fields hold. Here `observation` is always text, as a field needs it; saving trims it
 * and turns a blank one into null.
 */
type AserForm = Pick<AserEntry, 'levelId' | 'protocolId' | 'phase' | 'disputed'> & { readonly observation: string };

/** In a correction: the result belongs to another pupil, or the test was never done. */
const notEvaluated = '';

/** The result of a test that the teacher has done with one pupil. It closes once that is kept. */
export function AserSheet({ context, discipline, pupil, corrected, last }: AserSheetProps) {
  const { platform } = useApp();
  const { close } = useRoute();
  const protocols = protocolsOf(context.guide, discipline);
  const known = corrected?.donnees;
  // Created in the initialiser of the state, so once for a mounted sheet and not at each render.
  // The key holds the discipline and the id of the corrected record, or else of the pupil, so that
  // what was begun for one pupil does not turn up for the next.
  const [begun] = useState(
    () => new BegunWork(platform, `evaluation_commencee_${discipline}_${corrected?.id ?? pupil.id}`),
  );
  // A new entry has no level, which keeps the button unavailable until one is chosen; a correction
  // starts from its own, or from `notEvaluated` where the record has none. `known ?? last` picks
  // the source as a whole: a correction without a protocol falls back on the first of the
  // discipline, not on that of the last evaluation.
  const [entered, setEntered, unsaved] = useBegunForm<AserForm>(begun, {
    levelId: known && (known.niveau_id ?? notEvaluated),
    protocolId: (known ?? last).protocole_id ?? protocols[0]?.id,
    phase: (known ?? last).phase ?? 'initiale',
    disputed: known?.cas_litigieux === true,
    observation: known?.observation ?? '',
  });
  const change = (changed: Partial<AserForm>) => setEntered({ ...entered, ...changed });
  const save = async () => {
    // The `levelId` written after the spread replaces that of the form: « Non évalué » is a choice
    // on the screen but is passed on as no level.
    const entry = {
      ...{ ...entered, discipline, observation: entered.observation.trim() || null },
      levelId: entered.levelId === notEvaluated ? undefined : entered.levelId,
    };
    // The day is read when saving, not when the sheet opens, and the same one serves the search
    // and the record.
    const of = { pupilId: pupil.id, today: platform.clock.today() };
    await editRecords(context, async (editing) => {
      // A correction replaces its own record. A new entry replaces the result that `resultOfDay`
      // finds, if there is one; otherwise `replaces` stays undefined. Both steps belong to one
      // edit.
      const { id: replaces } = corrected ?? (await resultOfDay(editing, of, entry)) ?? {};
      await recordAserEvaluation(editing, { ...of, replaces }, entry);
    });
    // Reached only if the edit succeeded: after an error the sheet stays open with what was
    // entered.
    close();
  };
  return (
    <Sheet unsaved={unsaved} title={`${corrected ? 'Correction' : 'Évaluation ASER'} · ${pupil.name}`}>
      <div className={form.fields}>
        <section>
          <h3 className={css.heading}>Niveau décidé</h3>
          <ChoiceChips
            label="Niveau décidé"
            options={[
              ...aserLevelsOf(context.guide, discipline).map(({ id, nom }) => ({ value: id, label: nom })),
              ...(corrected ? [{ value: notEvaluated, label: 'Non évalué' }] : []),
            ]}
            value={entered.levelId}
            onChange={(levelId) => change({ levelId })}
          />
        </section>
        <section>
          <h3 className={css.heading}>Protocole suivi</h3>
          <RadioRows
            label="Protocole suivi"
            options={protocols.map(({ id, libelle, mot_saute, description }) => ({
              ...{ value: id, label: libelle, description: mot_saute ?? description ?? '' },
            }))}
            value={entered.protocolId}
            onChange={(protocolId) => change({ protocolId })}
          />
        </section>
        <Select label="Moment" options={phases} value={entered.phase} onChange={(phase) => change({ phase })} />
        <CheckRow
          label="Cas litigieux (critères mixtes, exactement 3 erreurs…)"
          checked={entered.disputed}
          onChange={(disputed) => change({ disputed })}
        />
        <TextField
          label="Observation (facultative)"
          lines={2}
          longest={textLengths.remark}
          capitals="sentences"
          value={entered.observation}
          onChange={(observation) => change({ observation })}
        />
        <footer className={css.foot}>
          <BigButton
            icon={Check}
            label="Enregistrer"
            unavailable={entered.levelId === undefined && 'Choisissez le niveau décidé.'}
            onTap={save}
          />
        </footer>
      </div>
    </Sheet>
  );
}
