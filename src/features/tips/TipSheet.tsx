/*
 * Shows one tip on a sheet with its category above, the title where there is one, and its text
 * with emphasis, or the title again where the text is empty.
 */
import { useApp } from '../../app';
import { useNotifier } from '../../ui/navigator';
import { Sheet } from '../../ui/Sheet';
import { Emphasis } from '../../ui/articles/Emphasis';
import { categoryTitle, tips } from './tips';
import type { TipEntry } from './tipsFile';
import css from './TipSheet.module.css';

/** A short tip, whole. */
export function TipSheet({ tip }: { tip: TipEntry }) {
  // Subscribed rather than read once, so the category's title follows when the state changes under
  // an open sheet.
  const state = useNotifier(useApp().service(tips).state);
  return (
    <Sheet
      title={
        <>
          <span className={css.category}>
            BON À SAVOIR · {categoryTitle(state, tip.category).toLocaleUpperCase('fr')}
          </span>
          {tip.title && <span className={css.title}>{tip.title}</span>}
        </>
      }
    >
      <p className={css.text}>
        <Emphasis>{tip.text || tip.title}</Emphasis>
      </p>
    </Sheet>
  );
}
