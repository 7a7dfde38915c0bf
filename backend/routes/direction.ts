import * as v from 'valibot';
import type { SendingAnswer, SendingsAnswer, SentDocumentAnswer } from '../../src/core/directorAnswers';
import { newOperationId } from '../../src/core/random';
import { sendingTypes, sentCategoryKeys } from '../../src/core/sentCategories';
import type { Establishment } from '../data/direction';
import { Refusal } from '../http/refusal';
import { account, type Work } from '../http/route';
import { file, keyed, list, number, schoolYear, text } from '../http/shapes';
import { attachmentsOf, establishmentOf, latestOfYear, namesShared } from './directorAccess';

const annee_scolaire = schoolYear;
const member = v.strictObject({
  ...{ fonction: text, categorie: text, nom: text, classe: text, contact: text },
  signature: v.optional(list(list(list(number)))),
});
/** The office of a committee, or the texts of a sheet: the director's phone draws what stands here. */
const contenu = v.union([
  v.strictObject({ membres: list(member) }),
  v.pipe(
    keyed(text),
    v.check((texts) => !('membres' in texts), 'members expected'),
  ),
]);
const kind = { type: v.picklist(sendingTypes), activite: text, annee_scolaire };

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
        octets: v.pipe(file, v.nonEmpty()),
      },
    },
    ({ body, ...call }): SentDocumentAnswer => {
      const { id: etablissement_id, nom } = directionOf(call, body.annee_scolaire, { namesPupils: true });
      const key = [call.account, body.annee_scolaire, body.categorie, body.reference].join('|');
      const before = call.data.sentDocuments.get(key);
      call.data.sentDocuments.set(key, {
        ...{ id: before?.id ?? newOperationId(call.random), account: call.account, etablissement_id },
        ...{ ...body, recu_le: call.now().toISOString() },
      });
      return { remplace: !!before, etablissement: nom };
    },
  ),
  account('POST /directeur/envoi', { body: { ...kind, contenu } }, ({ body, ...call }): SendingAnswer => {
    const { id: etablissement_id, nom } = directionOf(call, body.annee_scolaire, {
      namesPupils: body.type === 'BUREAU',
    });
    const envoye_le = call.now().toISOString();
    call.data.sendings.set(sendingKey(call, body), { account: call.account, etablissement_id, ...body, envoye_le });
    return { etablissement: nom, envoye_le };
  }),
  account('POST /directeur/envoi/retirer', { body: kind }, (call) =>
    call.data.sendings.delete(sendingKey(call, call.body)),
  ),
  account('GET /directeur/mes-envois', {}, ({ data, account: owner }): SendingsAnswer => ({
    envois: data.sendings
      .where((sending) => sending.account === owner)
      .map(({ type, activite, annee_scolaire: year, envoye_le, etablissement_id }) => ({
        ...{ type, activite, annee_scolaire: year, envoye_le },
        etablissement: data.establishments.get(etablissement_id)?.nom ?? '',
      })),
  })),
];

const sendingKey = (
  { account: owner }: Work,
  { type, activite, annee_scolaire: year }: { type: string; activite: string; annee_scolaire: string },
) => [owner, year, type, activite].join('|');

/** Directors send to themselves, while their school is open; everyone else to the one that their class of that year is attached to. */
function directionOf(work: Work, year: string, { namesPupils }: { namesPupils: boolean }): Establishment {
  const own = establishmentOf(work);
  if (own?.active) return own;
  const attachment = latestOfYear(work.data, attachmentsOf(work.data, work.account), year);
  if (!attachment)
    throw new Refusal(
      `Rattachez d'abord votre classe de ${year} à votre établissement : l'envoi est possible dès que la direction l'a confirmée.`,
      'AUCUNE_CLASSE_RATTACHEE',
    );
  if (namesPupils && !namesShared(attachment))
    throw new Refusal(
      "L'accord de partage avec la direction manque : redonnez-le dans « Espace Directeur », puis renvoyez.",
      'ACCORD_ABSENT',
    );
  return work.data.establishments.get(attachment.etablissement_id)!;
}
