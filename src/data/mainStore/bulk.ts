import type { JsonMap } from '../json';
import type { SqlValue, Statement } from '../sql';

type Cell = SqlValue | JsonMap | undefined;
export type DownloadedRow = Readonly<Record<string, Cell>>;

/**
 * Writes downloaded rows, all with the same columns, in one statement: a class has thousands of marks, and each
 * statement has its price on a slow phone. Rows stay as they are where the phone's holds changes that were not sent, a
 * newer version, or the same content already. A row without a version gets `unversioned`.
 */
export function upsertDownloaded(
  table: string,
  identity: readonly string[],
  rows: readonly DownloadedRow[],
  unversioned: string | null = null,
): Statement[] {
  if (rows.length === 0) return [];
  const names = Object.keys(rows[0]!);
  const given = (name: string) => `value ->> ${names.indexOf(name)}`;
  const others = names.filter((name) => !identity.includes(name));
  return [
    [
      `INSERT INTO ${table} (${names.join(', ')}, etat_local)
       SELECT ${names.map((name) => (name === 'version_serveur' ? `COALESCE(${given(name)}, ?2)` : given(name))).join(', ')},
         'synchronise'
       FROM json_each(?1)
       WHERE NOT EXISTS (SELECT 1 FROM ${table} AS known
         WHERE ${identity.map((name) => `known.${name} = ${given(name)}`).join(' AND ')}
         AND (known.etat_local != 'synchronise'
           OR CAST(known.version_serveur AS INTEGER) > CAST(${given('version_serveur')} AS INTEGER)))
       ON CONFLICT DO UPDATE SET ${others.map((name) => `${name} = excluded.${name}`).join(', ')}
       WHERE ${others
         .filter((name) => name !== 'recu_le')
         .map((name) => `${name} IS NOT excluded.${name}`)
         .join(' OR ')}`,
      [JSON.stringify(rows.map((row) => names.map((name) => row[name] ?? null))), unversioned],
    ],
  ];
}
