/*
 * Lets the teacher tick pupils for a group or a team and answers the ticked ones as a set. The
 * ticks live in a begun form rather than in plain state, so they survive the end of the
 * application. Nothing is moved here: a row only announces that its pupil will leave another
 * place, and the caller makes the change once « Valider » has closed the sheet.
 */
import { Check } from 'lucide';
import { memo, useCallback } from 'react';
import type { BegunWork } from '../../data/begunWork';
import type { PupilRecord } from '../../data/records';
import { BigButton } from '../../ui/BigButton';
import { CheckRow } from '../../ui/choices/CheckRow';
import { ColourDot } from '../../ui/icons/ColourDot';
import { useBegunForm } from '../../ui/useBegunForm';
import { useRoute, type Navigator } from '../../ui/navigator';
import { DraggableSheet } from '../../ui/DraggableSheet';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { OneOf } from '../../ui/texts/OneOf';
import type { EpsTeam } from './epsGroup';
import css from './PupilPicker.module.css';
import { counted } from '../../core/numbers';

interface PickerProps {
  title: string;
  /** The group or team that they are chosen for. */
  of: string;
  /** Where the phone ends the application meanwhile, the ticks are there again. */
  begun: BegunWork;
  /**
   * May be empty: the sheet then says that nobody is available, and confirming is still possible.
   */
  candidates: readonly PupilRecord[];
  nameOf: (pupil: string) => string;
  /** Ticked at first. */
  chosen: readonly string[];
  /** The other group or team in which a pupil is already. */
  places: ReadonlyMap<string, EpsTeam>;
}

/** Answers the pupils that are ticked, those ticked last at the end. */
export const showEpsPupilPicker = (
  navigator: Navigator,
  given: PickerProps,
): Promise<ReadonlySet<string> | undefined> => navigator.show<ReadonlySet<string>>(<PupilPicker {...given} />);

function PupilPicker({ title, of, begun, candidates, nameOf, chosen: before, places }: PickerProps) {
  const { close } = useRoute();
  // `before` gives the first ticks, and `of` is kept beside them to tell which group or team they
  // were meant for.
  const [form, setForm] = useBegunForm(begun, { of, pupils: before });
  const chosen = new Set(form.pupils);
  // The pupil is taken out before being added, so nobody is in the list twice and a new tick goes
  // to the end: from a, b, c, unticking and ticking a gives b, c, a. The function form of
  // `setForm` keeps `form` out of the dependencies; otherwise each tick would make a new `onTick`
  // and all rows would be drawn again.
  const tick = useCallback(
    (pupil: string, on: boolean) =>
      setForm(({ pupils }) => ({ of, pupils: [...pupils.filter((other) => other !== pupil), ...(on ? [pupil] : [])] })),
    [of, setForm],
  );
  // `unsaved` compares sizes and then contents, not order: unticking somebody and ticking them
  // again counts as no change.
  return (
    <DraggableSheet
      restsAt={[0.5, 0.85, 0.95]}
      opensAt={0.85}
      unsaved={chosen.size !== before.length || before.some((pupil) => !chosen.has(pupil))}
      title={
        <span className={css.title}>
          <span>{frenchSpaces(title)}</span>
          <span className={css.count}>{counted(chosen.size, 'choisi')}</span>
        </span>
      }
    >
      {candidates.length === 0 && <p className={css.nobody}>Aucun élève disponible.</p>}
      {candidates.map(({ student_id }) => (
        <Candidate
          key={student_id}
          pupil={student_id}
          name={nameOf(student_id)}
          checked={chosen.has(student_id)}
          place={places.get(student_id)}
          onTick={tick}
        />
      ))}
      <footer className={css.foot}>
        <BigButton icon={Check} label="Valider" onTap={() => close(chosen)} />
      </footer>
    </DraggableSheet>
  );
}

interface CandidateProps {
  pupil: string;
  name: string;
  checked: boolean;
  place: EpsTeam | undefined;
  onTick: (pupil: string, on: boolean) => void;
}
/** A tick draws its own row again, not the whole class. */
const Candidate = memo(function Candidate({ pupil, name, checked, place, onTick }: CandidateProps) {
  // Without another place there is no subtitle. Otherwise both wordings are given and
  // `Number(checked)` picks one: 0 for « Déjà dans », 1 for « Sera retiré de ».
  return (
    <CheckRow
      label={name}
      checked={checked}
      onChange={(on) => onTick(pupil, on)}
      subtitle={
        place && (
          <span className={css.place}>
            <ColourDot colour={place.colour} size={10} />
            <OneOf
              texts={['Déjà dans', 'Sera retiré de'].map((word) => frenchSpaces(`${word} : ${place.name}`))}
              shown={Number(checked)}
            />
          </span>
        )
      }
    />
  );
});
