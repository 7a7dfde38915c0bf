import { useEffect, useState, type ComponentType } from 'react';
import { useApp, type App } from '../../app';
import { routes } from '../../routes';
import { ScreenFailure } from '../../ui/navigation/ScreenFailure';
import { useNotifier, type Destination } from '../../ui/navigator';
import { hasRequiredIdentityFields, teacherProfile } from '../../data/teacherProfile';

type Home = Destination<object, unknown>;
type Screen = { readonly Home: ComponentType } | { readonly Profile: Awaited<ReturnType<typeof routes.profile.load>> };

const load = async (home: Home, complete: boolean): Promise<Screen> =>
  complete ? { Home: await home.load() } : { Profile: await routes.profile.load() };

/** The first screen, ready to be drawn: the profile until it can head a document, then the home screen. */
export async function profileGate(app: App, home: Home): Promise<ComponentType> {
  const first = await load(home, hasRequiredIdentityFields(app.service(teacherProfile).currentTeacherProfile.value));
  return () => <ProfileGate home={home} first={first} />;
}

function ProfileGate({ home, first }: { home: Home; first: Screen }) {
  const app = useApp();
  const complete = hasRequiredIdentityFields(useNotifier(app.service(teacherProfile).currentTeacherProfile));
  // A profile that arrives from the account must not take away what the teacher is typing.
  const [unsaved, setUnsaved] = useState(false);
  const [screen, setScreen] = useState(first);
  const [failed, setFailed] = useState(false);
  const wantsHome = complete && !unsaved;
  const isHome = 'Home' in screen;

  useEffect(() => {
    if (wantsHome !== isHome && !failed) load(home, wantsHome).then(setScreen, () => setFailed(true));
  }, [home, wantsHome, isHome, failed]);
  useEffect(() => {
    // Without the home screen's code, a profile filled in offline would lead nowhere.
    if (!isHome) home.load().catch(() => {});
    else return app.platform.clock.after(1500, () => void askAtHome(app).catch(() => {})); // the home screen is seen first
  }, [app, home, isHome]);

  if (failed)
    return (
      <ScreenFailure
        title="Cet écran n'a pas pu s'ouvrir"
        text="Il n'est pas encore sur ce téléphone. Vérifiez la connexion Internet, puis réessayez."
        onRetry={() => setFailed(false)}
      />
    );
  return 'Home' in screen ? <screen.Home /> : <screen.Profile welcome onUnsaved={setUnsaved} />;
}

/** Nothing where another page or dialog is open: a later start asks. */
export async function askAtHome(app: App): Promise<void> {
  const { askAboutSharing } = await import('./sharing/askAboutSharing');
  if (app.navigator.routes.value.length === 0) await askAboutSharing(app);
}
