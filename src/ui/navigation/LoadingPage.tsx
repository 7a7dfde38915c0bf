/*
 * Fills a page whose code is still loading with a progress ring, and offers a back button so that
 * the wait can be left.
 */
import { ArrowLeft } from 'lucide';
import { IconButton } from '../IconButton';
import { ProgressRing } from '../ProgressRing';
import css from './AppView.module.css';
import { useRoute } from './useRoute';

export function LoadingPage() {
  const { back } = useRoute();
  return (
    <div className={css.loading}>
      <div className={css.bar}>
        <IconButton icon={ArrowLeft} label="Retour" onTap={back} />
      </div>
      <div className={css.middle}>
        <ProgressRing />
      </div>
    </div>
  );
}
