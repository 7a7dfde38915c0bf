/*
 * Declares the tables and indexes of the phone's store. Schools, classes, pupils, marks and
 * appreciations each have rows with etat_local and version_serveur, and operations is the queue of
 * changes on them, tied to a record by cle and not by a foreign key. The kept list leaves out
 * reponses_serveur and acquittements. remadeQueue reads six of the kept tables by name, so a table
 * or column renamed here must be renamed there too.
 */
import type { Schema } from '../identityDatabases';
import type { Statement } from '../sql';
import { marksFollowYear } from './marksFollowYear';
import { classOfOperation } from './queue';

/** Version 2 is the first that teachers have. */
export const mainSchema: Schema = {
  version: 2,
  kept: ['operations', 'ecoles', 'classes', 'eleves', 'notes', 'appreciations', 'synchronisations', 'meta'],
  // The batch takes the statements in list order, so a CREATE INDEX has to stand after its table.
  create: (tx) => tx.batch(tables.map((sql): Statement => [sql])),
  indexes: [
    'CREATE INDEX idx_operations_apres ON operations (apres_op) WHERE apres_op IS NOT NULL',
    `CREATE INDEX idx_operations_classe ON operations (${classOfOperation})`,
    marksFollowYear,
  ],
};

/**
 * A row starts as 'synchronise' unless its insert says otherwise, so a local edit has to set
 * etat_local itself. The compound keys allow one mark per pupil, year, evaluation and subject, and
 * one appreciation per pupil and year. In operations, cle may repeat, since several changes of one
 * record can wait, whereas op_id may not. AUTOINCREMENT never gives out a number of ordre twice,
 * even after rows are deleted.
 */
const tables = [
  'CREATE TABLE meta (cle TEXT PRIMARY KEY, valeur TEXT)',
  'CREATE TABLE synchronisations (portee TEXT PRIMARY KEY, derniere_reussite TEXT NOT NULL)',
  `CREATE TABLE ecoles (
    school_id TEXT PRIMARY KEY,
    donnees TEXT NOT NULL,
    rang INTEGER NOT NULL DEFAULT 0,
    retire INTEGER NOT NULL DEFAULT 0,
    recu_le TEXT NOT NULL,
    etat_local TEXT NOT NULL DEFAULT 'synchronise',
    version_serveur TEXT)`,
  `CREATE TABLE classes (
    classroom_id TEXT PRIMARY KEY,
    school_id TEXT NOT NULL,
    donnees TEXT NOT NULL,
    rang INTEGER NOT NULL DEFAULT 0,
    retire INTEGER NOT NULL DEFAULT 0,
    recu_le TEXT NOT NULL,
    etat_local TEXT NOT NULL DEFAULT 'synchronise',
    version_serveur TEXT)`,
  `CREATE TABLE eleves (
    student_id TEXT PRIMARY KEY,
    classroom_id TEXT NOT NULL,
    school_id TEXT NOT NULL,
    donnees TEXT NOT NULL,
    rang INTEGER NOT NULL DEFAULT 0,
    retire INTEGER NOT NULL DEFAULT 0,
    recu_le TEXT NOT NULL,
    version_serveur TEXT,
    etat_local TEXT NOT NULL DEFAULT 'synchronise')`,
  `CREATE TABLE notes (
    student_id TEXT NOT NULL,
    annee_scolaire TEXT NOT NULL,
    type_evaluation TEXT NOT NULL,
    discipline TEXT NOT NULL,
    classroom_id TEXT NOT NULL,
    donnees TEXT NOT NULL,
    retire INTEGER NOT NULL DEFAULT 0,
    recu_le TEXT NOT NULL,
    version_serveur TEXT,
    etat_local TEXT NOT NULL DEFAULT 'synchronise',
    PRIMARY KEY (student_id, annee_scolaire, type_evaluation, discipline))`,
  `CREATE TABLE appreciations (
    student_id TEXT NOT NULL,
    annee_scolaire TEXT NOT NULL,
    classroom_id TEXT NOT NULL,
    texte TEXT,
    retire INTEGER NOT NULL DEFAULT 0,
    recu_le TEXT NOT NULL,
    etat_local TEXT NOT NULL DEFAULT 'synchronise',
    version_serveur TEXT,
    PRIMARY KEY (student_id, annee_scolaire))`,
  'CREATE TABLE reponses_serveur (cle TEXT PRIMARY KEY, donnees TEXT NOT NULL, recu_le TEXT NOT NULL)',
  `CREATE TABLE operations (
    ordre INTEGER PRIMARY KEY AUTOINCREMENT,
    op_id TEXT NOT NULL UNIQUE,
    type TEXT NOT NULL,
    cle TEXT NOT NULL,
    donnees TEXT NOT NULL,
    version_attendue INTEGER,
    apres_op TEXT,
    etat TEXT NOT NULL DEFAULT 'en_attente',
    message TEXT,
    reponse TEXT,
    tentatives INTEGER NOT NULL DEFAULT 0,
    cree_le TEXT NOT NULL,
    maj_le TEXT NOT NULL)`,
  'CREATE TABLE acquittements (op_id TEXT PRIMARY KEY, le TEXT NOT NULL)',
  'CREATE INDEX idx_classes_ecole ON classes (school_id)',
  'CREATE INDEX idx_eleves_classe ON eleves (classroom_id)',
  'CREATE INDEX idx_notes_classe ON notes (classroom_id, annee_scolaire)',
  'CREATE INDEX idx_operations_cle ON operations (cle)',
];
