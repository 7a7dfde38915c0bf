import type { App } from '../../app';
import { notedIn, passOn } from '../../classWork';
import type { Doubles } from '../../data/client/pupilEdits';
import { alreadyThere } from '../../data/samePupils';
import { confirm } from '../../ui/ConfirmDialog';
import { runWithProgress } from '../../ui/ProgressDialog';
import { activeClass } from './activeClass';
import { activeClassOf, type ClassEntry } from './classEntries';
import { classHub } from './classHub';
import { classLabel } from './classLabel';
import { elsewhereToo, ensureSynced, told } from './told';
import { twinsOf } from './twinClasses';

interface Leaving {
  readonly title: string;
  /** `« CM1 »` */
  readonly name: string;
  /** The question up to « dans l'application ». */
  readonly text: string;
  readonly classes: readonly ClassEntry[];
  readonly failed: string;
  readonly archive: (doubles: Doubles) => Promise<void>;
  readonly restore: () => Promise<void>;
}

/**
 * Puts a class, or a school with its classes, into the trash, once the teacher has read what is noted there. Of a class that
 * is there twice she reads what the other one takes over: by her answer the pupils of one name are the same children.
 */
export async function putAway(app: App, leaving: Leaving): Promise<boolean> {
  const { title, name, text, classes, failed, archive, restore } = leaving;
  const { entries } = await app.service(classHub).classes();
  const ids = new Set(classes.map(({ record }) => record.classroom_id));
  const others = entries.filter(({ record }) => !ids.has(record.classroom_id));
  const sentences: string[] = [];
  const doubles: { readonly gone: ClassEntry; readonly kept: ClassEntry; readonly pairs: Doubles }[] = [];
  const reading = () => Promise.all(classes.map((gone) => notedIn(app, gone)));
  const noted = await runWithProgress(app.navigator, reading); // while marks are coming, the phone is busy for seconds
  if (!noted) return false;
  for (const [index, gone] of classes.entries()) {
    const { staying, passing } = noted[index]!;
    const ofClass = `« ${classLabel(activeClassOf(gone), entries, app.platform.clock.today())} »`;
    if (staying.length + passing.length > 0) sentences.push(`${ofClass} : ${[...staying, ...passing].join(', ')}.`);
    const double = twinsOf(gone, others)
      .map((kept) => ({ gone, kept, pairs: sameNames(gone, kept) }))
      .find(({ pairs }) => pairs.size > 0 || gone.record.eleves.length === 0);
    if (!double) continue;
    doubles.push(double);
    if (passing.length > 0)
      sentences.push(`L'autre ${ofClass} et ses élèves du même nom reçoivent : ${passing.join(', ')}.`);
  }
  const agreed = await confirm(app.navigator, {
    title,
    text: [`${text}${elsewhereToo(app)}.`, ...sentences, 'Vous pourrez la restaurer depuis la Corbeille.'].join('\n'),
    yes: 'Supprimer',
    danger: true,
  });
  if (!agreed) return false;
  const active = app.service(activeClass);
  const before = active.activeClassNotifier.value;
  const passed: (() => Promise<void>)[] = [];
  const takeBack = async () => {
    for (const each of passed.splice(0)) await each();
  };
  const deleted = await told(app, failed, () =>
    runWithProgress(app.navigator, async () => {
      // the backend puts it away by itself, and would not know what is still here
      if (!(await ensureSynced(app, { records: true }))) return false;
      try {
        for (const { gone, kept, pairs } of doubles) passed.push(await passOn(app, gone, kept, pairs)); // a full phone refuses
        await archive(new Map(doubles.flatMap(({ gone, kept, pairs }) => [[idOf(gone), idOf(kept)], ...pairs])));
      } catch (failure) {
        await takeBack();
        throw failure;
      }
      await app.service(classHub).reread();
      return true;
    }),
  );
  if (!deleted) return false;
  const chooseAgain = active.chooseAgain(before);
  app.navigator.showTimedMessage(`${name} a été supprimée.`, {
    label: 'Annuler',
    undone: `${name} est revenue.`,
    run: async () => {
      await restore();
      await takeBack();
      await chooseAgain();
      await app.service(classHub).load();
    },
  });
  return true;
}

const idOf = ({ record }: ClassEntry): string => record.classroom_id;

/** The pupils of a class, each with the one of that name in another. */
function sameNames(gone: ClassEntry, kept: ClassEntry): Doubles {
  const pupils = gone.record.eleves;
  return new Map(
    alreadyThere(pupils, kept.record.eleves).flatMap((same, index) =>
      same && kept.record.eleves.includes(same) ? [[pupils[index]!.student_id, same.student_id] as const] : [],
    ),
  );
}
