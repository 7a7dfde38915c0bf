/*
 * Lists the tips already read, narrowed by a category chip. The tips hook gives the state, from
 * which both the chips and the list are derived on each render; only the chosen category is kept
 * here. A tap hands the tip to the shared opener, which decides where it is shown.
 */
import { BookOpen, Lightbulb } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { BigButton } from '../../ui/BigButton';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { ChoiceChips } from '../../ui/choices/ChoiceChips';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { EmptyState } from '../../ui/states/EmptyState';
import { openTip } from './openTip';
import css from './ReadTipsScreen.module.css';
import { readTipsNewestFirst } from './readTips';
import { categoryTitle } from './tips';
import { useTips } from './useTips';

/** In force while the file names none. */
const usualCategories = [
  { id: 'EXPRESSION', title: 'Expression française' },
  { id: 'PEDAGOGIE', title: 'Astuce pédagogique' },
  { id: 'APPLICATION', title: 'Astuce application' },
  { id: 'PROFESSIONNEL', title: 'Conseil professionnel' },
];

/** The tips that the teacher has read, to find one again. */
export default function ReadTipsScreen() {
  const app = useApp();
  const { state, ready } = useTips();
  // The empty string stands for all categories: it is the value of the chip « Tous » and switches
  // the filter below off.
  const [category, setCategory] = useState('');
  // An empty list falls back as a missing state does, since a length of 0 is falsy too.
  const categories = state?.categories.length ? state.categories : usualCategories;
  // The order comes from the sorting by reading date, and the filter keeps it.
  const read = state ? readTipsNewestFirst(state).filter((tip) => !category || tip.category === category) : [];
  // The empty state looks at the filtered list, so it also appears for a category in which nothing
  // was read. In each card the hook goes before the text, and the ** marks are taken out because
  // the line is shown as plain text.
  return (
    <Page header={<ScreenHeader title="Bon à savoir · Déjà lus" />}>
      <ChoiceChips
        label="Catégorie"
        compact
        scrolls
        options={[{ value: '', label: 'Tous' }, ...categories.map(({ id, title }) => ({ value: id, label: title }))]}
        value={category}
        onChange={setCategory}
      />
      {read.map((tip) => (
        <SurfaceCard key={tip.id} onTap={() => openTip(app, tip)}>
          <span className={css.row}>
            <span className={css.texts}>
              <span className={css.category}>{categoryTitle(state, tip.category).toLocaleUpperCase('fr')}</span>
              <span className={css.title}>{tip.title}</span>
              {(tip.hook || tip.text) && (
                <span className={css.text}>{(tip.hook || tip.text).replaceAll('**', '')}</span>
              )}
            </span>
            <ChevronIcon />
          </span>
        </SurfaceCard>
      ))}
      {ready && read.length === 0 && (
        <EmptyState
          icon={BookOpen}
          message="Aucun conseil lu pour l'instant"
          action={
            <BigButton icon={Lightbulb} label="Lire le conseil du jour" onTap={() => app.navigator.open(routes.tips)} />
          }
        />
      )}
    </Page>
  );
}
