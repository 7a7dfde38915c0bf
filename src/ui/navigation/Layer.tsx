import { useEffect, useMemo, useRef, type FocusEvent, type ReactNode } from 'react';
import css from './AppView.module.css';
import { focusHeading, focusPlace, type FocusPlace } from './focusPlace';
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
  const last = useRef<FocusPlace>(null);
  const awaitsHeading = useRef(false);
  /** An overlay has closed: it gives the focus back, unless what opened it was in another one. */
  const isBack = useRef(false);
  const route = useMemo(() => routeInside(navigator, id), [navigator, id]);
  const overlay = useMemo(() => ({ closing, top }), [closing, top]);

  /** The heading may still be on its way, with the screen's code or its content. */
  const arrive = () => {
    awaitsHeading.current = !focusHeading(layer.current);
    if (awaitsHeading.current) layer.current?.focus({ preventScroll: true });
  };
  useEffect(() => {
    // At the start nothing has the focus to give back, and to set it costs a slow phone a whole layout.
    if (!page || covered || !navigator.used) return undefined;
    // With the frame that shows the page: before it, the page would be laid out once more.
    const frame = requestAnimationFrame(() => {
      if (layer.current?.contains(document.activeElement)) return; // the screen has placed it
      const opener = last.current?.element;
      // Not back into a field: it would open the phone's keyboard.
      if (opener?.isConnected && !opener.matches(fields)) opener.focus({ preventScroll: true });
      else arrive();
    });
    return () => cancelAnimationFrame(frame);
  }, [navigator, page, covered]);
  useEffect(() => {
    if (!top) return undefined;
    isBack.current = last.current !== null;
    const keepFocus = () => {
      const focused = document.activeElement;
      const lost = last.current;
      if (awaitsHeading.current && focused === layer.current) arrive();
      else if (focused === document.body && lost?.element.isConnected) {
        if (isBack.current && !lost.element.matches(fields)) lost.element.focus({ preventScroll: true });
      } else if (focused === document.body && lost) {
        last.current = null;
        if (lost.element.tagName === 'H1' || !lost.follow()) arrive();
      }
    };
    // What was tapped may go long after the tap, and a dialog above it later still.
    const observer = new MutationObserver(keepFocus);
    observer.observe(layer.current!.parentElement!, { childList: true, subtree: true });
    keepFocus(); // a dialog may have gone before this was told
    return () => observer.disconnect();
  }, [top]);
  useEffect(() => {
    // An overlay that draws nothing of its own has no closing to play.
    if (closing && !portal.current?.hasChildNodes()) navigator.forget(id);
  }, [navigator, id, closing]);

  const remember = (event: FocusEvent<HTMLElement>) => {
    if (event.target === layer.current) return;
    isBack.current = false;
    awaitsHeading.current = false;
    last.current = focusPlace(event.target, layer.current!);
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

const fields = 'input, textarea';
