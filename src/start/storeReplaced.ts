import type { App } from '../app';

/** The classes are shown again as soon as they have come, and the teacher knows what to look at. */
export function watchStore(app: App): void {
  const { api, navigator, sync } = app;
  const tell = async () => {
    if (!api.storeReplaced.value) return;
    api.storeReplaced.value = false;
    void sync.requestSync(); // what was under way had the damaged one
    navigator.messages.show({
      text: 'La copie de vos classes sur ce téléphone était abîmée. Ce qui lui manque revient du serveur : vérifiez ensuite vos dernières saisies.',
      seconds: 12,
    });
    const { classHub } = await import('../features/schools/classHub');
    await app.service(classHub).load();
  };
  api.storeReplaced.subscribe(() => void tell());
  void tell();
}
