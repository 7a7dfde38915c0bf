/*
 * Creates the tables for records and for the operations queued on them, and brings older files up
 * to the same shape. Creation and each opening go through one function, which makes absent tables
 * first, then adds the columns that older ones lack.
 */
import type { Schema } from '../identityDatabases';
import type { SqlExecutor, Statement } from '../sql';

/** Every statement may run again: it does at each opening, and mends a file of an earlier application. */
export const recordSchema: Schema = {
  version: 1,
  kept: ['operations', 'enregistrements'],
  create: makeTables,
  atEachOpening: makeTables,
  indexes: ['CREATE INDEX idx_pn_ops_apres ON operations (apres_op) WHERE apres_op IS NOT NULL'],
  // The key is the primary one, so a second newer version replaces the first; no other table is
  // touched.
  async openNewer(tx, version) {
    await tx.execute("INSERT OR REPLACE INTO meta (cle, valeur) VALUES ('version_superieure_vue', ?)", [
      String(version),
    ]);
  },
};

/**
 * Tables come first, as a column cannot be added to an absent one. SQLite refuses a column that
 * exists already, hence the look at `table_info`. Names cannot be bound as parameters, so they
 * must stay constants.
 */
async function makeTables(tx: SqlExecutor): Promise<void> {
  await tx.batch(tables.map((sql): Statement => [sql]));
  for (const [table, column] of laterColumns) {
    const columns = await tx.query(`PRAGMA table_info(${table})`);
    if (!columns.some(({ name }) => name === column))
      await tx.execute(`ALTER TABLE ${table} ADD COLUMN ${column} TEXT`);
  }
}

/**
 * An existing table is left as it is: a column added here alone would miss the files already on
 * phones. `AUTOINCREMENT` never reuses an `ordre`, so a later operation sorts after earlier ones.
 */
const tables = [
  'CREATE TABLE IF NOT EXISTS meta (cle TEXT PRIMARY KEY, valeur TEXT)',
  'CREATE TABLE IF NOT EXISTS synchronisations (portee TEXT PRIMARY KEY, derniere_reussite TEXT NOT NULL)',
  `CREATE TABLE IF NOT EXISTS enregistrements (
    id TEXT PRIMARY KEY,
    type TEXT NOT NULL,
    nature TEXT NOT NULL,
    school_id TEXT NOT NULL,
    classroom_id TEXT NOT NULL,
    student_id TEXT,
    remplace_id TEXT,
    ressource_version TEXT,
    donnees TEXT NOT NULL,
    supprime INTEGER NOT NULL DEFAULT 0,
    version_serveur INTEGER,
    etat_local TEXT NOT NULL DEFAULT 'nouveau',
    auteur TEXT,
    cree_le TEXT NOT NULL,
    maj_le TEXT NOT NULL)`,
  'CREATE INDEX IF NOT EXISTS idx_pn_classe ON enregistrements (classroom_id, type)',
  'CREATE INDEX IF NOT EXISTS idx_pn_eleve ON enregistrements (student_id, type)',
  `CREATE TABLE IF NOT EXISTS operations (
    ordre INTEGER PRIMARY KEY AUTOINCREMENT,
    op_id TEXT NOT NULL UNIQUE,
    enregistrement_id TEXT NOT NULL,
    type TEXT NOT NULL,
    donnees TEXT NOT NULL,
    version_attendue INTEGER,
    apres_op TEXT,
    etat TEXT NOT NULL DEFAULT 'en_attente',
    message TEXT,
    reponse TEXT,
    tentatives INTEGER NOT NULL DEFAULT 0,
    cree_le TEXT NOT NULL,
    maj_le TEXT NOT NULL)`,
  'CREATE INDEX IF NOT EXISTS idx_pn_ops_enr ON operations (enregistrement_id)',
  'CREATE TABLE IF NOT EXISTS acquittements (op_id TEXT PRIMARY KEY, le TEXT NOT NULL)',
];
/**
 * New files get these columns the same way. Rows written before hold NULL in them.
 */
const laterColumns = [
  ['enregistrements', 'appareil_origine'],
  ['acquittements', 'classroom_id'],
] as const;
