import * as v from 'valibot';
import { dayOf } from '../../src/core/clock';
import { beside } from '../beside/beside';
import { resultsToPrint } from '../direction/classDocuments';
import { actionPlanDocument, staffFormDocument } from '../direction/formDocuments';
import { committeeOffices } from '../direction/offices';
import { schoolDocument, schoolDocumentNames } from '../direction/schoolDocuments';
import { staffList } from '../direction/staff';
import { officesDocument, staffDocument } from '../direction/staffDocuments';
import { schoolFile } from '../direction/tableFile';
import { fileAnswer } from '../http/fileAnswer';
import { Malformed } from '../http/refusal';
import { account } from '../http/route';
import { integer, keyed, list, remark, schoolYear, text } from '../http/shapes';
import { namesNotShared, ownEstablishment } from './directorAccess';
import { availableClass } from './directorClasses';

const amount = v.pipe(integer, v.minValue(0));
const figures = { type_cours: text, vacation: text, malade_avec: text, malade_sans: text, rpl: text };
const planLine = v.strictObject({
  ...{ rubrique: remark, resultat: remark, activite: remark, periode: text, responsable: text, ressource: remark },
  ...{ source: text, prix_unitaire: amount, quantite: amount },
});

/** Documents that a director asks for. */
export const directorExportRoutes = [
  account(
    'GET /directeur/export',
    {
      query: {
        document: v.picklist([...schoolDocumentNames, 'resultats_classe']),
        format: v.picklist(['PDF', 'XLSX']),
        type_evaluation: text,
        rattachement_id: v.optional(text),
        annee: v.optional(schoolYear),
      },
    },
    async ({ query: { document, format, type_evaluation, rattachement_id, annee }, ...call }) => {
      const school = ownEstablishment(call, annee);
      if (document !== 'resultats_classe')
        return schoolFile(call, school, schoolDocument(call, school, document, type_evaluation), format);
      if (!rattachement_id) throw new Malformed('the results of a class need its rattachement_id');
      const one = availableClass(call, rattachement_id);
      if (!one.named) throw namesNotShared();
      const results = resultsToPrint(school, one, type_evaluation, dayOf(call.now()));
      return fileAnswer(await beside(call, 'makeResultsFile', results, format), format);
    },
  ),
  account(
    'GET /directeur/export-personnel',
    {
      query: {
        document: v.picklist(['liste_nominative', 'bureaux']),
        format: v.picklist(['PDF', 'XLSX', 'DOCX']),
        annee: v.optional(schoolYear),
      },
    },
    ({ query: { document, format, annee }, ...call }) => {
      const school = ownEstablishment(call, annee);
      const content =
        document === 'bureaux'
          ? officesDocument(committeeOffices(call, school))
          : staffDocument(staffList(call, school));
      return schoolFile(call, school, content, format);
    },
  ),
  account(
    'POST /directeur/export-document',
    {
      body: {
        document: v.picklist(['fiche4', 'pacc']),
        format: v.picklist(['PDF', 'DOCX']),
        saisie: v.optional(keyed(v.strictObject(figures))),
        pacc: v.optional(v.strictObject({ subvention: amount, lignes: list(planLine) })),
      },
    },
    ({ body: { document, format, saisie, pacc }, ...call }) => {
      const school = ownEstablishment(call);
      if (document === 'fiche4') return schoolFile(call, school, staffFormDocument(call, school, saisie ?? {}), format);
      if (!pacc) throw new Malformed('the action plan is missing');
      return schoolFile(call, school, actionPlanDocument(pacc), format);
    },
  ),
];
