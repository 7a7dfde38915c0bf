/*
 * Converts a typed number from one unit to another and lists the same amount in the whole
 * category. Three states drive it: the category, the pair of units and the raw text. The number,
 * the options and the results are derived from them at each render. The pair must belong to the
 * current category, so a change of category replaces both, while the typed text stays.
 */
import { ArrowLeftRight } from 'lucide';
import { useState } from 'react';
import { typedNumber } from '../../core/numbers';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { ChoiceChips } from '../../ui/choices/ChoiceChips';
import { Select } from '../../ui/fields/Select';
import { TextField } from '../../ui/fields/TextField';
import { IconButton } from '../../ui/IconButton';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { FittedText } from '../../ui/texts/FittedText';
import { SectionTitle } from '../../ui/texts/SectionTitle';
import { formatCalculatorNumber } from '../calculator';
import css from './UnitConverterScreen.module.css';
import { convert, unitCategories, type MeasureUnit, type UnitCategory } from './units';

const nameOf = ({ symbol, name }: MeasureUnit) => `${symbol} · ${name}`;
/**
 * Needs two units or more in the category. `Longueur` opens on km and hm, so the initial text `1`
 * reads as 10 hm.
 */
const firstPair = ({ units }: UnitCategory) => ({ source: units[0]!, target: units[1]! });
const categories = unitCategories.map(({ name, icon }) => ({ value: name, label: name, icon }));

/** Converts a value between the units that primary schools teach. */
export default function UnitConverterScreen() {
  const [category, setCategory] = useState(unitCategories[0]!);
  // Both units share one state so that the swap is a single update. The initialiser runs on the
  // first render only, which is why a later change of category has to set the pair itself.
  const [{ source, target }, setPair] = useState(() => firstPair(category));
  const [text, setText] = useState('1');
  // A null from `typedNumber` becomes undefined. The checks below compare with undefined rather
  // than test for truth, so a typed 0 is still converted.
  const value = typedNumber(text, { decimalPoint: true }) ?? undefined;
  // Call it only where `value` is defined: the assertion does not check. It starts from the source
  // unit whatever the target is, so each row of the full list is computed directly.
  const shown = (unit: MeasureUnit) => formatCalculatorNumber(convert(value!, source, unit));
  const units = category.units.map((unit) => ({ value: unit.symbol, label: nameOf(unit) }));
  // Looks in the current category only. The symbols come from `units`, built from that same
  // category, so the search finds one.
  const unitOf = (symbol: string) => category.units.find((unit) => unit.symbol === symbol)!;
  return (
    <Page header={<ScreenHeader title="Conversions" />}>
      <ChoiceChips
        scrolls
        label="Catégorie"
        options={categories}
        value={category.name}
        onChange={(name) => {
          const next = unitCategories.find((one) => one.name === name)!;
          // Choosing the current category again must not reset the pair that the user has picked.
          if (next === category) return;
          setCategory(next);
          setPair(firstPair(next));
        }}
      />
      <div className={css.value}>
        <TextField outlined label="Valeur à convertir" keyboard="decimal" value={text} onChange={setText} />
      </div>
      <div className={css.units}>
        <Select
          outlined
          label="De"
          options={units}
          value={source.symbol}
          onChange={(symbol) => setPair({ source: unitOf(symbol), target })}
        />
        <IconButton icon={ArrowLeftRight} label="Inverser" onTap={() => setPair({ source: target, target: source })} />
        <Select
          outlined
          label="Vers"
          options={units}
          value={target.symbol}
          onChange={(symbol) => setPair({ source, target: unitOf(symbol) })}
        />
      </div>
      <SurfaceCard padding={20}>
        <div className={css.result} data-testid="resultat_conversion">
          <p className={css.given}>
            {value === undefined ? '—' : `${formatCalculatorNumber(value)} ${source.symbol} =`}
          </p>
          <p className={css.converted}>
            <FittedText>{value === undefined ? '—' : `${shown(target)} ${target.symbol}`}</FittedText>
          </p>
        </div>
      </SurfaceCard>
      {category.note && <p className="body-text">{category.note}</p>}
      {value !== undefined && (
        <>
          <SectionTitle text="Dans toutes les unités" />
          <SurfaceCard padding="6px 0">
            {category.units.map((unit) => (
              <button
                key={unit.symbol}
                type="button"
                className={css.unit}
                aria-pressed={unit === target}
                onClick={() => setPair({ source, target: unit })}
              >
                <span>{nameOf(unit)}</span>
                <span className={css.amount}>{shown(unit)}</span>
              </button>
            ))}
          </SurfaceCard>
        </>
      )}
    </Page>
  );
}
