/*
 * Lists the register's pupils with the dates between which they count, and lets the user correct
 * them. A tap runs `edit`, which opens `PupilDatesSheet`, waits for the chosen action, asks for a
 * day where one is needed and saves through `entry`. The small sheet only answers with an action
 * and changes nothing itself. Putting a pupil back takes one of two ways, depending on whether his
 * exit was chosen in the register or came from the class list.
 */
import { CalendarCheck, CalendarCog, CalendarMinus, CalendarPlus, UserRoundCheck, History } from 'lucide';
import { useApp } from '../../../app';
import { addDays, formatShortDate } from '../../../core/days';
import { RuleError } from '../../../core/errors';
import { capitaliseAllCapsName } from '../../../core/names';
import { pickDate } from '../../../ui/dates/pickers';
import { useNotifier, useRoute } from '../../../ui/navigator';
import { DraggableSheet } from '../../../ui/DraggableSheet';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { type RegisterPupil, type Stretch } from '../../../data/attendanceRegister';
import { lastCountedDay, withEntry, withLastDay, withReturn, withReturnDay } from '../classPupils';
import { askAbout, askSinceWhen } from '../newPupils';
import { NoPupils, told } from '../../schools';
import type { RegisterEntry } from '../registerEntry';
import css from './RegisterPupilsSheet.module.css';
import { AppIcon } from '../../../ui/icons/AppIcon';

/** From when and until when each pupil is counted. */
export function RegisterPupilsSheet({ entry, classId }: { entry: RegisterEntry; classId: string }) {
  const app = useApp();
  const { navigator, platform } = app;
  const pupils = [...useNotifier(entry.view).register.pupils.values()];
  const { firstDay, firstMonth, lastDay } = entry.year;

  const edit = async (pupil: RegisterPupil) => {
    const action = await navigator.show<DateAction>(<PupilDatesSheet pupil={pupil} />);
    // Closing the sheet without a choice ends here, with nothing changed.
    if (!action) return;
    const today = platform.clock.today();
    const pick = (initial: string) => pickDate(navigator, { first: firstDay, last: lastDay, initial, today });
    // A date settled by hand also clears `unasked`. `askAbout` does not pass through here, since
    // it saves its own answer.
    const change = (changed: RegisterPupil) => entry.changePupils([{ ...changed, unasked: undefined }]);
    try {
      if (action === 'rentree') await change(withEntry(pupil, undefined));
      else if (action === 'remettre' && !pupil.exitChosen) {
        // the class list lacks him: the register would take him out again
        const isBack = () => entry.restorePupil(pupil.id).then(() => true);
        // The question comes only after a successful restoration; if it fails, the pupil stays as
        // he was and nobody is asked.
        if (await told(app, 'Échec de la restauration.', isBack)) await askSinceWhen(app, entry);
      } else if (action === 'remettre') {
        // also who was called all the time is asked about: he was struck off later
        const back = withReturn(pupil, today, [...entry.view.value.register.calls.keys()]);
        // `away` is compared by identity: the same array means that `withReturn` added no time
        // away, so there is nothing to ask and the pupil is saved at once. Otherwise `askAbout`
        // asks since when he is back and saves according to the answer; without one, nothing
        // changes.
        await (back.away === pupil.away ? change(back) : askAbout(app, entry, [back]));
      } else if (action === 'entree') {
        // A pupil counted since the start of the year has no `entry`, so the picker opens on the
        // first of the first month: "2026-09" gives "2026-09-01".
        const day = await pick(pupil.entry ?? `${firstMonth}-01`);
        if (day) await change(withEntry(pupil, day));
      } else if (action === 'retour') {
        // The assertions rely on `PupilDatesSheet`, which offers "retour" only to a pupil with a
        // last time away.
        const day = await pick(pupil.away!.at(-1)!.to);
        if (day) await change(withReturnDay(pupil, day));
      } else {
        // What remains is "sortie". The picker opens on the last counted day if there is one, else
        // on today; closing it without a day changes nothing.
        const day = await pick(lastCountedDay(pupil) ?? today);
        if (day) await change(withLastDay(pupil, day));
      }
    } catch (refusal) {
      // A broken rule, such as dates that do not fit together, is told to the user in its own
      // words. Other errors go on, so that real failures are not passed off as refusals.
      if (!(refusal instanceof RuleError)) throw refusal;
      navigator.showTimedMessage(refusal.message);
    }
  };

  return (
    <DraggableSheet restsAt={[0.25, 0.85, 0.95]} opensAt={0.85} title="Élèves du registre">
      <p className={css.explanation}>
        {frenchSpaces(
          "Qui est ajouté avant le premier appel est compté depuis la rentrée. Plus tard, il est compté à partir de ce jour-là, et le registre vous demande s'il était là depuis la rentrée. Qui quitte la classe est compté jusqu'à ce jour-là. Touchez un élève pour corriger ses dates.",
        )}
      </p>
      {pupils.length === 0 && <NoPupils classId={classId} onReturn={() => entry.load()} />}
      <ul>
        {pupils.map((pupil) => (
          <li key={pupil.id} className={css.line}>
            <button type="button" className={css.pupil} onClick={() => void edit(pupil)}>
              <span className={css.texts}>
                <span className={css.name}>{capitaliseAllCapsName(pupil.name)}</span>
                <span className={css.dates}>{datesText(pupil)}</span>
              </span>
              <AppIcon icon={CalendarCog} size={20} />
            </button>
          </li>
        ))}
      </ul>
    </DraggableSheet>
  );
}

/** `depuis le 08/10/26 · hors de la classe du 11/01/27 au 02/02/27 · jusqu'au 12/03/27` */
function datesText(pupil: RegisterPupil): string {
  // Undefined or empty for a pupil who has not left; `filter(Boolean)` then drops the last part,
  // and no separator trails behind.
  const last = lastCountedDay(pupil);
  return [
    pupil.entry ? `depuis le ${formatShortDate(pupil.entry)}` : 'depuis la rentrée',
    ...(pupil.away ?? []).map(awayText),
    last && `jusqu'au ${formatShortDate(last)}`,
  ]
    .filter(Boolean)
    .join(' · ');
}
/**
 * `to` is the day of the return, already counted again, so the text ends one day earlier: a
 * stretch from 2027-01-11 to 2027-02-03 reads "du 11/01/27 au 02/02/27".
 */
const awayText = ({ from, to }: Stretch): string =>
  `hors de la classe du ${formatShortDate(from)} au ${formatShortDate(addDays(to, -1))}`;

/**
 * `edit` tests each of these by name except "sortie", which is its final `else`: a value added
 * here without a branch of its own would set a last day.
 */
type DateAction = 'entree' | 'rentree' | 'sortie' | 'remettre' | 'retour';

/**
 * Offers only what fits the pupil's state. Counting from the start of the year needs an entry date
 * to remove. Changing the return needs a time away and no last day, while putting back needs a
 * last day, so these two never appear together.
 */
function PupilDatesSheet({ pupil }: { pupil: RegisterPupil }) {
  const { close } = useRoute();
  // Makes a tap handler for an action; closing the route with it is what hands the action to the
  // waiting `navigator.show` in `edit`.
  const choose = (action: DateAction) => () => close(action);
  const last = lastCountedDay(pupil);
  const away = pupil.away?.at(-1);
  return (
    <Sheet title={capitaliseAllCapsName(pupil.name)}>
      <SheetAction
        icon={CalendarPlus}
        label="Modifier la date d'entrée"
        detail={pupil.entry ? `Compté depuis le ${formatShortDate(pupil.entry)}` : 'Compté depuis la rentrée'}
        onTap={choose('entree')}
      />
      {pupil.entry && <SheetAction icon={History} label="Compter depuis la rentrée" onTap={choose('rentree')} />}
      <SheetAction
        icon={CalendarMinus}
        label={last ? 'Modifier le dernier jour compté' : 'Retirer de la classe'}
        detail={frenchSpaces(
          last ? `Dernier jour compté : ${formatShortDate(last)}` : "Compté jusqu'au jour choisi (inclus)",
        )}
        onTap={choose('sortie')}
      />
      {away && !last && (
        <SheetAction
          icon={CalendarCheck}
          label="Modifier le jour du retour"
          detail={frenchSpaces(`Revenu le ${formatShortDate(away.to)}, ${awayText(away)}`)}
          onTap={choose('retour')}
        />
      )}
      {last && <SheetAction icon={UserRoundCheck} label="Remettre dans la classe" onTap={choose('remettre')} />}
    </Sheet>
  );
}
