import type { ReactNode } from 'react';
import type { JsonMap } from '../../data/json';
import { frenchSpaces } from '../texts/frenchSpaces';
import css from './ContentArticle.module.css';
import { ContentBlocks } from './ContentBlocks';

interface ContentArticleProps {
  /** Where the article stands: its category or chapter. */
  place: string;
  /** Under the place. */
  detail?: string | undefined;
  title: string;
  hook?: string | undefined;
  blocks: readonly JsonMap[];
  /** After the blocks. */
  children?: ReactNode;
}

/** A page to read: a tip, or a page of a course. */
export const ContentArticle = ({ place, detail, title, hook, blocks, children }: ContentArticleProps) => (
  <article className={css.article}>
    <p className={css.place}>{place}</p>
    {detail && <p className={css.detail}>{detail}</p>}
    <h2 className={css.title}>{frenchSpaces(title)}</h2>
    {hook && <p className={css.hook}>{frenchSpaces(hook)}</p>}
    <div className={css.blocks}>
      <ContentBlocks blocks={blocks} />
    </div>
    {children}
  </article>
);
