/*
 * Converts the canteen report to the JSON map that is stored and back. Writing passes the report's
 * parts on as they are under short names; reading trusts none of it and rebuilds each part field
 * by field, from the report down to months, days and stock lines. A damaged field thus costs only
 * itself, and the rest of the report survives.
 */
import { isJsonMap, listIn, mapIn, numberIn, textOf, textsIn, type JsonMap } from '../../../data/json';
import {
  defaultHeader,
  defaultParameters,
  emptyCanteenMonth,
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

/**
 * These names are the ones canteenReportFromJson reads, and the months go out with their own field
 * names. Renaming either side alone would make kept values fall back to defaults.
 */
export const canteenReportToJson = ({ header, parameters, months, current }: CanteenMonthlyReport): JsonMap => ({
  v: 1,
  h: header,
  p: parameters,
  mois: months,
  courant: current,
});

/** What was kept. Whatever does not fit takes its default; nothing where there is no month at all. */
export function canteenReportFromJson(json: unknown): CanteenMonthlyReport | undefined {
  const { h, p, mois, courant } = mapIn(json);
  // Entries whose key is not a real year and month are dropped: « 2026-11 » stays, « 2026-13 » and
  // « 2026-1 » go.
  const months = Object.fromEntries(
    Object.entries(mapIn(mois))
      .filter(([key]) => /^\d{4}-(0[1-9]|1[0-2])$/.test(key))
      .map(([key, month]) => [key, readCanteenMonth(month)]),
  );
  // Zero-padded keys sort as text in calendar order, so the last one is the latest month.
  const latest = Object.keys(months).toSorted().at(-1);
  if (latest === undefined) return undefined;
  const current = textOf(courant) ?? '';
  // current always names a month that exists: a missing or unknown one gives way to the latest.
  return {
    header: readCanteenHeader(h),
    parameters: readCanteenParameters(p),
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

/**
 * Goes through the keys of defaultParameters, so unknown names are ignored and missing ones filled
 * in. A kept 0 is not replaced.
 */
function readCanteenParameters(value: unknown): CanteenParameters {
  const map = mapIn(value);
  const entries = Object.entries(defaultParameters).map(([key, usual]) => [key, numberIn(map[key]) ?? usual]);
  return Object.fromEntries(entries) as CanteenParameters;
}

/**
 * otes, p and exemple are left out altogether when absent, so that an absent list is not mistaken
 * for an empty one.
 */
function readCanteenMonth(value: unknown): CanteenMonth {
  if (!isJsonMap(value)) return emptyCanteenMonth;
  return {
    jours: listIn(value['jours']).map(readCanteenDay),
    ...(Array.isArray(value['otes']) && { otes: textsIn(value['otes']) }),
    s2: readCanteenStockTable(value['s2']),
    s3: readCanteenStockTable(value['s3']),
    recu: textIn(value, 'recu'),
    cycleStart: Math.trunc(numberIn(value['cycleStart']) ?? 0),
    clos: value['clos'] === true,
    ...(isJsonMap(value['p']) && { p: readCanteenParameters(value['p']) }),
    ...(value['exemple'] === true && { exemple: true }),
  };
}

/**
 * A count below 1 reads as null, as if nobody had been entered: 0 becomes null, 45 stays 45.
 */
function readCanteenDay(value: unknown): CanteenDay {
  const day = mapIn(value);
  const diners = numberIn(day['t']) ?? 0;
  return { date: textIn(day, 'date'), t: diners >= 1 ? diners : null };
}

const readCanteenStockTable = (value: unknown): CanteenStock =>
  stockOf((key) => readCanteenStockEntry(mapIn(value)[key]));

function readCanteenStockEntry(value: unknown): CanteenStockLine {
  const line = mapIn(value);
  return { u: numberIn(line['u']) ?? null, emb: textIn(line, 'emb'), total: numberIn(line['total']) ?? null };
}

const textIn = (map: JsonMap, name: string): string => textOf(map[name]) ?? '';
