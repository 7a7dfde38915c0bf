const isoMoment = /^(\d{4}-\d{2}-\d{2})(?:[T ](\d{2}:\d{2})(:\d{2}(?:\.\d+)?)?\s*(Z|[+-]\d{2}(?::?\d{2})?)?)?$/i;

/**
 * The moment of an ISO-8601 text; nothing where it is none. Without a zone it is local time, also for a day alone, which
 * `new Date` would read as midnight in London.
 */
export function safeParse(text: string): Date | undefined {
  const [, day, hour = '00:00', second = ':00', zone = ''] = isoMoment.exec(text.trim()) ?? [];
  if (!day) return undefined;
  const offset = /^[+-]/.test(zone)
    ? `${zone.slice(0, 3)}:${zone.slice(3).replace(':', '') || '00'}`
    : zone.toUpperCase();
  const moment = new Date(`${day}T${hour}${second}${offset}`);
  // `new Date` moves 30 February on to March
  const exists = new Date(`${day}T00:00Z`).getUTCDate() === Number(day.slice(8));
  return exists && !Number.isNaN(moment.getTime()) ? moment : undefined;
}
