import { UserRoundCheck } from 'lucide';
import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { isImpossibleDay } from '../../core/clock';
import { addDays, shortDayMonth } from '../../core/days';
import { counted } from '../../core/numbers';
import type { RegisterPupil } from '../../data/attendanceRegister';
import { pickDate } from '../../ui/dates/pickers';
import { ChoiceSheet } from '../../ui/dialogs/ChoiceSheet';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { readRegister } from '../calendar';
import { unaskedPupils, withAnswer } from './classPupils';
import { openedRegisters, type RegisterEntry } from './registerEntry';
import { namesText } from './wording';

/**
 * Once somebody was added to a class, put away or taken back: the register counts from that day on, or until then. Who opens
 * it first finds everybody.
 */
export async function followClassList(app: App, schoolClass: ActiveClass): Promise<void> {
  if ((await readRegister(app, schoolClass))?.pupils.size) await app.service(openedRegisters)(schoolClass).follow();
}

/**
 * Asks once, for all who came after a call, since when they are in the class; apart, for those who had left it and were away
 * on the same days, whether they ever had.
 */
export async function askSinceWhen(app: App, entry: RegisterEntry): Promise<void> {
  const pupils = unaskedPupils(entry.view.value.register, app.platform.clock.today());
  const daysAway = ({ away }: RegisterPupil) => away && `${away.at(-1)!.from} ${away.at(-1)!.to}`;
  for (const days of new Set(pupils.map(daysAway))) {
    const together = pupils.filter((pupil) => daysAway(pupil) === days);
    if (!(await askAbout(app, entry, together))) return; // asked again the next time
  }
}

/** Either newcomers, or who was away on the same days. False without an answer: nothing has changed. */
export async function askAbout(app: App, entry: RegisterEntry, pupils: readonly RegisterPupil[]): Promise<boolean> {
  const count = pupils.length;
  const away = pupils[0]!.away?.at(-1);
  const added = new Set(pupils.map((pupil) => pupil.entry!));
  const question = away
    ? {
        title: `${counted(count, 'élève de retour', 'élèves de retour')} dans la classe : depuis quand ?`,
        since: `De retour depuis le ${shortDayMonth(away.to)}`,
        before: `Hors de la classe du ${shortDayMonth(away.from)} au ${shortDayMonth(addDays(away.to, -1))}.`,
        always: 'Jamais quitté la classe',
        calls: `Les appels faits sans ${count > 1 ? 'ces élèves' : 'cet élève'} seront à valider de nouveau.`,
      }
    : {
        title: `${counted(count, 'élève ajouté')} : dans la classe depuis quand ?`,
        since: added.size === 1 ? `Depuis le ${shortDayMonth([...added][0]!)}` : 'Depuis leur ajout',
        before: 'Les jours précédents ne comptent pas.',
        always: 'Depuis la rentrée',
        calls: 'Les appels déjà faits seront à valider de nouveau.',
      };
  const answer = await app.navigator.show<boolean | 'jour'>(
    <ChoiceSheet<boolean | 'jour'>
      icon={UserRoundCheck}
      title={frenchSpaces(question.title)}
      subtitle={namesText(pupils)}
      options={[
        { value: false, label: question.since, description: question.before },
        { value: true, label: question.always, description: question.calls },
        { value: 'jour', label: 'Choisir le jour' },
      ]}
      current={undefined}
    />,
  );
  const day = answer === 'jour' ? await pickFirstDay(app, entry, pupils[0]!) : undefined;
  if (answer === undefined || (answer === 'jour' && !day)) return false;
  await entry.changePupils(withAnswer(pupils, answer === true, day));
  return true;
}

function pickFirstDay({ navigator, platform }: App, { year }: RegisterEntry, { entry, away }: RegisterPupil) {
  const today = platform.clock.today();
  const { from: first, to: initial } = away?.at(-1) ?? { from: year.firstDay, to: entry! };
  return pickDate(navigator, { first, last: isImpossibleDay(today) ? year.lastDay : today, initial, today });
}
