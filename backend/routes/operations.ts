/*
 * Takes a phone's batch of operations, forgets the results it has acknowledged and answers with
 * those of applyOperations.
 */
import * as v from 'valibot';
import { appliedKey, applyOperations } from '../operations/apply';
import { kinds } from '../operations/kinds';
import { account } from '../http/route';
import { deviceId, integer, list, text } from '../http/shapes';

const operationId = v.pipe(text, v.uuid());
/**
 * One variant per entry of `kinds`: `type` selects the schema that `donnees` must meet, and an
 * unlisted type is refused before the handler runs.
 */
const operation = v.variant(
  'type',
  Object.entries(kinds).map(([type, { donnees }]) =>
    v.strictObject({
      op_id: operationId,
      type: v.literal(type),
      donnees: donnees as v.GenericSchema<Record<string, unknown>>,
      apres_op: v.optional(operationId),
      version_attendue: v.optional(integer),
    }),
  ),
);

export const operationRoutes = [
  account(
    'POST /sync/operations',
    {
      body: {
        device_id: deviceId,
        operations: list(operation, 100),
        acquitter: list(operationId, 500),
      },
    },
    (call) => {
      // Acknowledged results go first, before the new operations are applied.
      for (const known of call.body.acquitter) call.data.appliedOperations.delete(appliedKey(call, known));
      return { resultats: applyOperations(call, call.body.operations) };
    },
  ),
];
