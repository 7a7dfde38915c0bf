/*
 * Shows a calculator whose buttons and computer keys feed the same reducer. Both are turned into a
 * `CalculatorKey` and passed to `press`; `pressKey` then gives the next figures and expression
 * line, so this screen does no arithmetic itself.
 */
import { useCallback, useReducer } from 'react';
import { groupThousands } from '../../core/numbers';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { FittedText } from '../../ui/texts/FittedText';
import { useKeys } from '../../ui/useKeys';
import { cleared, operators, pressKey, type CalculatorKey } from './calculator';
import css from './CalculatorScreen.module.css';

/**
 * One character per key, in the order in which the buttons are drawn. The minus is the sign '−',
 * not the hyphen of a keyboard, which is why typed characters need a table.
 */
const keys = Array.from('C⌫%÷789×456−123+±0,=') as CalculatorKey[];
/**
 * Digits are left out: their `aria-label` stays undefined, and the button is named by its own
 * text.
 */
const spoken: Partial<Record<CalculatorKey, string>> = {
  C: 'Tout effacer',
  '⌫': 'Effacer le dernier chiffre',
  '%': 'Pour cent',
  '÷': 'Divisé par',
  '×': 'Multiplié par',
  '−': 'Moins',
  '+': 'Plus',
  '±': 'Changer de signe',
  ',': 'Virgule',
  '=': 'Égale',
};
/** As a computer's keyboard has them. */
const typedKeys = new Map<string, CalculatorKey>([
  ...keys.map((key) => [key, key] as const),
  ...Object.entries({ '/': '÷', '*': '×', '-': '−', '.': ',', Enter: '=', Backspace: '⌫', Delete: 'C' } as const),
]);
const kindOf = (key: CalculatorKey) =>
  key === 'C'
    ? 'clear'
    : key === '='
      ? 'equals'
      : operators.some((operator) => operator === key)
        ? 'operator'
        : 'plain';

/** A pocket calculator. */
export default function CalculatorScreen() {
  const [{ display, expressionLine }, press] = useReducer(pressKey, cleared);
  useKeys(
    useCallback((event) => {
      // Keys that are not in the table are left to the browser. Enter on a focused button is too,
      // since the browser turns it into a click, and handling it here would add a second press.
      const key = typedKeys.get(event.key);
      // Enter presses the button that the keyboard has come to.
      if (!key || (event.key === 'Enter' && event.target instanceof HTMLButtonElement)) return;
      // Stops what the browser would do with the key itself, such as the quick search that some
      // open on '/'.
      event.preventDefault();
      press(key);
    }, []),
  );
  return (
    <main className={css.screen}>
      <ScreenHeader title="Calculatrice" />
      <div className={css.display}>
        {/* A message stands above the figures too. */}
        <p className={css.expression} data-keys>
          <FittedText align="end">{expressionLine}</FittedText>
        </p>
        <output className={css.number} data-testid="affichage_calculatrice">
          <FittedText align="end">{groupThousands(display)}</FittedText>
        </output>
      </div>
      <div className={css.keys} data-quick>
        {keys.map((key) => (
          <button
            key={key}
            type="button"
            className={css.key}
            data-kind={kindOf(key)}
            aria-label={spoken[key]}
            onClick={() => press(key)}
          >
            {key}
          </button>
        ))}
      </div>
    </main>
  );
}
