/*
 * Shows one verb: its head, a choice of auxiliary where it has several, and its tenses as cards on
 * a page for each mood. Chips and swiping both set `mood`, from which the chosen chip and the page
 * index are derived, so the two stay in step. The parent gives it the verb as `key`; without that,
 * the auxiliary of the previous verb would be kept for the next.
 */
import { useEffect, useRef, useState } from 'react';
import { capitalizeFirst } from '../../core/names';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { ChoiceChips } from '../../ui/choices/ChoiceChips';
import { tintAt } from '../../ui/tints';
import { SwipedPages } from '../../ui/lists/SwipedPages';
import { AccentChip } from '../../ui/texts/AccentChip';
import { ListenButton } from '../words';
import type { ConjugationEngine } from './conjugator';
import { auxiliaryName, describeVerb, groupLabel, linesOf } from './lines';
import { TenseCard } from './TenseCard';
import { moods, tenses, type Mood } from './tenses';
import css from './VerbPage.module.css';

/** Every form of a verb, mood by mood. */
export function VerbPage({ verb, conjugator }: { verb: string; conjugator: ConjugationEngine }) {
  const auxiliaries = conjugator.auxiliariesOf(verb);
  // The first one listed is the default, « être » for « descendre ». `auxiliariesOf` throws for a
  // verb that the data lack, so only known verbs may be passed.
  const [auxiliary, setAuxiliary] = useState(auxiliaries[0]!);
  const [mood, setMood] = useState<Mood>('indicative');
  const chips = useRef<HTMLDivElement>(null);
  const pages = useRef<HTMLDivElement>(null);
  // A mood that is chosen from far down begins at its first tense; one that is swiped to shows its chip.
  useEffect(() => {
    // True once the top of the pages lies above the lower edge of the chips, say at -400 against
    // 60. Pages that still begin below the chips are not moved.
    const scrolledPast = pages.current!.getBoundingClientRect().top < chips.current!.getBoundingClientRect().bottom;
    if (scrolledPast) pages.current!.scrollIntoView();
    chips.current!.querySelector('[aria-checked=true]')!.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  }, [mood]);
  // Tenses without a form are dropped before positions are counted, so the tints follow one
  // another without a gap: « renaître » gets no card for its perfect tense. Simple tenses ignore
  // the auxiliary.
  const tensesOf = (shown: Mood) =>
    tenses
      .filter((tense) => tense.mood === shown)
      .map((tense) => ({ tense, lines: linesOf(conjugator, verb, tense, auxiliary) }))
      .filter(({ lines }) => lines.length > 0)
      .map((given, position) => <TenseCard key={given.tense.key} verb={verb} tint={tintAt(position)} {...given} />);
  return (
    <>
      <SurfaceCard>
        <div className={css.verb}>
          <div className={css.head}>
            <h2 className={css.name}>{capitalizeFirst(verb)}</h2>
            <ListenButton text={verb} />
          </div>
          <p className="body-text">{describeVerb(conjugator, verb)}</p>
          <div className={css.chips}>
            <AccentChip text={`Infinitif : ${verb}`} />
            <AccentChip text={groupLabel(conjugator.groupOf(verb))} tint="bleu" />
          </div>
        </div>
      </SurfaceCard>
      {auxiliaries.length > 1 && (
        <div className={css.auxiliary}>
          <span>Auxiliaire</span>
          <ChoiceChips
            compact
            label="Auxiliaire"
            options={auxiliaries.map((value) => ({ value, label: auxiliaryName(value) }))}
            value={auxiliary}
            onChange={setAuxiliary}
          />
        </div>
      )}
      <div ref={chips} className={css.moods}>
        <ChoiceChips compact scrolls label="Mode" options={moods} value={mood} onChange={setMood} />
      </div>
      <div ref={pages} className={css.pages}>
        <SwipedPages
          inFlow
          index={moods.findIndex(({ value }) => value === mood)}
          onIndexChange={(index) => setMood(moods[index]!.value)}
          pages={moods.map(({ value }) => ({ key: value, content: <div className={css.page}>{tensesOf(value)}</div> }))}
        />
      </div>
    </>
  );
}
