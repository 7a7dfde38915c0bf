import { committeeOffices } from '../direction/offices';
import { receivedDocument, receivedDocuments } from '../direction/receivedDocuments';
import { staffList } from '../direction/staff';
import { fileAnswer, type FileFormat } from '../http/fileAnswer';
import { Refusal } from '../http/refusal';
import { account } from '../http/route';
import { text } from '../http/shapes';
import { ownEstablishment } from './directorAccess';

/** What a director reads of the sheets, offices and documents that teachers sent. */
export const directorStaffRoutes = [
  account('GET /directeur/personnel', {}, (call) => staffList(call, ownEstablishment(call))),
  account('GET /directeur/bureaux', {}, (call) => committeeOffices(call, ownEstablishment(call))),
  account('GET /directeur/documents-recus', {}, (call) => receivedDocuments(call, ownEstablishment(call))),
  account('GET /directeur/document-recu', { query: { id: text } }, (call) => {
    const document = receivedDocument(call, ownEstablishment(call), call.query.id);
    if (!document) throw new Refusal("Ce document n'est plus disponible.", 'DOCUMENT_INCONNU', 404);
    return fileAnswer(Buffer.from(document.octets, 'base64'), document.format as FileFormat);
  }),
];
