/*
 * Asks for the number of a school week in a dialog and hands it back through the navigator's
 * promise. The field's text stays a string until it is confirmed.
 */
import { useState } from 'react';
import { numberProblem, typedNumber } from '../../../core/numbers';
import { Dialog } from '../../../ui/Dialog';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute, type Navigator } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';

/** A whole number; nothing where the teacher leaves it open. */
export const askSchoolWeek = (navigator: Navigator): Promise<number | undefined> =>
  navigator.show<number>(<SchoolWeekDialog />);

function SchoolWeekDialog() {
  const { close } = useRoute();
  const [week, setWeek] = useState('');
  // One check serves both ways out: a problem makes the button unavailable and takes `onSubmit`
  // from the field, so the keyboard cannot confirm what the button refuses.
  const problem = numberProblem(week, { whole: true });
  // A `null` from `typedNumber` becomes `undefined`, the answer for a week left open.
  const answer = () => close(typedNumber(week, { whole: true }) ?? undefined);
  return (
    <Dialog
      title="Semaine du journal de classe"
      text="Le calendrier de cette année scolaire n'est pas encore connu : indiquez le numéro de la semaine scolaire de cette séance pour l'inscrire au journal (ou laissez vide)."
      actions={<TextButton label="Valider" look="filled" unavailable={problem} onTap={answer} />}
    >
      <TextField
        label="Semaine scolaire"
        keyboard="numeric"
        takesFocus
        value={week}
        onChange={setWeek}
        onSubmit={problem ? undefined : answer}
      />
    </Dialog>
  );
}
