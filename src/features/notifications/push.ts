import type { App } from '../../app';
import { routes } from '../../routes';
import { homeNotices } from './homeNotices';

const explainedKey = 'notifications_explication_vue';

/** Lets the maker's messages reach this phone. Nothing of it is ever told as a failure: the bell has them all. */
export async function startPush(app: App): Promise<void> {
  const { push } = app.platform;
  const build = () => void app.service(homeNotices).buildHomeNotices();
  const open = () => {
    build();
    void app.navigator.open(routes.notifications);
  };
  let tokenSent = false;
  const register = async (token?: string): Promise<void> => {
    await registerPushToken(app, token).then(
      () => (tokenSent ||= token !== undefined),
      (failure: unknown) => console.info('[notifications]', failure),
    );
  };
  try {
    await explainPush(app);
    const isAllowed = ['authorised', 'provisional'].includes(await push.permission());
    await register(isAllowed ? await push.token() : undefined);
    push.onToken((token) => void register(token));
    push.onMessage(build);
    push.onOpened(open);
    if (await push.launchMessage()) open();
  } catch (failure) {
    console.info('[notifications]', failure);
    // The backend is to know the phone all the same, but not to forget a token that it was just given.
    if (!tokenSent) await register();
  }
}

async function registerPushToken({ requests }: App, token: string | undefined): Promise<void> {
  const registration = { plateforme: 'ANDROID', ...(token !== undefined && { jeton: token }) };
  await requests.ask('POST', '/notifications/inscription', registration);
}

/** Once for each phone, before its own question. It waits for another start where the teacher is at work already. */
async function explainPush({ navigator, platform }: App): Promise<void> {
  const { clock, preferences, push } = platform;
  if (!push.canReceive || (await push.permission()) !== 'undetermined' || preferences.getFlag(explainedKey)) return;
  await new Promise<void>((resolve) => clock.after(4000, resolve));
  if (navigator.routes.value.length > 0) return;
  void preferences.setFlag(explainedKey, true);
  const { showPushExplanation } = await import('./PushExplanation');
  await showPushExplanation(navigator, push);
}
