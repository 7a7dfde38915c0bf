/*
 * Shows a long list of options in a sheet, narrowed by a search, and ends with the tapped value.
 * The typed text is the only state: the rows and the count told by the search field are derived
 * from it at each draw. The list is scrolled once its element exists, so the starting place
 * depends on the full, unfiltered order.
 */
import { useCallback, useState } from 'react';
import { searchFor } from '../../core/searchText';
import type { Option } from '../choices/ChoiceGroup';
import { RadioRows } from '../choices/RadioRows';
import { SearchField } from '../fields/SearchField';
import { useRoute } from '../navigator';
import { Sheet } from '../Sheet';
import css from './LongChoiceSheet.module.css';

interface LongChoiceSheetProps<T extends string> {
  title: string;
  options: readonly Option<T>[];
  current: T | undefined;
  /** What is seen first. */
  opensAt: T | undefined;
}

/** A list of a whole year: searched by its words, and open at the place that matters now. */
export function LongChoiceSheet<T extends string>({ title, options, current, opensAt }: LongChoiceSheetProps<T>) {
  const { close } = useRoute();
  const [searched, setSearched] = useState('');
  /** The sheet draws its content after itself. */
  const openAtPlace = useCallback(
    (list: HTMLDivElement | null) => {
      // The index is sought in all options, which matches the drawn rows because the search is
      // still empty when the list appears. Without a match it is -1, no row is found, and the list
      // stays at its top. The callback is kept between draws: a new one at each keystroke would
      // make React call it again and pull the list back.
      const place = options.findIndex(({ value }) => value === opensAt);
      const row = list?.querySelectorAll<HTMLElement>('[role=radio]')[place];
      if (row) list!.scrollTop = row.offsetTop - list!.offsetTop;
    },
    [options, opensAt],
  );
  const isFound = searchFor(searched);
  // A missing description counts as empty, else the word "undefined" could be found.
  const found = options.filter(({ label, description = '' }) => isFound(`${label} ${description}`));
  return (
    <Sheet title={title}>
      <div className={css.sheet}>
        <SearchField
          compact
          value={searched}
          onChange={setSearched}
          hint="Rechercher dans la liste"
          found={() => found.length}
        />
        <div ref={openAtPlace} className={css.list}>
          <RadioRows label={title} options={found} value={current} onChange={close} />
          {found.length === 0 && <p className="body-text">Rien ne correspond à votre recherche.</p>}
        </div>
      </div>
    </Sheet>
  );
}
