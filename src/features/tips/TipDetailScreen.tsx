import { useEffect } from 'react';
import { useApp } from '../../app';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { ContentArticle } from '../../ui/articles/ContentArticle';
import { categoryTitle, tips } from './tips';
import type { TipEntry } from './tipsFile';
import { useTips } from './useTips';

/** One tip with all that it explains. Its short text is left to the card: the blocks say it again. */
export default function TipDetailScreen({ tip }: { tip: TipEntry }) {
  const service = useApp().service(tips);
  const { state } = useTips();
  useEffect(() => void service.markTipRead(tip.id), [service, tip]);
  return (
    <Page header={<ScreenHeader title="Bon à savoir" />}>
      <ContentArticle
        place={categoryTitle(state, tip.category).toLocaleUpperCase('fr')}
        detail={tip.subCategory}
        title={tip.title}
        hook={tip.hook}
        blocks={tip.sections}
      />
    </Page>
  );
}
