import type { ReceivedAnswer } from '../../src/core/directorAnswers';
import { sentCategories } from '../../src/core/sentCategories';
import { withEnding } from '../../src/documents/fileNames';
import type { Data } from '../data/data';
import type { Establishment, SentDocument } from '../data/direction';
import type { Work } from '../http/route';
import { attachmentsTo } from '../routes/directorAccess';
import { senderTo } from './senders';

/** The newest first. What a teacher sent is read as long as its class belongs to the school and shares names. */
export const receivedDocuments = ({ data }: Work, school: Establishment): ReceivedAnswer => ({
  categories: sentCategories,
  documents: data.sentDocuments
    .where(({ etablissement_id }) => etablissement_id === school.id)
    .flatMap((document) => {
      const sender = senderOf(data, school, document);
      return sender?.named ? { document, sender } : [];
    })
    .toSorted((one, other) => other.document.recu_le.localeCompare(one.document.recu_le))
    .map(({ document, sender: { civilite, nom } }) => {
      const { id, titre, categorie, format, recu_le } = document;
      const nom_fichier = withEnding(document.nom_fichier, format);
      const enseignant = [civilite, nom].filter(Boolean).join(' ');
      const libelle_categorie = sentCategories[categorie];
      return { id, titre, categorie, libelle_categorie, enseignant, format, envoye_le: recu_le, nom_fichier };
    }),
});

export const receivedDocument = ({ data }: Work, school: Establishment, id: string): SentDocument | undefined =>
  data.sentDocuments.where(
    (one) => one.id === id && one.etablissement_id === school.id && senderOf(data, school, one)?.named === true,
  )[0];

const senderOf = (data: Data, school: Establishment, document: SentDocument) =>
  senderTo(data, school, { ...document, classroom_id: document.classroom_id ?? classNamedIn(data, school, document) });

/**
 * A document of the first version names its class in the reference alone: `Mars|CM1 A`, or by its level, `CM1|S3`. Where that
 * tells no single class, it is about all that its teacher has in the school.
 */
function classNamedIn(data: Data, school: Establishment, { account, annee_scolaire, reference }: SentDocument) {
  const pieces = reference.split('|');
  const named = attachmentsTo(data, school.id).filter((one) => {
    const record = data.classes.get(one.classroom_id)?.record;
    return (
      one.account === account &&
      record?.annee_scolaire === annee_scolaire &&
      (pieces.includes(record.nom) || pieces[0] === record.niveau)
    );
  });
  return named.length === 1 ? named[0]!.classroom_id : undefined;
}

/** By which references the first version knew what is sent for a class now, as `Mars|CLS-1`. */
export function formerReferences(
  data: Data,
  { classroom_id, reference }: Pick<SentDocument, 'classroom_id' | 'reference'>,
): readonly string[] {
  const record = classroom_id && data.classes.get(classroom_id)?.record;
  if (!record) return [];
  const part = reference
    .split('|')
    .filter((piece) => piece !== classroom_id)
    .join('|');
  return part ? [`${part}|${record.nom}`, `${record.niveau}|${part}`] : [record.nom];
}
