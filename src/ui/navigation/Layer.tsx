import { useEffect, useMemo, useRef, type FocusEvent, type ReactNode } from 'react';
import css from './AppView.module.css';
import type { Navigator } from './Navigator';
import { ScreenBoundary } from './ScreenBoundary';
import { OverlayContext } from './useOverlay';
import { PortalContext, RouteContext, routeInside } from './useRoute';

interface LayerProps {
  navigator: Navigator;
  id: number;
  page: boolean;
  closing: boolean;
  top: boolean;
  covered: boolean;
  children: ReactNode;
}

/** A covered page keeps its state and its place, but is neither laid out, nor read aloud, nor reached by keyboard. */
export function Layer({ navigator, id, page, closing, top, covered, children }: LayerProps) {
  const portal = useRef<HTMLDivElement>(null);
  const layer = useRef<HTMLDivElement>(null);
  const lastFocused = useRef<HTMLElement>(null);
  const route = useMemo(() => routeInside(navigator, id), [navigator, id]);
  const overlay = useMemo(() => ({ closing, top }), [closing, top]);

  useEffect(() => {
    // At the start nothing has the focus to give back, and to set it costs a slow phone a whole layout.
    if (!page || covered || !navigator.used) return undefined;
    // With the frame that shows the page: before it, the page would be laid out once more.
    const frame = requestAnimationFrame(() => {
      if (layer.current?.contains(document.activeElement)) return; // the screen has placed it
      const target = lastFocused.current?.isConnected ? lastFocused.current : layer.current;
      // Not back into a field: it would open the phone's keyboard.
      (target?.matches('input, textarea') ? layer.current : target)?.focus({ preventScroll: true });
    });
    return () => cancelAnimationFrame(frame);
  }, [navigator, page, covered]);
  useEffect(() => {
    // An overlay that draws nothing of its own has no closing to play.
    if (closing && !portal.current?.hasChildNodes()) navigator.forget(id);
  }, [navigator, id, closing]);

  const remember = (event: FocusEvent<HTMLElement>) => {
    if (event.target !== layer.current) lastFocused.current = event.target;
  };
  return (
    <RouteContext value={route}>
      <PortalContext value={portal}>
        <OverlayContext value={overlay}>
          <div
            ref={layer}
            className={page ? css.page : css.overlay}
            data-covered={covered || undefined}
            inert={covered}
            tabIndex={page ? -1 : undefined}
            onFocus={remember}
          >
            {/* Before the content: overlays look for it as they are drawn. */}
            <div ref={portal} className={css.portal} />
            <ScreenBoundary>{children}</ScreenBoundary>
          </div>
        </OverlayContext>
      </PortalContext>
    </RouteContext>
  );
}
