import type { App } from '../../app';
import { takeDeletedElsewhere } from '../../data/mainStore/deletedElsewhere';
import type { ClassRecord, PupilRecord } from '../../data/records';
import { routes } from '../../routes';
import { activeClass } from './activeClass';

/**
 * Classes and pupils that the other phone deleted leave the lists, with all that was typed for them here, even if it was
 * sent a moment ago: the teacher is told where they are, and in which class they work now where theirs is gone. `left`:
 * the last active class that went.
 */
export async function tellDeletedElsewhere(app: App, left: string | undefined): Promise<void> {
  const store = await app.api.getMainStore();
  const { classes, pupils } = store ? await takeDeletedElsewhere(store) : { classes: [], pupils: [] };
  if (classes.length + pupils.length === 0) return;
  const now = app.service(activeClass).activeClassNotifier.value;
  const text = [
    classesText(classes),
    now &&
      classes.some(({ classroom_id }) => classroom_id === left) &&
      `Vous travaillez maintenant dans « ${now.name} ».`,
    pupilsText(pupils),
  ];
  app.navigator.messages.show({
    text: text.filter(Boolean).join(' '),
    action: { label: 'Corbeille', run: () => app.navigator.open(routes.trash) },
    seconds: 12,
  });
}

function classesText(classes: readonly ClassRecord[]): string {
  const names = classes.map(({ nom }) => `« ${nom} »`).join(', ');
  if (classes.length > 1) return `${names} ont été supprimées sur votre autre appareil, avec leurs notes.`;
  return names && `${names} a été supprimée sur votre autre appareil, avec ses notes.`;
}

function pupilsText(pupils: readonly PupilRecord[]): string {
  if (pupils.length > 1) return `${pupils.length} élèves ont été supprimés sur votre autre appareil.`;
  return pupils
    .map(
      ({ nom, prenoms, sexe }) =>
        `L'élève ${nom} ${prenoms} a été supprimé${sexe === 'F' ? 'e' : ''} sur votre autre appareil.`,
    )
    .join('');
}
