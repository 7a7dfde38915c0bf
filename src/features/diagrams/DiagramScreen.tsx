/*
 * Shows a single diagram on a dark screen and attaches Panzoom to the element around it for as
 * long as the screen is mounted.
 */
import Panzoom from '@panzoom/panzoom';
import { useEffect, useRef } from 'react';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { DiagramPicture } from './DiagramPicture';
import type { ScienceDiagram } from './diagrams';
import css from './DiagramScreen.module.css';

/** One diagram as large as the screen, moved and enlarged with the fingers. */
export default function DiagramScreen({ diagram }: { diagram: ScienceDiagram }) {
  const moved = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const element = moved.current!;
    const room = element.parentElement!;
    // `outside` keeps the element covering its parent, so the picture cannot be dragged out of
    // view.
    const panzoom = Panzoom(element, { minScale: 1, maxScale: 6, contain: 'outside', cursor: 'default' });
    // The listener must not be passive, or Panzoom could not stop the wheel from scrolling the
    // page.
    room.addEventListener('wheel', panzoom.zoomWithWheel, { passive: false });
    return () => {
      // Removal needs the same function reference as the registration.
      room.removeEventListener('wheel', panzoom.zoomWithWheel);
      panzoom.destroy();
    };
  }, []);
  return (
    <main className={css.screen} data-theme="dark">
      <ScreenHeader title={diagram.titre} />
      <div className={css.room}>
        <div ref={moved} className={css.moved}>
          <DiagramPicture diagram={diagram} alt={diagram.titre} />
        </div>
      </div>
    </main>
  );
}
