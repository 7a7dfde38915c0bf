import * as v from 'valibot';
import { Refusal } from '../http/refusal';
import { account, device } from '../http/route';
import { text } from '../http/shapes';

/** What teachers send to the direction of their school. */
export const directionRoutes = [
  device('GET /directeur/etat', {}, () => {
    throw new Refusal("L'Espace Directeur n'est pas encore disponible.", 'FONCTION_INACTIVE');
  }),
  account(
    'POST /directeur/document',
    {
      body: {
        categorie: text,
        titre: text,
        reference: text,
        nom_fichier: text,
        format: v.picklist(['PDF', 'DOCX', 'XLSX']),
        annee_scolaire: v.pipe(text, v.regex(/^20\d\d-20\d\d$/)),
        octets: v.pipe(text, v.nonEmpty(), v.base64()),
      },
    },
    ({ data, account: sender, body, now }) => {
      const direction = data.attachments.get(sender);
      if (!direction) throw new Refusal("Cette classe n'est rattachée à aucun établissement.", 'CLASSE_NON_RATTACHEE');
      const key = [sender, body.annee_scolaire, body.categorie, body.reference].join('|');
      const remplace = data.sentDocuments.has(key);
      data.sentDocuments.set(key, { ...direction, ...body, recu_le: now().toISOString() });
      return { remplace, ...direction };
    },
  ),
];
