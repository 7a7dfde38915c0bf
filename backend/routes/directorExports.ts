import * as v from 'valibot';
import { classResultsDocument } from '../direction/classDocuments';
import { Refusal } from '../http/refusal';
import { account } from '../http/route';
import { text } from '../http/shapes';
import { ownEstablishment } from './directorAccess';
import { availableClass } from './directorClasses';

const fileTypes = {
  PDF: 'application/pdf',
  XLSX: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
};

/** Documents that a director asks for. */
export const directorExportRoutes = [
  account(
    'GET /directeur/export',
    {
      query: {
        document: v.literal('resultats_classe'),
        format: v.picklist(['PDF', 'XLSX']),
        type_evaluation: text,
        rattachement_id: text,
      },
    },
    async ({ query: { format, type_evaluation, rattachement_id }, ...call }) => {
      const one = availableClass(call, rattachement_id);
      if (!one.named)
        throw new Refusal("L'enseignant n'a pas accepté le partage nominatif.", 'CONSENTEMENT_ABSENT', 403);
      const bytes = await classResultsDocument(ownEstablishment(call), one, type_evaluation, format);
      return new Response(bytes, { headers: { 'content-type': fileTypes[format] } });
    },
  ),
];
