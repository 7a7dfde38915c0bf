/*
 * Builds the same three routes for each module: the record types it knows, the records of one
 * class, and the sending of operations on them. What a phone sends is checked in two stages, first
 * its general form by the route, then each record's `donnees` by checkContents against the schema
 * of its type. Only after that are results forgotten and operations applied.
 */
import * as v from 'valibot';
import { Malformed } from '../http/refusal';
import { account } from '../http/route';
import { deviceId, freeObject, integer, list, moment, text } from '../http/shapes';
import { appliedKey } from '../operations/apply';
import { applyRecord, sentRecord } from '../operations/applyRecords';
import { modules, recordTypes, type Module } from '../operations/modules';
import { ownClass } from './classes';
import { valueAt } from '../../src/core/valueAt';

const operationId = v.pipe(text, v.regex(/^OP-[0-9a-f]{24}$/, 'an identifier OP-… expected'));
/**
 * Unknown fields are refused here, while `donnees` stays open because its form depends on `type`.
 */
const record = v.strictObject({
  id: text,
  type: text,
  school_id: text,
  classroom_id: text,
  student_id: v.optional(text),
  remplace_id: v.optional(text),
  ressource_version: v.optional(text),
  supprime: v.boolean(),
  cree_le: moment,
  donnees: freeObject,
});
const operation = v.strictObject({
  op_id: operationId,
  type: v.picklist(['creer', 'modifier']),
  enregistrement: record,
  apres_op: v.optional(operationId),
  version_attendue: v.optional(integer),
});

const routesOf = (module: Module) => [
  account(`GET /sync/${module}/capacites`, {}, () => ({ types: Object.keys(recordTypes(module)) })),
  account(`GET /sync/${module}`, { query: { school_id: text, classroom_id: text } }, (call) => {
    const { school_id, classroom_id } = call.query;
    ownClass(call, classroom_id, school_id);
    const rows = call.data.moduleRecords.where(
      (row) => row.module === module && row.record.classroom_id === classroom_id,
    );
    return { enregistrements: rows.map(sentRecord) };
  }),
  account(
    `POST /sync/${module}`,
    {
      body: {
        device_id: deviceId,
        operations: list(operation, 100),
        acquitter: list(v.strictObject({ op_id: operationId, classroom_id: text })),
      },
    },
    (call) => {
      const { operations, acquitter } = call.body;
      // Must come before the deletions and applyRecord: it throws on the first fault, and a
      // malformed request then leaves the data as it was.
      checkContents(module, operations);
      // The phone has received these results, so they needn't be kept for a repeated sending.
      for (const { op_id } of acquitter) call.data.appliedOperations.delete(appliedKey(call, op_id));
      return {
        resultats: operations.map((sent) => applyRecord(call, module, sent)),
        acquittes: acquitter.map(({ op_id }) => op_id),
      };
    },
  ),
];

/** A record's later operations wait on the phone for the result of its first one. */
function checkContents(module: Module, operations: readonly v.InferOutput<typeof operation>[]): void {
  const records = new Set<string>();
  for (const { enregistrement: sent } of operations) {
    if (records.has(sent.id)) throw new Malformed(`two operations of ${sent.id} in one request`);
    records.add(sent.id);
    // A type without a schema passes this check and goes on to applyRecord. When the schema
    // accepts the data, `issues` is undefined and the loop below has nothing to throw.
    const schema = valueAt(recordTypes(module), sent.type)?.donnees;
    const result = schema && v.safeParse(schema, sent.donnees);
    for (const issue of result?.issues ?? [])
      throw new Malformed(`${sent.type} ${sent.id}: ${v.getDotPath(issue)}: ${issue.message}`);
  }
}

export const moduleRecordRoutes = (Object.keys(modules) as Module[]).flatMap(routesOf);
