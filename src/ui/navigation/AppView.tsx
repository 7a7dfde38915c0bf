/*
 * Draws the navigator's open routes as a stack of layers over the home screen, with banners before
 * them and the cover and messages outside. From the list of routes it derives which layer is on
 * top and which ones a page hides. It also tells `Touches` when what is on top changes.
 */
import { CSPProvider } from '@base-ui/react/csp-provider';
import { useEffect, useLayoutEffect, useMemo, useRef, useState, type ReactNode } from 'react';
import { useNotifier } from '../useNotifier';
import css from './AppView.module.css';
import { Layer } from './Layer';
import { LoadingPage } from './LoadingPage';
import { MessageBar } from './MessageBar';
import type { Navigator, OpenRoute } from './Navigator';
import { ScreenFailure } from './ScreenFailure';
import { keepTouchesSteady } from './steadyTouches';
import { moment, Touches } from './touches';
import { RouteContext, routeInside } from './useRoute';

/** The home screen and all that is open above it, one layer each. */
export function AppView({ navigator, home }: { navigator: Navigator; home: ReactNode }) {
  const routes = useNotifier(navigator.routes);
  const cover = useNotifier(navigator.cover);
  const [touches] = useState(() => new Touches());
  useEffect(() => keepTouchesSteady(touches), [touches]);
  const homeRoute = useMemo(() => routeInside(navigator, 0), [navigator]);
  // The highest page that no longer loads hides what lies below it; -1 means that home is still
  // seen. With a shown page, a dialog and a loading page, this is 0: home is covered, the other
  // three are not.
  const covering = routes.findLastIndex((route) => route.page && route.state !== 'loading');
  // A closing overlay is still drawn but cannot be the top; with no other route the top is home,
  // id 0.
  const last = routes.findLast((route) => !route.closing);
  const top = last?.id ?? 0;
  const topBefore = useRef(0);
  // Memoized so that `begun` keeps the moment of the render in which the top or the cover changed.
  const seen = useMemo(() => ({ top, isCovered: Boolean(cover), begun: moment() }), [top, cover]);
  // Ids only grow, so a higher top means something newly opened: from 2 to 3 counts, from 3 back
  // to 2 does not. The old top must be compared before it is overwritten.
  useLayoutEffect(() => {
    touches.cameUp(moment(), seen.top > topBefore.current || seen.isCovered, seen.begun);
    topBefore.current = seen.top;
  }, [touches, seen]);
  return (
    // Base UI's own <style> elements are refused by our policy: theme.css holds them
    <CSPProvider disableStyleElements>
      <div className={css.view} inert={Boolean(cover)}>
        <RouteContext value={homeRoute}>{useNotifier(navigator.banners)}</RouteContext>
        <div className={css.screens}>
          <Layer navigator={navigator} id={0} page closing={false} top={top === 0} covered={covering >= 0}>
            {home}
          </Layer>
          {routes.map((route, index) => (
            <Layer
              key={route.id}
              navigator={navigator}
              id={route.id}
              page={route.page}
              closing={route.closing}
              top={top === route.id}
              covered={index < covering}
            >
              {contentOf(route)}
            </Layer>
          ))}
        </div>
      </div>
      {cover && (
        <RouteContext value={homeRoute}>
          <div className={css.cover}>{cover}</div>
        </RouteContext>
      )}
      <MessageBar messages={navigator.messages} atTop={last?.page === false} />
    </CSPProvider>
  );
}

/**
 * What is neither loading nor shown has failed, and the navigator sets `retry` together with that
 * state.
 */
function contentOf({ state, content, retry }: OpenRoute) {
  if (state === 'loading') return <LoadingPage />;
  if (state === 'shown') return content;
  return (
    <ScreenFailure
      title="Cet écran n'a pas pu s'ouvrir"
      text="Il n'est pas encore sur ce téléphone. Vérifiez la connexion Internet, puis réessayez."
      onRetry={retry!}
    />
  );
}
