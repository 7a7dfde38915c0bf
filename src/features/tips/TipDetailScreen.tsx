import { useEffect } from 'react';
import { useApp } from '../../app';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { ContentBlocks } from './blocks/ContentBlocks';
import css from './TipDetailScreen.module.css';
import { categoryTitle, tips } from './tips';
import type { TipEntry } from './tipsFile';
import { useTips } from './useTips';

/** One tip with all that it explains. Its short text is left to the card: the blocks say it again. */
export default function TipDetailScreen({ tip }: { tip: TipEntry }) {
  const service = useApp().service(tips);
  const { state } = useTips();
  useEffect(() => void service.markRead(tip.id), [service, tip]);
  return (
    <Page header={<ScreenHeader title="Bon à savoir" />}>
      <article className={css.tip}>
        <p className={css.category}>{categoryTitle(state, tip.category).toLocaleUpperCase('fr')}</p>
        {tip.subCategory && <p className={css.subCategory}>{tip.subCategory}</p>}
        <h2 className={css.title}>{tip.title}</h2>
        {tip.hook && <p className={css.hook}>{tip.hook}</p>}
        <div className={css.blocks}>
          <ContentBlocks blocks={tip.sections} />
        </div>
      </article>
    </Page>
  );
}
