import type { App } from '../../app';
import { takeDeletedElsewhere } from '../../data/mainStore/deletedElsewhere';
import { routes } from '../../routes';
import { activeClass } from './activeClass';

/**
 * Classes that the other phone deleted leave the list, with all that was typed in them here, even if it was sent a moment
 * ago: the teacher is told where they are, and in which class they work now.
 */
export async function tellDeletedElsewhere(app: App, reload: () => Promise<void>): Promise<void> {
  const store = await app.api.getMainStore();
  const names = store ? await takeDeletedElsewhere(store) : [];
  if (names.length === 0) return;
  const gone = names.map((name) => `« ${name} »`).join(', ');
  const where =
    names.length === 1
      ? `${gone} a été supprimée sur votre autre appareil, avec ses notes.`
      : `${gone} ont été supprimées sur votre autre appareil, avec leurs notes.`;
  const now = app.service(activeClass).activeClassNotifier.value;
  const run = async () => {
    if (await app.navigator.open(routes.trash)) await reload();
  };
  app.navigator.messages.show({
    text: now ? `${where} Vous travaillez maintenant dans « ${now.name} ».` : where,
    action: { label: 'Corbeille', run },
    seconds: 12,
  });
}
