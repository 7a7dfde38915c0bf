export { formatCalculatorNumber } from './format';
