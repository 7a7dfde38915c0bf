import { dequal } from 'dequal';
import { isJsonMap, listIn, mapIn, textOf, type JsonMap } from '../../../data/json';
import {
  defaultHeader,
  defaultParameters,
  emptyCanteenMonth,
  emptyCanteenStock,
  emptyStockLine,
  fundingSources,
  stockOf,
  type CanteenDay,
  type CanteenMonth,
  type CanteenMonthlyReport,
  type CanteenParameters,
  type CanteenReportHeader,
  type CanteenStock,
  type CanteenStockLine,
} from './canteenReport';
import { exampleCanteenReport, exampleMonth } from './exampleReport';
import { parseLenientNumber, roundHalfAway } from './figures';

export const canteenReportToJson = ({ header, parameters, months, current }: CanteenMonthlyReport): JsonMap => ({
  v: 1,
  h: header,
  p: parameters,
  mois: months,
  courant: current,
});

/**
 * What was kept, also under the names of older versions. Whatever does not fit takes its default; nothing where there
 * is no month at all.
 */
export function canteenReportFromJson(json: unknown): CanteenMonthlyReport | undefined {
  if (!isJsonMap(json)) return undefined;
  const kept = json['mois'] ?? json['months'];
  const months = Object.fromEntries(
    Object.entries(mapIn(kept))
      .filter(([key]) => /^\d{4}-(0[1-9]|1[0-2])$/.test(key))
      .map(([key, month]) => [key, markedExample(key, readCanteenMonth(month))]),
  );
  const latest = Object.keys(months).toSorted().at(-1);
  if (latest === undefined) return undefined;
  const current = textIn(json, 'courant', 'cur');
  return {
    header: readCanteenHeader(json['h']),
    parameters: readCanteenParameters(json['p']),
    months,
    current: months[current] ? current : latest,
  };
}

function readCanteenHeader(value: unknown): CanteenReportHeader {
  if (!isJsonMap(value)) return defaultHeader;
  return {
    drena: textIn(value, 'drena'),
    mrpc: textIn(value, 'mrpc'),
    iepp: textIn(value, 'iepp'),
    ecole: textIn(value, 'ecole'),
    source: fundingSources.find((source) => source === value['source']) ?? defaultHeader.source,
  };
}

function readCanteenParameters(value: unknown): CanteenParameters {
  const map = mapIn(value);
  const entries = Object.entries(defaultParameters).map(([key, usual]) => [key, numberOf(map[key]) ?? usual]);
  return Object.fromEntries(entries) as CanteenParameters;
}

function readCanteenMonth(value: unknown): CanteenMonth {
  if (!isJsonMap(value)) return emptyCanteenMonth;
  const days = value['jours'] ?? value['days'];
  const start = value['cycleStart'];
  return {
    jours: listIn(days).map(readCanteenDay),
    s2: readCanteenStockTable(value['s2']),
    s3: readCanteenStockTable(value['s3']),
    recu: textIn(value, 'recu'),
    cycleStart: typeof start === 'number' ? Math.trunc(start) : 0,
    clos: (value['clos'] ?? value['closed']) === true,
    ...(value['exemple'] === true && { exemple: true }),
  };
}

/** Phones keep examples that were opened before they were marked. */
function markedExample(key: string, month: CanteenMonth): CanteenMonth {
  const example = key === exampleMonth ? exampleCanteenReport().months[exampleMonth] : undefined;
  return example && dequal({ ...month, exemple: true }, example) ? example : month;
}

function readCanteenDay(value: unknown): CanteenDay {
  if (!isJsonMap(value)) return { date: '', t: null };
  const diners = roundHalfAway(numberOf(value['t']) ?? 0);
  return { date: textIn(value, 'date'), t: diners >= 1 ? diners : null };
}

const readCanteenStockTable = (value: unknown): CanteenStock =>
  isJsonMap(value) ? stockOf((key) => readCanteenStockEntry(value[key])) : emptyCanteenStock;

const readCanteenStockEntry = (value: unknown): CanteenStockLine =>
  isJsonMap(value)
    ? { u: numberOf(value['u']) ?? null, emb: textIn(value, 'emb'), total: numberOf(value['total']) ?? null }
    : emptyStockLine;

const textIn = (map: JsonMap, name: string, older = name): string => textOf(map[name] ?? map[older]) ?? '';

const numberOf = (value: unknown): number | undefined =>
  typeof value === 'number' ? value : parseLenientNumber(textOf(value) ?? '');
