import { ArrowLeft, RefreshCw } from 'lucide';
import { BigButton } from '../BigButton';
import { IconButton } from '../IconButton';
import css from './AppView.module.css';
import { useRoute } from './useRoute';

/** In place of a screen whose code did not come, or that failed while it was drawn. */
export function ScreenFailure({ title, text, onRetry }: { title: string; text: string; onRetry: () => void }) {
  const { id, back } = useRoute();
  return (
    <div className={css.failure}>
      {id > 0 && (
        <div className={css.bar}>
          <IconButton icon={ArrowLeft} label="Retour" onTap={back} />
        </div>
      )}
      <div className={css.middle} role="alert">
        <h1 className="heading">{title}</h1>
        <p className="body-text">{text}</p>
        <BigButton natural icon={RefreshCw} label="Réessayer" onTap={onRetry} />
      </div>
    </div>
  );
}
