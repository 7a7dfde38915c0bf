/*
 * Offers the search field, the chips for favourites and disciplines, the count line and the sort
 * menu. It holds no filter of its own: each control passes a whole new filter to `onFilter`, and
 * the screen gives it back as a prop. Typed and spoken words end in the same `search`.
 */
import { ArrowDownUp } from 'lucide';
import { ThemedChip } from '../../ui/choices/ThemedChip';
import { SearchField } from '../../ui/fields/SearchField';
import { MenuButton } from '../../ui/MenuButton';
import { useVoiceSearch, VoiceSearchButton } from '../search';
import { disciplineName } from '../../core/disciplineNames';
import { countLine, disciplinesOf, isOfActiveLevel, type SheetFilter, type SheetOrder } from './list/filterSheets';
import css from './SheetFilters.module.css';
import type { ListedSheet } from '../sheetCopies';

interface Given {
  /**
   * The sheets before filtering, from which the chips are made; a list already narrowed would make
   * the chips vanish as soon as one is chosen.
   */
  readonly sheets: readonly ListedSheet[];
  readonly shown: number;
  readonly filter: SheetFilter;
  /**
   * Replaces the filter instead of merging into it, so callers spread the present one first.
   */
  readonly onFilter: (filter: SheetFilter) => void;
}
const orders: readonly { value: SheetOrder; label: string }[] = [
  { value: 'recentes', label: 'Plus récentes' },
  { value: 'anciennes', label: 'Plus anciennes' },
  { value: 'titre', label: 'Titre (A → Z)' },
];

export function SheetFilters({ sheets, shown, filter, onFilter }: Given) {
  const search = (text: string) => onFilter({ ...filter, search: text });
  // Gets `search` and not `type`, since `type` stops the voice and would cut off the dictation
  // that called it.
  const voice = useVoiceSearch(search);
  const type = (text: string) => {
    // Stopped before the text is passed on, so that dictation does not go on competing with the
    // keyboard.
    voice.stop();
    search(text);
  };
  // Narrowed by level alone, so the numbers on the chips stand still while the teacher searches:
  // with 12 sheets of the level and 3 favourites they read 12 and 3 whatever is typed.
  const ofLevel = sheets.filter((sheet) => isOfActiveLevel(sheet, filter));
  // What is chosen can be given up, also where another class has none of it
  const disciplines = [...new Set([...disciplinesOf(ofLevel), ...(filter.discipline ? [filter.discipline] : [])])];
  // At 0 the chip is hidden, unless the favourites filter is on: it must then remain to be turned
  // off. A discipline chip leaves that filter as it is, while « Tous » clears both.
  const favourites = ofLevel.filter(({ favourite }) => favourite).length;
  return (
    <div className={css.filters}>
      <SearchField
        compact
        value={filter.search}
        onChange={type}
        hint="Titre, matière, mot-clé…"
        found={() => shown}
        trailing={<VoiceSearchButton voice={voice} />}
      />
      {disciplines.length > 0 && (
        <div className={css.chips}>
          <ThemedChip
            compact
            label={`Tous  ${ofLevel.length}`}
            selected={!filter.discipline && !filter.favouritesOnly}
            onSelect={() => onFilter({ ...filter, discipline: undefined, favouritesOnly: false })}
          />
          {(favourites > 0 || filter.favouritesOnly) && (
            <ThemedChip
              compact
              label={`Favoris  ${favourites}`}
              selected={filter.favouritesOnly}
              onSelect={() => onFilter({ ...filter, favouritesOnly: !filter.favouritesOnly })}
            />
          )}
          {disciplines.map((discipline) => (
            <ThemedChip
              key={discipline}
              compact
              label={disciplineName(discipline)}
              selected={filter.discipline === discipline}
              onSelect={() => onFilter({ ...filter, discipline })}
            />
          ))}
        </div>
      )}
      <div className={css.count}>
        <p className="body-text">{countLine(shown, filter)}</p>
        <MenuButton
          icon={ArrowDownUp}
          label="Trier"
          items={orders}
          onChoose={(order) => onFilter({ ...filter, sortOrder: order })}
        />
      </div>
    </div>
  );
}
