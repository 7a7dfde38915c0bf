import type { ReceivedAnswer } from '../../src/core/directorAnswers';
import { sentCategories } from '../../src/core/sentCategories';
import { withEnding } from '../../src/documents/fileNames';
import type { Establishment, SentDocument } from '../data/direction';
import type { Work } from '../http/route';
import { senderTo } from './senders';

/** The newest first. What a teacher sent is read as long as the class belongs to the school and names are shared. */
export const receivedDocuments = ({ data }: Work, school: Establishment): ReceivedAnswer => ({
  categories: sentCategories,
  documents: data.sentDocuments
    .where((one) => isReadable(data, school, one))
    .toSorted((one, other) => other.recu_le.localeCompare(one.recu_le))
    .map((document) => {
      const { id, titre, categorie, format, recu_le } = document;
      const nom_fichier = withEnding(document.nom_fichier, format);
      const { civilite, nom } = senderTo(data, school, document)!;
      const enseignant = [civilite, nom].filter(Boolean).join(' ');
      const libelle_categorie = sentCategories[categorie];
      return { id, titre, categorie, libelle_categorie, enseignant, format, envoye_le: recu_le, nom_fichier };
    }),
});

export const receivedDocument = ({ data }: Work, school: Establishment, id: string): SentDocument | undefined =>
  data.sentDocuments.where((one) => one.id === id && isReadable(data, school, one))[0];

const isReadable = (data: Work['data'], school: Establishment, one: SentDocument): boolean =>
  one.etablissement_id === school.id && senderTo(data, school, one)?.named === true;
