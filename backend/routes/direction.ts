import * as v from 'valibot';
import { committeeKinds } from '../../src/core/committees';
import type { SendingAnswer, SendingsAnswer, SentDocumentAnswer } from '../../src/core/directorAnswers';
import { newOperationId } from '../../src/core/random';
import { sendingTypes, sentCategoryKeys } from '../../src/core/sentCategories';
import type { Sending } from '../data/direction';
import { formerReferences } from '../direction/receivedDocuments';
import { receivingSchool, requireSharedNames } from '../direction/senders';
import { ownSheet, standIns } from '../direction/sheets';
import { textFrom } from '../../src/features/monthlyReport/content/reportContent';
import { Malformed, Refusal } from '../http/refusal';
import { account, type Work } from '../http/route';
import { file, keyed, list, noLongerThan, number, schoolYear, text } from '../http/shapes';

const annee_scolaire = schoolYear;
/** By which class it goes to a direction. Phones of the first version name none. */
const classroom_id = v.optional(text);
const member = v.strictObject({
  ...{ fonction: text, categorie: text, nom: text, classe: text, contact: text },
  signature: v.optional(list(list(list(number)))),
});
/** The office of a committee, or the texts of a sheet: the director's phone draws what stands here, of all of them at once. */
const contenu = v.pipe(
  v.union([
    v.strictObject({ membres: list(member, 60) }),
    v.pipe(
      keyed(text, 200),
      v.check((texts) => !('membres' in texts), 'members expected'),
    ),
  ]),
  noLongerThan(1_000_000),
);
/** Each person has one personnel sheet, each account one office for each committee. */
const kind = { type: v.picklist(sendingTypes), activite: v.picklist(['', ...committeeKinds]), annee_scolaire };
/** Whose sheet is meant. */
const person = { nom: v.optional(text), matricule: v.optional(text) };
/** Of one teacher, over the years: the director's list shows all of them. */
const mostDocuments = 1000;
/** In a year: of the teacher, and of whoever stands in for her. The direction's lists compare each with each. */
const mostSheets = 10;

/** What teachers send to the direction of their school: a new copy replaces the one before. */
export const directionRoutes = [
  account(
    'POST /directeur/document',
    {
      body: {
        categorie: v.picklist(sentCategoryKeys),
        titre: text,
        reference: text,
        nom_fichier: text,
        format: v.picklist(['PDF', 'DOCX', 'XLSX']),
        annee_scolaire,
        classroom_id,
        octets: v.pipe(file, v.nonEmpty()),
      },
    },
    ({ body, ...call }): SentDocumentAnswer => {
      const school = receivingSchool(call, body);
      requireSharedNames(call, school, body);
      const { id: etablissement_id, nom } = school;
      const { sentDocuments } = call.data;
      const keyOf = (reference: string) => [call.account, body.annee_scolaire, body.categorie, reference].join('|');
      const former = formerReferences(call.data, body)
        .map(keyOf)
        .filter((key) => sentDocuments.get(key)?.etablissement_id === etablissement_id);
      const key = keyOf(body.reference);
      const before = [key, ...former].flatMap((one) => sentDocuments.get(one) ?? [])[0];
      if (!before && sentDocuments.where((one) => one.account === call.account).length >= mostDocuments)
        throw new Refusal(
          `Vous avez déjà envoyé ${mostDocuments} documents à la direction : celui-ci n'a pas été envoyé.`,
          'TROP_DE_DOCUMENTS',
        );
      for (const one of former) sentDocuments.delete(one);
      sentDocuments.set(key, {
        ...{ id: before?.id ?? newOperationId(call.random), account: call.account, etablissement_id },
        ...{ ...body, recu_le: call.now().toISOString() },
      });
      return { remplace: !!before, etablissement: nom };
    },
  ),
  account(
    'POST /directeur/envoi',
    { body: { ...kind, classroom_id, contenu } },
    ({ body: { classroom_id: by, ...body }, ...call }): SendingAnswer => {
      const isOffice = body.type === 'BUREAU';
      if (isOffice === (body.activite === '') || isOffice !== 'membres' in body.contenu)
        throw new Malformed(`${body.type} of « ${body.activite} » with another content`);
      const school = receivingSchool(call, { ...body, classroom_id: by });
      if (isOffice) requireSharedNames(call, school, body);
      const envoye_le = call.now().toISOString();
      const sent = { account: call.account, etablissement_id: school.id, ...body, envoye_le, telephone: call.device };
      if ('membres' in body.contenu) call.data.sendings.set(sendingKey(call, body), sent);
      else {
        const former = ownSheet(call, body.annee_scolaire, body.contenu);
        const isOfYear = (one: Sending) =>
          one.account === call.account && one.type === body.type && one.annee_scolaire === body.annee_scolaire;
        if (!former && call.data.sendings.where(isOfYear).length >= mostSheets)
          throw new Refusal(
            `Vous avez déjà envoyé ${mostSheets} fiches du personnel cette année : celle-ci n'a pas été envoyée.`,
            'TROP_DE_FICHES',
          );
        const fiche = (former && call.data.sendings.get(former)?.fiche) ?? newOperationId(call.random);
        if (former) call.data.sendings.delete(former);
        call.data.sendings.set(`${sendingKey(call, body)}|${fiche}`, { ...sent, fiche });
      }
      return { etablissement: school.nom, envoye_le };
    },
  ),
  account('POST /directeur/envoi/retirer', { body: { ...kind, ...person } }, ({ body, ...call }) => {
    const key = body.type === 'BUREAU' ? sendingKey(call, body) : ownSheet(call, body.annee_scolaire, body);
    if (key) call.data.sendings.delete(key);
  }),
  account('GET /directeur/mes-envois', { query: person }, ({ query, ...call }): SendingsAnswer => ({
    envois: [...call.data.sendings.entries()]
      .filter(([, { account: owner }]) => owner === call.account)
      .filter(([key, one]) => one.type === 'BUREAU' || ownSheet(call, one.annee_scolaire, query) === key)
      .map(([, { type, activite, annee_scolaire: year, envoye_le, etablissement_id, telephone }]) => ({
        ...{ type, activite, annee_scolaire: year, envoye_le, ici: telephone === call.device },
        etablissement: call.data.establishments.get(etablissement_id)?.nom ?? '',
      })),
    remplacants: standIns(call, query).map(({ annee_scolaire: year, envoye_le, contenu: sheet }) => ({
      ...{ nom: textFrom(sheet['nom']), matricule: textFrom(sheet['matricule']), annee_scolaire: year, envoye_le },
    })),
  })),
];

const sendingKey = (
  { account: owner }: Work,
  { type, activite, annee_scolaire: year }: { type: string; activite: string; annee_scolaire: string },
) => [owner, year, type, activite].join('|');
