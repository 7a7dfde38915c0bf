/*
 * Offers a template workbook for a class and imports a filled one through a single route called
 * twice. The uploaded file is read first, then compared with the class inside a transaction.
 * Without `confirmer` the answer is a preview and nothing is written; with it, the pupils that
 * `newPupils` gives as added are stored and their new ids returned.
 */
import * as v from 'valibot';
import { dayOf } from '../../src/core/clock';
import { newLocalId } from '../../src/core/random';
import { beside } from '../beside/beside';
import { fileAnswer } from '../http/fileAnswer';
import { Malformed, Refusal } from '../http/refusal';
import { account } from '../http/route';
import { file, text } from '../http/shapes';
import { newPupils, previewOf } from '../pupilImport/preview';
import { importTemplate } from '../pupilImport/template';
import { ownClass } from './classes';
import { createPupil } from './pupils';
import { classTooLarge, isTooLarge } from './results';

/** A class list from a spreadsheet: read and counted first, written once the teacher has confirmed. */
export const pupilImportRoutes = [
  account(
    'GET /import-excel/modele',
    { query: { nom_classe: text, niveau: text, school_id: text, classroom_id: v.optional(text) } },
    ({ query }) => fileAnswer(importTemplate(query.nom_classe), 'XLSX'),
  ),
  account(
    'POST /schools/:school/classes/:class/import-excel',
    {
      body: {
        fichier_base64: file,
        confirmer: v.boolean(),
        strategie_doublon: v.optional(v.literal('IGNORER')),
        nom_feuille: v.nullable(text),
      },
    },
    async (call) => {
      const { fichier_base64, confirmer, strategie_doublon, nom_feuille } = call.body;
      // Both or neither: `confirmer: true` needs 'IGNORER' beside it, and `false` must come
      // without it.
      if (confirmer !== Boolean(strategie_doublon)) throw new Malformed('strategie_doublon goes with confirmer');
      const ids = { school_id: call.params.school, classroom_id: call.params.class };
      const { nom, niveau } = ownClass(call, ids.classroom_id, ids.school_id).record;
      const file = Buffer.from(fichier_base64, 'base64');
      // Awaited before the transaction opens, whose callback is synchronous. The class is listed
      // only afterwards, so a pupil added during the reading is compared too.
      const read = await beside(call, 'readPupilList', file, { nom, niveau }, nom_feuille, dayOf(call.now()));
      return call.data.transaction(() => {
        const inClass = call.data.pupils
          .where(({ record }) => record.classroom_id === ids.classroom_id && record.active)
          .map(({ record }) => record);
        // Counts the pupils already there, before anything is compared with them, for a preview as
        // for the import.
        if (isTooLarge(inClass)) throw classTooLarge();
        if (!confirmer) return previewOf(read, inClass);
        // A preview can be answered without one chosen list, but writing needs it.
        if (!read.list) throw new Refusal('Ce fichier contient plusieurs listes : choisissez celle de la classe.');
        const { added } = newPupils(read.list.pupils, inClass);
        const eleves = added.map((pupil) => {
          const student_id = newLocalId(call.random, 'STU-');
          createPupil(call, { ...ids, student_id }, pupil);
          return student_id;
        });
        return { nb_importes: added.length, eleves };
      }, [call.account]);
    },
  ),
];
