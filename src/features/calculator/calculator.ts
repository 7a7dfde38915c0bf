import { groupThousands } from '../../core/numbers';
import { errorText, formatCalculatorNumber } from './format';

/** Minus is a sign of its own here; the one of a negative number is a hyphen. */
export const operators = ['+', '−', '×', '÷'] as const;
export type Operator = (typeof operators)[number];
export type Digit = '0' | '1' | '2' | '3' | '4' | '5' | '6' | '7' | '8' | '9';
export type CalculatorKey = Digit | Operator | ',' | '±' | '%' | '⌫' | 'C' | '=';

export interface CalculatorState {
  /** What is typed, or the last result, without groups; or the word for an error. */
  readonly display: string;
  readonly accumulator?: number;
  readonly pendingOperator?: Operator;
  /** The next digit begins a new number. */
  readonly startNewEntry: boolean;
  /** Nothing follows the pending operator yet: another one takes its place. */
  readonly awaitsOperand?: boolean;
  /** Recalls the operation that is under way or done. */
  readonly expressionLine: string;
}

export const cleared: CalculatorState = { display: '0', startNewEntry: false, expressionLine: '' };
const failed: CalculatorState = { display: errorText, startNewEntry: true, expressionLine: '' };
const mostDigits = 15;

/** Operations are worked out one after the other, without precedence, as on a pocket calculator. */
export function pressKey(state: CalculatorState, key: CalculatorKey): CalculatorState {
  if (key === 'C') return cleared;
  if (key === ',') return typeComma(afterError(state));
  if (isDigit(key)) return typeDigit(afterError(state), key);
  if (state.display === errorText) return state;
  if (key === '=') return equals(state);
  if (key === '±') return { ...state, display: changeSign(state.display) };
  if (key === '⌫') return state.startNewEntry ? state : { ...state, display: withoutLast(state.display) };
  if (key === '%') {
    const display = formatCalculatorNumber(parseDisplay(state.display) / 100, false);
    return { ...state, display, startNewEntry: true, awaitsOperand: false };
  }
  return operate(state, key);
}

const isDigit = (key: CalculatorKey): key is Digit => /^\d$/.test(key);
const afterError = (state: CalculatorState) => (state.display === errorText ? cleared : state);

function typeDigit(state: CalculatorState, digit: Digit): CalculatorState {
  const { display, startNewEntry } = state;
  if (startNewEntry) return { ...state, display: digit, startNewEntry: false, awaitsOperand: false };
  if (display === '0' || display === '-0') return { ...state, display: display.replace('0', () => digit) };
  return display.replace(/[-,]/g, '').length < mostDigits ? { ...state, display: display + digit } : state;
}

function typeComma(state: CalculatorState): CalculatorState {
  const { display, startNewEntry } = state;
  if (startNewEntry) return { ...state, display: '0,', startNewEntry: false, awaitsOperand: false };
  return display.includes(',') ? state : { ...state, display: `${display},` };
}

const changeSign = (display: string) =>
  display === '0' ? display : display.startsWith('-') ? display.slice(1) : `-${display}`;

function withoutLast(display: string): string {
  const left = display.slice(0, -1);
  return left === '' || left === '-' ? '0' : left;
}

function operate(state: CalculatorState, operator: Operator): CalculatorState {
  const { accumulator, pendingOperator, awaitsOperand } = state;
  const shown = parseDisplay(state.display);
  const result =
    accumulator === undefined || !pendingOperator || awaitsOperand
      ? shown
      : applyOperator(accumulator, pendingOperator, shown);
  if (result === undefined) return failed;
  const display = formatCalculatorNumber(result, false);
  return {
    display,
    // What is seen is what is calculated with: the next step can be checked on paper.
    accumulator: parseDisplay(display),
    pendingOperator: operator,
    startNewEntry: true,
    awaitsOperand: true,
    expressionLine: `${groupThousands(display)} ${operator}`,
  };
}

function equals(state: CalculatorState): CalculatorState {
  const { accumulator, pendingOperator } = state;
  if (accumulator === undefined || !pendingOperator) return state;
  const operand = parseDisplay(state.display);
  const result = applyOperator(accumulator, pendingOperator, operand);
  if (result === undefined) return failed;
  const [left, right] = [accumulator, operand].map((value) => formatCalculatorNumber(value));
  return {
    display: formatCalculatorNumber(result, false),
    startNewEntry: true,
    expressionLine: `${left} ${pendingOperator} ${right} =`,
  };
}

const parseDisplay = (display: string): number => Number(display.replace(',', '.'));

function applyOperator(left: number, operator: Operator, right: number): number | undefined {
  if (operator === '+') return left + right;
  if (operator === '−') return left - right;
  if (operator === '×') return left * right;
  return right === 0 ? undefined : left / right;
}
