import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { shortDayMonth } from '../../core/days';
import { counted } from '../../core/numbers';
import { AnswerButton } from '../../ui/AnswerButton';
import { DialogBox } from '../../ui/DialogBox';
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

/** Asks once, for all who came after a call, since when they are in the class. */
export async function askSinceWhen(app: App, entry: RegisterEntry): Promise<void> {
  const pupils = unaskedPupils(entry.view.value.register, app.platform.clock.today());
  if (pupils.length === 0) return;
  const days = new Set(pupils.map(({ away, entry: since }) => away?.at(-1)?.to ?? since!));
  const sinceThen = days.size === 1 ? `Depuis le ${shortDayMonth([...days][0]!)}` : 'Depuis leur ajout';
  const wereThere = await app.navigator.show<boolean>(
    <DialogBox
      title={`${counted(pupils.length, 'élève ajouté')} : dans la classe depuis quand ?`}
      text={`${namesText(pupils)}. « Depuis la rentrée » : les appels déjà faits seront à valider de nouveau.`}
      actions={
        <>
          <AnswerButton label={sinceThen} answer={false} />
          <AnswerButton label="Depuis la rentrée" answer look="filled" />
        </>
      }
    />,
  );
  if (wereThere === undefined) return; // asked again the next time
  await entry.changePupils(withAnswer(pupils, wereThere));
}
