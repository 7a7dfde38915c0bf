export { quickCanteenEntry } from './home/quickEntry';
