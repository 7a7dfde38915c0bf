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
      .map(([key, month]) => [key, readMonth(month)]),
  );
  const latest = Object.keys(months).toSorted().at(-1);
  if (latest === undefined) return undefined;
  const current = textIn(json, 'courant', 'cur');
  return {
    header: readHeader(json['h']),
    parameters: readParameters(json['p']),
    months,
    current: months[current] ? current : latest,
  };
}

function readHeader(value: unknown): CanteenReportHeader {
  if (!isJsonMap(value)) return defaultHeader;
  return {
    drena: textIn(value, 'drena'),
    mrpc: textIn(value, 'mrpc'),
    iepp: textIn(value, 'iepp'),
    ecole: textIn(value, 'ecole'),
    source: fundingSources.find((source) => source === value['source']) ?? defaultHeader.source,
  };
}

function readParameters(value: unknown): CanteenParameters {
  const map = mapIn(value);
  const entries = Object.entries(defaultParameters).map(([key, usual]) => [key, numberOf(map[key]) ?? usual]);
  return Object.fromEntries(entries) as CanteenParameters;
}

function readMonth(value: unknown): CanteenMonth {
  if (!isJsonMap(value)) return emptyCanteenMonth;
  const days = value['jours'] ?? value['days'];
  const start = value['cycleStart'];
  return {
    jours: listIn(days).map(readDay),
    s2: readStock(value['s2']),
    s3: readStock(value['s3']),
    recu: textIn(value, 'recu'),
    cycleStart: typeof start === 'number' ? Math.trunc(start) : 0,
    clos: (value['clos'] ?? value['closed']) === true,
  };
}

function readDay(value: unknown): CanteenDay {
  if (!isJsonMap(value)) return { date: '', t: null };
  const diners = roundHalfAway(numberOf(value['t']) ?? 0);
  return { date: textIn(value, 'date'), t: diners >= 1 ? diners : null };
}

const readStock = (value: unknown): CanteenStock =>
  isJsonMap(value) ? stockOf((key) => readLine(value[key])) : emptyCanteenStock;

const readLine = (value: unknown): CanteenStockLine =>
  isJsonMap(value)
    ? { u: numberOf(value['u']) ?? null, emb: textIn(value, 'emb'), total: numberOf(value['total']) ?? null }
    : emptyStockLine;

const textIn = (map: JsonMap, name: string, older = name): string => textOf(map[name] ?? map[older]) ?? '';

const numberOf = (value: unknown): number | undefined =>
  typeof value === 'number' ? value : parseLenientNumber(textOf(value) ?? '');
