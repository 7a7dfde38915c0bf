/*
 * Opens the form of a pupil and the sheet of what can be done with one: edit, see the transcript,
 * delete. The sheet closes with a key of `actions`, and `showPupilActions` runs the function found
 * under that key. Deletion asks first, then moves the pupil to the trash and offers to take the
 * move back.
 */
import { FileText, PencilLine, Trash2 } from 'lucide';
import type { App } from '../../../app';
import { classLevelOf, isPrimaryLevel } from '../../../core/levels';
import type { PupilRecord } from '../../../data/records';
import { routes } from '../../../routes';
import { confirm } from '../../../ui/ConfirmDialog';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';
import { followClassList } from '../../register';
import { activeClassOf, classHub, placeOfClass, told, type ClassEntry } from '../../schools';
import { nameInClass, pupilFullName } from '../../pupils';
import { putPupilsAway, takePupilsBack } from '../pupilTrash';

/**
 * Without `pupil` the form is for a new one, and the key is then left out of the parameters
 * altogether.
 */
export async function openPupilForm(app: App, entry: ClassEntry, pupil?: PupilRecord): Promise<void> {
  const { schoolYear } = entry;
  const saved = await app.navigator.open(routes.pupilForm, {
    ...placeOfClass(entry),
    schoolYear,
    ...(pupil && { pupil }),
  });
  // Not waited for: the next « Ajouter » would do nothing until the whole list is read.
  if (saved) void app.service(classHub).reread().catch(console.warn);
  // Only for a pupil just added; a corrected one adds nobody to the class list.
  if (saved && !pupil) void followClassList(app, activeClassOf(entry));
}

const nameOf = (app: App, { record }: ClassEntry, pupil: PupilRecord): string =>
  nameInClass(pupil, record.eleves, app.platform.clock.today());

async function deletePupil(app: App, entry: ClassEntry, pupil: PupilRecord): Promise<void> {
  const name = nameOf(app, entry, pupil);
  // Only primary classes get the warning about marks and ranks. It starts with a space because it
  // is set between two sentences of the text below.
  const results = isPrimaryLevel(classLevelOf(entry.record))
    ? ' Ses notes ne compteront plus, même dans les compositions passées : moyennes et rangs différeront des documents déjà imprimés.'
    : '';
  const agreed = await confirm(app.navigator, {
    title: 'Supprimer cet élève ?',
    text: `« ${name} » n'apparaîtra plus dans la classe.${results} Vous pourrez le restaurer depuis la Corbeille.`,
    yes: 'Supprimer',
    danger: true,
  });
  if (!agreed) return;
  // The message with « Annuler » comes only after the pupil has been put away; if that fails, the
  // error goes to `told` and no undo is offered.
  await told(app, "Échec de la suppression de l'élève.", async () => {
    await putPupilsAway(app, entry, [pupil.student_id]);
    app.navigator.showTimedMessage(`« ${pupilFullName(pupil)} » est dans la corbeille.`, {
      label: 'Annuler',
      undone: `« ${pupilFullName(pupil)} » est de nouveau dans la classe.`,
      run: () => takePupilsBack(app, entry, [pupil.student_id]),
    });
    return true;
  });
}

const openTranscript = (app: App, entry: ClassEntry, pupil: PupilRecord): Promise<void> =>
  app.navigator.open(routes.pupilTranscript, { schoolClass: activeClassOf(entry), pupil });

/**
 * The three functions take app, entry and pupil in the same order, which lets one call serve them
 * all. A new action needs an entry here and a `SheetAction` in `PupilSheet`.
 */
const actions = { modifier: openPupilForm, releve: openTranscript, supprimer: deletePupil };
type Action = keyof typeof actions;

export async function showPupilActions(app: App, entry: ClassEntry, pupil: PupilRecord): Promise<void> {
  const chosen = await app.navigator.show<Action>(
    <PupilSheet name={nameOf(app, entry, pupil)} marked={isPrimaryLevel(classLevelOf(entry.record))} />,
  );
  // Closing the sheet without a choice gives no key, and nothing is run.
  if (chosen) await actions[chosen](app, entry, pupil);
}

/**
 * `marked` is true for primary classes only; the others are not offered the transcript.
 */
function PupilSheet({ name, marked }: { name: string; marked: boolean }) {
  const { close } = useRoute();
  // The key is both the result that the sheet closes with and the end of the test id, so renaming
  // one changes `action_eleve_…` too.
  const action = (value: Action) => ({ onTap: () => close(value), testId: `action_eleve_${value}` });
  return (
    <Sheet title={name}>
      <SheetAction {...action('modifier')} icon={PencilLine} label="Modifier" />
      {marked && <SheetAction {...action('releve')} icon={FileText} label="Relevé de notes" />}
      <SheetAction {...action('supprimer')} icon={Trash2} label="Supprimer" danger />
    </Sheet>
  );
}
