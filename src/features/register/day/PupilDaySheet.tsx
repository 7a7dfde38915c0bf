/*
 * Lets the user tick when a pupil was absent on one day and whether with a reason, then closes
 * with the new state of the cell. Three ticks are kept as local state, starting from `kind` and
 * `justified`; `result` and `chosen` are derived from them at each render. "Enregistrer" closes
 * with `chosen`, "Annuler" with no answer. Leaving with an unsaved change goes through the guard,
 * which asks first. The sheet writes nothing itself: whoever opened it applies the answer.
 */
import { useState } from 'react';
import type { Day } from '../../../core/clock';
import { formatLongFrenchDate } from '../../../core/days';
import { capitaliseAllCapsName, capitalizeFirst } from '../../../core/names';
import { AnswerButton } from '../../../ui/AnswerButton';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { DialogBox } from '../../../ui/DialogBox';
import { useLeaveGuard, useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { OneOf } from '../../../ui/texts/OneOf';
import { PupilPhoto } from '../../pupils';
import { AbsenceSymbol } from '../AbsenceCell';
import type { RegisterPupil } from '../../../data/attendanceRegister';
import { PupilNameLabel } from '../PupilNameLabel';
import type { AbsenceKind } from '../registerModel';
import { kindLabels } from '../wording';
import css from './PupilDaySheet.module.css';

interface PupilDaySheetProps {
  pupil: RegisterPupil;
  detail: string | undefined;
  day: Day;
  isToday: boolean;
  kind: AbsenceKind;
  justified: boolean;
}
/**
 * What the sheet answers, in the same terms as it was given, so that the two can be compared.
 */
export type PupilDay = Pick<PupilDaySheetProps, 'kind' | 'justified'>;

/** When a pupil was absent on one day, and whether with a reason; answers what the cell becomes. */
export function PupilDaySheet({ pupil, detail, day, isToday, kind, justified }: PupilDaySheetProps) {
  const { close, navigator } = useRoute();
  // 'journee' ticks both halves and 'aucune' neither. The props give only the first value; a later
  // change of them would not move the ticks.
  const [morning, setMorning] = useState(kind === 'matin' || kind === 'journee');
  const [afternoon, setAfternoon] = useState(kind === 'apresMidi' || kind === 'journee');
  // Kept even when both halves are unticked: the row then shows it as off, and ticking a half
  // again brings the reason back.
  const [excused, setExcused] = useState(justified);
  // The two ticks give four kinds. From 'journee', unticking the afternoon leaves `morning` true
  // and `afternoon` false, so 'matin'.
  const result: AbsenceKind = morning ? (afternoon ? 'journee' : 'matin') : afternoon ? 'apresMidi' : 'aucune';
  const isAbsent = result !== 'aucune';
  const name = capitaliseAllCapsName(pupil.name);
  const date = formatLongFrenchDate(day);
  // A reason without an absence is dropped here, so 'aucune' goes out with `justified` false
  // whatever `excused` holds.
  const chosen: PupilDay = { kind: result, justified: isAbsent && excused };
  // Compares with the state at opening: ticking a half and unticking it again counts as no change.
  useLeaveGuard(chosen.kind !== kind || chosen.justified !== justified, async () => {
    const keeps = await navigator.show<boolean>(<KeepQuestion name={name} />);
    // Keeping closes with the same answer as the save button. The guard's own result is true only
    // for an explicit "Ne pas enregistrer"; a question closed without an answer gives false.
    if (keeps) close(chosen);
    return keeps === false;
  });
  // Saving with no tick is refused only if the pupil had no absence before. With an earlier one,
  // empty ticks are a valid answer: they clear the cell.
  return (
    <Sheet label={name}>
      <div className={css.sheet}>
        <header className={css.head}>
          <PupilPhoto pupil={{ student_id: pupil.id, nom: pupil.name }} size={40} />
          <div className={css.texts}>
            <h2 className={css.name}>
              <PupilNameLabel pupil={{ name, sex: pupil.sex }} />
            </h2>
            {detail && <p className={css.day}>{detail}</p>}
            <p className={css.day}>{isToday ? `Aujourd'hui, ${date}` : capitalizeFirst(date)}</p>
          </div>
        </header>
        <div className={css.halves}>
          <CheckRow
            label="Absent le matin"
            checked={morning}
            onChange={setMorning}
            required={!isAbsent && kind === 'aucune'}
            end={<AbsenceSymbol kind="matin" size={26} />}
          />
          <CheckRow
            label="Absent l'après-midi"
            checked={afternoon}
            onChange={setAfternoon}
            end={<AbsenceSymbol kind="apresMidi" size={26} />}
          />
          <CheckRow
            label="Absence justifiée"
            subtitle={<OneOf texts={justifiedTexts} shown={Number(isAbsent)} />}
            checked={isAbsent && excused}
            onChange={(chosen) => isAbsent && setExcused(chosen)}
          />
        </div>
        <p className={css.preview} role="img" aria-label={`Aperçu : ${kindLabels[result]}`}>
          <span className={css.label}>Aperçu</span>
          <AbsenceSymbol kind={result} justified={isAbsent && excused} size={34} />
          <OneOf texts={Object.values(previewTexts)} shown={Object.keys(previewTexts).indexOf(result)} />
        </p>
        <div className={css.actions}>
          <TextButton look="outlined" label="Annuler" onTap={() => close()} />
          <TextButton
            look="filled"
            label="Enregistrer"
            unavailable={!isAbsent && kind === 'aucune' && "Cochez d'abord le matin ou l'après-midi."}
            onTap={() => close(chosen)}
          />
        </div>
      </div>
    </Sheet>
  );
}

/**
 * The position is the meaning: `Number(isAbsent)` picks entry 0 without an absence and entry 1
 * with one.
 */
const justifiedTexts = ["Cochez d'abord une absence.", 'Sa case est entourée.'];
/**
 * Overriding `aucune` after the spread changes its text but not its place. Texts and index are
 * both taken from this one object, so their order agrees.
 */
const previewTexts = { ...kindLabels, aucune: frenchSpaces('Case vide : aucune absence') };

const KeepQuestion = ({ name }: { name: string }) => (
  <DialogBox
    title="Enregistrer ce changement ?"
    text={`Ce que vous avez coché pour ${name} n'est pas encore enregistré.`}
    actions={
      <>
        <AnswerButton label="Ne pas enregistrer" answer={false} />
        <AnswerButton label="Enregistrer" answer look="filled" />
      </>
    }
  />
);
