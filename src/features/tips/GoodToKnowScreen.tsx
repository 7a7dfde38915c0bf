import { BookOpenCheck } from 'lucide-react';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { AppIcon } from '../../ui/icons/AppIcon';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import css from './GoodToKnowScreen.module.css';
import { TipCard } from './TipCard';
import { useTips } from './useTips';

/** « Bon à savoir »: the tip of the day, and the way to those already read. */
export default function GoodToKnowScreen() {
  const { navigator } = useApp();
  const { state, ready } = useTips();
  const tip = state?.tipOfTheDay;
  return (
    <Page header={<ScreenHeader title="Bon à savoir" />}>
      <h2 className={css.heading}>Le conseil du jour</h2>
      {tip ? <TipCard tip={tip} /> : ready && <p className="body-text">Aucun conseil aujourd'hui.</p>}
      <SurfaceCard onTap={() => void navigator.open(routes.readTips)}>
        <span className={css.row}>
          <AppIcon icon={BookOpenCheck} colour="var(--accent)" />
          <span className={css.label}>Mes sujets déjà lus</span>
          <ChevronIcon />
        </span>
      </SurfaceCard>
    </Page>
  );
}
