/*
 * A form for what was observed of one CP pupil on one acquisition: a state, two optional counts
 * and a remark on the help given. It starts from `corrected` where there is one, and otherwise
 * from the last acquisition alone. The counts stay text while they are typed and become numbers
 * only in `save`, which hands the entry to `recordCpObservation` within `editRecords` and then
 * closes the sheet.
 */
import { Check } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { numberProblem, typedNumber } from '../../../core/numbers';
import { textLengths } from '../../../core/textLengths';
import { BegunWork } from '../../../data/begunWork';
import { BigButton } from '../../../ui/BigButton';
import { ChoiceChips } from '../../../ui/choices/ChoiceChips';
import { Select } from '../../../ui/fields/Select';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { useBegunForm } from '../../../ui/useBegunForm';
import { cpAcquisitionsOf, diagnosticStates } from '../guides/lookups';
import { editRecords, type ClassPupil } from '../module/moduleContext';
import type { ModuleScreenProps } from '../module/ModulePage';
import { recordCpObservation, type ObservationRecord } from './evaluations';
import form from '../module/form.module.css';
import css from './entrySheets.module.css';

interface DiagnosticSheetProps extends ModuleScreenProps {
  pupil: ClassPupil;
  /**
   * When given, its data fills the form and its id tells which record the new one replaces.
   */
  corrected: ObservationRecord | undefined;
  /** A new observation begins with it: a class is tested on one acquisition, pupil after pupil. */
  lastAcquisition: string | undefined;
}
/** Nothing where it was not counted: that is not 0. */
const counted = (text: string): number | undefined => typedNumber(text, { whole: true }) ?? undefined;
/**
 * The way back into a field: a count of 0 gives `0` and a missing one an empty field. With `||` in
 * place of `??`, the zero would be lost.
 */
const digitsOf = (count: number | null | undefined): string => String(count ?? '');

/** What the teacher has observed of one pupil of CP. It closes once that is kept. */
export function DiagnosticSheet({ context, discipline, pupil, corrected, lastAcquisition }: DiagnosticSheetProps) {
  const { platform } = useApp();
  const { close } = useRoute();
  const known = corrected?.donnees;
  // The key differs by discipline and by corrected record or pupil, so unfinished entries do not
  // mix. The function passed to `useState` runs once, not at each render.
  const [begun] = useState(
    () => new BegunWork(platform, `diagnostic_commence_${discipline}_${corrected?.id ?? pupil.id}`),
  );
  // A correction keeps the acquisition of its record and does not look at `lastAcquisition`. For a
  // new observation the state is left open, although the acquisition is carried over: it has to be
  // chosen for each pupil.
  const [entered, setEntered, unsaved] = useBegunForm(begun, {
    ...{ acquisitionId: known ? known.acquisition_id : lastAcquisition, state: known?.etat, help: known?.aide ?? '' },
    ...{ proposed: digitsOf(known?.elements_proposes), succeeded: digitsOf(known?.elements_reussis) },
  });
  const { acquisitionId, state, proposed, succeeded, help } = entered;
  const change = (changed: Partial<typeof entered>) => setEntered({ ...entered, ...changed });
  const save = async () => {
    // The button is already unavailable in both cases; the test also tells TypeScript that the two
    // values are present in the entry below.
    if (acquisitionId === undefined || state === undefined) return;
    // Whatever `typedNumber` gives no number for is passed on as undefined, so a mistyped count
    // would vanish silently. The `numberProblem` checks on the button stop it before it gets here.
    const counts = { proposed: counted(proposed), succeeded: counted(succeeded) };
    const entry = { acquisitionId, state, ...counts, help: help.trim() || null };
    // Only a correction names a record to replace. Unlike the ASER sheet, this one does not look
    // for a result of the same day.
    const about = { pupilId: pupil.id, today: platform.clock.today(), replaces: corrected?.id };
    await editRecords(context, (editing) => recordCpObservation(editing, about, entry));
    // Comes after the awaited edit, so a failure leaves the sheet open and the entry on the
    // screen.
    close();
  };
  // The reasons on the button are tried in the order of the fields and the first that applies is
  // given: with nothing chosen, the teacher is asked for the acquisition, then for the state, and
  // only then told of a problem in a count.
  return (
    <Sheet unsaved={unsaved} title={`Diagnostic · ${pupil.name}`}>
      <div className={form.fields}>
        <Select
          label="Acquisition observée"
          options={cpAcquisitionsOf(context.guide, context.level, discipline).map(({ id, libelle }) => ({
            ...{ value: id, label: libelle },
          }))}
          value={acquisitionId}
          onChange={(chosen) => change({ acquisitionId: chosen })}
        />
        <ChoiceChips
          label="État observé"
          options={diagnosticStates(context.guide).map(({ code, libelle }) => ({ value: code, label: libelle }))}
          value={state}
          onChange={(chosen) => change({ state: chosen })}
        />
        <div>
          <div className={css.counts}>
            <TextField
              label="Éléments proposés"
              keyboard="numeric"
              leadsOn
              value={proposed}
              onChange={(typed) => change({ proposed: typed })}
            />
            <TextField
              label="Éléments réussis"
              keyboard="numeric"
              value={succeeded}
              onChange={(typed) => change({ succeeded: typed })}
            />
          </div>
          <p className={css.hint}>Laisser vide si non mesuré (vide n'est pas zéro).</p>
        </div>
        <TextField
          label="Aide apportée, commentaire factuel"
          lines={2}
          longest={textLengths.remark}
          capitals="sentences"
          value={help}
          onChange={(typed) => change({ help: typed })}
        />
        <footer className={css.foot}>
          <BigButton
            icon={Check}
            label="Enregistrer"
            unavailable={
              (acquisitionId === undefined && "Choisissez l'acquisition observée.") ||
              (state === undefined && "Choisissez l'état observé.") ||
              numberProblem(proposed, { whole: true }) ||
              numberProblem(succeeded, { whole: true })
            }
            onTap={save}
          />
        </footer>
      </div>
    </Sheet>
  );
}
