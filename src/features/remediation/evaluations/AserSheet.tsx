import { Check } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { BigButton } from '../../../ui/BigButton';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { ChoiceChips } from '../../../ui/choices/ChoiceChips';
import { RadioRows } from '../../../ui/choices/RadioRows';
import { Select } from '../../../ui/fields/Select';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { aserLevelsOf, protocolsOf } from '../guides/lookups';
import { evaluationPhases } from '../module/contents';
import { editRecords, type ClassPupil } from '../module/moduleContext';
import type { ModuleScreenProps } from '../module/ModulePage';
import { recordAserEvaluation, type EvaluationRecord } from './evaluations';
import form from '../module/form.module.css';
import css from './entrySheets.module.css';

interface AserSheetProps extends ModuleScreenProps {
  pupil: ClassPupil;
  corrected: EvaluationRecord | undefined;
}
const phases = Object.entries(evaluationPhases).map(([value, label]) => ({ value, label }));

/** In a correction: the result belongs to another pupil, or the test was never done. */
const notEvaluated = '';

/** The result of a test that the teacher has done with one pupil. It closes once that is kept. */
export function AserSheet({ context, discipline, pupil, corrected }: AserSheetProps) {
  const { clock } = useApp().platform;
  const { close } = useRoute();
  const protocols = protocolsOf(context.guide, discipline);
  const known = corrected?.donnees;
  const knownLevel = known && (known.niveau_id ?? notEvaluated);
  const [levelId, setLevel] = useState(knownLevel);
  const [firstProtocol, firstPhase] = [known?.protocole_id ?? protocols[0]?.id, known?.phase ?? 'initiale'];
  const [protocolId, setProtocol] = useState(firstProtocol);
  const [phase, setPhase] = useState<string>(firstPhase);
  const [disputed, setDisputed] = useState(known?.cas_litigieux === true);
  const [observation, setObservation] = useState(known?.observation ?? '');
  const hasDecided = levelId !== knownLevel || disputed !== (known?.cas_litigieux === true);
  const hasChosen = hasDecided || protocolId !== firstProtocol || phase !== firstPhase;
  const save = async () => {
    const decided = levelId === notEvaluated ? undefined : levelId;
    const remarks = { disputed, observation: observation.trim() || null };
    const entry = { discipline, levelId: decided, protocolId, phase, ...remarks };
    const about = { pupilId: pupil.id, today: clock.today(), replaces: corrected?.id };
    await editRecords(context, (editing) => recordAserEvaluation(editing, about, entry));
    close();
  };
  return (
    <Sheet unsaved={hasChosen} title={`${corrected ? 'Correction' : 'Évaluation ASER'} · ${pupil.name}`}>
      <div className={form.fields}>
        <section>
          <h3 className={css.heading}>Niveau décidé</h3>
          <ChoiceChips
            label="Niveau décidé"
            options={[
              ...aserLevelsOf(context.guide, discipline).map(({ id, nom }) => ({ value: id, label: nom })),
              ...(corrected ? [{ value: notEvaluated, label: 'Non évalué' }] : []),
            ]}
            value={levelId}
            onChange={setLevel}
          />
        </section>
        <section>
          <h3 className={css.heading}>Protocole suivi</h3>
          <RadioRows
            label="Protocole suivi"
            options={protocols.map(({ id, libelle, mot_saute, description }) => ({
              ...{ value: id, label: libelle, description: mot_saute ?? description ?? '' },
            }))}
            value={protocolId}
            onChange={setProtocol}
          />
        </section>
        <Select label="Moment" options={phases} value={phase} onChange={setPhase} />
        <CheckRow
          label="Cas litigieux (critères mixtes, exactement 3 erreurs…)"
          checked={disputed}
          onChange={setDisputed}
        />
        <TextField
          label="Observation (facultative)"
          lines={2}
          capitals="sentences"
          value={observation}
          onChange={setObservation}
        />
        <BigButton
          icon={Check}
          label="Enregistrer"
          unavailable={levelId === undefined && 'Choisissez le niveau décidé.'}
          onTap={save}
        />
      </div>
    </Sheet>
  );
}
