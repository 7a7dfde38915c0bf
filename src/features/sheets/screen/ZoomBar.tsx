/*
 * Shows the zoom of a sheet with buttons to change it, fit the whole page or keep it for later
 * sheets. The state lives in the zoom object passed in; this bar only reads and calls it.
 */
import { Maximize, Pin, ZoomIn, ZoomOut } from 'lucide';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { IconButton } from '../../../ui/IconButton';
import { useRoute } from '../../../ui/navigator';
import { zoomPercentage, type SheetZoom } from './useSheetZoom';
import css from './ZoomBar.module.css';

export function ZoomBar({ zoom }: { zoom: SheetZoom }) {
  const { showTimedMessage } = useRoute();
  // Keeping can fail without throwing: a false result picks the message that asks to check the
  // space left.
  const keep = async () =>
    showTimedMessage(
      (await zoom.keep())
        ? "Zoom enregistré : vos prochaines fiches s'ouvriront à ce zoom."
        : "Le zoom n'a pas pu être enregistré. Vérifiez qu'il reste de la place sur le téléphone, puis réessayez.",
    );
  // Both steps use the factor 1.15, so from 1 a tap asks for 1.15. The pin has no action while
  // this zoom is already the starting one.
  return (
    <SurfaceCard compact padding="2px 6px">
      <div className={css.bar} data-quick>
        <IconButton icon={ZoomOut} label="Réduire" onTap={() => zoom.set(zoom.zoom / 1.15)} />
        <output className={css.percentage}>{zoomPercentage(zoom.zoom)}</output>
        <IconButton icon={ZoomIn} label="Agrandir" onTap={() => zoom.set(zoom.zoom * 1.15)} />
        <IconButton icon={Maximize} label="Page entière" onTap={zoom.showWholePage} />
        <span className={css.pin} data-kept={zoom.isStartZoom || undefined}>
          <IconButton
            icon={Pin}
            label={zoom.isStartZoom ? 'Zoom de départ' : 'Garder ce zoom'}
            onTap={zoom.isStartZoom ? undefined : keep}
          />
        </span>
      </div>
    </SurfaceCard>
  );
}
